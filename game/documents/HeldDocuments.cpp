#include "game/documents/HeldDocuments.h"

#include <algorithm>

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/save/Autosave.h"

using Vek::InvItem;
using Vek::KickStarter;

int HeldDocuments::Episode() {
    return NumberOf("Episode");
}

std::vector<InvItem*> HeldDocuments::AsTaken(int kind) {
    std::vector<InvItem*> items = KickStarter::runtimeInventory().localItems();
    std::erase_if(items,
                  [&](InvItem* item) { return !item || ItemValues::Number(*item, ItemProperty::Kind) != kind; });
    return items;
}

std::vector<InvItem*> HeldDocuments::OfKind(int kind, bool lastFirst) {
    std::vector<InvItem*> items = AsTaken(kind);
    std::ranges::stable_sort(items, {}, [&](InvItem* item) {
        const int order = ItemValues::Number(*item, ItemProperty::Order);
        return lastFirst ? -order : order;
    });
    return items;
}

void HeldDocuments::MarkAsRead(int itemID) {
    Vek::InvInstance* stack = KickStarter::runtimeInventory().GetInstance(itemID);
    if (!stack || stack->AlreadyRead()) return;
    stack->setAlreadyRead(true);
    Vek::Autosave::OnChange();
}
