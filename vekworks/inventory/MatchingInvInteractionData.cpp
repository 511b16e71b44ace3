/*
 * Pairs carried stacks with the interactions that name their item. Each constructor lists its
 * source's interactions as answers, and Match turns them into rows that the getters read by
 * position.
 */
#include "vekworks/inventory/MatchingInvInteractionData.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

MatchingInvInteractionData::MatchingInvInteractionData(const InvInstance& stack) {
    std::vector<Answer> answers;
    for (const InvCombineInteraction* interaction : stack.CombineInteractions())
        answers.push_back({interaction->combineID, int(answers.size()), SelectItemMode::Use});
    Match(answers);
}

MatchingInvInteractionData::MatchingInvInteractionData(const Hotspot& hotspot) {
    std::vector<Answer> answers;
    // Disabled buttons are skipped but i still counts them, so buttons 0 and 2 keep those indexes.
    for (int i = 0; hotspot.provideInvInteraction && i < int(hotspot.invButtons.size()); ++i)
        if (const Button& button = hotspot.invButtons[size_t(i)]; !button.isDisabled)
            answers.push_back({button.invID, i, button.selectItemMode});
    Match(answers);
}

void MatchingInvInteractionData::Match(const std::vector<Answer>& answers) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        !settings.cycleInventoryCursors)
        return;
    // Rows follow the order of the carried stacks, and an item with two answers gives two rows for
    // one stack. Rows hold weak pointers, so a stack can vanish afterwards.
    for (const auto& carried : KickStarter::runtimeInventory().PlayerInvCollection()->InvInstances())
        for (const Answer& answer : answers)
            if (InvInstance::IsValid(carried.get()) && answer.itemID == carried->ItemID())
                rows.push_back({carried, answer.index, answer.selectItemMode});
}

void MatchingInvInteractionData::SetSelectItemMode(int i) const {
    // GetInvInstance throws if i is out of range and gives null for a vanished stack.
    if (InvInstance* stack = GetInvInstance(i)) stack->setSelectItemMode(rows[size_t(i)].selectItemMode);
}

}
