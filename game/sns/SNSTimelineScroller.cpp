#include "game/sns/SNSTimelineScroller.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/ScreenUtil.h"
#include "game/data/Variables.h"
#include "game/sns/SNSSceneManager.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSUIController.h"
#include "game/ui/Lists.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;

void SNSTimelineScroller::onCreated() {
    scrollRect->onCellCreated.add(this, &SNSTimelineScroller::OnViewInstantiated);
    scrollRect->onMoved.add(this, [this] { isMoved = true; });
    Vek::EventManager::OnMenuTurnOff.add(this, &SNSTimelineScroller::OnMenuTurnOff);
}

// ---- Its posts

SNSTimelineModel* SNSTimelineScroller::timeline() const {
    return snsTimelineView ? snsTimelineView->snsTimelineModel.get() : nullptr;
}

std::span<SNSPostGroupModel> SNSTimelineScroller::posts() const {
    SNSTimelineModel* shown = timeline();
    if (!shown || !shown->postModels) return {};
    return *shown->postModels;
}

SNSPostGroupModel* SNSTimelineScroller::Post(int dataIndex) const {
    return dataIndex >= 0 && dataIndex < GetNumberOfIndex() ? &posts()[size_t(dataIndex)] : nullptr;
}

SNSPostGroupView* SNSTimelineScroller::view(int dataIndex) const {
    return Post(dataIndex) ? static_cast<SNSPostGroupView*>(scrollRect->cell(dataIndex)) : nullptr;
}

void SNSTimelineScroller::SetTimeline(SNSTimelineModel& timeline) {
    timeline.Posts();
    scrollRect->setSource(this);
    if (std::exchange(timeline.cellSizeCalcurated, true))
        scrollRect->reload();
    else
        Lists::ReloadMeasured(*scrollRect, calcurateCellSize);
}

ListCell& SNSTimelineScroller::rowCell(ListView& list, int row) {
    auto& cell = static_cast<SNSPostGroupView&>(list.takeCell(*postGroupViewTemplate));
    cell.ResetView(*Post(row));
    cell.SetView(*Post(row), calcurateCellSize);
    return cell;
}

void SNSTimelineScroller::SetBurningCounterDisplay(int count) {
    const auto first = std::ranges::find(posts(), false, &SNSPostGroupModel::isReply);
    if (SNSPostGroupView* cell = view(int(first - posts().begin()))) cell->SetBurningCounterDisplay(count);
}

// ---- Selecting

bool SNSTimelineScroller::Select(int dataIndex) {
    SNSPostGroupView* cell = view(dataIndex);
    if (!cell) return false;
    DeselectPostSelecting();
    Post(dataIndex)->selected = true;
    timeline()->selectNum = dataIndex;
    cell->ChangeSelectedState(true);
    return true;
}

void SNSTimelineScroller::PostSelecting(int dataIndex) {
    if (Select(dataIndex)) SelectStart();
}

void SNSTimelineScroller::ChangeSelect() {
    const int dataIndex = std::max(GetFocusedIndex(), 0);  // -1 if the page couldn't appear
    if (Select(dataIndex)) JumpToDataIndex(dataIndex, nullptr);
}

void SNSTimelineScroller::DeselectPostSelecting() {
    StopFocusViewProcessing();
    for (int i = 0; i < GetNumberOfIndex(); ++i)
        if (std::exchange(Post(i)->selected, false))
            if (SNSPostGroupView* cell = view(i)) cell->ChangeSelectedState(false);
}

/// While it is scrolled by hand, the post in the middle is selected: what the glasses look at is always in sight.
void SNSTimelineScroller::onFrame() {
    if (!std::exchange(isMoved, false) || !IsSelectingPost()) return;
    const float middle = scrollRect->scroll() + rectOf(*scrollRect).size().y / 2;
    if (const int row = scrollRect->rowAt(middle); row != GetFocusedIndex()) PostSelecting(row);
}

bool SNSTimelineScroller::IsSelectingPost() const {
    return std::ranges::any_of(posts(), &SNSPostGroupModel::selected);
}

int SNSTimelineScroller::GetFocusedIndex() const {
    const SNSTimelineModel* shown = timeline();
    return shown ? shown->selectNum : -1;
}

// ---- Reading

void SNSTimelineScroller::OnViewInstantiated(ListCell& made) {
    auto& cell = static_cast<SNSPostGroupView&>(made);
    const auto taps = [this](Button& button) {
        return Stream(button.onClick).filter([this] { return controller->InputAcceptable(); });
    };
    if (Button* button = cell.PostButton())
        taps(*button).throttle(0.2).listen(button, [this, &cell] { OnClickPostButton(cell); });
    if (Button* button = cell.ReplyButton())
        taps(*button).listen(button, [this, &cell] { OnClickPostButton(cell); });
}

void SNSTimelineScroller::OnClickPostButton(SNSPostGroupView& cell) {
    const int dataIndex = cell.row();
    SNSPostGroupModel* tapped = Post(dataIndex);
    if (!tapped) return;
    if (!tapped->selected) {
        PostSelecting(dataIndex);
        BringIntoSight(dataIndex);
        // A finger reads a post by its sign or a second tap, a mouse at once.
        if (!Input::isTouchedByMouse() && !cell.IsOnPickIcon(Input::mousePosition())) return;
    }
    if (tapped->isTalk && !SNSUIController::IsSomethingShown()) Submit(cell, *tapped);
}

void SNSTimelineScroller::Submit(SNSPostGroupView& cell, SNSPostGroupModel& post) {
    if (IsSet("TutorialSNSView", true)) {
        SetFlag(Variable::TutorialSNSView, false);
        controller->TabScroller()->EndTutorial();
        const bool glassesAreNext = IsSet("TutorialSNSGlassView", true);  // a list shows them
        if (!glassesAreNext) controller->glasses.Offer();
    }
    SetFlag(Variable::WasReadBefore, post.alreadyRead);
    SetFlag(Variable::PostHidesWords, Hides(post));
    post.alreadyRead = true;
    cell.SetPickIcon(post.isTalk, true);
    controller->SNSPostInteraction(*post.postDataItem, "");
}

void SNSTimelineScroller::PostSubmit(int dataIndex, const std::function<void()>& callback) {
    SNSPostGroupView* cell = view(dataIndex);
    if (!cell) return;
    Submit(*cell, *Post(dataIndex));
    if (callback) callback();
}

void SNSTimelineScroller::GlassSubmit(int dataIndex, bool isInteraction,
                                      const std::function<void(bool)>& callback) {
    SNSPostGroupView* cell = view(dataIndex);
    if (!cell) return;
    SNSPostGroupModel& looked = *Post(dataIndex);
    const bool hides = Hides(looked);
    if (!looked.glassAleadyRead && !hides) controller->glasses.hasLookedInVain = true;
    SetFlag(Variable::PostHidesWords, false);
    cell->GlassSubmit(looked);
    cell->SetGlassIcon(true);
    if (callback) callback(true);
    if (isInteraction) controller->glasses.Answer(*looked.postDataItem, !hides);
}

bool SNSTimelineScroller::HidesSomething() const {
    const SNSPostGroupModel* post = Post(GetFocusedIndex());
    return post && Hides(*post);
}

bool SNSTimelineScroller::Hides(const SNSPostGroupModel& post) const {
    const SNSSceneManager* scene = controller->Manager();
    return !post.glassAleadyRead && scene && scene->InteractionOf(*post.postDataItem, "_inv");
}

// ---- Scrolling

void SNSTimelineScroller::JumpToDataIndex(int dataIndex, std::function<void()> jumpComplete) {
    if (!Post(dataIndex)) return;
    timeline()->selectNum = dataIndex;
    float inPost = 0.5f, inView = PhotoOf(*Post(dataIndex)->postDataItem) ? 0.5f : 0.37f;
    if (Post(dataIndex)->cellSize > rectOf(*scrollRect).size().y) inPost = inView = 0;  // one reads it from its top
    scrollRect->jumpTo(dataIndex, {.cellOffset = inPost,
                                   .viewOffset = inView,
                                   .seconds = 0.1f,
                                   .ease = Ease::InQuad,
                                   .onEnd = std::move(jumpComplete)});
}

/// No further than needed: a finger stays on the post that it has tapped, and can tap it again.
void SNSTimelineScroller::BringIntoSight(int dataIndex) {
    if (!GetScrollerEnable()) return;  // a tutorial holds the page
    const float above = scrollRect->scroll() - scrollRect->start(dataIndex);
    const float below = Post(dataIndex)->cellSize - above - rectOf(*scrollRect).size().y;
    if ((above > 0) == (below > 0)) return;  // in sight, or taller than the view
    const float edge = above > 0 ? 0 : 1;
    scrollRect->jumpTo(
        dataIndex,
        {.cellOffset = edge, .viewOffset = edge, .withSpacing = false, .seconds = 0.1f, .ease = Ease::InQuad});
}

void SNSTimelineScroller::EndDrag() {
    PointerEvent none;
    scrollRect->onDragEnd(none);
    scrollRect->stop();
}

Rect SNSTimelineScroller::GetRectFromRectTransform(int dataIndex) const {
    const SNSPostGroupView* cell = view(dataIndex);
    const Canvas* canvas = Canvas::around(&object());
    if (!cell || !canvas) return {};
    const Camera* camera = Qarn::SafeAreas::CanvasUtil::GetValidWorldCamera(*canvas);
    const auto corners = cell->rectTransform().worldCorners();
    const auto onScreen = [&](Vector3 point) {
        return camera ? Vector2(camera->worldToScreen(point)) : Vector2(point);
    };
    const Vector2 low = onScreen(corners[0]), high = onScreen(corners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- Hidden words shake after a while

void SNSTimelineScroller::SelectStart() {
    idle.kill();
    StopFocusViewProcessing();
    const bool isHelped = controller->glasses.hasLookedInVain;
    idle = callAfter(std::max(float(delayMilliseconds) / 1000, isHelped ? 0 : stillFor), this, [this] {
        if (!controller->InTransition() && IsSelectingPost()) StartFocusViewProcessing();
    });
}

void SNSTimelineScroller::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    const int selected = GetFocusedIndex();
    if (menu->title == "Doc" && Post(selected) && !Post(selected)->isFocus) SelectStart();
}

void SNSTimelineScroller::OnFocusView(int index) {
    StopFocusViewProcessing();
    SNSPostGroupModel* focused = Post(index);
    if (!focused || focused->glassAleadyRead) return;
    focused->isFocus = true;
    if (SNSPostGroupView* cell = view(index)) cell->ShakeSentence();
}

void SNSTimelineScroller::StopFocusViewProcessing() {
    for (int i = 0; i < GetNumberOfIndex(); ++i)
        if (std::exchange(Post(i)->isFocus, false))
            if (SNSPostGroupView* cell = view(i)) cell->StopShakeSentence();
}
