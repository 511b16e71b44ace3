#pragma once
#include "engine/scene/Component.h"

namespace Vek {
enum class GameState : int;
}

/// Fades its canvas group out while the game is paused, as it would shine through the screen in front.
class AwayInPause : public Engine::Component {
public:
    COMPONENT(AwayInPause)
    void onEnabled() override;

private:
    void Fade(Vek::GameState state);
};
