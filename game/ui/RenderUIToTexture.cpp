#include "game/ui/RenderUIToTexture.h"

#include "engine/platform/Screen.h"

using namespace Engine;

void RenderUIToTexture::onStart() {
    const int width = Screen::width(), height = Screen::height();
    uiRenderTexture = std::make_unique<RenderTexture>(width, height);
    uiRenderTexture->setFilter(Texture::Filter::Point);
    uiCamera->target = uiRenderTexture.get();
    uiCamera->orthographic = true;
    uiCamera->orthographicSize = float(height / 2);
    const float z = uiCamera->transform().position().z;
    uiCamera->transform().setPosition({float(width) / 2, float(height) / 2, z});
    renderCanvas->mode = Canvas::Mode::Camera;
    renderCanvas->camera = uiCamera;
    if (sourceImage) sourceImage->object().setParent(&renderCanvas->object(), false);
    if (!targetMaterial) return;
    // On purpose not as the names suggest
    targetMaterial->set("_MainTex", frontTexture.get());
    targetMaterial->set("_FrontTex", backTexture.get());
    targetMaterial->set("_RenderTex", uiRenderTexture.get());
}

void RenderUIToTexture::onDestroyed() {
    if (uiCamera && uiRenderTexture && uiCamera->target == uiRenderTexture.get()) uiCamera->target = nullptr;
    uiRenderTexture.reset();
}
