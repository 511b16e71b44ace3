#pragma once

namespace Vek {

/// What a component on a menu's canvas has that shows in its own way what can be said, so that it hears of options
/// which change meanwhile.
class OptionsPanel {
public:
    virtual void OnOptionsChanged() = 0;

protected:
    ~OptionsPanel() = default;
};

}
