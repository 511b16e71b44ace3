#include "game/ui/SpriteFadeOuter.h"

#include "engine/frame/Time.h"

using namespace Engine;

void SpriteFadeOuter::onStart() {
    if (!get<SpriteRenderer>()) setEnabled(false);
    fadeSpeed = fadeDuration > 0 ? 1 / fadeDuration : std::numeric_limits<float>::max();
}

void SpriteFadeOuter::onFrame() {
    if (!isStop) SetAlpha(currentAlpha - fadeSpeed * Time::delta());
}

void SpriteFadeOuter::SetAlpha(float alpha) {
    currentAlpha = std::clamp(alpha, 0.0f, 1.0f);
    if (auto* sprite = get<SpriteRenderer>()) sprite->colour.a = currentAlpha;
}

void SpriteFadeOuter::SetAlphaLast(float alpha) {
    SetAlpha(alpha);
    isStop = true;
}
