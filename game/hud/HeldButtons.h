#pragma once
#include <vector>

#include "engine/ui/Button.h"

/// Switches the HUD's buttons off while something holds the player's input. Those of hints have rules of their own.
class HeldButtons {
public:
    void Update(const Engine::SceneObject& hud);  // in each frame

private:
    std::vector<Engine::Ref<Engine::Button>> off;  // by this
};
