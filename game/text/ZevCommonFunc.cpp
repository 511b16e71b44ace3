#include "game/text/ZevCommonFunc.h"

#include <algorithm>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/SceneObject.h"
#include "game/data/ItemProperty.h"
#include "game/documents/research/DocResearchItems.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"

namespace {

// Some emotions have special pictures for telephone calls, for a character who is tied up, or with a notebook.
// There is no rule: 電話悲鳴, for example, has none.
constexpr std::pair<std::string_view, std::string_view> emotions[] = {
    {"通常", "normal"},
    {"笑う", "laugh"},
    {"微笑", "smile"},
    {"喜ぶ", "happy"},
    {"怒る", "angry"},
    {"悲しむ", "sad"},
    {"悲しむ2", "sad2"},
    {"驚く", "surprise"},
    {"怖がる", "fear"},
    {"焦る", "panic"},
    {"困惑", "confuse"},
    {"疑問", "question"},
    {"呆れる", "amazed"},
    {"神妙", "mysterious"},
    {"迫真", "veracity"},
    {"関心", "interested"},
    {"シリアス", "serious"},
    {"気が重い", "heavy"},
    {"悲鳴", "scream"},
    {"落ち着け", "calmdown"},
    {"病気", "sick"},
    {"病気2", "sick2"},
    {"呪い", "curse"},
    {"呪い2", "curse2"},
    {"メガネ", "glasses"},
    {"車寝", "sleep"},
    {"電話", "phone"},
    {"画面凝視", "phone2"},
    {"電話着信", "call"},
    {"電話通常", "phone_normal"},
    {"電話笑う", "phone_laugh"},
    {"電話微笑", "phone_smile"},
    {"電話喜ぶ", "phone_happy"},
    {"電話怒る", "phone_angry"},
    {"電話悲しむ", "phone_sad"},
    {"電話泣き", "phone_sad2"},
    {"電話驚く", "phone_surprise"},
    {"電話怖がる", "phone_fear"},
    {"電話焦る", "phone_panic"},
    {"電話困惑", "phone_confuse"},
    {"電話疑問", "phone_question"},
    {"電話呆れる", "phone_amazed"},
    {"電話神妙", "phone_mysterious"},
    {"電話迫真", "phone_veracity"},
    {"電話関心", "phone_interested"},
    {"電話気が重い", "phone_heavy"},
    {"手帳思案", "note"},
    {"手帳電話思案", "phone_note"},
    {"拘束怒る", "angry_bind"},
    {"拘束焦る", "panic_bind"},
    {"腕見せ", "arm"},
    {"マスク・デ・夜野", "masked"},
};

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

std::string ZevCommonFunc::CustomTagReplace(std::string srcString) {
    std::string text = std::move(srcString);
    if (Vek::Options::GetLanguage() == 0) Engine::replaceAll(text, "、", " ");
    constexpr std::pair<const char*, const char*> tags[] = {
        {"word1", "#ffc926"}, {"word2", ""}, {"word3", "#7AE9FF"}, {"b", "#ff8080"}};
    for (const auto& [name, colour] : tags) {
        const std::string opening = std::string("<") + name + ">", closing = std::string("</") + name + ">";
        for (size_t start; (start = text.find(opening)) != text.npos;) {
            const size_t end = text.find(closing, start);
            if (end == text.npos) break;
            const size_t inside = start + opening.size();
            std::string with = text.substr(inside, end - inside);
            if (*colour) with = "<color=" + std::string(colour) + ">" + with + "</color>";
            Engine::replaceAll(text, text.substr(start, end + closing.size() - start), with);
        }
    }
    return text;
}

std::string ZevCommonFunc::GetEmotionValue(std::string_view emotionLabel) {
    const auto* found =
        std::ranges::find(emotions, emotionLabel, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(emotions) ? std::string() : std::string(found->second);
}
