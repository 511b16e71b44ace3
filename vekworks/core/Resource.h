#pragma once

namespace Vek {

class References;

/// What the framework loads by a name of its own.
class Resource {
public:
    /// The references asset: that at the address "References", or else whichever is loaded.
    static Vek::References* References();
    static void setReferences(Vek::References* references);
};

}
