#include "game/sns/SNSTimelineInputAdapter.h"

#include "game/input/ButtonUtil.h"
#include "game/sns/SNSTimeline.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/ui/Lists.h"

using namespace Engine;

void SNSTimelineInputAdapter::onEnabled() {
    _snsTimelineView = get<SNSTimelineView>();
    readyAt = Time::now() + 2;
}

bool SNSTimelineInputAdapter::HasPosts() const {
    return _snsTimelineView && !_snsTimelineView->IsClose();
}

/// Not stored, since the page may show another timeline later.
int SNSTimelineInputAdapter::MaxIndex() const {
    return Time::now() >= readyAt ? _snsTimelineScroller->GetNumberOfIndex() - 1 : 0;
}

int SNSTimelineInputAdapter::selectNum() const {
    return _snsTimelineScroller->GetFocusedIndex();
}

void SNSTimelineInputAdapter::Step(int way) {
    if (SNSUIController::IsSomethingShown() || !HasPosts() || !_snsTimelineScroller->GetScrollerEnable()) return;
    const int from = selectNum();
    if (Lists::ReadOn(_snsTimelineScroller->scrollRect, from, way)) return;
    if (way < 0 ? from <= 0 : from >= MaxIndex()) return;
    VekSoundSupporter::PlayCue("SNSPostSlideUpDown");
    _snsTimelineScroller->JumpToDataIndex(from + way, [self = Ref<SNSTimelineInputAdapter>(this)] {
        if (self) self->Select();
    });
}

void SNSTimelineInputAdapter::Select() {
    if (HasPosts()) _snsTimelineScroller->PostSelecting(selectNum());
}

void SNSTimelineInputAdapter::MouseSelect(int select) {
    if (HasPosts()) _snsTimelineView->snsTimelineModel->selectNum = select;
}

void SNSTimelineInputAdapter::PostSubmit() {
    if (HasPosts())
        _snsTimelineScroller->PostSubmit(selectNum());
    else if (_snsTimelineView)
        ButtonUtil::Click(_snsTimelineView->ClosePanelButton());
}

void SNSTimelineInputAdapter::GlassSubmit(bool isInteraction) {
    if (HasPosts()) _snsTimelineScroller->GlassSubmit(selectNum(), isInteraction);
}

bool SNSTimelineInputAdapter::_isTalk() const {
    const SNSUIController* screen = _snsTimelineScroller->Controller();
    return screen && screen->IsAnswering();
}

bool SNSTimelineInputAdapter::GetCanJumpToSelectingData() const {
    return HasPosts() && selectNum() >= 0;
}

Routine SNSTimelineInputAdapter::JumpToData() {
    _snsTimelineScroller->JumpToDataIndex(selectNum(), [self = Ref<SNSTimelineInputAdapter>(this)] {
        if (self) self->Select();
    });
    co_await until([this] { return !_snsTimelineScroller->scrollerIsTweening(); });
}

Rect SNSTimelineInputAdapter::GetRect() const {
    return HasPosts() ? _snsTimelineScroller->GetRectFromRectTransform(selectNum()) : Rect{};
}
