#include "game/title/ChapterFinds.h"

#include <algorithm>

#include "game/quests/QuestSystem.h"
#include "game/text/LabelOfLanguage.h"
#include "game/title/ChapterList.h"
#include "game/title/OverMark.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/SaveNotes.h"

namespace {

std::string allOf(int quest) {
    const Vek::QuestSystem* system = Vek::QuestSystem::instance_g;
    if (!system || !system->quests) return "";
    const auto found = std::ranges::find(*system->quests, quest, &Vek::QuestSystem::Quest::mainObjectiveID);
    if (found == system->quests->end() || !found->IsValid()) return "";
    const std::string all = std::to_string(found->subObjectiveIDs.size());
    return all + "/" + all;
}

}

void ChapterFinds::onStart() {
    const auto* over = get<OverMark>();
    if (!found || !over) return;
    const int quest = QuestOfChapter(over->chapter);
    const Vek::Objective* objective = Vek::KickStarter::inventoryManager().GetObjective(quest);
    std::string progress;
    if (over->IsOver())
        progress = allOf(quest);
    else if (objective)
        progress = Vek::SaveNotes::progressOf(*objective);
    found->object().setActive(!progress.empty());
    // In languages that are read from the right, the star comes first there, too.
    found->text = (IsReadFromRight() ? "\u200F\u2605 " : "\u2605 ") + progress;
}
