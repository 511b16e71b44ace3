// Keys or clicks that cycle through the interactions of the selected hotspot.
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

// The index is stored before any check, so it holds even without a hotspot. Only when cycling does
// the inventory follow it: an index that stands for an item selects that item, and another index
// clears the selection if cycleInventoryCursors is set.
void PlayerInteraction::SetInteractionIndex(int index) {
    interactionIndex = index;
    const SettingsManager& settings = KickStarter::settingsManager();
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (!hotspot) return;
    if (settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot) return;
    if (const int invID = hotspot->GetActiveInvButtonID(); invID >= 0)
        inventory.SelectItemByID(invID, SelectItemMode::Use);
    else if (settings.cycleInventoryCursors)
        inventory.SetNull();
}

void PlayerInteraction::StepInteraction(bool isForward) {
    InvInstance* item = Present::atPointer();
    if (item && KickStarter::settingsManager().InventoryInteractions() == InventoryInteractions::Multiple) {
        // Written directly, not through SetInteractionIndex, so stepping over an item leaves the
        // inventory selection alone.
        interactionIndex =
            isForward ? item->GetNextInteraction(interactionIndex) : item->GetPreviousInteraction(interactionIndex);
        item->setLastInteractionIndex(interactionIndex);
    } else if (hotspot) {
        SetInteractionIndex(isForward ? hotspot->GetNextInteraction(interactionIndex)
                                      : hotspot->GetPreviousInteraction(interactionIndex));
        // Tested again because SetInteractionIndex has called into the inventory in between.
        if (hotspot) hotspot->lastInteractionIndex = interactionIndex;
    }
}

/// If none is chosen, or that was disabled meanwhile, the first one for use takes its place.
Button* PlayerInteraction::GetCycledButton() {
    if (!hotspot) return nullptr;
    Button* chosen = hotspot->GetInteraction(interactionIndex);
    // A non-negative index without a button returns null here and gets no replacement.
    // RunCycledInteraction then falls back to UseHotspot.
    if (interactionIndex >= 0 && !(chosen && chosen->isDisabled)) return chosen;
    Button* first = hotspot->provideUseInteraction ? hotspot->GetFirstUseButton() : nullptr;
    // The distance from the start of useButtons is the index: if first is the third element, the
    // index becomes 2. A mere query can therefore change the selection.
    interactionIndex = first ? int(first - hotspot->useButtons.data()) : -1;
    return first;
}

void PlayerInteraction::RunCycledInteraction() {
    if (Button* chosen = GetCycledButton())
        RunButton(*hotspot, *chosen);
    else
        UseHotspot(hotspot);
}

int PlayerInteraction::GetActiveUseButtonIconID() {
    const Button* chosen = GetCycledButton();
    // A chosen button implies a hotspot, so the pointer needs no test of its own.
    return chosen && hotspot->GetButtonInteractionType(chosen) == InteractionType::Use ? chosen->iconID : -1;
}

}
