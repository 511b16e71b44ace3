#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

/// Lets a sprite appear and vanish over time.
class SpriteFader : public Engine::Component {
public:
    COMPONENT(SpriteFader)

    FIELD(bool, affectChildren);

    bool isFading = false;
    FadeType fadeType = FadeType::fadeIn;
    float fadeTime = 0;       // seconds from one end to the other
    float fadeStartTime = 0;  // a fade begins one fadeTime after it, and is over after another

    /// From the present alpha unless another one is given.
    void Fade(FadeType fadeType, float fadeTime, float startAlpha = -1);
    void EndFade();
    void SetAlpha(float alpha);
    float GetAlpha() const;
    void SetEnabledState(bool value);

    void onEnabled() override;

private:
    Engine::Routine DoFade();
    std::vector<Engine::SpriteRenderer*> Sprites() const;
};

}
