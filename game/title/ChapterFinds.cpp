#include "game/title/ChapterFinds.h"

#include <algorithm>

#include "game/quests/QuestSystem.h"
#include "game/text/LabelOfLanguage.h"
#include "game/title/ChapterList.h"
#include "game/title/OverMark.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"

using Quest = Vek::QuestSystem::Quest;

namespace {

/// Null if there is nothing to find.
const Quest* questWith(int id) {
    const Vek::QuestSystem* system = Vek::QuestSystem::instance_g;
    if (!system || !system->quests) return nullptr;
    const auto found = std::ranges::find(*system->quests, id, &Quest::mainObjectiveID);
    return found == system->quests->end() || !found->IsValid() ? nullptr : &*found;
}

bool wasGivenIn(const Vek::SaveFile& saveFile, const Quest& quest) {
    return std::ranges::count(Vek::SaveSystem::ObjectivesIn(saveFile), quest.mainObjectiveID) > 0;
}

/// Only by what all of the player's devices know. Each has other saves beside the autosave.
std::string progressOf(const Quest& quest, const OverMark& over) {
    const std::string all = std::to_string(quest.subObjectiveIDs.size());
    if (over.IsOver()) return all + "/" + all;
    const Vek::SaveFile* autosave = over.IsAhead() ? nullptr : Vek::KickStarter::saveSystem().GetSaveFile(0);
    const bool isInAutosave = autosave && (over.IsPresent() || wasGivenIn(*autosave, quest));
    const auto held = isInAutosave ? Vek::SaveSystem::HeldIn(*autosave) : nullptr;
    return held ? quest.FoundIn(*held) : "";
}

}

void ChapterFinds::onStart() {
    const auto* over = get<OverMark>();
    if (!found || !over) return;
    const Quest* quest = questWith(QuestOfChapter(over->chapter));
    const std::string progress = quest ? progressOf(*quest, *over) : "";
    found->object().setActive(!progress.empty());
    // In languages that are read from the right, the star comes first there, too.
    found->text = (IsReadFromRight() ? "\u200F\u2605 " : "\u2605 ") + progress;
}
