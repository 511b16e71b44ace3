/*
 * Converts an item's older data to the current fields, gives out its names and translation ids by
 * index, and splits amounts into stacks. Upgrade can run repeatedly, as it empties or resets the
 * old fields it has converted, and StackSizes relies on that. The interaction methods wrap the
 * definition in a temporary stack of one and pass that to another stack, the inventory or the
 * menus.
 */
#include "vekworks/inventory/InvItem.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

InvCombineInteraction::InvCombineInteraction(int _combineID, ActionListAsset* _actionList,
                                             const std::vector<InvCombineInteraction>& combineInteractions) {
    combineID = _combineID;
    actionList = _actionList;
    Upgrade(combineInteractions);
}

InvItem::InvItem(const std::vector<int>& idArray) {
    id = newID(idArray);
    label = "Inventory item " + std::to_string(id + 1);
}

void InvItem::Upgrade() {
    if (maxCount <= 0) maxCount = 999;
    if (carryOnStart && !canCarryMultiple) count = 1;
    if (carryOnStartID >= 0 && carryOnStartIDs.empty()) carryOnStartIDs = {std::exchange(carryOnStartID, -1)};
    // Separate slots are the same as stacks of one, so three such items later get the sizes 1, 1
    // and 1.
    if (canCarryMultiple && useSeparateSlots) {
        useSeparateSlots = false;
        maxCount = 1;
    }
    if (std::exchange(selectSingle, false)) itemStackingMode = Vek::ItemStackingMode::Single;
    // Without old combine data the current interactions stay; with it they are rebuilt from
    // scratch. The two old lists run in parallel, and a missing action list becomes null.
    if (combineID.empty()) return;
    combineInteractions.clear();
    // Each interaction is built against those already added, so its new id differs from theirs.
    for (size_t i = 0; i < combineID.size(); ++i)
        combineInteractions.push_back(
            InvCombineInteraction(combineID[i], i < combineActionList.size() ? combineActionList[i].get() : nullptr,
                                  combineInteractions));
    combineID.clear();
    combineActionList.clear();
}

// ---- Properties

InvVar* InvItem::GetProperty(int ID) {
    if (ID < 0) return nullptr;
    return firstWith(vars, ID, &InvVar::id);
}

InvVar* InvItem::GetProperty(const std::string& property_name) {
    return firstWith(vars, property_name, &InvVar::label);
}

std::string InvItem::GetLabel(int languageNumber) const {
    const std::string& name = altLabel.empty() ? label : altLabel;
    return RuntimeLanguages::Told(name, lineID, languageNumber, Vek_TextType::InventoryItem);
}

bool InvItem::DoesHaveInventoryInteraction(const InvItem* invItem) const {
    for (const InvCombineInteraction& interaction : combineInteractions)
        if (invItem && interaction.combineID == invItem->id) return true;
    return false;
}

std::vector<int> InvItem::StackSizes(int units) {
    Upgrade();
    std::vector<int> sizes;
    const int most = std::max(maxCount, 1);
    // With at most 10 in a stack, 25 units give 10, 10 and 5. Units stay above the limit only once
    // there are mostStacks full stacks; the rest is then dropped with a warning. An item that
    // can't be carried multiple times gets a single entry with the units unchanged.
    for (; canCarryMultiple && units > most && int(sizes.size()) < mostStacks; units -= most) sizes.push_back(most);
    if (canCarryMultiple && units > most)
        VekDebug::LogWarning("Only " + std::to_string(mostStacks) + " stacks of " + label +
                             " can be created at once");
    else
        sizes.push_back(units);
    return sizes;
}

std::string InvItem::GetTranslatableString(int index) const {
    // Index 1 is the first property, vars[0]; at() throws if the index is past the last one.
    if (index > 0) return vars.at(size_t(index - 1)).textVal;
    return altLabel.empty() ? label : altLabel;
}
int InvItem::GetTranslationID(int index) const {
    return index > 0 ? vars.at(size_t(index - 1)).textValLineID : lineID;
}
Vek_TextType InvItem::GetTranslationType(int index) const {
    return index > 0 ? Vek_TextType::InventoryItemProperty : Vek_TextType::InventoryItem;
}

// ---- Interactions

namespace {

// The stack belongs to no collection and lasts only as long as something shares its ownership.
std::shared_ptr<InvInstance> oneOf(InvItem* item) {
    return std::make_shared<InvInstance>(item, 1);
}

}

void InvItem::RunUseInteraction(int iconID) {
    oneOf(this)->Use(iconID);
}
void InvItem::RunExamineInteraction() {
    oneOf(this)->Examine();
}
void InvItem::CombineWithSelf() {
    const auto stack = oneOf(this);
    stack->Combine(stack.get(), true);
}
void InvItem::CombineWithItem(int otherItemID) {
    oneOf(this)->Combine(std::make_shared<InvInstance>(otherItemID, 1).get(), false);
}
void InvItem::CombineWithItem(InvItem* otherItem) {
    oneOf(this)->Combine(oneOf(otherItem).get(), false);
}
void InvItem::Select() {
    KickStarter::runtimeInventory().SelectItem(oneOf(this).get(), SelectItemMode::Use);
}
void InvItem::ShowInteractionMenus() {
    KickStarter::playerMenus().EnableInteractionMenus(oneOf(this).get());
}
void InvItem::ShowInteractionMenu(Menu* menu, bool includeInventoryItems) {
    if (!menu) return;
    menu->MatchInteractions(oneOf(this).get(), includeInventoryItems);
    menu->TurnOn();
}

}
