#include "game/sns/SNSInfo.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Image.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/hud/AnyHint.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSUIController.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;
using Vek::EventManager;

void SNSInfoCell::ShowText() {
    if (Label* label = LabelOfLanguage(text, textAR)) label->text = ItemValues::Text(*item, ItemProperty::Hint);
    FitText();  // the other label's layout may be the same as before
}

void SNSInfoCell::onCreated() {
    longest = rectOf(*this).size().x;
    for (const Label* label : {text.get(), textAR.get()})
        if (label) label->onLayoutChanged.add(this, &SNSInfoCell::FitText);
}

void SNSInfoCell::FitText() {
    if (longest <= 0) return;  // not created yet
    auto& rect = rectOf(*this);
    rect.setSizeDelta({PlateWidth(OfLanguage(text, textAR), longest), rect.sizeDelta().y});
}

void SNSInfoCell::Touch() {
    const bool isStill = isViewd && rectOf(*this).anchoredPosition().x == 0;
    if (!isStill || !Vek::KickStarter::stateHandler().IsInGameplay()) return;
    Nudge(*this);
    const auto* list = object().getAbove<SNSInfo>();
    const std::vector<int> pages = list ? list->PagesOf(*item) : std::vector<int>();
    const bool isAsked = !pages.empty() && list->IsOpen(pages.front());
    const bool isAnswered = !pages.empty() && list->IsOpen(pages.back());
    SayNotYet(isAsked ? item : nullptr, said, isAnswered ? notYet : notHere);
}

void SNSInfo::onStart() {
    docResearchItems = DocResearchItems::Find(DocResearchItems::Network);
    EventManager::OnInventoryAdd.add(this, &SNSInfo::OnInventoryAdd);
    EventManager::OnChangeLanguage.add(this, &SNSInfo::OnChangeLanguage);
}

std::vector<SNSInfoCell*> SNSInfo::cells() const {
    std::vector<SNSInfoCell*> found;
    for (const SceneObject* child : object().children())
        if (auto* card = child->get<SNSInfoCell>()) found.push_back(card);
    return found;
}

SNSInfoCell* SNSInfo::Next() const {
    std::vector<SNSInfoCell*> seen = cells();
    std::erase_if(seen, [](const SNSInfoCell* card) { return !card->isViewd; });
    return seen.empty() ? nullptr : seen[touched % seen.size()];
}

void SNSInfo::TouchNext() {
    SNSInfoCell* next = Next();
    if (!next) return;
    next->Touch();
    ++touched;
}

void SNSInfo::onFrame() {
    const SNSInfoCell* next = Next();
    for (const SNSInfoCell* card : cells()) Show(card->key, card == next);
}

void SNSInfo::OnChangeLanguage(int /*language*/) {
    for (SNSInfoCell* card : cells()) card->ShowText();
}

void SNSInfo::ShowInfo(int snsID) {
    if (!cell) return;
    std::vector<Vek::InvItem*> hints;
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (ItemValues::Number(item, ItemProperty::ObjectiveID) == snsID &&
            ItemValues::Number(item, ItemProperty::ViewBadge) &&
            !Vek::KickStarter::runtimeInventory().IsCarryingItem(item.id))
            hints.push_back(&item);
    std::ranges::stable_sort(hints, {},
                             [](Vek::InvItem* item) { return ItemValues::Number(*item, ItemProperty::MemoID); });
    for (Vek::InvItem* hint : hints) {
        SceneObject& made = cell->make(&object());
        auto* card = made.get<SNSInfoCell>();
        if (!card) return;  // the template lacks it
        card->item = hint;
        card->ShowText();
        auto& rect = rectOf(made);
        rect.setAnchoredPosition({-rect.size().x, 0});
    }
}

std::vector<int> SNSInfo::PagesOf(const Vek::InvItem& clue) const {
    std::vector<int> pages;
    if (!docResearchItems) return pages;
    for (const DocResearchSNSInventory& place : docResearchItems->snsInvIDs)
        if (place.invID == clue.id) pages.push_back(place.snsID);
    return pages;
}

bool SNSInfo::IsOpen(int page) const {
    const SNSTabScroller* pages = snsUIController ? snsUIController->TabScroller() : nullptr;
    const SNSTimelineView* open = pages ? pages->GetTimelineView() : nullptr;
    return open && open->snsTimelineModel && open->snsTimelineModel->snsID == page;
}

void SNSInfo::TimelineShow() {
    const SNSTabScroller* pages = snsUIController ? snsUIController->TabScroller() : nullptr;
    if (!pages) return;
    std::vector<SNSInfoCell*> revealed;
    for (SNSInfoCell* card : cells()) {
        if (card->isViewd) continue;
        const std::vector<int> own = PagesOf(*card->item);
        if (own.empty() || !pages->CheckTimelineModel(own.front())) continue;
        card->isViewd = true;
        anchorTo<0>(rectOf(*card), 0, 0.3f).delay(0.1f * float(revealed.size()));
        revealed.push_back(card);
    }
    SortVisibleCells(revealed);
}

void SNSInfo::SortVisibleCells(std::vector<SNSInfoCell*>& visibleCells) {
    std::ranges::sort(visibleCells, {}, [](const SNSInfoCell* card) { return card->item->id; });
    for (size_t i = 0; i < visibleCells.size(); ++i) visibleCells[i]->object().setSiblingIndex(int(i));
}

void SNSInfo::OnInventoryAdd(Vek::InvItem* invItem, int /*amount*/) {
    const auto cards = cells();
    const auto found =
        std::ranges::find(cards, invItem->id, [](const SNSInfoCell* card) { return card->item->id; });
    if (found == cards.end()) return;
    SceneObject& card = (*found)->object();
    auto& rect = rectOf(card);
    Tweens::kill(&rect);  // it may still be appearing
    const Sequence leaving;
    leaving.append(anchorTo<0>(rect, -rect.size().x, 0.3f));
    if (auto* image = card.getBelow<Image>()) leaving.join(colourTo(*image, {0.5f, 0.5f, 0.5f, 1}, 0.3f));
    leaving.boundTo(&card).onEnd([&card] { destroy(&card); });
}
