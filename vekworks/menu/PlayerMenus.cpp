#include "vekworks/menu/PlayerMenus.h"

#include <algorithm>

#include "engine/input/InputMaps.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputModule.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/canvas/OptionalMouseInputModule.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::SceneObject;

void PlayerMenus::onEnabled() {
    hear(EventManager::OnInitialiseScene, &PlayerMenus::OnInitialiseScene);
    hear(EventManager::OnAddSubScene, &PlayerMenus::OnAddSubScene);
    hear(EventManager::OnEnterGameState, &PlayerMenus::OnChangeGameState);
    hear(EventManager::OnExitGameState, &PlayerMenus::OnChangeGameState);
    hear(EventManager::OnMouseOverMenu, &PlayerMenus::OnMouseOverMenu);
    hear(EventManager::OnChangeLanguage, &PlayerMenus::OnChangeLanguage);
}

void PlayerMenus::onDestroyed() {
    for (const Menus* list : {&menus, &dupSpeechMenus, &customMenus})
        for (const auto& menu : *list)
            if (menu->menuSource == MenuSource::CanvasTemplate && menu->runtimeCanvas)
                Engine::destroy(&menu->runtimeCanvas->object());
}

// ---- Finding

namespace {

/// Menus are written down, but not made yet.
bool isTooEarly(const PlayerMenus::Menus& menus) {
    return menus.empty() && !KickStarter::menuManager().menus.empty();
}

void warnOfTooEarly(const std::string& operation) {
    VekDebug::LogError("A custom script is calling 'PlayerMenus." + operation +
                       " ()' before the Menus have been initialised - consider adjusting your script's Script "
                       "Execution Order.");
}

}

Menu* PlayerMenus::GetMenuWithName(const std::string& menuName) {
    const std::string name = AdvGame::ConvertTokens(menuName);
    const PlayerMenus& all = KickStarter::playerMenus();
    if (isTooEarly(all.menus)) {
        warnOfTooEarly("GetMenuWithName");
        return nullptr;
    }
    for (const auto& menu : all.menus)
        if (menu->title == name) return menu.get();
    VekDebug::LogWarning("Couldn't find menu with the name '" + name + "'");
    return nullptr;
}

MenuElement* PlayerMenus::GetElementWithName(const std::string& menuName, const std::string& menuElementName) {
    const std::string name = AdvGame::ConvertTokens(menuName);
    const std::string elementName = AdvGame::ConvertTokens(menuElementName);
    const PlayerMenus& all = KickStarter::playerMenus();
    if (isTooEarly(all.menus)) {
        warnOfTooEarly("GetElementWithName");
        return nullptr;
    }
    for (const auto& menu : all.menus)
        if (menu->title == name)
            if (MenuElement* found = menu->GetElementWithName(elementName)) return found;
    VekDebug::LogWarning("Couldn't find menu element '" + elementName + "' in a menu named '" + name + "'");
    return nullptr;
}

std::vector<Menu*> PlayerMenus::GetMenus(bool includeDuplicatesAndCustom) {
    std::vector<Menu*> found;
    const PlayerMenus& all = KickStarter::playerMenus();
    if (isTooEarly(all.menus)) {
        VekDebug::LogError(
            "A script is calling 'PlayerMenus.GetMenus ()' before the Menus have been initialised - if this is a "
            "custom script, consider adjusting it's Script Execution Order.");
        return found;
    }
    const auto add = [&](const Menus& list) {
        for (const auto& menu : list) found.push_back(menu.get());
    };
    add(all.menus);
    if (includeDuplicatesAndCustom) {
        add(all.dupSpeechMenus);
        add(all.customMenus);
    }
    return found;
}

Menu* PlayerMenus::GetMenuWithCanvas(const Engine::Canvas* canvas) const {
    if (!canvas) return nullptr;
    for (const Menus* list : {&dupSpeechMenus, &menus, &customMenus})
        for (const auto& menu : *list)
            if (menu->runtimeCanvas == canvas) return menu.get();
    return nullptr;
}

// ---- Start

namespace {

void warnOfMissingKey(const Menu& menu) {
    if (menu.appearType == AppearType::OnInputKey && !Engine::InputMaps::buttons().has(menu.toggleKey) &&
        !(KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen))
        VekDebug::LogWarning("No '" + menu.toggleKey + "' button exists - please define one in the Input Manager.");
}

}

void PlayerMenus::OnInitPersistentEngine() {
    RebuildMenus();
}

void PlayerMenus::RebuildMenus(MenuManager* menuManager) {
    if (!menuManager) menuManager = &KickStarter::menuManager();
    for (const auto& menu : menus)
        if (menu->menuSource == MenuSource::CanvasTemplate && !menu->GetsDuplicated() && menu->runtimeCanvas)
            Engine::destroy(&menu->runtimeCanvas->object());
    retired.insert(retired.end(), menus.begin(), menus.end());
    menus.clear();
    menuManager->Upgrade();
    pausePicture.texture = menuManager->pauseTexture;
    for (const auto& definition : menuManager->menus) {
        if (!definition) continue;
        const auto menu = std::make_shared<Menu>();
        menu->Copy(*definition);
        if (!menu->GetsDuplicated()) {
            if (menu->menuSource == MenuSource::CanvasInScene)
                menu->LoadCanvasUI(false);
            else if (menu->appearType == AppearType::MouseOver)
                menu->LoadCanvasUI();
        }
        menu->Recalculate();
        menus.push_back(menu);
        menu->Initalise();
        warnOfMissingKey(*menu);
    }
    UpdatePauseMenusRecord();
    CreateEventSystem();
    OnChangeLanguage(Options::GetLanguage());
    for (const auto& menu : menus) menu->Recalculate();
    EventManager::Call_OnGenerateMenus();
    startRoutine(CycleMouseOverUIs());
}

void PlayerMenus::CreateEventSystem() {
    if (Engine::EventSystem* local = Engine::EventSystem::current()) {
        if (eventSystem) return;
        eventSystem = local;
        VekDebug::LogWarning(
            "The scene has an EventSystem of its own, which is used instead of the framework's. A template for all "
            "scenes can be named in the Menu Manager.",
            local);
        return;
    }
    const MenuManager& manager = KickStarter::menuManager();
    if (manager.eventSystem) {
        eventSystem = manager.eventSystem->make().getBelow<Engine::EventSystem>(true);
    } else if (std::ranges::any_of(menus, [](const auto& menu) { return menu->IsCanvasUI(); })) {
        SceneObject& object = SceneObject::make("EventSystem");
        eventSystem = &object.add<Engine::EventSystem>();
        if (KickStarter::settingsManager().inputMethod != InputMethod::TouchScreen)
            object.add<OptionalMouseInputModule>();
        else
            object.add<Engine::InputModule>();
    }
}

/// So that their layout exists before the pointer comes over them.
Engine::Routine PlayerMenus::CycleMouseOverUIs() {
    const auto isMeant = [](const Menu& menu) {
        return menu.IsCanvasUI() && menu.appearType == AppearType::MouseOver && !menu.isEnabled;
    };
    EachMenu([&](Menu& menu) {
        if (isMeant(menu)) menu.EnableUI();
    });
    co_await Engine::endOfFrame();
    EachMenu([&](Menu& menu) {
        if (isMeant(menu)) menu.DisableUI();
    });
}

void PlayerMenus::ShowEnabledOnStartMenus() {
    EachMenu(menus, [](Menu& menu) { menu.EnableOnStart(); });
}

void PlayerMenus::OnInitialiseScene() {
    CreateEventSystem();
    EachMenu(menus, [](Menu& menu) { menu.AfterSceneChange(); });
    EachMenu(customMenus, [](Menu& menu) { menu.AfterSceneChange(); });
    UpdatePauseMenusRecord();
    startRoutine(CycleMouseOverUIs());
}

void PlayerMenus::OnAddSubScene(SubScene* /*subScene*/) {
    EachMenu([](Menu& menu) {
        if (menu.menuSource != MenuSource::CanvasInScene) return;
        menu.LoadCanvasUI();
        menu.Initalise();
    });
}

void PlayerMenus::ClearParents() {
    EachMenu([](Menu& menu) { menu.ClearParent(); });
}

// ---- Changes that all menus hear of

void PlayerMenus::RecalculateAll() {
    if (MainCamera* camera = KickStarter::mainCamera()) camera->RecalculateRects();
    KickStarter::playerMenus().EachMenu([](Menu& menu) { menu.Recalculate(); });
}

void PlayerMenus::ResetInventoryBoxes() {
    const PlayerMenus& all = KickStarter::playerMenus();
    const auto reset = [](Menu& menu) {
        if (std::ranges::any_of(menu.elements,
                                [](const auto& element) { return dynamic_cast<const MenuItems*>(element.get()); }))
            menu.Recalculate();
    };
    all.EachMenu(all.menus, reset);
    all.EachMenu(all.customMenus, reset);
}

void PlayerMenus::RefreshDialogueOptions() {
    KickStarter::playerMenus().EachMenu([](Menu& menu) { menu.RefreshDialogueOptions(); });
}

void PlayerMenus::CreateRecipe() {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    Recipe* recipe = inventory.CalculateRecipe();
    if (!recipe || !inventory.PerformCrafting(*recipe, recipe->onCreateRecipe == OnCreateRecipe::SelectItem))
        return;
    EventManager::Call_OnCraftingSucceed(recipe);
    AdvGame::RunActionListAsset(recipe->actionListOnCreate);
    if (recipe->onCreateRecipe == OnCreateRecipe::RunActionList) AdvGame::RunActionListAsset(recipe->invActionList);
}

void PlayerMenus::OnChangeLanguage(int language) {
    EachMenu([&](Menu& menu) {
        for (const auto& element : menu.elements) element->UpdateLabel(language);
    });
}

void PlayerMenus::OnChangeGameState(GameState gameState) {
    if (gameState != GameState::Cutscene) return;
    EachMenu([](Menu& menu) {
        if (!menu.IsOff()) menu.UpdateInteractability();
    });
}

void PlayerMenus::OnMouseOverMenu(Menu* menu, MenuElement* element, int slot) {
    const PlayerInput* input = KickStarter::playerInput();
    SceneSettings* scene = KickStarter::sceneSettings();
    if (!menu || !element || !scene || menu->ignoreMouseClicks ||
        menu->CanCurrentlyKeyboardControl(KickStarter::stateHandler().gameState()) ||
        (interactionMenuIsOn && menu->appearType != AppearType::OnInteraction))
        return;
    const DragState dragState = input ? input->GetDragState() : DragState::None;
    const auto canDropOnto = [element] {
        const auto* box = dynamic_cast<const MenuInventoryBox*>(element);
        const auto* crafting = dynamic_cast<const MenuCrafting*>(element);
        return (box && (box->inventoryBoxType == Vek_InventoryBoxType::Default ||
                        box->inventoryBoxType == Vek_InventoryBoxType::CustomScript ||
                        box->inventoryBoxType == Vek_InventoryBoxType::Container)) ||
               (crafting && crafting->craftingType == CraftingElementType::Ingredients);
    };
    if (dragState == DragState::None || (dragState == DragState::Inventory && canDropOnto()))
        scene->PlayDefaultSound(element->GetHoverSound(slot), false);
}

// ---- Menus that pause

bool PlayerMenus::ArePauseMenusOn(const Menu* excludingMenu) const {
    if (!excludingMenu) return areAnyPauseMenusOn;
    bool found = false;
    EachMenu([&](const Menu& menu) { found |= &menu != excludingMenu && menu.IsEnabled() && menu.IsBlocking(); });
    return found;
}

void PlayerMenus::UpdatePauseMenusRecord() {
    areAnyPauseMenusOn = false;
    EachMenu([&](const Menu& menu) {
        areAnyPauseMenusOn |= (menu.IsEnabled() || menu.IsFading()) && menu.IsBlocking();
    });
}

void PlayerMenus::ForceOffAllMenus(bool onlyPausing) {
    EachMenu([&](Menu& menu) {
        if (menu.IsEnabled() && (!onlyPausing || menu.IsBlocking())) menu.ForceOff(true);
    });
}

void PlayerMenus::CrossFade(Menu* menuTo) {
    if (!menuTo) return;
    if (menuTo->isLocked) {
        VekDebug::Log("Cannot crossfade to menu " + menuTo->title + " as it is locked.");
        return;
    }
    if (menuTo->IsEnabled()) return;
    const Engine::Ref<Menu> target = menuTo;
    const PlayerInput* input = KickStarter::playerInput();
    crossFadeFrom = nullptr;
    EachMenu(menus, [&](Menu& menu) {
        if (!menu.IsVisible() || menu.appearType == AppearType::OnHotspot || !menu.HasTransition()) {
            menu.ForceOff(false);
        } else if (menu.appearType == AppearType::DuringConversation && input && input->IsInConversation()) {
            VekDebug::LogWarning("Cannot turn off Menu '" + menu.title +
                                 "' as a Conversation is currently active.");
        } else {
            menu.TurnOff(true);
            crossFadeFrom = &menu;
        }
    });
    if (crossFadeFrom)
        crossFadeTo = target;
    else if (target)
        target->TurnOn(true);
}

void PlayerMenus::CheckCrossfade(const Menu* menu) {
    if (!menu || menu != crossFadeFrom || !crossFadeTo) return;
    crossFadeFrom->ForceOff(false);
    const Engine::Ref<Menu> target = std::exchange(crossFadeTo, nullptr);
    if (target) target->TurnOn(true);
}

bool PlayerMenus::IsSavingLocked(const Action* actionToIgnore, bool showDebug) const {
    const auto refuse = [&](const char* reason) {
        if (showDebug) VekDebug::LogWarning(std::string("Cannot save at this time - ") + reason);
        return true;
    };
    const PlayerInput* input = KickStarter::playerInput();
    const Conversation* conversation = input ? input->activeConversation.get() : nullptr;
    const GameState state = Present::state();
    if (state == GameState::DialogOptions) {
        if (!KickStarter::settingsManager().allowGameplayDuringConversations)
            return refuse("a Conversation is active.");
        if (conversation && conversation->HasActionListOverride()) return refuse("a Conversation is active.");
        if (conversation && conversation->isTimed) return refuse("a timed Conversation is active.");
    }
    if (state == GameState::Paused && conversation) return refuse("a Conversation is active.");
    const ActionListManager* lists = KickStarter::actionListManager();
    if (lists && lists->IsGameplayBlocked(actionToIgnore, showDebug)) return true;
    return lockSave && refuse("saving has been manually locked.");
}

// ---- Menus made by code

void PlayerMenus::RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff) {
    if (!menu) return;
    if (std::ranges::find(customMenus, menu) != customMenus.end()) {
        VekDebug::LogWarning("Already registed custom menu '" + menu->title + "'");
        return;
    }
    customMenus.push_back(menu);
    menu->deleteUIWhenTurnOff = deleteWhenTurnOff;
    menu->id = -(menu->id + 100 * int(customMenus.size() - 1));
    VekDebug::Log("Registered custom menu '" + menu->title + "'");
}

void PlayerMenus::UnregisterCustomMenu(const Menu* menu, bool showError) {
    if (!menu) return;
    const auto found = std::ranges::find(customMenus, menu, [](const auto& entry) { return entry.get(); });
    if (found == customMenus.end()) {
        if (showError) VekDebug::LogWarning("Custom menu '" + menu->title + "' is not registered.");
        return;
    }
    retired.push_back(*found);
    customMenus.erase(found);
    VekDebug::Log("Unregistered custom menu '" + menu->title + "'");
}

std::vector<Menu*> PlayerMenus::GetRegisteredCustomMenus() const {
    std::vector<Menu*> found;
    for (const auto& menu : customMenus) found.push_back(menu.get());
    return found;
}

void PlayerMenus::DestroyCustomMenus() {
    for (const auto& menu : customMenus)
        if (menu->runtimeCanvas) Engine::destroy(&menu->runtimeCanvas->object());
    retired.insert(retired.end(), customMenus.begin(), customMenus.end());
    customMenus.clear();
    UpdatePauseMenusRecord();
}

// ---- Selection by keys and pads

bool PlayerMenus::IsEventSystemSelectingObject(const SceneObject* object) const {
    return eventSystem && object && eventSystem->selected() == object;
}

bool PlayerMenus::DeselectEventSystemMenu(const Menu* menu) {
    const SceneObject* selected = eventSystem ? eventSystem->selected() : nullptr;
    if (!selected || !menu || !menu->runtimeCanvas) return false;
    while (selected && selected != &menu->runtimeCanvas->object()) selected = selected->parent();
    if (selected) eventSystem->select(nullptr);
    return selected;
}

void PlayerMenus::FindFirstSelectedElement(const Menu* menuToIgnore) {
    if (!eventSystem || eventSystem->selected()) return;
    for (const auto& menu : menus) {
        if (menu.get() == menuToIgnore || !menu->IsEnabled()) continue;
        if (SceneObject* object = menu->GetObjectToSelect()) return SelectUIElement(object);
    }
}

namespace {

Engine::Routine selectInNextFrame(Engine::Ref<Engine::EventSystem> events, Engine::Ref<SceneObject> object) {
    co_await Engine::nextFrame();
    if (events && object && object->isActive()) events->select(object);
}

Engine::Routine disableInNextFrame(Engine::Ref<Menu> menu) {
    co_await Engine::nextFrame();
    if (menu && menu->IsOff()) menu->DisableUI();
}

}

void PlayerMenus::SelectUIElement(SceneObject* object) {
    if (!eventSystem || !object) return;
    eventSystem->select(nullptr);
    stopRoutines("selectInNextFrame");
    startRoutine(selectInNextFrame(eventSystem.get(), object), "selectInNextFrame");
}

void PlayerMenus::DiableUIInNextFrame(Menu* menu) {
    startRoutine(disableInNextFrame(menu));
}

// ---- Save screenshots

void PlayerMenus::PreScreenshotBackup() {
    EachMenu([](Menu& menu) { menu.PreScreenshotBackup(); });
}

void PlayerMenus::PostScreenshotBackup() {
    EachMenu([](Menu& menu) { menu.PostScreenshotBackup(); });
}

}
