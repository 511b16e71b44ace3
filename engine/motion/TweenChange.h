#pragma once
#include "engine/core/Math.h"
#include "engine/motion/Tween.h"

namespace Engine::Detail {

/// What a tween changes, and the value that it has after each part of the way. It consists of up to four numbers.
/// A sequence uses only the easing.
struct TweenChange {
    /// How the value strays from the straight way to its goal; Tween's settings explain it.
    struct Swing {
        enum class Shape : uint8_t { Line, Jump, Punch, Shake } shape = Shape::Line;
        int count = 0;       // for a jump, the number of hops
        float strength = 0;  // height of a jump, elasticity of a punch, randomness of a shake
        bool fades = true;   // only for a shake, like the next
        uint32_t seed = 0;
    };

    // Read in every frame, like the first members of the node
    Ease easing = Ease::OutQuad;
    float overshoot = 0;
    Vector4 from{0}, way{0};  // `way` holds the goal until begin()
    TweenTarget target;

    Vector4 first{0};  // where it began the first time; `from` moves on in rounds that add up
    Swing swing;
    Curve curve;  // replaces `easing` unless empty
    bool isRelative = false, isSnapped = false, isShortest = false;

    Vector4 present() const;
    void begin();            // starts from the present value
    float distance() const;  // of its way
    float progress(float part) const { return curve.isEmpty() ? eased(easing, part, overshoot) : curve.at(part); }
    /// The value after a part of the time, when so many rounds have been added up before.
    Vector4 at(float part, float rounds) const;
    /// Whether showStraight() gives the target the same value as at().
    bool isStraight() const {
        return target.value.set && swing.shape == Swing::Shape::Line && curve.isEmpty() && !isSnapped;
    }
    void showStraight(float part) const {
        const float done = easing == Ease::OutQuad ? part * (2 - part) : eased(easing, part, overshoot);
        const Vector4 value = from + way * done;
        target.value.set(target.self, &value.x);
    }

private:
    float wayOf(int part) const;
    Vector4 shaken(float done) const;
};

}
