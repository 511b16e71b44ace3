#include "game/sns/RememberTimelines.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "game/sns/SNSUIController.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

namespace {

std::string idsOf(const std::vector<Vek::InvItem*>& items) {
    return joined(items, ",", [](const Vek::InvItem* item) { return textOfNumber(item->id); });
}

std::vector<Vek::InvItem*> itemsIn(std::string_view ids) {
    std::vector<Vek::InvItem*> items;
    for (const std::string_view id : split(ids, ','))
        if (const auto number = numberOfText<int>(id))
            if (Vek::InvItem* item = Vek::InventoryManager::FindItem(*number)) items.push_back(item);
    return items;
}

std::string pageOf(const SNSTimelineModel& timeline) {
    const std::string words = idsOf(timeline.searchWordItems);
    return textOfNumber(timeline.snsID) + (words.empty() ? "" : ":" + words);
}

using Timelines = std::vector<std::shared_ptr<SNSTimelineModel>>;

/// Those in the text, and then the others that are there already.
Timelines pagesIn(std::string_view text, Timelines present) {
    Timelines pages;
    for (const std::string_view page : split(text, ';')) {
        const size_t colon = page.find(':');
        const auto id = numberOfText<int>(page.substr(0, colon));
        if (!id) continue;
        const auto own = std::ranges::find(present, *id, [](const auto& one) { return one->snsID; });
        if (own != present.end()) {
            pages.push_back(*own);
            present.erase(own);
            continue;
        }
        pages.push_back(std::make_shared<SNSTimelineModel>(*id));
        if (colon != page.npos) pages.back()->searchWordItems = itemsIn(page.substr(colon + 1));
    }
    pages.insert(pages.end(), present.begin(), present.end());
    return pages;
}

}

void RememberTimelines::Save(TimelinesData& data) {
    const auto* tabs = get<SNSTabScroller>();
    if (loaded) data = *loaded;
    if (loaded || !tabs) return;
    std::vector<std::string> pages;
    std::vector<Vek::InvItem*> read, looked;
    for (const auto& timeline : tabs->timelineModels) {
        if (timeline->snsID == SNSTimelineModel::end) continue;
        pages.push_back(pageOf(*timeline));
        for (const SNSPostGroupModel& post : timeline->Posts()) {
            if (post.alreadyRead) read.push_back(post.postDataItem);
            if (post.glassAleadyRead) looked.push_back(post.postDataItem);
        }
    }
    if (tabs->found) pages.push_back(pageOf(*tabs->found));
    data.pages = joined(pages, ";");
    data.read = idsOf(read);
    data.looked = idsOf(looked);
    const SNSUIController* screen = tabs->Controller();
    if (const Vek::InvItem* post = screen ? screen->UnansweredPost() : nullptr) data.unanswered = post->id;
}

void RememberTimelines::Load(const TimelinesData& data) {
    loaded = data;
    startRoutine(BringBack());
}

/// The scene makes its first pages when it starts, which may be later.
Routine RememberTimelines::BringBack() {
    auto* tabs = get<SNSTabScroller>();
    if (!tabs) co_return;
    co_await until([tabs] { return !tabs->timelineModels.empty(); });
    if (!loaded) co_return;  // it was loaded twice meanwhile
    const TimelinesData data = *std::exchange(loaded, std::nullopt);
    tabs->timelineModels = pagesIn(data.pages, std::move(tabs->timelineModels));
    const auto read = itemsIn(data.read), looked = itemsIn(data.looked);
    for (const auto& timeline : tabs->timelineModels) {
        if (timeline->snsID == SNSTimelineModel::end) continue;
        for (SNSPostGroupModel& post : timeline->Posts()) {
            post.alreadyRead = std::ranges::count(read, post.postDataItem) > 0;
            post.glassAleadyRead = std::ranges::count(looked, post.postDataItem) > 0;
        }
    }
    SNSUIController* screen = tabs->Controller();
    Vek::InvItem* unanswered = Vek::InventoryManager::FindItem(data.unanswered);
    if (unanswered && screen) Tasks::start(screen->AnswerOnceQuiet(*unanswered), screen);
    co_await tabs->FillAnew();
}
