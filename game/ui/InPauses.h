#pragma once
#include "engine/frame/Time.h"
#include "engine/motion/Tween.h"

/// For what lists and buttons move: a menu that pauses the game can call them, too, and would wait for its own end.
inline Engine::Tween AlsoInPauses(const Engine::Tween& tween) {
    return Engine::Time::scale() > 0 ? tween : tween.unscaled();
}
