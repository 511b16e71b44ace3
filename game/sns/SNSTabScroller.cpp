#include "game/sns/SNSTabScroller.h"

#include <algorithm>

#include "game/common/Show.h"
#include "game/sns/SNSPopUp.h"
#include "game/sns/SNSSearchWindow.h"
#include "game/sns/SNSTimelineInputAdapter.h"
#include "game/sns/SNSUIController.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/save/Autosave.h"

using namespace Engine;

void SNSTabScroller::onCreated() {
    pages->setSource(this);
    pages->onSnapped.add(this, &SNSTabScroller::OnScrollerSnapped);
    Stream(everyFrame()).throttle(5).listen(this, [this] { AddBurningCounters(); });
    if (!selectButton) return;
    if (Button* right = selectButton->RightButton()) right->onClick.add(this, [this] { Step(1); });
    if (Button* left = selectButton->LeftButton()) left->onClick.add(this, [this] { Step(-1); });
}

void SNSTabScroller::onEnabled() {
    hear(Vek::EventManager::OnChangeLanguage, [this](int) { Tasks::start(FillAnew(), this); });
}

void SNSTabScroller::onFrame() {
    if (const SNSTimelineView* open = GetTimelineView())
        open->KeepTimelinePosition();
    else if (!pages->isTweening())  // something has stopped them between two positions, or the phone was hidden
        pages->snap();
}

void SNSTabScroller::onAfterFrame() {
    ShowArrows();
    PlaceSearchBoxes();
}

// ---- Which pages there are

int SNSTabScroller::IndexOf(int snsID) const {
    const auto page =
        std::ranges::find(timelineModels, snsID, [](const auto& timeline) { return timeline->snsID; });
    return page == timelineModels.end() ? -1 : int(page - timelineModels.begin());
}

int SNSTabScroller::CountPagesOfPosts() const {
    return int(timelineModels.size()) - endTimelineviewed();
}

void SNSTabScroller::CreateInitialTimelines(const std::vector<int>& snsIDs) {
    for (const int snsID : snsIDs) {
        const auto& timeline = timelineModels.emplace_back(std::make_shared<SNSTimelineModel>(snsID));
        timeline->appears = SNSTimelineModel::Appears::AfterStartEvent;
    }
    pages->reload();
    pages->canDrag = false;
    if (!timelineModels.empty()) JumpToTimeline(timelineModels.front()->snsID, 0.35f, false);
}

/// What is found comes beside the page that is open, but the final page stays the last one.
SNSTabScroller::Timelines SNSTabScroller::PagesWithFound() const {
    Timelines all = timelineModels;
    if (!found || CheckIsTimelineExist(found->snsID)) return all;
    const bool isBesideOpen = currentSelectedTimelineIndex >= 0 && found->snsID != SNSTimelineModel::end;
    const int last = CountPagesOfPosts();
    all.insert(all.begin() + (isBesideOpen ? std::min(currentSelectedTimelineIndex + 1, last) : last), found);
    return all;
}

/// In another language, posts have other heights, too.
Routine SNSTabScroller::FillAnew() {
    co_await nextFrame();
    co_await until([this] { return !pages->isTweening(); });
    for (const auto& timeline : timelineModels) timeline->cellSizeCalcurated = false;
    for (SNSTimelineView* page : views()) page->Forget();
    pages->reload(ListView::Reload::KeepPosition);
    if (selectButton) selectButton->HideButtons();  // there may be more pages than before
    pages->snap();
    SNSSearchWindow* window = controller ? controller->SearchWindow() : nullptr;
    if (window && window->object().isActive()) window->ShowWordsIn(GetSearchBoxText());
}

// ---- Their cells

ListCell& SNSTabScroller::rowCell(ListView& list, int row) {
    auto& page = static_cast<SNSTimelineView&>(list.takeCell(*timelineViewTemplate));
    page.setController(controller);
    const auto& timeline = timelineModels[size_t(row)];
    if (timeline->snsID == SNSTimelineModel::end) {
        page.CreateEndButton(timeline);
    } else {
        page.CreateTimeline(timeline);
        page.SetTimelinePosition();
    }
    return page;
}

SNSTimelineView* SNSTabScroller::view(int index) const {
    return index < 0 ? nullptr : static_cast<SNSTimelineView*>(pages->cell(index));
}

std::vector<SNSTimelineView*> SNSTabScroller::views() const {
    std::vector<SNSTimelineView*> all;
    if (pages->content)
        for (const SceneObject* child : pages->content->object().children())
            if (auto* page = child->get<SNSTimelineView>()) all.push_back(page);
    return all;
}

void SNSTabScroller::AddBurningCounters() const {
    for (int page = 0; page < int(timelineModels.size()); ++page) {
        SNSTimelineModel& timeline = *timelineModels[size_t(page)];
        if (timeline.snsID == SNSTimelineModel::end) continue;
        timeline.AddBurningCounter();
        if (SNSTimelineView* seen = view(page)) seen->SetBurningCounterDisplay(timeline.burningCount);
    }
}

void SNSTabScroller::EndTutorial() const {
    for (const SNSTimelineView* page : views()) {
        Show(page->tutorialArrow, false);
        page->TimelineScroller()->SetScrollEnable(true);
    }
}

// ---- The page that is open

bool SNSTabScroller::CheckEndTimeline() const {
    return currentSelectedTimelineIndex >= 0 &&
           timelineModels[size_t(currentSelectedTimelineIndex)]->snsID == SNSTimelineModel::end;
}

SNSTimelineInputAdapter* SNSTabScroller::GetTimelineInput() const {
    const SNSTimelineView* page = GetTimelineView();
    return page ? page->SnsTimelineInput() : nullptr;
}

Label* SNSTabScroller::GetSearchBoxText() const {
    const SNSTimelineView* page = GetTimelineView();
    return page && !CheckEndTimeline() ? page->SearchBoxText() : nullptr;
}

void SNSTabScroller::ShowSearchArrow(bool isShown) const {
    for (const SNSTimelineView* page : views()) Show(page->searchArrow, isShown && page == GetTimelineView());
}

int SNSTabScroller::PageInSight() const {
    return pages->rowAt(pages->scroll() + timelineViewTemplate->CellSize() / 2);
}

int SNSTabScroller::Open() const {
    if (found) return found->snsID;
    const int page = currentSelectedTimelineIndex < 0 ? PageInSight() : currentSelectedTimelineIndex;
    return page < 0 ? SNSTimelineModel::end : timelineModels[size_t(page)]->snsID;
}

// ---- Turning: first the player and what is found, then how it goes

/// Pages without a cell need no animation; they are complete when they get one.
void SNSTabScroller::PlayInitialTimelineShowAnimation() {
    for (int page = 0; page < int(timelineModels.size()); ++page) {
        SNSTimelineModel& timeline = *timelineModels[size_t(page)];
        if (!timeline.playShowAnimationAfterStartEvent()) continue;
        timeline.appears = SNSTimelineModel::Appears::NoMore;
        if (SNSTimelineView* seen = view(page))
            seen->ShowTimeline(false, [self = Ref<SNSTabScroller>(this)] {
                if (self && !std::exchange(self->hasShownFirst, true)) self->onJumpedTimelineComplete.raise();
            });
    }
}

void SNSTabScroller::Step(int way) {
    const int from = currentSelectedTimelineIndex, to = from + way;
    const bool isFree = from >= 0 && controller && controller->InputAcceptable();
    if (!isFree || to < 0 || to >= int(timelineModels.size())) return;
    VekSoundSupporter::PlayCue("SNSTimelineChange");
    JumpToTimeline(timelineModels[size_t(to)]->snsID, 0.35f, false);
}

Routine SNSTabScroller::JumpToSearchedTimeline(int snsID, std::vector<Vek::InvItem*> searchWordItems) {
    auto timeline = std::make_shared<SNSTimelineModel>(snsID);
    timeline->searchWordItems = std::move(searchWordItems);
    co_await TurnTo(std::move(timeline));
    onJumpedSearchedTimeline.raise();
}

Routine SNSTabScroller::AddTimelineEnd() {
    co_await TurnTo(std::make_shared<SNSTimelineModel>(SNSTimelineModel::end));
}

Routine SNSTabScroller::TurnBackTo(int snsID) {
    co_await until([this] { return hasShownFirst; });
    if (IndexOf(snsID) > 0 && !endTimelineviewed()) JumpToTimeline(snsID, 0.5f, true);
}

/// Once the result of the search is closed. Adds the page if there is none.
Routine SNSTabScroller::TurnTo(std::shared_ptr<SNSTimelineModel> timeline) {
    const int snsID = timeline->snsID;
    co_await until([this] { return !found; });
    found = std::move(timeline);
    if (!CheckIsTimelineExist(snsID)) Vek::Autosave::Ask();
    co_await nextFrame();
    co_await until(
        [this] { return !controller || !controller->PopUp() || !controller->PopUp()->object().isActive(); });
    if (!CheckIsTimelineExist(snsID)) {
        timelineModels = PagesWithFound();
        pages->reload(ListView::Reload::KeepPosition);
        co_await realSeconds(0.4f);
    }
    VekSoundSupporter::PlayCue("SNSTimelineChange");
    JumpToTimeline(snsID, 0.5f, true);
    co_await realSeconds(0.5f);
    found = nullptr;
}

void SNSTabScroller::JumpToTimeline(int snsID, float snapTweenTime, bool forceSelect) {
    if (controller && controller->inTransition && !forceSelect) return;
    const int index = IndexOf(snsID);
    SelectTimeline(-1);
    if (SNSTimelineView* page = view(index)) page->SetTimelinePosition();
    ShowPlace(index);
    pages->snapTime = snapTweenTime;
    pages->snapTo(index);
    ShowPosts(index);  // on the way, or the phone would be empty when a new page is there
}

void SNSTabScroller::OnScrollerSnapped(int dataIndex, ListCell* cellView) {
    SelectTimeline(cellView ? dataIndex : -1);
    ShowPosts(dataIndex);  // it may have been too far away before
    ShowPlace(dataIndex);
    if (controller) controller->SetTransitionLock(false);
}

void SNSTabScroller::SelectTimeline(int index) {
    if (SNSTimelineView* left = GetTimelineView()) left->SetSelected(false);
    currentSelectedTimelineIndex = index;
    if (SNSTimelineView* open = GetTimelineView()) open->SetSelected(true);
}

// ---- What is seen of it

/// Lets those of a new page appear, and selects one, as before if the player has been there.
void SNSTabScroller::ShowPosts(int index) const {
    SNSTimelineView* page = view(index);
    if (!page) return;
    SNSTimelineModel& timeline = *timelineModels[size_t(index)];
    if (timeline.playShowAnimationOnSelect()) {
        timeline.appears = SNSTimelineModel::Appears::NoMore;
        page->ShowTimeline(false, nullptr);
    } else if (timeline.HasAppeared()) {
        page->TimelineScroller()->ChangeSelect();
    }
}

void SNSTabScroller::ShowPlace(int index) const {
    if (indicator) indicator->SetIndcatorDisplay(index + 1, int(timelineModels.size()));
}

/// While the pages lie still.
void SNSTabScroller::ShowArrows() const {
    const int open = currentSelectedTimelineIndex;
    const bool canTurn = hasShownFirst && !found && open >= 0;
    if (!selectButton || selectButton->IsShown() == canTurn) return;
    if (canTurn)
        selectButton->ShowButtons(open + 1 < int(timelineModels.size()), open > 0, endTimelineviewed());
    else
        selectButton->HideButtons();
}

/// Each page has one, but they look like a single one that stays while the pages turn, even to one that is still to
/// appear. Only the final page pushes it out.
void SNSTabScroller::PlaceSearchBoxes() const {
    if (!hasShownFirst) return;
    const int last = CountPagesOfPosts() - 1;
    const float way = std::min(pages->scroll(), pages->start(last));
    const Vector3 middle = pages->transform().toWorld({way - pages->scroll(), 0, 0});
    const int seen = std::min(PageInSight(), last);
    for (SNSTimelineView* page : views()) page->PlaceSearchBox(middle, page->row() == seen);
}
