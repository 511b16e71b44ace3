#include "vekworks/menu/PlayerMenus.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

void PlayerMenus::RecalculateAll() {
    if (MainCamera* camera = KickStarter::mainCamera()) camera->RecalculateRects();
    for (Menu* menu : GetMenus(true)) menu->Recalculate();
}

void PlayerMenus::CreateRecipe() {
    RuntimeInventory* inventory = KickStarter::runtimeInventory();
    Recipe* recipe = inventory ? inventory->CalculateRecipe() : nullptr;
    if (!recipe || !inventory->PerformCrafting(*recipe, recipe->onCreateRecipe == OnCreateRecipe::SelectItem))
        return;
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnCraftingSucceed(recipe);
    AdvGame::RunActionListAsset(recipe->actionListOnCreate);
    if (recipe->onCreateRecipe == OnCreateRecipe::RunActionList) AdvGame::RunActionListAsset(recipe->invActionList);
}

}
