#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace Engine {
class Animator;
}
namespace Vek {
class Char;
}

// How the portrait of a character is shown.

constexpr float slideTime = 0.3f;
constexpr float shadeTime = 0.2f;  // of who doesn't speak when others come

/// Shows the character's portrait with this expression; "" keeps the usual one.
void Dress(Engine::Image& picture, Vek::Char& character, const std::string& anime);
void Express(Engine::Animator& animator, const std::string& expression);
Engine::Tween ShadeTo(Engine::Image& picture, Engine::Colour to, float seconds);
