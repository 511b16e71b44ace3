/*
 * Keeps the books for a stack of one inventory item: creating, counting, splitting, merging,
 * finding its collection, and saving. Stacks made from an item go through Begin, which copies the
 * item's starting values into `own`; setCount comes after it, because the limit is read from the
 * item. Copies point to the same `own`, so a property changed in one part of a split stack changes
 * in the other too. TakeFrom and Clear set the transfer count and then call
 * CreateTransferInstance, which takes the items out and raises the event. Loading creates a fresh
 * stack first, then lays the saved texts over it.
 */
#include "vekworks/inventory/InvInstance.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/MatchingInvInteractionData.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

// ---- Creation

InvInstance::InvInstance(int _itemID, int _count) : InvInstance(InventoryManager::FindItem(_itemID), _count) {
    // The delegated constructor sets -1 if there is no item. The requested ID is kept even then,
    // though the stack still counts as empty.
    itemID = _itemID;
}

InvInstance::InvInstance(const std::string& _itemName, int _count)
    : InvInstance(InventoryManager::FindItem(_itemName), _count) {}

InvInstance::InvInstance(Vek::InvItem* _invItem, int _count) : itemID(_invItem ? _invItem->id : -1) {
    Begin(_invItem);
    // An item that can't be carried in multiples gets a count of 1 whatever was asked for, even 0.
    setCount(invItem && !invItem->canCarryMultiple ? 1 : _count);
}

InvInstance::InvInstance(const ContainerItem& containerItem) : itemID(containerItem.ItemID()) {
    Begin(containerItem.InvItem());
    setCount(containerItem.Count());
}

InvInstance::InvInstance(int _itemID, int _count, std::string_view propertyData,
                         std::string_view disabledInteractionData, std::string_view disabledCombineIndices,
                         bool alreadyRead)
    : InvInstance(_itemID, _count) {
    // Needs the properties that Begin has copied, and a count above 0: GetProperty finds nothing
    // in an empty stack, so its property text has no effect.
    LoadPropertyData(propertyData);
    LoadDisabledInteractionData(disabledInteractionData);
    LoadDisabledCombineData(disabledCombineIndices);
    this->alreadyRead = alreadyRead;
}

InvInstance::InvInstance(const InvInstance& other)
    : std::enable_shared_from_this<InvInstance>(), itemID(-1), count(-1) {
    // An empty original gives an empty copy, with -1 as ID and count. In any copy the transfer
    // count and the select mode start afresh, so nothing is picked out.
    if (!IsValid(&other)) return;
    itemID = other.itemID;
    invItem = other.invItem;
    own = other.own;
    matchingInvInteractionData = other.matchingInvInteractionData;
    lastInteractionIndex = other.lastInteractionIndex;
    alreadyRead = other.alreadyRead;
    setCount(other.count);
}

void InvInstance::Begin(Vek::InvItem* item) {
    if (!item) return;
    item->Upgrade();
    invItem = {item, &KickStarter::inventoryManager()};
    own->cursorIcon = item->cursorIcon;
    own->invVars = item->vars;
    // In Single mode the item's own interactions all begin enabled, whatever their starting state
    // says. Combinations follow theirs in any mode.
    if (KickStarter::settingsManager().InventoryInteractions() != InventoryInteractions::Single)
        for (const InvInteraction& interaction : item->interactions)
            if (interaction.disabledOnStart) own->disabledInteractionIDs.insert(interaction.ID());
    for (const InvCombineInteraction& interaction : item->combineInteractions)
        if (interaction.disabledOnStart) own->disabledCombineIDs.insert(interaction.ID());
}

bool InvInstance::CanBeAnimated() const {
    return (own->cursorIcon.texture && own->cursorIcon.isAnimated) || (invItem && invItem->activeTex);
}

// ---- Count

void InvInstance::setCount(int value) {
    // Cut to the limits without notice: with a maxCount of 10, 12 becomes 10, and -3 becomes 0.
    count = std::max(value, 0);
    if (invItem && invItem->canCarryMultiple) count = std::min(count, invItem->maxCount);
}

bool InvInstance::HasRoomFor(const InvInstance& other) const {
    // IsValid comes first because it also rules out a null item. Property values aren't compared,
    // just the IDs.
    return IsValid(this) && itemID == other.itemID && invItem->canCarryMultiple && Capacity() > 0;
}

void InvInstance::setTransferCount(int value) {
    // The inner max matters for an empty copy, whose count is -1: std::clamp needs an upper limit
    // that isn't below the lower one.
    transferCount = std::clamp(value, 0, std::max(count, 0));
}

ItemStackingMode InvInstance::ItemStackingMode() const {
    const bool isStack = invItem && invItem->canCarryMultiple && invItem->maxCount > 1 && count > 1;
    return isStack ? invItem->itemStackingMode : Vek::ItemStackingMode::All;
}

void InvInstance::RaiseSelectEvent() {
    EventManager::Call_OnChangeInventory(nullptr, this, InventoryEventType::Select);
}

void InvInstance::AddStack() {
    const int before = transferCount;
    setTransferCount(transferCount + 1);
    // Once the whole stack is picked out, the number stays the same and no event is raised.
    if (transferCount != before) RaiseSelectEvent();
}

void InvInstance::RemoveStack() {
    setTransferCount(transferCount - 1);
    // A transfer count of 0 means the whole stack. Putting back the last picked-out item therefore
    // deselects the stack, or else the player would suddenly hold all of it.
    if (transferCount > 0 || !IsSelected())
        RaiseSelectEvent();
    else
        KickStarter::runtimeInventory().SetNull();
}

std::shared_ptr<InvInstance> InvInstance::CreateTransferInstance() {
    const auto alive = weak_from_this().lock();  // event listeners may remove this stack
    // Looked up before the count drops, since GetSource returns null for a stack without items.
    InvCollection* source = GetSource();
    const auto moved = std::make_shared<InvInstance>(*this);
    // With 5 items and 2 picked out, the new stack gets 2 and 3 stay here. The copy was made while
    // this stack still had its items, so it has the item and shares `own`.
    moved->count = std::min(TransferCount(), count);
    count -= moved->count;
    transferCount = 0;
    EventManager::Call_OnChangeInventory(source, this, InventoryEventType::Remove, moved->count);
    return moved;
}

int InvInstance::TakeFrom(InvInstance& other) {
    if (!HasRoomFor(other)) return 0;
    // Limited by the free space: if 5 are offered to a stack with 8 of 10, 2 move and 3 stay
    // behind.
    const int moved = std::min(other.TransferCount(), Capacity());
    other.setTransferCount(moved);
    setCount(count + moved);  // first, so that event listeners don't miss any items
    // The returned stack is dropped, because its items are already counted here. This raises the
    // Remove event; an Add event is left to the caller.
    other.CreateTransferInstance();
    return moved;
}

void InvInstance::Clear(int amount) {
    if (!IsValid(this) || amount <= 0) return;
    const auto alive = weak_from_this().lock();
    const int pickedOut = transferCount;
    // An amount above the count is cut to it. This overwrites the number picked out, which is put
    // back below: of 5 items with 2 picked out, Clear(1) leaves 4, still with 2 picked out.
    setTransferCount(amount);
    CreateTransferInstance();
    if (!transferCount) setTransferCount(pickedOut);  // the other items stay selected
}

// ---- Collection

InvCollection* InvInstance::GetSource() const {
    if (!IsValid(this)) return nullptr;
    const RuntimeInventory& inventory = KickStarter::runtimeInventory();
    for (InvCollection* collection : {inventory.PlayerInvCollection(), inventory.CraftingInvCollection()})
        if (collection->Contains(this)) return collection;
    const Container* container = GetSourceContainer();
    return container ? container->InvCollection() : nullptr;
}

Container* InvInstance::GetSourceContainer() const {
    if (!IsValid(this)) return nullptr;
    for (Container* container : KickStarter::stateHandler().containers)
        if (container->InvCollection()->Contains(this)) return container;
    return nullptr;
}

InvVar* InvInstance::GetProperty(int propertyID) const {
    if (!IsValid(this)) return nullptr;
    return firstWith(own->invVars, propertyID, &InvVar::id);
}

InvVar* InvInstance::GetProperty(const std::string& propertyName) const {
    if (!IsValid(this)) return nullptr;
    return firstWith(own->invVars, propertyName, &InvVar::label);
}

// ---- Selection

bool InvInstance::IsSelected() const {
    // Compares addresses, so a copy of the selected stack isn't itself selected.
    return KickStarter::runtimeInventory().SelectedInstance() == this;
}

void InvInstance::Select(Vek::SelectItemMode selectItemMode) {
    if (IsValid(this)) KickStarter::runtimeInventory().SelectItem(this, selectItemMode);
}

void InvInstance::Deselect() {
    // Without this check, another stack could be dropped from the player's hand.
    if (IsSelected()) KickStarter::runtimeInventory().SetNull();
}

void InvInstance::setSelectItemMode(Vek::SelectItemMode value) {
    selectItemMode = KickStarter::settingsManager().CanGiveItems() ? value : Vek::SelectItemMode::Use;
}

// ---- Saving

namespace {

constexpr char between = '#';

std::string textOf(const std::set<int>& ids) {
    std::string text;
    for (const int id : ids) text += Engine::textOfNumber(id) + between;
    if (!text.empty()) text.pop_back();
    // An empty set becomes a lone separator, since an empty text makes `read` keep the initial
    // state. {3, 7} becomes "3#7", and {} becomes "#".
    return text.empty() ? std::string(1, between) : text;
}

/// Older saves don't have this text. The interactions that are initially disabled then stay disabled.
void read(std::set<int>& ids, std::string_view text) {
    if (text.empty()) return;
    // The saved IDs replace the initial ones. Otherwise an interaction that was enabled during
    // play would be disabled again after loading.
    ids.clear();
    for (const std::string_view piece : Engine::split(text, between))
        if (const auto id = Engine::numberOfText<int>(piece)) ids.insert(*id);
}

}

std::string InvInstance::GetSaveData(const InvInstance* stack) {
    // An empty slot gets a record only if items can be reordered; otherwise it leaves nothing in
    // the text.
    if (!IsValid(stack)) return KickStarter::settingsManager().canReorderItems ? "-1:0:_:_:_:_|" : "";
    return Engine::textOfNumber(stack->itemID) + ":" + Engine::textOfNumber(stack->count) + ":" +
           stack->GetPropertySaveData() + ":" + stack->GetDisabledInteractionData() + ":" +
           stack->GetDisabledCombineData() + (stack->alreadyRead ? ":True|" : ":False|");
}

std::string InvInstance::GetPropertySaveData() const {
    if (own->invVars.empty()) return std::string(1, between);
    std::string text;
    for (const InvVar& property : own->invVars) {
        // A string property adds just its separator, hence the gap in "3_1004##11_1". Loading goes
        // by ID, so the gap is skipped and the string keeps the value it has.
        if (property.type != VariableType::String)
            text += Engine::textOfNumber(property.id) + "_" + property.GetSaveData();
        text += between;
    }
    text.pop_back();
    return text;
}

void InvInstance::LoadPropertyData(std::string_view dataString) {
    for (const std::string_view piece : Engine::split(dataString, between)) {
        const auto parts = Engine::split(piece, '_');
        const auto id = parts.size() == 2 ? Engine::numberOfText<int>(parts[0]) : std::nullopt;
        // Skips pieces that don't consist of an ID and one value, and IDs that the item doesn't
        // have.
        if (InvVar* property = id && *id >= 0 ? GetProperty(*id) : nullptr) property->LoadData(parts[1]);
    }
}

std::string InvInstance::GetDisabledInteractionData() const {
    return textOf(own->disabledInteractionIDs);
}
void InvInstance::LoadDisabledInteractionData(std::string_view dataString) {
    read(own->disabledInteractionIDs, dataString);
}
std::string InvInstance::GetDisabledCombineData() const {
    return textOf(own->disabledCombineIDs);
}
void InvInstance::LoadDisabledCombineData(std::string_view dataString) {
    read(own->disabledCombineIDs, dataString);
}

}
