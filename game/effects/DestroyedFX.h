#pragma once
#include "engine/motion/Tweens.h"
#include "engine/ui/Graphic.h"

/// Tweens for shader effects. They give the graphic its own copy of the material.
struct TweenExtensions {
    /// For the shader Dissolve: 0 is whole, 1 is gone.
    static Engine::Tween TweenToDestroyed(Engine::Graphic& effect, float from, float to, float duration,
                                          Engine::Ease ease);
    /// For the shader Additive: how much red is added.
    static Engine::Tween TweenToColorR(Engine::Graphic& effect, float from, float to, float duration,
                                       Engine::Ease ease);
};

struct TweenAwaitExtensions {
    /// Gives Done when the tween has completed, or Cancelled if it was killed.
    static Engine::Task<Engine::Outcome> AwaitCompletion(Engine::Tween colourTween) {
        co_return co_await colourTween;
    }
};

/// Lets one picture appear out of fragments, and tints another one red.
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
