/*
 * Counts the found items of the scene's quest and writes that number with the total. At the start
 * it takes the quest from the scene and writes without an effect. Later, Tell starts AfterUpdate
 * on the scene's counter, which writes and plays the effect only if the count has changed.
 */
#include "game/finds/SNSCountUpManager.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/sns/SNSSceneManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

void SNSCountUpManager::Tell() {
    if (auto* counter = Scenes::findFirst<SNSCountUpManager>()) Tasks::start(counter->AfterUpdate(), counter);
}

void SNSCountUpManager::onStart() {
    if (const auto* scene = Scenes::findFirst<SNSSceneManager>()) currentObjectiveID = scene->GetQuestID();
    Write(Current(), Total());
}

/// Always reads the usual properties. The scene's choice of properties only concerns what the player has found.
int SNSCountUpManager::Total() const {
    return int(std::ranges::count_if(Vek::KickStarter::inventoryManager().items, [this](Vek::InvItem& item) {
        return ItemValues::Number(item, ItemProperty::Quest) == currentObjectiveID &&
               ItemValues::Number(item, ItemProperty::Counts);
    }));
}

int SNSCountUpManager::Current() const {
    return int(std::ranges::count_if(Vek::KickStarter::runtimeInventory().localItems(), [this](Vek::InvItem* item) {
        // Entries are counted, not pieces: an entry with a count of 3 adds 1.
        return item && item->count > 0 && ItemValues::Number(*item, objectiveIDProperty) == currentObjectiveID &&
               ItemValues::Number(*item, enabledProperty);
    }));
}

Routine SNSCountUpManager::AfterUpdate() {
    const int now = Current();
    // Stores the new count and compares the old one in one step: after 2, a count of 3 goes on,
    // and a second call with 3 ends here.
    if (std::exchange(lastCount, now) == now) co_return;
    Write(now, Total());
    co_await PlayCountUpEffect(true);
}
