#pragma once

namespace Qarn::Bootup {

/// Objects that exist once, whatever scene is open. The table in Singletons.cpp lists them all, in the order they
/// are created.
struct Singletons {
    static void MakeMissing();
    /// They are destroyed together with the current scene.
    static void Release();
};

}
