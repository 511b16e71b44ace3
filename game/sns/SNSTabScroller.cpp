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
    pages->onScrolling.add(this, &SNSTabScroller::OnScrollerScrollingChanged);
    pages->onSnapped.add(this, &SNSTabScroller::OnScrollerSnapped);
    Stream(everyFrame()).throttle(5).listen(this, [this] { AddBurningCounters(); });
    if (!selectButton) return;
    if (Button* right = selectButton->RightButton()) right->onClick.add(this, [this] { Step(1); });
    if (Button* left = selectButton->LeftButton()) left->onClick.add(this, [this] { Step(-1); });
}

void SNSTabScroller::onEnabled() {
    hear(Vek::EventManager::OnChangeLanguage, &SNSTabScroller::OnChangeLanguage);
}

/// If something has stopped the pages between two positions, snaps to one.
void SNSTabScroller::onFrame() {
    if (currentSelectedTimelineIndex < 0 && !pages->isTweening() && !pages->isScrolling()) pages->snap();
}

/// Each page has a search box, but they look like one that stays while the pages turn, even to one that is still to
/// appear. Only the final page pushes it out.
void SNSTabScroller::onAfterFrame() {
    if (!hasShownFirst) return;
    const float width = timelineViewTemplate->CellSize(), last = pages->start(CountPagesOfPosts() - 1),
                way = std::min(pages->scroll(), last);
    const Vector3 middle = pages->transform().toWorld({way - pages->scroll(), 0, 0});
    const int seen = pages->rowAt(way + width / 2);
    for (SNSTimelineView* page : views()) page->PlaceSearchBox(middle, page->row() == seen);
}

void SNSTabScroller::AddBurningCounters() {
    for (size_t i = 0; i < timelineModels.size(); ++i) {
        SNSTimelineModel& timeline = *timelineModels[i];
        if (timeline.snsID == SNSTimelineModel::end) continue;
        timeline.AddBurningCounter();
        if (SNSTimelineView* page = view(int(i))) page->SetBurningCounterDisplay(timeline.burningCount);
    }
}

int SNSTabScroller::IndexOf(int snsID) const {
    const auto found =
        std::ranges::find(timelineModels, snsID, [](const auto& timeline) { return timeline->snsID; });
    return found == timelineModels.end() ? -1 : int(found - timelineModels.begin());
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

void SNSTabScroller::ShowSearchArrow(bool isShown) const {
    for (const SNSTimelineView* page : views()) Show(page->searchArrow, isShown && page == GetTimelineView());
}

void SNSTabScroller::EndTutorial() const {
    for (const SNSTimelineView* page : views()) {
        Show(page->tutorialArrow, false);
        page->TimelineScroller()->SetScrollEnable(true);
    }
}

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

// ---- The scene's pages

void SNSTabScroller::CreateInitialTimelines(const std::vector<int>& snsIDs) {
    for (const int snsID : snsIDs) {
        const auto& timeline = timelineModels.emplace_back(std::make_shared<SNSTimelineModel>(snsID));
        timeline->appears = SNSTimelineModel::Appears::AfterStartEvent;
    }
    pages->reload();
    pages->canDrag = false;
    if (!timelineModels.empty()) JumpToTimeline(timelineModels.front()->snsID, 0.35f, false);
}

/// Pages without a cell need no animation; they are complete when they get one.
void SNSTabScroller::PlayInitialTimelineShowAnimation() {
    for (size_t i = 0; i < timelineModels.size(); ++i) {
        if (!timelineModels[i]->playShowAnimationAfterStartEvent()) continue;
        timelineModels[i]->appears = SNSTimelineModel::Appears::NoMore;
        if (SNSTimelineView* page = view(int(i)))
            page->ShowTimeline(false, [self = Ref<SNSTabScroller>(this)] {
                if (!self || std::exchange(self->hasShownFirst, true)) return;
                self->ShowArrows();
                self->onJumpedTimelineComplete.raise();
            });
    }
}

// ---- Changing pages

void SNSTabScroller::Step(int way) {
    const int from = currentSelectedTimelineIndex, to = from + way;
    const bool isFree = from >= 0 && controller && controller->InputAcceptable();
    if (!isFree || to < 0 || to >= int(timelineModels.size())) return;
    VekSoundSupporter::PlayCue("SNSTimelineChange");
    selectButton->HideButtons();
    SavedScrollPosition(from);
    JumpToTimeline(timelineModels[size_t(to)]->snsID, 0.35f, false);
}

void SNSTabScroller::JumpToTimeline(int snsID, float snapTweenTime, bool forceSelect) {
    if (controller && controller->inTransition && !forceSelect) return;
    const int index = IndexOf(snsID);
    DeselectTImelineSelecting();
    if (SNSTimelineView* page = view(index)) page->SetTimelinePosition();
    if (indicator) indicator->SetIndcatorDisplay(index + 1, int(timelineModels.size()));
    pages->snapTime = snapTweenTime;
    pages->snapTo(index);
    ShowPosts(index);  // on the way, or the phone would be empty when a new page is there
}

void SNSTabScroller::OnScrollerSnapped(int dataIndex, ListCell* cellView) {
    DeselectTImelineSelecting();
    if (cellView) {
        SelectTimeline(dataIndex);
        ShowPosts(dataIndex);  // it may have been too far away before
    }
    if (indicator) indicator->SetIndcatorDisplay(dataIndex + 1, int(timelineModels.size()));
    if (hasShownFirst) ShowArrows();  // before, there is nothing to turn
    if (controller) controller->SetTransitionLock(false);
}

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

void SNSTabScroller::ShowArrows() const {
    const bool hasRight = currentSelectedTimelineIndex + 1 < int(timelineModels.size());
    if (selectButton) selectButton->ShowButtons(hasRight, currentSelectedTimelineIndex > 0, endTimelineviewed());
}

void SNSTabScroller::OnScrollerScrollingChanged(bool scrolling) {
    if (!scrolling) return;
    DeselectTImelineSelecting();
    if (selectButton) selectButton->HideButtons();
}

void SNSTabScroller::SelectTimeline(int index) {
    currentSelectedTimelineIndex = index;
    if (SNSTimelineView* page = view(index)) page->SetSelected(true);
}

void SNSTabScroller::DeselectTImelineSelecting() {
    if (SNSTimelineView* page = GetTimelineView()) {
        page->SetSelected(false);
        currentSelectedTimelineIndex = -1;
    }
}

void SNSTabScroller::SavedScrollPosition(int index) {
    const SNSTimelineView* page = view(index);
    if (page && page->snsTimelineModel) page->snsTimelineModel->scrollPosition = page->ScrollPosition();
}

// ---- New pages

int SNSTabScroller::CountPagesOfPosts() const {
    return int(timelineModels.size()) - endTimelineviewed();
}

int SNSTabScroller::PlaceOfNext() const {
    const int last = CountPagesOfPosts();
    return currentSelectedTimelineIndex >= 0 ? std::min(currentSelectedTimelineIndex + 1, last) : last;
}

void SNSTabScroller::AddTimeline(std::shared_ptr<SNSTimelineModel> timeline) {
    SavedScrollPosition(currentSelectedTimelineIndex);
    const bool isEnd = timeline->snsID == SNSTimelineModel::end;
    const auto place = isEnd ? timelineModels.end() : timelineModels.begin() + PlaceOfNext();
    timelineModels.insert(place, std::move(timeline));
    pages->reload(ListView::Reload::KeepPosition);
}

/// Adds its page first if it has none.
Routine SNSTabScroller::TurnToFound() {
    const int snsID = found->snsID;
    if (!CheckIsTimelineExist(snsID)) {
        AddTimeline(found);
        co_await realSeconds(0.4f);
    }
    VekSoundSupporter::PlayCue("SNSTimelineChange");
    JumpToTimeline(snsID, 0.5f, true);
    co_await realSeconds(0.5f);
    found = nullptr;
}

Routine SNSTabScroller::AddTimelineEnd() {
    co_await until([this] { return !found; });
    found = std::make_shared<SNSTimelineModel>(SNSTimelineModel::end);
    co_await TurnToFound();
}

Routine SNSTabScroller::JumpToSearchedTimeline(int snsID, std::vector<Vek::InvItem*> searchWordItems) {
    if (selectButton) selectButton->HideButtons();
    co_await until([this] { return !found; });
    found = std::make_shared<SNSTimelineModel>(snsID);
    found->searchWordItems = std::move(searchWordItems);
    if (!CheckIsTimelineExist(snsID)) Vek::Autosave::Ask();
    co_await nextFrame();
    co_await until(
        [this] { return !controller || !controller->PopUp() || !controller->PopUp()->object().isActive(); });
    co_await TurnToFound();
    onJumpedSearchedTimeline.raise();
}

int SNSTabScroller::Open() const {
    if (found) return found->snsID;
    const int nearest = pages->rowAt(pages->scroll() + timelineViewTemplate->CellSize() / 2);
    const int open = currentSelectedTimelineIndex >= 0 ? currentSelectedTimelineIndex : nearest;
    return open >= 0 ? timelineModels[size_t(open)]->snsID : SNSTimelineModel::end;
}

Routine SNSTabScroller::TurnBackTo(int snsID) {
    co_await until([this] { return hasShownFirst; });
    if (IndexOf(snsID) > 0 && !endTimelineviewed()) JumpToTimeline(snsID, 0.5f, true);
}

// ---- Language changes

void SNSTabScroller::OnChangeLanguage(int /*language*/) {
    Tasks::start(FillAnew(), this);
}

/// Texts change their length, so the heights of posts change too.
Routine SNSTabScroller::FillAnew() {
    co_await nextFrame();
    co_await until([this] { return !pages->isTweening(); });
    const int current = currentSelectedTimelineIndex;
    for (size_t i = 0; i < timelineModels.size(); ++i) SavedScrollPosition(int(i));
    for (const auto& timeline : timelineModels) timeline->cellSizeCalcurated = false;
    for (SNSTimelineView* page : views()) page->Forget();
    pages->reload(ListView::Reload::KeepPosition);
    if (current < 0) co_return;
    SelectTimeline(current);
    if (indicator) indicator->SetIndcatorDisplay(current + 1, int(timelineModels.size()));
    ShowPosts(current);
    SNSSearchWindow* window = controller ? controller->SearchWindow() : nullptr;
    if (window && window->object().isActive()) window->ShowWordsIn(GetSearchBoxText());
}
