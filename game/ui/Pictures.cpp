/*
 * Controls how sprites, images and a whole canvas are drawn. The fader, the two mirrors and the
 * keeper of proportions work in each frame, while the sorting of sprites and the drawing into a
 * texture are set up once in onStart. RenderUIToTexture owns the texture that its camera draws
 * into, and so has to detach it at the end.
 */
#include "game/ui/Pictures.h"

#include "engine/frame/Time.h"
#include "engine/platform/Screen.h"
#include "vekworks/character/Char.h"

using namespace Engine;

void SpriteFadeOuter::onStart() {
    spriteRenderer = get<SpriteRenderer>();
    if (!spriteRenderer) setEnabled(false);
    // A duration of 2 takes away 0.5 of alpha per second. Zero or less gives a speed so great that
    // the clamp in SetAlpha ends the fade within one frame.
    fadeSpeed = fadeDuration > 0 ? 1 / fadeDuration : std::numeric_limits<float>::max();
}

void SpriteFadeOuter::onFrame() {
    if (!isStop) SetAlpha(currentAlpha - fadeSpeed * Time::delta());
}

void SpriteFadeOuter::SetAlpha(float alpha) {
    currentAlpha = std::clamp(alpha, 0.0f, 1.0f);
    if (spriteRenderer) spriteRenderer->colour.a = currentAlpha;
}

// After SetAlpha alone, the fade goes on from the new value; this also halts it there.
void SpriteFadeOuter::SetAlphaLast(float alpha) {
    SetAlpha(alpha);
    isStop = true;
}

void SpriteRendererSortLayerSync::onStart() {
    const auto* root = get<SpriteRenderer>();
    if (!root) return;
    for (SpriteRenderer* sprite : object().getAllBelow<SpriteRenderer>(true)) {
        // The root's own renderer is passed over, as raising its order would also raise that of
        // the sprites after it. With the root at 5, all others get 6.
        if (&sprite->object() == &object()) continue;
        sprite->sortingLayer = root->sortingLayer;
        sprite->sortingOrder = root->sortingOrder + 1;
        sprite->material = root->material;
    }
}

void Rym_FrameFlip::onFrame() {
    using enum Vek::Vek_2DFrameFlipping;
    if (frameFlipping == None || !character || !transformToFlip) return;
    const float angle = character->GetSpriteAngle();
    const float fromTop = std::abs(angle - 180);
    if (fromTop < topAngleFreedom || fromTop > 180 - topAngleFreedom) return;
    // For RightMirrorsLeft, 270 is mirrored and 90 isn't; for the other direction it is the
    // reverse.
    const bool isMirrored =
        frameFlipping == RightMirrorsLeft ? angle > 180 && angle <= 360 : angle >= 0 && angle < 180;
    Vector3 scale = transformToFlip->localScale();
    // Without this check the sign would change in each frame. Only the sign changes, so the size
    // of the scale is kept.
    if ((scale.x < 0) == isMirrored) return;
    scale.x = -scale.x;
    transformToFlip->setLocalScale(scale);
}

void ImageFlip::Flip(bool horizontally, bool vertically) {
    auto* image = get<Image>();
    if (!image) return;
    image->flipX = horizontally;
    image->flipY = vertically;
}

void FixedAspectRatio::onStart() {
    const Texture* texture = rawImage ? rawImage->texture.get() : nullptr;
    // Without a usable texture, the ratio set on the component stays in force.
    if (texture && texture->height() > 0) aspectRatio = float(texture->width()) / float(texture->height());
}

void FixedAspectRatio::onFrame() {
    auto& rect = static_cast<RectTransform&>(transform());
    const float height = rect.size().x / aspectRatio;
    // A width of 800 at a ratio of 1.6 gives 500. The height is written only when it differs, so a
    // settled layout is left alone.
    if (aspectRatio > 0 && height != rect.size().y) rect.setHeight(height);
}

void RenderUIToTexture::onStart() {
    if (!uiCamera || !renderCanvas) return;
    const int width = Screen::width(), height = Screen::height();
    uiRenderTexture = std::make_unique<RenderTexture>(width, height);
    uiRenderTexture->setFilter(Texture::Filter::Point);
    uiCamera->target = uiRenderTexture.get();
    uiCamera->orthographic = true;
    // On a screen of 1920 x 1080 this is 540, and the camera moves to 960, 540, the middle of an
    // area as large as the screen.
    uiCamera->orthographicSize = float(height / 2);
    const float z = uiCamera->transform().position().z;
    uiCamera->transform().setPosition({float(width) / 2, float(height) / 2, z});
    renderCanvas->mode = Canvas::Mode::Camera;
    renderCanvas->camera = uiCamera;
    if (sourceImage) sourceImage->object().setParent(&renderCanvas->object(), false);
    if (!targetMaterial) return;
    targetMaterial->set("_MainTex", frontTexture.get());
    targetMaterial->set("_FrontTex", backTexture.get());
    targetMaterial->set("_RenderTex", uiRenderTexture.get());
}

void RenderUIToTexture::onDestroyed() {
    // The camera must let go of the texture before it is destroyed below. A target that something
    // else has set since is left in place.
    if (uiCamera && uiRenderTexture && uiCamera->target == uiRenderTexture.get()) uiCamera->target = nullptr;
    uiRenderTexture.reset();
}
