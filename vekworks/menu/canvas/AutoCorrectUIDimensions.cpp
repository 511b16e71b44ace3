#include "vekworks/menu/canvas/AutoCorrectUIDimensions.h"

#include "engine/ui/CanvasScaler.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void AutoCorrectUIDimensions::onStart() {
    canvasScaler = get<Engine::CanvasScaler>();
    if (canvasScaler)
        originalReferenceResolution = canvasScaler->referenceResolution;
    else if (updateScale)
        VekDebug::LogWarning(
            "The AutoCorrectUIDimensions component must be attached to the root Canvas object, next "
            "to its CanvasScaler.",
            this);
}

void AutoCorrectUIDimensions::onEnabled() {
    hear(EventManager::OnUpdatePlayableScreenArea, &AutoCorrectUIDimensions::OnUpdatePlayableScreenArea);
    startRoutine(ApplyAtEndOfFrame());
}

Engine::Routine AutoCorrectUIDimensions::ApplyAtEndOfFrame() {
    co_await Engine::endOfFrame();
    OnUpdatePlayableScreenArea();
}

void AutoCorrectUIDimensions::OnUpdatePlayableScreenArea() {
    MainCamera* camera = KickStarter::mainCamera();
    if (!camera) return;
    const Engine::Rect area = camera->GetPlayableScreenArea(true);
    const Engine::Vector2 origin{area.x, area.y}, size{area.width, area.height};
    if (!transformToControl) {
        if (const Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(get<Engine::Canvas>()))
            transformToControl = menu->rectTransform;
    }
    if (updatePosition) {
        if (transformToControl)
            transformToControl->setAnchors(origin + minAnchorPoint * size, origin + maxAnchorPoint * size);
        else
            VekDebug::LogWarning(
                "Cannot find which Transform to reposition with the AutoCorrectUIDimensions component "
                "- either assign the Transform To Control field, or link the Canvas to a Menu.",
                this);
    }
    if (updateScale && canvasScaler && area.width > 0 && area.height > 0)
        canvasScaler->referenceResolution = originalReferenceResolution / size;
}

}
