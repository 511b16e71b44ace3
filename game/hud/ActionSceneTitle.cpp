#include "game/hud/ActionSceneTitle.h"

#include <utility>

#include "game/hud/SceneTitleManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

namespace {

Engine::Ref<const ActionSceneTitle> present;  // whose title is shown, or was last

}

float ActionSceneTitle::Run() {
    Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle");
    if (!menu) return Done();
    if (isRunning) {
        if (menu->IsOff() || present != this) return Done();
        menu->TurnOff(true);
        return Again();
    }
    present = this;
    menu->TurnOn(true);
    if (auto* caption =
            menu->runtimeCanvas ? menu->runtimeCanvas->object().getBelow<SceneTitleManager>(true) : nullptr)
        caption->SetCanvas(sceneTitle, lineID);
    return Again(3);
}

void ActionSceneTitle::Skip() {
    if (std::exchange(isRunning, false) && present != this) return;
    if (Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle")) menu->TurnOff(false);
}

}
