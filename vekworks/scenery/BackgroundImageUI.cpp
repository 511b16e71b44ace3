/*
 * Finds or creates the canvas that backgrounds share, and changes what it shows. Callers get it
 * from Instance, then set or clear a texture, and both ways end in Show, which also switches the
 * image on or off. A missing canvas or image is tolerated: the steps that need it are skipped.
 */
#include "vekworks/scenery/BackgroundImageUI.h"

#include "engine/core/Random.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

BackgroundImageUI* BackgroundImageUI::Instance() {
    static Engine::Ref<BackgroundImageUI> instance;
    if (!instance) instance = Engine::Scenes::findFirst<BackgroundImageUI>();
    if (!instance) {
        const Engine::Template* resource = Resource::BackgroundImageUI();
        if (!resource) return nullptr;
        Engine::SceneObject& object = resource->make();
        object.setName("BackgroundImageUI");
        instance = object.get<BackgroundImageUI>();
        if (!instance) return nullptr;
        // Only a newly made canvas is prepared here. One found in a scene keeps its layer and gets
        // its camera at the first SetTexture, if it has none.
        instance->CorrectLayer();
        instance->AssignCamera();
    }
    return instance;
}

void BackgroundImageUI::PutOnLayer(Engine::Component& shown) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const int layer = Engine::Layers::number(settings.backgroundImageLayer);
    if (layer < 0)
        VekDebug::LogWarning(
            "No '" + settings.backgroundImageLayer + "' layer exists - please define one in the Tags Manager.",
            &shown);
    else
        shown.object().setLayer(layer);
}

void BackgroundImageUI::AssignCamera() {
    if (!canvas || canvas->camera) return;
    if (const BackgroundCamera* camera = BackgroundCamera::Instance())
        canvas->camera = camera->Camera();
    else
        VekDebug::LogWarning("Cannot show a background, because no BackgroundCamera was found", this);
}

void BackgroundImageUI::SetTexture(Engine::Texture* texture) {
    AssignCamera();
    if (canvas) canvas->planeDistance = distance;
    Show(texture);
}

void BackgroundImageUI::ClearTexture(Engine::Texture* texture) {
    // The comparison keeps an image that is turned off late from wiping the texture of its
    // successor.
    if (rawImage && (!texture || rawImage->texture == texture)) Show(emptyTexture);
}

void BackgroundImageUI::Show(Engine::Texture* texture) {
    if (!rawImage) return;
    rawImage->texture = texture;
    rawImage->setEnabled(texture);  // without a texture it would be white
}

void BackgroundImageUI::SetShakeIntensity(float intensity) {
    if (!rawImage) return;
    const auto way = [&] { return 2 * Engine::Random::range(-intensity, intensity); };
    // Intensity 0.2 gives scale 1.004 and moves each axis by up to 0.4 either way. Intensity 0
    // gives scale 1 and no offset, which is how a shake is ended.
    rawImage->transform().setLocalScale(Engine::Vector3(1 + intensity / 50));  // so that no edge comes into view
    const float x = way(), y = way();
    rawImage->transform().setLocalPosition({x, y, 0});
}

}
