#pragma once
#include <optional>

#include "engine/core/Curve.h"
#include "engine/core/Field.h"
#include "engine/motion/Tween.h"

class InGameInfoCell;

/// The way of a hint along its panel: it slides in, glides to each place that it is given, and leaves as it came. Its fields
/// are authored as those of the hint.
class HintWay {
public:
    explicit HintWay(InGameInfoCell& hint) : hint(hint) {}
    FIELD(Engine::Curve, moveCurve, {0, 0}, {1, 1});  // of sliding in
    FIELD(float, duration, 1);

    /// Lets it glide to this place on its panel, or to the panel's edge while that isn't in view. To another row, or
    /// unless it `slides`, it doesn't glide, but fades in there. It is never further to the left than `least`.
    void GlideTo(Engine::Vector2 to, float least, bool slides);
    /// The place to which it glides.
    const std::optional<Engine::Vector2>& Place() const { return place; }
    bool IsComing() const;  // from further to the right
    bool CanBeNudged() const { return phase == Gliding && !nudging.isAlive(); }
    void Nudge();
    void Leave();  // and destroys it

    // Called in each frame
    bool Go();  // true as it arrives for the first time
    void Fade();
    float PartInView() const;  // the rest lies behind the panel's edge

private:
    bool SlideIn();
    void Glide();

    InGameInfoCell& hint;
    enum { SlidingIn, Gliding, SlidingOut, FadingOut } phase = SlidingIn;
    float elapsedTime = 0;  // of sliding in
    std::optional<Engine::Vector2> place;
    float least = 0;  // see GlideTo
    float shown = 1;  // how far it has faded in
    Engine::Tween nudging;
};
