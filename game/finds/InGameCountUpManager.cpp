/*
 * Counts the items of the current quest and those of them the player holds, and writes both
 * numbers into two texts. Each time it is enabled, a routine reads the quest's number, finds the
 * texts and counts, then either writes at once or waits and plays the effect. The variables with
 * the last shown values are only read here.
 */
#include "game/finds/InGameCountUpManager.h"

#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"

using namespace Engine;

Routine InGameCountUpManager::Recount() {
    currentObjectiveID = NumberOf("QuestID");
    FindTexts();
    const Count counted = CalculateCount();
    // Only a changed count in an unchanged quest gets the effect: 2 held after 1 was shown waits
    // and plays, while a new quest is written straight away.
    if (counted.current == NumberOf(lastQuestCountLabel) || currentObjectiveID != NumberOf(lastQuestIDLabel)) {
        Write(counted.current, counted.total);
        co_return;
    }
    co_await seconds(delay);
    Write(counted.current, counted.total);
    co_await PlayCountUpEffect(false);
}

void InGameCountUpManager::FindTexts() {
    const auto find = [this](Ref<Label>& text, std::string_view name) {
        if (text) return;
        for (Label* label : object().getAllBelow<Label>(true))
            if (!text && label->object().name() == name) text = label;
    };
    find(totalCountText, "total_count");
    find(currentCountText, "current_count");
}

InGameCountUpManager::Count InGameCountUpManager::CalculateCount() const {
    Count count;
    Vek::InventoryManager& manager = Vek::KickStarter::inventoryManager();
    // An unknown quest gives 0 of 0.
    if (!Vek::KickStarter::runtimeObjectives().GetObjective(currentObjectiveID)) return count;
    for (Vek::InvItem& item : manager.items) {
        if (ItemValues::Number(item, objectiveIDProperty) != currentObjectiveID ||
            !ItemValues::Number(item, enabledProperty))
            continue;
        ++count.total;
        count.current += IsHeld(item.id);
    }
    return count;
}
