#include "game/ui/SelectCursor.h"

#include "engine/motion/Tweens.h"
#include "game/input/Focus.h"

using namespace Engine;

namespace {

constexpr float stepTime = 0.07f;

}

void SelectCursor::onCreated() {
    cursorRectTr = cursor ? cursor->get<RectTransform>() : get<RectTransform>();
    if (cursorRectTr) defaultSize = cursorRectTr->sizeDelta();
}

void SelectCursor::onEnabled() {
    overrideDefaultSize = defaultSize;
    selection = nullptr;
    hear(InputSourceSeeker::OnInputSourceChanged, &SelectCursor::OnInputSourceChanged);
    OnInputSourceChanged(InputSourceSeeker::CurrentInputSource(), InputSourceSeeker::PreviousInputSource());
}

void SelectCursor::onDisabled() {
    KillCursorPositionTween();
    KillCursorSizeTween();
}

void SelectCursor::OnInputSourceChanged(InputSourceType source, InputSourceType /*previous*/) {
    if (source == InputSourceType::MouseOrTap)
        HideCursor();
    else
        MoveToSelection();
}

void SelectCursor::HideCursor() {
    if (cursor) cursor->alpha = 0;
}

void SelectCursor::onFrame() {
    const SceneObject* focused = FocusedObject();
    const Vector3 place = focused ? focused->transform().position() : Vector3(0);
    if (selection == focused && selectionPlace == place) return;
    selection = FocusedObject();
    selectionPlace = place;
    if (chaseTargetEnable) MoveToSelection();
}

void SelectCursor::MoveToSelection() {
    MoveCursorToObject(FocusedObject());
}

void SelectCursor::setChaseTargetEnable(bool isOn) {
    if (!std::exchange(chaseTargetEnable, isOn) && isOn) MoveToSelection();
}

void SelectCursor::MoveCursorToObject(const SceneObject* selected) {
    if (InputSourceSeeker::DuringPointerInput() || !cursor || !cursorRectTr) return;
    const bool wasHidden = cursor->alpha < 1;
    cursor->alpha = selected ? 1 : 0;
    if (!selected) return;
    const auto* information = selected->get<CursorInformation>();
    overrideDefaultSize = information ? information->CursorSize() : defaultSize;
    Vector3 place = information ? information->CursorPosition() : selected->transform().position();
    if (const SceneObject* parent = cursorRectTr->object().parent()) place = parent->transform().toLocal(place);
    place.z = 0;

    KillCursorPositionTween();
    if (information) KillCursorSizeTween();
    if (wasHidden) {
        cursorRectTr->setLocalPosition(place);
        if (information) cursorRectTr->setSizeDelta(overrideDefaultSize);
        return;
    }
    cursorPositionTween = moveLocalTo(*cursorRectTr, place, stepTime).ease(Ease::OutQuart).unscaled();
    if (information)
        cursorSizeTween = sizeTo(*cursorRectTr, overrideDefaultSize, stepTime).ease(Ease::OutQuart).unscaled();
}

void SelectCursor::SizeTween(float sizeUpRate, float duration) {
    KillCursorSizeTween();
    if (cursorRectTr)
        cursorSizeTween = sizeTo(*cursorRectTr, overrideDefaultSize * sizeUpRate, duration).unscaled();
}
