#pragma once
#include "engine/scene/Component.h"

/// Makes a save that the player loads the autosave at once, or "Continue" would lead to the game before it, here and on
/// the player's other devices.
class LoadedGame : public Engine::Component {
public:
    COMPONENT(LoadedGame)
    void onEnabled() override;

private:
    bool isAutosave = true;
};
