/*
 * Turns button presses into cursor choices, item interactions and steps through an interaction
 * menu. The first two keep no state and act on the press itself, while cycling remembers whether
 * its axis was pushed, so that one push gives one step.
 */
#include "vekworks/input/InteractionKeys.h"

#include <cmath>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/InputDevices.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void InteractionKeys::ChooseIcon(const InputDevices& devices) {
    CursorManager& cursors = KickStarter::cursorManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    if (KickStarter::settingsManager().interactionMethod != Vek_InteractionMethod::ChooseInteractionThenHotspot ||
        !cursor || !cursors.allowIconInput)
        return;
    // The item is dropped explicitly because setSelectedCursor returns early if the icon is
    // already selected, and otherwise drops it only if items can be selected.
    const auto dropItem = [] { KickStarter::runtimeInventory().SetNull(); };
    if (cursors.allowWalkCursor && devices.InputGetButtonDown("Icon_Walk")) {
        dropItem();
        return cursor->ResetSelectedCursor();
    }
    // The first icon in the list whose button is pressed wins, and walking comes before them all.
    for (const CursorIcon& icon : cursors.cursorIcons) {
        if (!devices.InputGetButtonDown(icon.GetButtonName())) continue;
        dropItem();
        return cursor->SetCursor(&icon);
    }
}

bool InteractionKeys::UseItem(const InputDevices& devices) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.interactionMethod != Vek_InteractionMethod::ChooseInteractionThenHotspot ||
        !settings.allowDefaultInventoryInteractions ||
        settings.InventoryInteractions() != InventoryInteractions::Multiple || !settings.CanSelectItems(false))
        return false;
    InvInstance* hovered = Present::atPointer();
    // The button is read last, so a simulated press isn't used up when there is no item to run or
    // a hotspot is active.
    if (!hovered || Present::hotspot() || !devices.InputGetButtonDown("DefaultInteraction")) return false;
    hovered->RunDefaultInteraction();
    return true;
}

void InteractionKeys::Cycle(const InputDevices& devices) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction || !KickStarter::playerMenus().IsCyclingInteractionMenu()) return;
    if (devices.InputGetButtonDown("CycleInteractionsRight"))
        interaction->SetNextInteraction();
    else if (devices.InputGetButtonDown("CycleInteractionsLeft"))
        interaction->SetPreviousInteraction();

    const float push = devices.InputGetAxis("CycleInteractions");
    // Only the change from rest to pushed counts: readings of 0.05, 0.4, 0.6 and 0 step once, at
    // 0.4. The axis must come back to 0.1 or less before it can step again. While no menu is
    // cycling, the early return above leaves isPushed as it was.
    const bool wasPushed = std::exchange(isPushed, std::abs(push) > 0.1f);
    if (!isPushed || wasPushed) return;
    if (push > 0)
        interaction->SetNextInteraction();
    else
        interaction->SetPreviousInteraction();
}

}
