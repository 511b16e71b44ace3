#pragma once
#include "engine/core/Field.h"

namespace Qarn::SafeAreas {

/// Hides the border while the player can walk, and shows it again when control is taken away.
class FlexibleBorder {
public:
    FIELD(bool, enabled);
    FIELD(float, safeRateMax, 1);  // SafeAreaFillerFeature's safeRate while the border is shown
    FIELD(float, borderInAnimationDuration, 0.1f);
    FIELD(float, borderOutAnimationDuration, 0.3f);
    FIELD(bool, borderAnimationWithAlpha);  // it fades, too
    FIELD(bool, waitsForLines);             // it stays away while something is said without faces

    float currentAlpha = 0, currentSafeRate = 0;

    void Update();
    static bool IsPlayerMovableOrMoving();

private:
    bool IsToHide();

    float sinceLine = 0;  // seconds
    float animTime = 0, targetSafeRate = 0, startSafeRate = 0;
};

}
