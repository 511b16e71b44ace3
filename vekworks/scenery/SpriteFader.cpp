#include "vekworks/scenery/SpriteFader.h"

#include "engine/frame/Time.h"
#include "engine/picture/SpriteRenderer.h"

namespace Vek {

using Engine::SpriteRenderer;

std::vector<SpriteRenderer*> SpriteFader::Sprites() const {
    return affectChildren ? object().getAllBelow<SpriteRenderer>(true) : object().getAll<SpriteRenderer>();
}

void SpriteFader::SetAlpha(float alpha) {
    for (SpriteRenderer* sprite : Sprites()) sprite->colour.a = alpha;
}
float SpriteFader::GetAlpha() const {
    const auto* sprite = get<SpriteRenderer>();
    return sprite ? sprite->colour.a : 0;
}
void SpriteFader::SetEnabledState(bool value) {
    for (SpriteRenderer* sprite : Sprites()) sprite->setEnabled(value);
}

void SpriteFader::Fade(FadeType newType, float newTime, float startAlpha) {
    stopAllRoutines();
    if (startAlpha >= 0) {
        SetAlpha(startAlpha);
    } else if (const auto* sprite = get<SpriteRenderer>(); sprite && !sprite->isEnabled()) {
        SetEnabledState(true);
        if (newType == FadeType::fadeIn) SetAlpha(0);
    }
    const float alpha = GetAlpha();
    fadeType = newType;
    fadeTime = newTime;
    fadeStartTime = float(Engine::Time::now()) - (fadeType == FadeType::fadeIn ? 1 + alpha : 2 - alpha) * fadeTime;
    if (fadeTime <= 0) return EndFade();
    isFading = true;
    if (isActive()) startRoutine(DoFade());
}

Engine::Routine SpriteFader::DoFade() {
    SetEnabledState(true);
    for (;;) {
        const float part = (float(Engine::Time::now()) - fadeStartTime) / fadeTime - 1;
        if (part >= 1) break;
        SetAlpha(fadeType == FadeType::fadeIn ? part : 1 - part);
        co_await Engine::physicsStep();
    }
    EndFade();
}

void SpriteFader::EndFade() {
    stopAllRoutines();
    isFading = false;
    SetAlpha(fadeType == FadeType::fadeIn ? 1 : 0);
}

/// If the object was off, or turned off during a fade, continues it. The time in between counts.
void SpriteFader::onEnabled() {
    if (isFading) startRoutine(DoFade());
}

}
