#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

/// Fades a sprite in and out.
class SpriteFader : public Engine::Component {
public:
    COMPONENT(SpriteFader)

    FIELD(bool, affectChildren);

    bool isFading = false;
    FadeType fadeType = FadeType::fadeIn;
    float fadeTime = 0;       // duration in seconds
    float fadeStartTime = 0;  // the fade runs from one to two fadeTimes after it

    /// If startAlpha is negative, fades from the current alpha.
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
