// Interactions with a stack, and its labels.
#include <algorithm>

#include "engine/text/Utf.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/MatchingInvInteractionData.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

void tellUse(InvInstance& stack, int iconID) {
    EventManager::Call_OnUseInventory(&stack, iconID);
}

void tellCombination(InvInstance& used, InvInstance& other) {
    EventManager::Call_OnCombineInventory(&used, &other);
}

void clearSelection() {
    KickStarter::runtimeInventory().SetNull();
}

void resetCursor() {
    if (PlayerCursor* cursor = KickStarter::playerCursor()) cursor->ResetSelectedCursor();
}

bool isDraggingItem() {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->GetDragState() == DragState::Inventory;
}

/// The list for combining the stack with this item, or null.
ActionListAsset* listFor(int itemID, const InvInstance& stack) {
    // The first enabled interaction with a list wins. One for the right item but without a list
    // doesn't end the search.
    for (const InvCombineInteraction* interaction : stack.CombineInteractions())
        if (interaction->combineID == itemID && interaction->actionList) return interaction->actionList;
    return nullptr;
}

}

// ---- Using. Event listeners may remove the stack, so `kept` keeps it alive until the function ends.

void InvInstance::Examine() {
    // IsValid also makes sure that there is an item, so it has to come before the look at its
    // list.
    if (!IsValid(this) || !invItem->lookActionList) return;
    const auto kept = weak_from_this().lock();
    // Fetched before the event, so the list that runs is the one the item had on entry, whatever
    // the listeners do.
    const Engine::Ref<ActionListAsset> list = invItem->lookActionList;
    tellUse(*this, KickStarter::cursorManager().lookCursor_ID);
    AdvGame::RunActionListAsset(list);
}

void InvInstance::Use(bool selectIfUnhandled) {
    if (!IsValid(this) || !Present::canReachThings()) return;
    const auto kept = weak_from_this().lock();
    if (const Engine::Ref<ActionListAsset> list = invItem->useActionList) {
        // The hand is emptied before the event and the list, so both begin with nothing selected.
        // The other two ways of using a stack leave the selection alone.
        clearSelection();
        tellUse(*this, 0);
        AdvGame::RunActionListAsset(list);
    } else if (selectIfUnhandled && KickStarter::settingsManager().CanSelectItems(true)) {
        Select(Vek::SelectItemMode::Use);
    }
}

void InvInstance::Use(int iconID) {
    if (!IsValid(this) || !Present::canReachThings()) return;
    const auto kept = weak_from_this().lock();
    // An interaction without a list is passed over here. This also keeps the two methods from
    // calling each other forever, because the one for a chosen interaction comes back here if that
    // has no list.
    for (const InvInteraction* interaction : Interactions())
        if (interaction->icon.id == iconID && interaction->actionList) return Use(*interaction);
    const SettingsManager& settings = KickStarter::settingsManager();
    // Without a matching interaction, certain icons select the item instead. That ends the use: no
    // event is raised here and no unhandled list runs. If both settings name the same icon, Use
    // wins over Give.
    if (settings.InventoryInteractions() == InventoryInteractions::Multiple && settings.CanSelectItems(false)) {
        if (settings.selectInvWithUnhandled && iconID == settings.selectInvWithIconID)
            return Select(Vek::SelectItemMode::Use);
        if (settings.giveInvWithUnhandled && iconID == settings.giveInvWithIconID)
            return Select(Vek::SelectItemMode::Give);
    }
    // Nothing else took the icon, so the cursor manager's general list for it runs.
    tellUse(*this, iconID);
    AdvGame::RunActionListAsset(KickStarter::cursorManager().GetUnhandledInteraction(iconID));
}

void InvInstance::Use(const InvInteraction& chosen) {
    // Falls back to the icon. Another enabled interaction with the same icon may still have a
    // list; if not, the icon is treated as unhandled.
    if (!chosen.actionList) return Use(chosen.icon.id);
    if (!IsValid(this) || !Present::canReachThings()) return;
    const auto kept = weak_from_this().lock();
    // Read from `chosen` before the event, so that nothing depends on that reference once
    // listeners have run.
    const Engine::Ref<ActionListAsset> list = chosen.actionList;
    tellUse(*this, chosen.icon.id);
    AdvGame::RunActionListAsset(list);
}

void InvInstance::RunDefaultInteraction() {
    // Works on a copy with the same count and shared properties. Listeners are handed the copy,
    // and if the icon selects the item, the copy is what gets selected. An empty stack gives an
    // empty copy, on which Use does nothing.
    if (const int iconID = GetFirstStandardIcon(); iconID >= 0) std::make_shared<InvInstance>(*this)->Use(iconID);
}

// ---- Combining

ActionListAsset* InvInstance::CombinationWith(const InvInstance& other) const {
    // The other stack's interactions come first. If item 4 is used on item 9, this looks in 9 for
    // a combination with 4, and then, if the settings allow the reverse, in 4 for one with 9.
    if (ActionListAsset* list = listFor(itemID, other)) return list;
    return KickStarter::settingsManager().reverseInventoryCombinations ? listFor(other.itemID, *this) : nullptr;
}

bool InvInstance::FitsWith(const InvInstance& other) const {
    const ActionListAsset* list = CombinationWith(other);
    return list && !list->OnlySpeaks();
}

void InvInstance::Combine(InvInstance* other, bool allowSelfCombining) {
    if (!IsValid(this) || !IsValid(other)) return;
    const auto kept = weak_from_this().lock(), otherKept = other->weak_from_this().lock();
    // Two stacks of the same item, or one stack with itself, are merged or picked from instead of
    // looking for a list. With allowSelfCombining they are treated like different items.
    if (itemID == other->itemID && !allowSelfCombining) return CombineAlike(*other);

    const SettingsManager& settings = KickStarter::settingsManager();
    tellCombination(*this, *other);
    // Looked up after the event, so a listener that switches a combination on or off still affects
    // this one.
    Engine::Ref<ActionListAsset> list = CombinationWith(*other);
    if (list) {
        if (settings.inventoryDisableDefined) clearSelection();
        AdvGame::RunActionListAsset(list);
        return;
    }
    if (settings.inventoryDisableUnhandled) clearSelection();
    // The item's own list for unhandled combinations goes before the general one.
    list = invItem ? invItem->unhandledCombineActionList : nullptr;
    if (!list) list = KickStarter::inventoryManager().unhandledCombine;
    AdvGame::RunActionListAsset(list);
    if (!Present::inHand()) resetCursor();  // that would deselect the item
}

/// Combines a stack with itself or with another one of the same item.
void InvInstance::CombineAlike(InvInstance& other) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // In this case a click is meant to open the interaction menu, so the look settings below don't
    // examine the item directly.
    const bool isMenuOpened = settings.InventoryInteractions() != InventoryInteractions::Single &&
                              settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction;
    if (settings.InventoryDragDrop()) {
        // With a threshold of 0 or less, clicks and drags aren't told apart and count as drags.
        // With a threshold of 5, a release without a drag follows inventoryDropLookNoDrag instead.
        const bool isDragged = settings.dragDropThreshold <= 0 || isDraggingItem();
        const bool looks = isDragged ? settings.inventoryDropLook : settings.inventoryDropLookNoDrag;
        if (!isMenuOpened) {
            // Examining doesn't end the method: the stacks are still merged or deselected below.
            if (looks) other.Examine();
        } else if (settings.dragDropThreshold > 0 && !isDraggingItem() && settings.inventoryDropLookNoDrag) {
            return KickStarter::runtimeInventory().ShowInteractions(this);
        }
    }
    if (&other == this) {
        // Each click on the selected stack picks out one more. Of 3 items with 1 picked out, two
        // clicks make it 3; then CanStack is false, and the next click goes on to clear the
        // selection.
        if (IsSelected() && CanStack()) return AddStack();
    } else {
        // Must be found before the transfer. If that empties this stack, GetSource returns null
        // and the collection would not be cleaned.
        InvCollection* source = GetSource();
        // This stack gives and the other one receives. Lent items aren't carried by the player, so
        // they must not be added to a carried stack.
        const int moved = IsLent() ? 0 : other.TakeFrom(*this);
        // TakeFrom has already raised the Remove event for this stack; this is its counterpart for
        // the one that grew.
        if (moved) EventManager::Call_OnChangeInventory(nullptr, &other, InventoryEventType::Add, moved);
        if (source) source->Clean();
        PlayerMenus::ResetInventoryBoxes();
    }
    // Reached after a merge as well as after a click on a single stack. Both stacks are still
    // alive even if the collection let go of them, because Combine holds on to them.
    clearSelection();
    tellCombination(*this, other);
    resetCursor();
}

// ---- Available interactions

std::vector<InvInteraction*> InvInstance::Interactions() const {
    // The pointers lead into the item's own list, so they must not outlive a change to it.
    // Positions count enabled interactions: if the item's first one is disabled, its second one is
    // at 0.
    std::vector<InvInteraction*> enabled;
    if (!invItem) return enabled;
    for (InvInteraction& interaction : invItem->interactions)
        if (!own->disabledInteractionIDs.contains(interaction.ID())) enabled.push_back(&interaction);
    return enabled;
}

std::vector<InvCombineInteraction*> InvInstance::CombineInteractions() const {
    std::vector<InvCombineInteraction*> enabled;
    if (!invItem) return enabled;
    for (InvCombineInteraction& interaction : invItem->combineInteractions)
        if (!own->disabledCombineIDs.contains(interaction.ID())) enabled.push_back(&interaction);
    return enabled;
}

namespace {

/// True if this changed anything.
bool switchOn(std::set<int>& disabledIDs, int ID, bool state) {
    // Switching to the state it already has returns false, which keeps the callers from shifting
    // the cycling position twice.
    return state ? disabledIDs.erase(ID) > 0 : disabledIDs.insert(ID).second;
}

}

void InvInstance::SetInteractionState(int ID, bool state, bool useCursorID) {
    if (!invItem) return;
    const auto& all = invItem->interactions;
    // Searches the disabled ones too, or they could never be enabled again. If several share the
    // icon, the first is changed.
    const auto found = std::ranges::find_if(
        all, [&](const InvInteraction& one) { return (useCursorID ? one.icon.id : one.ID()) == ID; });
    if (found == all.end() || !switchOn(own->disabledInteractionIDs, found->ID(), state)) return;
    // Moves the remembered position along with the list. With three enabled interactions and the
    // position at 2, disabling the first makes it 1, which is still the same interaction; enabling
    // it again makes it 2.
    if (found - all.begin() <= lastInteractionIndex) lastInteractionIndex += state ? 1 : -1;
}

void InvInstance::SetCombineInteractionState(int ID, bool state, bool useItemID) {
    if (!invItem) return;
    const auto& all = invItem->combineInteractions;
    const auto found = std::ranges::find_if(
        all, [&](const InvCombineInteraction& one) { return (useItemID ? one.combineID : one.ID()) == ID; });
    if (found == all.end() || !switchOn(own->disabledCombineIDs, found->ID(), state)) return;
    // Combinations are counted on from the item's own enabled interactions. With 2 of those, the
    // first combination is at 2, so disabling it turns a remembered 3 into 2.
    if (int(Interactions().size()) + (found - all.begin()) <= lastInteractionIndex)
        lastInteractionIndex += state ? 1 : -1;
}

int InvInstance::GetFirstStandardIcon() const {
    const auto enabled = Interactions();
    return enabled.empty() ? -1 : enabled.front()->icon.id;
}

const MatchingInvInteractionData* InvInstance::GetMatchingInvInteractionData(bool rebuild) {
    // Kept until someone asks for a rebuild. That may destroy the previous data, so don't hold the
    // returned pointer across calls that rebuild, such as GetNextInteraction.
    if (invItem && (rebuild || !matchingInvInteractionData))
        matchingInvInteractionData = std::make_shared<MatchingInvInteractionData>(*this);
    return matchingInvInteractionData.get();
}

int InvInstance::NumInteractions() {
    // Rebuilt for each count, since the carried items may have changed since the last step.
    const MatchingInvInteractionData* matching = GetMatchingInvInteractionData(true);
    return int(Interactions().size()) + (matching ? matching->NumMatchingInteractions() : 0);
}

int InvInstance::GetNextInteraction(int i) {
    // Wraps around: with 3 interactions, 2 is followed by 0. Without any, the result is 0.
    return i + 1 < NumInteractions() ? i + 1 : 0;
}

int InvInstance::GetPreviousInteraction(int i) {
    // Goes from 0 to the last one, so 2 if there are 3. The max keeps an empty cycle at 0 instead
    // of -1.
    return i > 0 ? i - 1 : std::max(NumInteractions() - 1, 0);
}

int InvInstance::GetActiveInvButtonID() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const MatchingInvInteractionData* matching = GetMatchingInvInteractionData(false);
    // Rows begin after the item's own interactions: with 2 of those, index 3 is row 1. A negative
    // row means one of its own is active, or that there is no player interaction.
    const int row = interaction ? interaction->interactionIndex - int(Interactions().size()) : -1;
    if (!matching || row < 0 || row >= matching->NumMatchingInteractions()) return -1;
    const auto combinations = CombineInteractions();
    const size_t index = size_t(matching->GetInvInteractionIndex(row));
    // The matching data may be older than the combinations enabled now, hence the check. A
    // negative index turns into a huge size_t and fails it too.
    return index < combinations.size() ? combinations[index]->combineID : -1;
}

void InvInstance::RestoreInteraction() {
    const SettingsManager& settings = KickStarter::settingsManager();
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction) return;
    // An item the player holds is left in hand if the settings allow selecting items.
    if (Present::inHand() && settings.CanSelectItems(false)) return;
    if (settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot) return;

    // Has to come before GetActiveInvButtonID, which reads the stored data without rebuilding it.
    GetMatchingInvInteractionData(true);
    if (settings.whenReselectHotspot == WhenReselectHotspot::ResetIcon) lastInteractionIndex = 0;
    interaction->interactionIndex = lastInteractionIndex;
    // If the restored position is a combination, the other item is put in hand. If it is one of
    // the item's own interactions, the hand may be emptied, as an icon is active then.
    if (const int other = GetActiveInvButtonID(); other >= 0)
        inventory.SelectItemByID(other, Vek::SelectItemMode::Use);
    else if (settings.cycleInventoryCursors && settings.InventoryInteractions() == InventoryInteractions::Multiple)
        inventory.SetNull();
}

// ---- Labels

std::string InvInstance::GetFullLabel(int languageNumber) const {
    if (!invItem || !Present::canReachThings() || !KickStarter::runtimeInventory().ShowHoverLabel()) return "";
    const std::string label = invItem->GetLabel(languageNumber);
    // The stack in hand shows just its name when pointed at, unless the settings want the
    // interaction in the label.
    if (IsSelected() && IsValid(this) && !KickStarter::settingsManager().showHoverInteractionInHotspotLabel)
        return label;
    return AdvGame::CombineLanguageString(GetLabelPrefix(languageNumber), label, languageNumber);
}

/// The next interaction, either with the selected item or with the cursor's icon.
std::string InvInstance::GetLabelPrefix(int languageNumber, int cursorID) const {
    CursorManager& cursors = KickStarter::cursorManager();
    const InvInstance* selected = Present::inHand();
    // A named item in hand goes before the cursor's icon, and doesn't depend on addHotspotPrefix.
    if (selected && Present::isItemNamed()) return selected->GetHotspotPrefixLabel(languageNumber, true);
    if (!cursors.addHotspotPrefix) return "";
    const PlayerCursor* cursor = KickStarter::playerCursor();
    // A negative ID stands for the cursor's current icon. Without a cursor it stays negative.
    if (cursorID < 0 && cursor) cursorID = cursor->GetSelectedCursorID();
    return cursors.GetLabelFromID(cursorID, languageNumber);
}

std::string InvInstance::GetHotspotPrefixLabel(int languageNumber, bool canGive) const {
    const CursorManager& cursors = KickStarter::cursorManager();
    if (!invItem) return "";
    const HotspotPrefix *first = &cursors.hotspotPrefix1, *second = &cursors.hotspotPrefix2;
    // Giving has its own words, which go before the item's. The item's override therefore counts
    // when using, or when the caller doesn't allow giving.
    if (canGive && selectItemMode == Vek::SelectItemMode::Give)
        first = &cursors.hotspotPrefix3, second = &cursors.hotspotPrefix4;
    else if (invItem->overrideUseSyntax)
        first = &invItem->hotspotPrefix1, second = &invItem->hotspotPrefix2;
    const std::string before = first->GetLabel(languageNumber), after = second->GetLabel(languageNumber);
    std::string label = invItem->GetLabel(languageNumber);
    if (invItem->canBeLowerCase) label = Engine::Utf::lowerCase(label);
    // A single space counts as no second part, so "Use" and "key" don't get a dangling end.
    if (after.empty() || after == space) return AdvGame::CombineLanguageString(before, label, languageNumber);
    const bool isReversed = KickStarter::runtimeLanguages().LanguageReadsRightToLeft(languageNumber);
    // "Use", "key" and "on" become "Use key on". For a language read from right to left the outer
    // parts change places: "on key Use".
    return (isReversed ? after : before) + space + label + space + (isReversed ? before : after);
}

}
