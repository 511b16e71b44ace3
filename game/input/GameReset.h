#pragma once
#include "engine/scene/Component.h"

/// Back to the title, for who tests the game or shows it at a fair.
class GameReset : public Engine::Component {
public:
    COMPONENT(GameReset)
    FIELD(bool, isDebug);
    FIELD(bool, isControllerSwitch);  // then every pad counts as a Switch one while debugging
};
