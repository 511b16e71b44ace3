#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace Engine {
class Animator;
}
namespace Vek {
class Char;
}

// How the portraits of characters are shown.

constexpr float slideTime = 0.3f;
constexpr float shadeTime = 0.2f;  // of who doesn't speak when others come

/// Shows the character's portrait with this expression; "" keeps the usual one.
void Dress(Engine::Image& picture, Vek::Char& character, const std::string& anime);
void Express(Engine::Animator& animator, const std::string& expression);
Engine::Tween ShadeTo(Engine::Image& picture, Engine::Colour to, float seconds);

/// A picture in the portrait window. It knows where it belongs, and its tweens lead it there. So changes add up, also if
/// one comes before the last one is over.
struct Portrait {
    Portrait() = default;
    explicit Portrait(Engine::Image* image);

    Engine::Ref<Engine::Image> image;
    float x = 0;
    Engine::Tween slide, fading;  // a new one ends the last

    void MoveTo(float place, Engine::Ease ease = Engine::Ease::OutSine, float later = 0);
    void MoveBy(float distance, Engine::Ease ease = Engine::Ease::OutSine) { MoveTo(x + distance, ease); }
    void FadeTo(float alpha, float later = 0);
    void Arrive() const;              // at once
    void StandAside(float distance);  // without belonging there
};
