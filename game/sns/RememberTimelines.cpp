/*
 * Keeps the pages of the social network in a save and brings them back. Save turns the pages of
 * the SNSTabScroller beside it into short texts of ids; Load only stores such data and starts
 * BringBack, which waits for the scene's first pages before it merges the saved ones in. Until
 * then the loaded data stands in for the pages, also when the game is saved again. Pages have to
 * be restored before marks and flames, which are set on them.
 */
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

// Ids that are no number or fit no item are dropped, so the result can be shorter than the text
// but has no null in it.
std::vector<Vek::InvItem*> itemsIn(std::string_view ids) {
    std::vector<Vek::InvItem*> items;
    for (const std::string_view id : split(ids, ','))
        if (const auto number = numberOfText<int>(id))
            if (Vek::InvItem* item = Vek::InventoryManager::FindItem(*number)) items.push_back(item);
    return items;
}

using Timelines = SNSTabScroller::Timelines;

// A page without search words is just "1"; one found by words is "3:81,82".
std::string pageOf(const std::shared_ptr<SNSTimelineModel>& timeline) {
    const std::string words = idsOf(timeline->searchWordItems);
    return textOfNumber(timeline->snsID) + (words.empty() ? "" : ":" + words);
}

/// Those in the text, and then the others that are there already.
Timelines pagesIn(std::string_view text, Timelines present) {
    // With pages 1 and 2 present, "3:81;1" gives a new page 3 with word 81, then the present 1,
    // then 2.
    Timelines pages;
    for (const std::string_view page : split(text, ';')) {
        // Without a colon this is npos, and substr then takes the whole text as the id.
        const size_t colon = page.find(':');
        const auto id = numberOfText<int>(page.substr(0, colon));
        if (!id) continue;
        const auto own = std::ranges::find(present, *id, [](const auto& one) { return one->snsID; });
        if (own != present.end()) {
            pages.push_back(*own);
            // Taken out so that the insertion at the end doesn't add it a second time.
            present.erase(own);
            continue;
        }
        pages.push_back(std::make_shared<SNSTimelineModel>(*id));
        if (colon != page.npos) pages.back()->searchWordItems = itemsIn(page.substr(colon + 1));
    }
    pages.insert(pages.end(), present.begin(), present.end());
    return pages;
}

/// Whether a post has been read, or looked at through the glasses.
using Mark = bool SNSPostGroupModel::*;

// The pointers lead into the pages' own posts, so use them before those lists change.
std::vector<SNSPostGroupModel*> postsOf(const Timelines& pages) {
    std::vector<SNSPostGroupModel*> posts;
    for (const auto& page : pages) {
        if (page->snsID == SNSTimelineModel::end) continue;
        for (SNSPostGroupModel& post : page->Posts()) posts.push_back(&post);
    }
    return posts;
}

std::string marked(const Timelines& pages, Mark mark) {
    std::vector<Vek::InvItem*> items;
    for (const SNSPostGroupModel* post : postsOf(pages))
        if (post->*mark) items.push_back(post->postDataItem);
    return idsOf(items);
}

void setMarked(const Timelines& pages, Mark mark, std::string_view ids) {
    const std::vector<Vek::InvItem*> items = itemsIn(ids);
    // Sets and clears: a post that isn't in the text loses its mark.
    for (SNSPostGroupModel* post : postsOf(pages))
        post->*mark = std::ranges::find(items, post->postDataItem) != items.end();
}

void burn(const Timelines& pages, std::string_view flames) {
    for (const std::string_view flame : split(flames, ';')) {
        const auto parts = split(flame, ':');
        // "1:6721" gives id 1 and count 6721. An id that is no number is an empty optional and
        // equals no page, so only the count needs a check.
        const auto id = numberOfText<int>(parts.front()), count = numberOfText<int>(parts.back());
        for (const auto& page : pages)
            if (count && id == page->snsID) page->SetBurningCounter(*count);
    }
}

}

void RememberTimelines::Save(TimelinesData& data) {
    const auto* tabs = get<SNSTabScroller>();
    // The pages don't show the loaded state yet. Saving them now would lose it, so the same data
    // is passed on.
    if (loaded) data = *loaded;
    if (loaded || !tabs) return;
    Timelines pages = tabs->PagesWithFound();
    std::erase_if(pages, [](const auto& page) { return page->snsID == SNSTimelineModel::end; });
    data.pages = joined(pages, ";", pageOf);
    data.read = marked(pages, &SNSPostGroupModel::alreadyRead);
    data.looked = marked(pages, &SNSPostGroupModel::glassAleadyRead);
    data.flames = joined(pages, ";", [](const auto& page) {
        return textOfNumber(page->snsID) + ":" + textOfNumber(page->burningCount);
    });
    data.open = tabs->Open();
    const SNSUIController* screen = tabs->Controller();
    // A post whose answer hasn't begun is saved, so that it can still be given after loading.
    if (const Vek::InvItem* post = screen ? screen->glasses.Unanswered() : nullptr) data.unanswered = post->id;
}

void RememberTimelines::Load(const TimelinesData& data) {
    loaded = data;
    Tasks::start(BringBack(), this);
}

/// The scene makes its first pages when it starts, which may be later.
Routine RememberTimelines::BringBack() {
    auto* tabs = get<SNSTabScroller>();
    if (!tabs) co_return;
    co_await until([tabs] { return !tabs->timelineModels.empty(); });
    if (!loaded) co_return;  // it was loaded twice meanwhile
    // Emptying it lets Save read the pages again from here on, and ends a second BringBack that
    // was waiting, too.
    const TimelinesData data = *std::exchange(loaded, std::nullopt);
    tabs->timelineModels = pagesIn(data.pages, std::move(tabs->timelineModels));
    setMarked(tabs->timelineModels, &SNSPostGroupModel::alreadyRead, data.read);
    setMarked(tabs->timelineModels, &SNSPostGroupModel::glassAleadyRead, data.looked);
    burn(tabs->timelineModels, data.flames);
    SNSUIController* screen = tabs->Controller();
    Vek::InvItem* unanswered = Vek::InventoryManager::FindItem(data.unanswered);
    // Runs beside this routine, because it waits for the screen to be on its posts while the pages
    // are still being filled.
    if (unanswered && screen) Tasks::start(screen->glasses.AnswerOnceQuiet(*unanswered), screen);
    co_await tabs->FillAnew();
    // Turned to last, once the pages have been filled anew.
    co_await tabs->TurnBackTo(data.open);
}
