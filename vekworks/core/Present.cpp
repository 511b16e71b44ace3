#include "vekworks/core/Present.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/speech/Dialog.h"

namespace Vek::Present {

namespace {

InvInstance* validOrNone(InvInstance* stack) {
    return InvInstance::IsValid(stack) ? stack : nullptr;
}

}

GameState state() {
    return KickStarter::stateHandler().gameState();
}

InvInstance* inHand() {
    return validOrNone(KickStarter::runtimeInventory().SelectedInstance());
}

InvInstance* atPointer() {
    return validOrNone(KickStarter::runtimeInventory().HoverInstance());
}

Hotspot* hotspot() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return interaction ? interaction->GetActiveHotspot() : nullptr;
}

Speech* speech() {
    const Dialog* dialog = KickStarter::dialog();
    return dialog ? dialog->GetLatestSpeech() : nullptr;
}

bool canReachThings() {
    if (state() != GameState::DialogOptions) return true;
    const SettingsManager& settings = KickStarter::settingsManager();
    return settings.allowInventoryInteractionsDuringConversations || settings.allowGameplayDuringConversations;
}

bool isItemNamed() {
    const CursorManager& cursors = KickStarter::cursorManager();
    return cursors.inventoryHandling == InventoryHandling::ChangeHotspotLabel ||
           cursors.inventoryHandling == InventoryHandling::ChangeCursorAndHotspotLabel;
}

}
