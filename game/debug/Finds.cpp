#include "game/debug/Finds.h"

#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "game/debug/Mistakes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

namespace {
std::set<int> given;
std::map<int, std::string> needed;  // with the first place that needs it
}

void Finds::Give(int itemID) {
    given.insert(itemID);
}

void Finds::Need(int itemID, const std::string& place) {
    needed.emplace(itemID, place);
}

void Finds::TellOfMissing() {
    const Vek::InventoryManager& inventory = Vek::KickStarter::inventoryManager();
    for (const Vek::Recipe& recipe : inventory.recipes) Give(recipe.resultID);
    for (const Vek::InvItem& item : inventory.items)
        if (const auto need = needed.find(item.id);
            need != needed.end() && !given.contains(item.id) && !item.carryOnStart && item.count == 0)
            Mistake::Tell(need->second, "it needs item " + Engine::textOfNumber(item.id) + ", \"" + item.label +
                                            "\", which nothing gives");
}
