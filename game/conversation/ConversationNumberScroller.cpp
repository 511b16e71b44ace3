#include "game/conversation/ConversationNumberScroller.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/sound/VekSoundSupporter.h"

using namespace Engine;

namespace {
constexpr int digits = 10;
constexpr float cellSize = 360;
}

void ConversationNumberCell::SetView(int dataIndex) const {
    if (num && dataIndex >= 0 && dataIndex < int(_numSprites.size())) num->sprite = _numSprites[size_t(dataIndex)];
}

// ---- The wheel

void ConversationNumberScroller::Init(ConversationManager_Modify* conversationManagerModify) {
    _conversationManagerModify = conversationManagerModify;
    isProcessing = false;
}

void ConversationNumberScroller::Reset() {
    ShowDigit(0);
}

void ConversationNumberScroller::ShowDigit(int index) {
    nowIndex = index;
    if (listView) listView->jumpTo(index, {});
}

void ConversationNumberScroller::onStart() {
    TurnBy(btnUp, 1);
    TurnBy(btnDown, -1);
    if (!listView || !conversationNumberCell) return;
    listView->onSnapped.add(this, [this](int row, ListCell* /*cell*/) {
        nowIndex = row;
        onTurned.raise();
        Check();
    });
    listView->setSource(this);
    listView->reload();
}

int ConversationNumberScroller::Digit() const {
    return (nowIndex % digits + digits) % digits;
}

bool ConversationNumberScroller::IsLockOpen() const {
    return _conversationManagerModify && _conversationManagerModify->isClear();
}

void ConversationNumberScroller::TurnTo(int digit) {
    const int steps = (digit - Digit() + digits) % digits;
    if (steps != 0 && !IsLockOpen()) Turn(steps > digits / 2 ? steps - digits : steps);
}

void ConversationNumberScroller::TurnBy(Button* button, int steps) {
    if (!button) return;
    Stream(button->onClick)
        .filter([this] { return (turnsFreely || !isProcessing) && !IsLockOpen(); })
        .throttle(turnsFreely ? 0 : 0.4)
        .listen(this, [this, steps] { Turn(steps); });
}

void ConversationNumberScroller::onPointerClick(PointerEvent& event) {
    const auto* list = listView ? listView->get<RectTransform>() : nullptr;
    const std::optional<Vector2> point = list ? localPoint(*list, event) : std::nullopt;
    if (!point) return;
    const bool isPast = point->y > list->rect().centre().y + cellSize / 6;  // the side of the one before
    if (Button* button = isPast ? btnDown : btnUp) button->click();
}

void ConversationNumberScroller::onDragPossible(PointerEvent& event) {
    if (!listView) return;
    event.dragged = &listView->object();
    event.dragThreshold = 30;  // a tap that slips is still a tap
    listView->onDragPossible(event);
}

void ConversationNumberScroller::onScroll(PointerEvent& event) {
    if (listView) listView->onScroll(event);
}

void ConversationNumberScroller::Turn(int steps) {
    if (!listView) return;
    isProcessing = true;
    VekSoundSupporter::PlayCue("NankinNumberScroll");
    nowIndex += steps;
    onTurned.raise();
    const auto finish = [self = Ref<ConversationNumberScroller>(this), index = nowIndex] {
        if (!self || self->nowIndex != index) return;  // it is turned further
        self->isProcessing = false;
        self->Check();
    };
    listView->jumpTo(nowIndex, {.seconds = 0.3f, .ease = Ease::OutQuint, .onEnd = finish});
}

void ConversationNumberScroller::Check() const {
    if (_conversationManagerModify) _conversationManagerModify->CheckNumLock();
}

int ConversationNumberScroller::rowCount(ListView& /*list*/) {
    return digits;
}
float ConversationNumberScroller::rowSize(ListView& /*list*/, int /*row*/) {
    return cellSize;
}
ListCell& ConversationNumberScroller::rowCell(ListView& list, int row) {
    ListCell& cell = list.takeCell(*conversationNumberCell);
    static_cast<ConversationNumberCell&>(cell).SetView(row);
    return cell;
}

// ---- Its buttons

void NumberButtonAnimation::onStart() {
    Stream(_button->onClick).throttle(duration).listen(this, [this] {
        _rectTransform->setLocalScale({0.8f, 0.8f, 0.8f});
        scaleTo(*_rectTransform, 1, duration).ease(Ease::OutBack);
    });
}
