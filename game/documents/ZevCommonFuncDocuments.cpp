// What ZevCommonFunc knows about documents.
#include <algorithm>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/SceneObject.h"
#include "game/data/ItemProperty.h"
#include "game/documents/research/DocResearchItems.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/RuntimeInventory.h"

namespace {

constexpr std::pair<std::string_view, int> kinds[] = {
    {"人物", DocumentKind::Person},       {"TODO空白", DocumentKind::OpenTask},
    {"TODO完了", DocumentKind::DoneTask}, {"日記", DocumentKind::Diary},
    {"霞譚", DocumentKind::Rumour},       {"画像", DocumentKind::Picture},
    {"調査", DocumentKind::ResearchNote}, {"データベース", DocumentKind::DatabaseEntry},
};

/// An entry is written when the player has its item. The first one that still needs another item hides all that
/// follow.
int countThatCanBeWritten(const char* path, const std::string& labelsBegin) {
    const DocResearchItems* research = DocResearchItems::Find(path);
    const Vek::RuntimeInventory& inventory = Vek::KickStarter::runtimeInventory();
    if (!research) return 0;
    int count = 0;
    size_t place = 0;
    for (const Engine::SceneObject* entry : research->object().children()) {
        const auto parts = Engine::split(entry->name(), ':');
        const std::string label = labelsBegin + std::string(parts.size() > 1 ? Engine::trimmed(parts[1]) : "");
        const std::string needed = place < research->memoItemIDs.size() ? research->memoItemIDs[place] : "";
        ++place;
        if (inventory.GetItem(label)) continue;
        if (!needed.empty()) {
            const Vek::InvItem* held = inventory.GetItem(needed);
            if (!held || held->count < 1) break;
        }
        ++count;
    }
    return count;
}

}

int ZevCommonFunc::GetDocType(std::string_view docTypeLabel) {
    const auto* found = std::ranges::find(kinds, docTypeLabel, &std::pair<std::string_view, int>::first);
    return found == std::end(kinds) ? Engine::numberOfText<int>(docTypeLabel).value_or(0) : found->second;
}

int ZevCommonFunc::GetResearchBadgeCount() {
    return countThatCanBeWritten(DocResearchItems::Research, "");
}

int ZevCommonFunc::GetPeopleBadgeCount() {
    return countThatCanBeWritten(DocResearchItems::People, "[人物]");
}

bool ZevCommonFunc::IsCheckBadgeItem(const std::string& itemLabel) {
    const auto waitsFor = [&](const DocResearchItems& research) {
        return std::ranges::count(research.memoItemIDs, itemLabel) > 0;
    };
    const DocResearchItems* board = DocResearchItems::Find(DocResearchItems::Research);
    if (!board) return false;
    if (waitsFor(*board)) return true;
    const DocResearchItems* people = DocResearchItems::Find(DocResearchItems::People);
    return people && waitsFor(*people);
}
