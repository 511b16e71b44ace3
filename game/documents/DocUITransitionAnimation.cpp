/*
 * Moves a page between its shown and its hidden place by animating position and rotation together.
 * Showing and hiding cancel each other, so at most one of the two sequences runs at a time.
 */
#include "game/documents/DocUITransitionAnimation.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

Sequence DocUITransitionAnimation::Move(Vector3 position, Vector3 rotation, float seconds) const {
    const Sequence sequence;
    sequence.append(anchorTo(*basePoint, Vector2(position), seconds).ease(Ease::OutCubic))
        .join(turnTo(*basePoint, rotation, seconds).ease(Ease::OutCubic));
    return sequence;
}

void DocUITransitionAnimation::PlayShowAnim(std::function<void()> callback) {
    if (animSequence_in.isPlaying()) return;
    // Stops a running exit where it is. The page is then put at its outer place, so showing starts
    // from there, whereas hiding starts from wherever the page happens to be.
    CancelOutTween(false);
    basePoint->setAnchoredPosition(Vector2(position_out));
    basePoint->setLocalEuler(rotation_out);
    const Sequence sequence = Move(position_in, rotation_in, duration_in);
    if (_listView) sequence.join(tween<&ListView::scroll, &ListView::setScroll>(*_listView, 0, 0.1f));
    if (callback) sequence.call(std::move(callback));
    // The page was placed before the delay, so it waits out of view.
    animSequence_in = sequence.delay(delay_in).unscaled();
}

void DocUITransitionAnimation::PlayHideAnim(std::function<void()> callback) {
    if (animSequence_out.isPlaying()) return;
    CancelInTween(false);
    const Sequence sequence = Move(position_out, rotation_out, duration_out);
    if (callback) sequence.call(std::move(callback));
    animSequence_out = sequence.unscaled();
}

void DocUITransitionAnimation::onDisabled() {
    // Completes instead of just stopping, so a page disabled midway doesn't stay between its two
    // places.
    CancelInTween(true);
    CancelOutTween(true);
}
