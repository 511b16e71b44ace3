/*
 * Gives the player found items and brings up the menus that show them. The check-and-add action
 * adds an item that isn't held yet and makes its quest active; the item's properties then decide
 * between the pop-up, the strip, both or neither. The strip runs as a task of its own, so the
 * action doesn't wait for it. The other two actions wait for a menu by its title and hand a tester
 * the items of the earlier quests.
 */
#include "game/finds/FindActions.h"

#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/finds/DocGetUIManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

constexpr int firstWithoutPopUp = 900;  // quests from this number on are for people, chapters and posts

using UIType = ItemGetUIManage::UIType;

// The result is null if there is no such menu or if it has no canvas after being turned on, so
// callers check it.
template <class Screen>
Screen* turnOn(const char* title) {
    Menu* menu = PlayerMenus::GetMenuWithName(title);
    if (!menu) return nullptr;
    menu->TurnOn(true);
    return menu->runtimeCanvas ? menu->runtimeCanvas->object().getBelow<Screen>(true) : nullptr;
}

/// Strips come one after the other. Each says what its item said when it was found, for its words can contain variables.
Engine::Routine showStrip(int item, UIType type, std::string details) {
    // Held weakly, for a shared pointer would keep the old collection alive through the wait and
    // expired() could never become true.
    const auto finds = KickStarter::runtimeInventory().PlayerInvCollection()->weak_from_this();
    co_await Engine::seconds(0.5f);
    co_await Engine::until([] {
        const auto* strip = Engine::Scenes::findFirst<DocGetUIManager>();
        return !strip || !strip->IsInView();
    });
    if (finds.expired()) co_return;  // another game has started, with items of its own
    if (auto* strip = turnOn<DocGetUIManager>("DocGet")) {
        strip->SetText(details);
        strip->SetCanvas(InventoryManager::FindItem(item), type);
    }
}

}

std::shared_ptr<ActionInventoryCheckAdd> ActionInventoryCheckAdd::CreateNew_Add(int itemID, int /*amountToAdd*/,
                                                                                int /*playerID*/) {
    auto made = std::make_shared<ActionInventoryCheckAdd>();
    made->invID = itemID;
    return made;
}

float ActionInventoryCheckAdd::Run() {
    // The second call ends here. The first one does all the work below and asks for another call
    // only if it got as far as Show.
    if (isRunning) return Done();
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    InvItem* item = InventoryManager::FindItem(invID);
    // An item that is already held leaves before its quest is touched, so running the action again
    // adds nothing and can't make a completed quest active.
    if (!item || inventory.GetCount(invID) != 0) return 0;
    inventory.Add(invID);
    const int objectiveID = ItemValues::Number(*item, ItemProperty::Quest);
    BeginQuest(objectiveID);
    // Quest 899 goes on to Show. Quest 900 is active by now, but the action ends without a pop-up,
    // a strip or the event.
    if (objectiveID >= firstWithoutPopUp) return 0;
    Show(*item);
    return Again();
}

/// If this item has completed the quest, it stays completed.
void ActionInventoryCheckAdd::BeginQuest(int objectiveID) {
    RuntimeObjectives& objectives = KickStarter::runtimeObjectives();
    const Objective* objective = KickStarter::inventoryManager().GetObjective(objectiveID);
    if (!objective) return;
    const ObjectiveState* state = objectives.GetObjectiveState(objectiveID);
    const bool isOver =
        state && state->stateType == ObjectiveStateType::Complete && objective->lockStateWhenComplete;
    // A quest without a state becomes active, and so does a completed one whose objective doesn't
    // lock.
    if (!isOver) objectives.SetObjectiveState(objectiveID, ObjectiveStateType::Active);
}

void ActionInventoryCheckAdd::Show(InvItem& item) {
    const bool isFull = ItemValues::Number(item, ItemProperty::PopUp),
               isShort = ItemValues::Number(item, ItemProperty::ShortPopUp);
    const bool hasBanner = ItemValues::Number(item, ItemProperty::Banner);
    if (!isFull && !isShort && !hasBanner) return;
    EventManager::Call_InventoryCheckAdd();
    // If an item asks for both forms, the short one wins. An item with only a banner gets the
    // strip and no pop-up.
    const UIType type = isShort ? UIType::Easy : UIType::Info;
    if (hasBanner) Engine::Tasks::start(showStrip(item.id, type, ItemGetUIManage::DetailsOf(&item)));
    if (!isFull && !isShort) return;
    // Only the full form needs the variable. The short one gets its words from DetailsOf in
    // SetCanvas.
    InvVar* details = item.GetProperty(ItemProperty::Details);
    if (!isShort && details)
        GlobalVariables::SetStringValue(Variable::ItemDetails, details->GetDisplayValue(Options::GetLanguage(), 1),
                                        true);
    if (auto* popUp = turnOn<ItemGetUIManage>("ItemGet")) popUp->SetCanvas(&item, type);
}

/// A menu counts as present even while it fades in or out.
float ActionInventoryMenuWait::Run() {
    const Menu* menu = PlayerMenus::GetMenuWithName(stringValue);
    // The first call asks for another whatever the menu does. After that, a title that fits no
    // menu ends the wait.
    return !isRunning || (menu && menu->IsEnabled()) ? Again() : Done();
}

float ActionInventoryDebug::Run() {
    GlobalVariables::SetIntegerValue(Variable::QuestID, objectiveID + 1, true);
    GiveWhatMaraCarries();
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    InventoryManager& manager = KickStarter::inventoryManager();
    for (InvItem& item : manager.items) {
        // With objectiveID 3 the current quest becomes 4, and items with a quest value of 3 or
        // less are added. An item without the property is passed over.
        const InvVar* quest = item.GetProperty(ItemProperty::Quest);
        if (quest && quest->IntegerValue() <= objectiveID) inventory.Add(item.id);
    }
    return 0;
}

}
