#pragma once
#include "engine/core/Field.h"

namespace Qarn::SafeAreas {

/// Lets the border go while the player can walk, and brings it back when control is taken.
class FlexibleBorder {
public:
    FIELD(bool, enabled);
    FIELD(float, safeRateMax, 1);
    FIELD(float, borderInAnimationDuration, 0.1f);
    FIELD(float, borderOutAnimationDuration, 0.3f);
    FIELD(bool, borderAnimationWithAlpha);

    float currentAlpha = 0, currentSafeRate = 0;

    void Update();
    static bool IsPlayerMovableOrMoving();

private:
    float animTime = 0, targetSafeRate = 0, startSafeRate = 0;
};

}
