#include "game/quests/InGameCountUpManager.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

namespace {

int valueOf(const std::string& label) {
    return Vek::GVar::ValueOf(Vek::GlobalVariables::GetVariable(label), &Vek::GVar::IntegerValue);
}

}

Routine InGameCountUpManager::count() {
    currentObjectiveID = valueOf("QuestID");
    findTexts();
    const Count counted = CalculateCount();
    if (counted.current == valueOf(lastQuestCountLabel) || currentObjectiveID != valueOf(lastQuestIDLabel)) {
        write(counted.current, counted.total);
        co_return;
    }
    co_await seconds(delay);
    write(counted.current, counted.total);
    co_await PlayCountUpEffect(false);
}

void InGameCountUpManager::findTexts() {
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
    const Vek::RuntimeObjectives* objectives = Vek::KickStarter::runtimeObjectives();
    const Vek::RuntimeInventory* inventory = Vek::KickStarter::runtimeInventory();
    Vek::InventoryManager* manager = Vek::KickStarter::inventoryManager();
    if (!manager || !inventory || !objectives || !objectives->GetObjective(currentObjectiveID)) return count;
    for (Vek::InvItem& item : manager->items) {
        const Vek::InvVar* quest = item.GetProperty(objectiveIDProperty);
        const Vek::InvVar* counts = item.GetProperty(enabledProperty);
        if (!quest || !counts || quest->IntegerValue() != currentObjectiveID || !counts->BooleanValue()) continue;
        ++count.total;
        count.current += inventory->GetCount(item.id) > 0;
    }
    return count;
}
