#pragma once
#include "engine/core/Field.h"

namespace Engine {

/// How a change gathers and loses speed. In starts gently, Out ends gently; Back overshoots; OutFlash goes there
/// and back.
ENUMERATION(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
            InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc,
            OutCirc, InOutCirc, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, OutFlash)

/// How much of a change is done after the part `t` (0 to 1) of its time. The overshoot is that of Back, about a
/// tenth of the way by default; for OutFlash it is how many times the value goes there or back.
float eased(Ease ease, float t, float overshoot = 1.70158f);

}
