#pragma once
#include "engine/ui/InputModule.h"

namespace Vek {

/// Moves the controls' pointer as the framework's own, and rests it while keys or a pad work a menu.
class OptionalMouseInputModule : public Engine::InputModule {
public:
    COMPONENT(OptionalMouseInputModule)
    FIELD(bool, allowMouseInput, true);

    bool AllowMouseInput() const { return allowMouseInput; }

    void process() override;

protected:
    Mouse mouse() const override;

private:
    static bool CanDirectlyControlMenus();
    void SelectHit();
};

}
