#include "game/documents/DocMarks.h"

#include "engine/motion/Tweens.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"

using namespace Engine;

bool IsMarked(const SceneObject& object) {
    return FocusedObject() == &object && !InputSourceSeeker::DuringPointerInput();
}

Tween Pulse(Transform& transform, float scale, float seconds) {
    return scaleTo(transform, scale, seconds).loops(Tween::endless, Tween::Loop::Yoyo);
}

void DocCursor::ShowCursor() {
    StopTweenIfPlaying();
    if (!cursorImage) return;
    cursorImage->colour = {1, 1, 1, 1};
    Transform& place = cursorImage->transform();
    showCursorSequence = Sequence()
                             .append(moveLocalTo<0>(place, -40, 0.2f).relative())
                             .append(moveLocalTo<0>(place, 40, 0.2f).relative())
                             .unscaled();
}

void DocCursor::HideCursor() {
    StopTweenIfPlaying();
    if (cursorImage) cursorImage->colour = {1, 1, 1, 0};
}

void PulsingArrows::onCreated() {
    if (_upTransform) up = Pulse(*_upTransform).boundTo(this);
    if (_downTransform) down = Pulse(*_downTransform).boundTo(this);
    Pause();
}

void PulsingArrows::Pause() {
    up.pause();
    down.pause();
}

void PulsingArrows::Show(bool isShown) {
    for (Transform* arrow : {_upTransform.get(), _downTransform.get()})
        if (arrow) arrow->object().setActive(isShown);
    if (!isShown) return Pause();
    up.resume();
    down.resume();
}

void DocFocusTransition::onFrame() {
    if (_focusRectTransform) _focusRectTransform->setActive(IsMarked(object()));
}

void DocFocusAnimation::onCreated() {
    if (_transform) pulse = Pulse(*_transform).boundTo(this);
}

void DocDiagramButtonAnimation::onCreated() {
    if (_transform) pulse = Pulse(*_transform, 1.2f, 1).boundTo(this);
}
