// The search of the older social network: its words, and the thread that they open.
#include <algorithm>

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/common/ValueProperties.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/sns/SNSManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;
using Vek::KickStarter;

// ---- Words

std::vector<Toggle*> SNSManager::SearchTags() const {
    std::vector<Toggle*> tags;
    for (const SceneObject* child : search_tags ? search_tags->object().children() : std::vector<SceneObject*>())
        if (auto* tag = child->get<Toggle>()) tags.push_back(tag);
    return tags;
}

void SNSManager::InitSearchTags() {
    if (searchText) oldText = searchText->text;
    for (Toggle* toggle : SearchTags()) {
        toggle->isOn = false;
        toggle->observe(this, [this, toggle](bool isOn) {
            if (const auto* word = toggle->get<ValueIntegerProperty>()) SearchTagSet(word->value, isOn);
        });
    }
}

/// Chosen words stay chosen, even if they move to another toggle.
void SNSManager::SearchTagsKey() {
    std::vector<Vek::InvItem*> words = KickStarter::runtimeInventory().localItems();
    std::erase_if(words, [](Vek::InvItem* item) {
        return !item || item->count != 1 || !ItemValues::Number(*item, ItemProperty::IsSearchWord);
    });
    const auto isLost = [&](int id) { return std::ranges::count(words, id, &Vek::InvItem::id) == 0; };
    if (std::erase_if(search_tag_ids, isLost) > 0 && searchText) searchText->text = SearchTagString();
    const std::vector<Toggle*> tags = SearchTags();
    for (size_t i = 0; i < tags.size(); ++i) {
        Toggle& toggle = *tags[i];
        toggle.object().setActive(i < words.size());
        if (i >= words.size()) continue;
        const Vek::InvItem& item = *words[i];
        if (auto* label = toggle.object().getBelow<Label>(true)) label->text = item.altLabel;
        if (auto* word = toggle.get<ValueIntegerProperty>()) word->value = item.id;
        toggle.isOn = std::ranges::count(search_tag_ids, item.id) > 0;
    }
}

void SNSManager::SearchTagSet(int invId, bool isOn) {
    const auto place = std::ranges::find(search_tag_ids, invId);
    if (isOn && place == search_tag_ids.end()) search_tag_ids.push_back(invId);
    if (!isOn && place != search_tag_ids.end()) search_tag_ids.erase(place);
    if (searchText) searchText->text = SearchTagString();
}

std::string SNSManager::SearchTagString() const {
    std::string text;
    for (const int id : search_tag_ids)
        if (const Vek::InvItem* item = Vek::InventoryManager::FindItem(id))
            text += (text.empty() ? "" : " ") + item->altLabel;
    return text;
}

void SNSManager::SearchTagReset() {
    for (Toggle* toggle : SearchTags()) toggle->change(false);
    if (searchText) searchText->text = oldText;
    search_tag_ids.clear();
}

// ---- The search

void SNSManager::SearchOn() {
    if (!searchPanel) return;
    isSearchWindow = true;
    Tweens::kill(searchPanel);  // it may still be closing
    fadeTo(*searchPanel, 1, 0.3f).onEnd([panel = searchPanel] {
        panel->interactable = panel->blocksPointer = true;
    });
}

void SNSManager::SearchOff() {
    if (!searchPanel) return;
    searchPanel->interactable = searchPanel->blocksPointer = false;
    Tweens::kill(searchPanel);
    fadeTo(*searchPanel, 0, 0.3f).boundTo(this).onEnd([this] { isSearchWindow = false; });
}

int SNSManager::FoundThread() const {
    for (int thread = 1; thread < thread_num; ++thread) {
        const auto* words = scroller[size_t(thread)]->get<ValueListIntProperty>();
        const bool isOpen = PageOf(thread)->isActiveSelf();
        if (words && !isOpen && std::ranges::is_permutation(words->values, search_tag_ids)) return thread;
    }
    return -1;
}

void SNSManager::SearchProc() {
    Tasks::start(Search(), this);
}

Routine SNSManager::Search() {
    const auto showSearching = [this](bool isSearching) {
        Show(btnSearchWindow, !isSearching);
        Show(imageLoading, isSearching);
    };
    showSearching(true);
    co_await seconds(1);
    const int thread = FoundThread();
    if (thread >= 0) {
        co_await Open(thread);
    } else {
        if (search_msg) search_msg->type("検索結果が多すぎるため結果を表示できません。");
        co_await seconds(1.5f);
        if (search_msg) search_msg->show("");
    }
    showSearching(false);
}

Routine SNSManager::Open(int thread) {
    const std::string words = SearchTagString();
    _mappingSearchPageIndex.push_back(thread);
    SceneObject& page = *PageOf(thread);
    const SceneObject* last = nullptr;
    for (const SceneObject* child : horizontalScroller->object().children())
        if (child->isActiveSelf()) last = child;
    page.setSiblingIndex(last ? last->siblingIndex() - (page.siblingIndex() < last->siblingIndex()) : 0);
    page.setActive(true);
    SearchOff();
    co_await nextFrame();
    TurnTo(ThreadCount()).complete();
    co_await nextFrame();
    co_await TurnTo(ThreadCount() - 1);
    if (auto* group = scroller[size_t(thread)]->get<CanvasGroup>()) co_await fadeTo(*group, 1, 0.3f);
    if (SceneObject* caption = CaptionOf(thread)) {
        caption->setActive(true);
        scroller[size_t(thread)]->get<ValueRichTextProperty>()->value->text = words;
    }
}
