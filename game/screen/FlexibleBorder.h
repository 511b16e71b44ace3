#pragma once
#include "engine/core/Field.h"
#include "engine/core/Math.h"

namespace Engine {
class Camera;
}
namespace Vek {
class MainCamera;
}

namespace Qarn::SafeAreas {

/// Hides the border while the player can walk, and shows it again when control is taken away.
class FlexibleBorder {
public:
    FIELD(bool, enabled);
    FIELD(float, safeRateMax, 1);  // SafeAreaFillerFeature's safeRate while the border is shown
    FIELD(float, borderInAnimationDuration, 0.1f);
    FIELD(float, borderOutAnimationDuration, 0.3f);
    FIELD(bool, borderAnimationWithAlpha);  // it fades, too
    FIELD(bool, staysAwayInRooms);  // and on wide pages, so that they don't move when a talk or a menu begins

    float currentAlpha = 0, currentSafeRate = 0;

    void Update();
    static bool IsPlayerMovableOrMoving();
    /// Puts a copy of the main camera in its place, and lets it show more of the room where the border is open.
    void ShowMore(const Vek::MainCamera& main, Engine::Camera& shown) const;

private:
    /// Goes on towards this rate, for as long as that takes from where the border was.
    void MoveTo(float rate, float duration, bool isAtOnce);

    Engine::Vector2 shownSize{0};  // of the screen, when the game wasn't paused
    float animTime = 0, targetSafeRate = 0, startSafeRate = 0, least = 1;
};

}
