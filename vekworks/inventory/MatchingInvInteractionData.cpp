#include "vekworks/inventory/MatchingInvInteractionData.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

MatchingInvInteractionData::MatchingInvInteractionData(const InvInstance& stack) {
    const SettingsManager* settings = KickStarter::settingsManager();
    const RuntimeInventory* inventory = KickStarter::runtimeInventory();
    if (!settings || !inventory) return;
    if (settings->SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        !settings->cycleInventoryCursors)
        return;
    const auto combinations = stack.CombineInteractions();
    for (const auto& carried : inventory->PlayerInvCollection()->InvInstances())
        for (size_t i = 0; InvInstance::IsValid(carried.get()) && i < combinations.size(); ++i)
            if (combinations[i]->combineID == carried->ItemID())
                rows.push_back({carried, int(i), SelectItemMode::Use});
}

void MatchingInvInteractionData::SetSelectItemMode(int i) const {
    if (InvInstance* stack = GetInvInstance(i)) stack->setSelectItemMode(rows[size_t(i)].selectItemMode);
}

}
