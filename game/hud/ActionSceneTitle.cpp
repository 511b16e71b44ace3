#include "game/hud/ActionSceneTitle.h"

#include "game/hud/SceneTitleManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

float ActionSceneTitle::Run() {
    Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle");
    if (!menu) return Done();
    if (isRunning) {
        if (menu->IsOff()) return Done();
        menu->TurnOff(true);
        return Again();
    }
    menu->TurnOn(true);
    if (auto* caption =
            menu->runtimeCanvas ? menu->runtimeCanvas->object().getBelow<SceneTitleManager>(true) : nullptr)
        caption->SetCanvas(sceneTitle, lineID);
    return Again(3);
}

void ActionSceneTitle::Skip() {
    isRunning = false;
    if (Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle")) menu->TurnOff(false);
}

}
