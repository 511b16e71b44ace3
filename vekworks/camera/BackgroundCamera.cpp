#include "vekworks/camera/BackgroundCamera.h"

#include "engine/scene/Scenes.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

BackgroundCamera* BackgroundCamera::Instance() {
    static Engine::Ref<BackgroundCamera> instance;
    if (!instance) instance = Engine::Scenes::findFirst<BackgroundCamera>();
    if (instance) instance->SetCorrectLayer();
    return instance;
}

void BackgroundCamera::onCreated() {
    UpdateRect();
    SetCorrectLayer();
}

void BackgroundCamera::UpdateRect() {
    const Engine::Camera* main = KickStarter::CameraMain();
    if (main && Camera()) Camera()->viewport = main->viewport;
}

void BackgroundCamera::SetCorrectLayer() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const int layer = Engine::Layers::number(settings.backgroundImageLayer);
    if (layer < 0)
        VekDebug::LogWarning(
            "No '" + settings.backgroundImageLayer + "' layer exists - please define one in the Tags Manager.",
            this);
    else if (Camera())
        Camera()->cullingMask = 1 << layer;
}

}
