#pragma once
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace Vek {
class Char;
}

constexpr float slideTime = 0.3f;  // of whatever moves or changes its light in the portrait window

/// A picture in the portrait window. It knows where it belongs, and its tweens lead it there. So changes add up, also if
/// one comes before the last one is over.
struct Portrait {
    Portrait() = default;
    explicit Portrait(Engine::Image* image);

    Engine::Ref<Engine::Image> image;
    float x = 0;
    Engine::Tween slide, fading, shading;  // a new one ends the last

    /// Shows the character with this expression; "" keeps the usual one.
    void Dress(Vek::Char& character, const std::string& anime) const;
    void Express(const std::string& expression) const;
    void MoveTo(float place, Engine::Ease ease = Engine::Ease::OutSine, float later = 0);
    void MoveBy(float distance, Engine::Ease ease = Engine::Ease::OutSine) { MoveTo(x + distance, ease); }
    void FadeTo(float alpha, float later = 0);
    void ShadeTo(Engine::Colour tint, float later = 0);
    void Arrive() const;              // at once
    void StandAside(float distance);  // without belonging there
};
