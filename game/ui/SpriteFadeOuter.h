#pragma once
#include "engine/picture/SpriteRenderer.h"

/// Fades its sprite out as soon as it is created.
class SpriteFadeOuter : public Engine::Component {
public:
    COMPONENT(SpriteFadeOuter)
    FIELD(float, fadeDuration, 2);
    FIELD(float, currentAlpha, 1);

    void SetAlpha(float alpha);
    void SetAlphaLast(float alpha);  // and stops fading

    void onStart() override;
    void onFrame() override;

private:
    float fadeSpeed = 0;
    bool isStop = false;
};
