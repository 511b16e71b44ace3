#pragma once

namespace Vek {

/// Interface for components that display dialogue options in their own way. Informs them when options change while
/// shown.
class OptionsPanel {
public:
    virtual void OnOptionsChanged() = 0;

protected:
    ~OptionsPanel() = default;
};

}
