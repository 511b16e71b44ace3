/*
 * When created, goes through the game's whole item list and adds one of each matching item to the
 * player's collection.
 */
#include "game/documents/DocUIDebug.h"

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using Vek::KickStarter;

void DocUIDebug::onCreated() {
    Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const int kind = ItemValues::Number(item, ItemProperty::Kind);
        // Person is tested by itself, wherever its number lies. The other kinds form an inclusive
        // range, so a new kind numbered between OpenTask and Picture is handed out too.
        if (kind != DocumentKind::Person && (kind < DocumentKind::OpenTask || kind > DocumentKind::Picture))
            continue;
        const auto stack = std::make_shared<Vek::InvInstance>(&item, 1);
        inventory.PlayerInvCollection()->Add(stack.get());
    }
}
