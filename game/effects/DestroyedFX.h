#pragma once
#include "engine/motion/Tweens.h"
#include "engine/ui/Graphic.h"

/// Tweens of a graphic's effects. Its material becomes its own.
struct TweenExtensions {
    /// Of one with the shader Dissolve: from 0, whole, to 1, gone.
    static Engine::Tween TweenToDestroyed(Engine::Graphic& effect, float from, float to, float duration,
                                          Engine::Ease ease);
    /// Of one with the shader Additive: how much red is added.
    static Engine::Tween TweenToColorR(Engine::Graphic& effect, float from, float to, float duration,
                                       Engine::Ease ease);
};

struct TweenAwaitExtensions {
    /// Done once the tween has completed, Cancelled when it was killed before.
    static Engine::Task<Engine::Outcome> AwaitCompletion(Engine::Tween colourTween) {
        co_return co_await colourTween;
    }
};

/// Lets a thing crumble, or come back, and turns it red.
class DestroyedFXController : public Engine::Component {
public:
    COMPONENT(DestroyedFXController)
    FIELD(Engine::Ref<Engine::Graphic>, destroyedFX);
    FIELD(Engine::Ref<Engine::Graphic>, colorRGB);
    FIELD(float, duration, 2);
    FIELD(Engine::Ease, ease, Engine::Ease::Linear);
    void AnimeStart();
    void ColorStart();
};
