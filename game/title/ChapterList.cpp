#include "game/title/ChapterList.h"

#include <algorithm>
#include <regex>
#include <utility>

#include "game/data/Entity_SceneData.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/SaveSystem.h"

namespace {

/// The items of all chapters, in the order in which they are played.
std::vector<Vek::InvItem*> chapters() {
    constexpr int isChapter = 951;  // the quest number that marks an item as a chapter
    std::vector<Vek::InvItem*> found;
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (ItemValues::Number(item, ItemProperty::Quest) == isChapter) found.push_back(&item);
    std::ranges::stable_sort(found, {}, [](Vek::InvItem* item) {
        return std::pair(ItemValues::Number(*item, ItemProperty::Episode),
                         ItemValues::Number(*item, ItemProperty::Order));
    });
    return found;
}

/// Reads the chapter number: "[CHAPTER]1_3:…" is chapter 3.
int numberIn(const std::string& label) {
    static const std::regex pattern(R"(\[CHAPTER\]\d+_(\d{1,9}):)");
    std::smatch found;
    return std::regex_search(label, found, pattern) ? std::stoi(found[1]) : 0;
}

}

int NumberOfChapter(int itemId) {
    const std::vector<Vek::InvItem*> all = chapters();
    const auto found = std::ranges::find(all, itemId, &Vek::InvItem::id);
    return found == all.end() ? 0 : int(found - all.begin()) + 1;
}

int QuestOfChapter(int itemId) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(itemId);
    const Entity_SceneData* scenes = item ? Entity_SceneData::Load() : nullptr;
    const auto* row = scenes ? scenes->Find(ItemValues::Stored(*item, ItemProperty::Scene)) : nullptr;
    return row ? row->objective_id : 0;
}

int ChapterOfAutosave() {
    const Vek::SaveFile* autosave = Vek::KickStarter::saveSystem().GetSaveFile(0);
    if (!autosave) return -1;
    const std::vector<int> given = Vek::SaveSystem::ObjectivesIn(*autosave);
    const auto hasBegun = [&](int quest) {
        const Vek::Objective* objective = Vek::KickStarter::inventoryManager().GetObjective(quest);
        return std::ranges::count(given, quest) || (objective && Vek::SaveNotes::isOf(*objective, *autosave));
    };
    int latest = -1;
    for (const Vek::InvItem* chapter : chapters())
        if (hasBegun(QuestOfChapter(chapter->id))) latest = chapter->id;
    return latest;
}

ChapterSelectData::ChapterSelectData(int episode) {
    // Two special chapters identify somebody or something. They have no icon and no number, and use the same
    // picture in all episodes.
    constexpr const char* specialPictures[] = {"chapter_tokutei", "chapter_vanter"};
    int specials = 0;
    for (Vek::InvItem* item : chapters()) {
        if (ItemValues::Number(*item, ItemProperty::Episode) != episode) continue;
        const int icon = ItemValues::Number(*item, ItemProperty::Slot);
        const std::string picture =
            specials < 2 && icon == 0
                ? specialPictures[specials++]
                : "chapter_" + std::to_string(episode) + "_" + std::to_string(numberIn(item->label) - specials);
        _chapterViews.emplace_back(item->id, ItemValues::Stored(*item, ItemProperty::Text), icon - 1, picture);
    }
}
