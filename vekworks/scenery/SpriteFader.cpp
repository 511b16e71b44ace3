/*
 * Fades the alpha of one or more sprites by the clock, not by a fixed amount per step. Fade picks
 * a start time that fits the present alpha, DoFade derives the alpha from the time passed at each
 * physics step, and EndFade sets the final value. The state is kept in fields, so a new routine
 * can pick up a fade that was cut off.
 */
#include "vekworks/scenery/SpriteFader.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/scenery/LimitVisibility.h"

namespace Vek {

using Engine::SpriteRenderer;

std::vector<SpriteRenderer*> SpriteFader::Sprites() const {
    return affectChildren ? object().getAllBelow<SpriteRenderer>(true) : object().getAll<SpriteRenderer>();
}

void SpriteFader::SetAlpha(float alpha) {
    for (SpriteRenderer* sprite : Sprites()) sprite->colour.a = alpha;
}
/// Without a sprite of its own, that of the others.
float SpriteFader::GetAlpha() const {
    if (const auto* own = get<SpriteRenderer>()) return own->colour.a;
    const auto sprites = Sprites();
    return sprites.empty() ? 0 : sprites.front()->colour.a;
}
void SpriteFader::SetEnabledState(bool value) {
    for (SpriteRenderer* sprite : Sprites()) LimitVisibility::Show(*sprite, value);
}

void SpriteFader::Fade(FadeType newType, float newTime, float startAlpha) {
    stopAllRoutines();
    const bool isHidden =
        std::ranges::none_of(Sprites(), [](const auto* one) { return LimitVisibility::IsShown(*one); });
    // Hidden sprites start from 0 unless a start is given, so they don't flash up with their old
    // alpha when they are turned on below.
    if (startAlpha >= 0 || isHidden) SetAlpha(std::max(startAlpha, 0.0f));
    if (isHidden || newType == FadeType::fadeIn) SetEnabledState(true);
    const float alpha = GetAlpha();
    fadeType = newType;
    fadeTime = newTime;
    // Sets the start back so that the first step yields the present alpha. At time 10, with an
    // alpha of 0.25 and a fadeTime of 2, a fade in gets 7.5, and (10 - 7.5) / 2 - 1 is 0.25 again.
    fadeStartTime = float(Engine::Time::now()) - (fadeType == FadeType::fadeIn ? 1 + alpha : 2 - alpha) * fadeTime;
    // Also keeps DoFade from dividing by 0.
    if (fadeTime <= 0) return EndFade();
    isFading = true;
    if (isActive()) startRoutine(DoFade());
}

Engine::Routine SpriteFader::DoFade() {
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
