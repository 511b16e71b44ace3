#pragma once
#include "engine/ui/InputModule.h"

namespace Vek {

/// Moves the UI pointer with the framework's pointer, and disables it while a menu is controlled by keyboard or
/// pad.
class OptionalMouseInputModule : public Engine::InputModule {
public:
    COMPONENT(OptionalMouseInputModule)
    FIELD(bool, allowMouseInput, true);  // updated every frame

    bool AllowMouseInput() const { return allowMouseInput; }
    /// Whether the buttons "InteractionA" and "InteractionB" press what the pointer is on.
    bool IsPressedByButtons() const;

    void process() override;

protected:
    Mouse mouse() const override;

private:
    static bool CanDirectlyControlMenus();
    void SelectHit();
    void ShowSelection();

    bool isHovering = false;
};

}
