#pragma once
#include "engine/frame/Time.h"
#include "engine/motion/Tween.h"

/// For what a list or a button moves. On a menu that pauses the game, it would stand still until that closes.
inline Engine::Tween AlsoInPauses(const Engine::Tween& tween) {
    return Engine::Time::scale() > 0 ? tween : tween.unscaled();
}
