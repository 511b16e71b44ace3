#include "vekworks/camera/GameCamera25D.h"

#include "engine/scene/Scenes.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/scenery/BackgroundImage.h"

namespace Vek {

void GameCamera25D::SetActiveBackground() {
    if (!backgroundImage) return;
    BackgroundCamera::Instance();  // makes sure that it exists and sets its layer
    for (BackgroundImage* other : Engine::Scenes::findAll<BackgroundImage>())
        if (other != backgroundImage) other->TurnOff();
    backgroundImage->TurnOn();  // must be last, because others may share its picture
    if (MainCamera* main = KickStarter::mainCamera()) main->PrepareForBackground();
}

}
