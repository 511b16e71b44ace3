#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "vekworks/character/CharEnumerations.h"

namespace Vek {
class Char;
}

/// Fades its sprite out as soon as it is created.
class SpriteFadeOuter : public Engine::Component {
public:
    COMPONENT(SpriteFadeOuter)
    FIELD(float, fadeDuration, 2);
    FIELD(float, currentAlpha, 1);

    void SetAlpha(float alpha);
    void SetAlphaLast(float alpha);  // to its final value

    void onStart() override;
    void onFrame() override;

private:
    Engine::Ref<Engine::SpriteRenderer> spriteRenderer;
    float fadeSpeed = 0;
    bool isStop = false;
};

/// Draws all sprites below it directly in front of its own, with the same material.
class SpriteRendererSortLayerSync : public Engine::Component {
public:
    COMPONENT(SpriteRendererSortLayerSync)
    void onStart() override;
};

/// Keeps an object upright although its parent turns.
class SpriteRotateHosei : public Engine::Component {
public:
    COMPONENT(SpriteRotateHosei)
    static constexpr int order = 1000;  // after all others
    void onAfterFrame() override { transform().setLocalRotation({1, 0, 0, 0}); }
};

/// Mirrors an object when its character looks to the other side. When the character faces forwards or backwards,
/// nothing changes.
class Rym_FrameFlip : public Engine::Component {
public:
    COMPONENT(Rym_FrameFlip)
    FIELD(Engine::Ref<Vek::Char>, character);
    FIELD(Engine::Ref<Engine::Transform>, transformToFlip);
    FIELD(Vek::Vek_2DFrameFlipping, frameFlipping, Vek::Vek_2DFrameFlipping::None);
    FIELD(float, topAngleFreedom);  // degrees
    void onFrame() override;
};

/// Mirrors the image on its object.
class ImageFlip : public Engine::Component {
public:
    COMPONENT(ImageFlip)
    FIELD(bool, m_isHorizontal);
    FIELD(bool, m_isVertical);
    void onFrame() override { Flip(m_isHorizontal, m_isVertical); }
    void onDisabled() override { Flip(false, false); }

private:
    void Flip(bool horizontally, bool vertically);
};

/// Keeps the aspect ratio of its rectangle: that of a texture, or 16:9.
class FixedAspectRatio : public Engine::Component {
public:
    COMPONENT(FixedAspectRatio)
    using NeedsTransform = Engine::RectTransform;
    FIELD(Engine::Ref<Engine::RawImage>, rawImage);
    FIELD(float, aspectRatio, 1.7777778f);
    void onStart() override;
    void onFrame() override;
};

/// Renders a part of a screen to a texture, for a material that mixes it with two others.
class RenderUIToTexture : public Engine::Component {
public:
    COMPONENT(RenderUIToTexture)
    FIELD(Engine::Ref<Engine::Camera>, uiCamera);
    FIELD(Engine::Ref<Engine::Canvas>, renderCanvas);
    FIELD(Engine::Ref<Engine::Image>, sourceImage);
    FIELD(Engine::Ref<Engine::Material>, targetMaterial);
    FIELD(Engine::Ref<Engine::Texture>, frontTexture);
    FIELD(Engine::Ref<Engine::Texture>, backTexture);
    void onStart() override;
    void onDestroyed() override;

private:
    std::unique_ptr<Engine::RenderTexture> uiRenderTexture;
};
