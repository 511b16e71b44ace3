#pragma once
#include "engine/core/Field.h"

namespace Engine {

/// How a change speeds up and slows down. In starts gently, Out ends gently; Back overshoots; OutFlash goes there
/// and back.
/// The three forms of each kind stay together: eased() relies on it.
ENUMERATION(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
            InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc,
            OutCirc, InOutCirc, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, OutFlash)

/// The completed fraction of a change after the fraction `t` (0 to 1) of its time. `overshoot` is for Back, about a
/// tenth of the way by default; for OutFlash it is how many times the value goes there or back.
float eased(Ease ease, float t, float overshoot = 1.70158f);

}
