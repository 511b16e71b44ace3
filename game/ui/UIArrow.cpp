#include "game/ui/UIArrow.h"

#include "engine/motion/Tweens.h"
#include "game/input/Focus.h"

using namespace Engine;

void UIArrow::onEnabled() {
    PointAt(FocusedObject(), true);
    if (!wavingAnimation || !arrowImage) return;
    RectTransform& image = arrowImage->rectTransform();
    waving = Sequence()
                 .append(anchorTo<1>(image, -10, 0.5f).relative())
                 .append(anchorTo<1>(image, 10, 0.5f).relative())
                 .loops(Tween::endless)
                 .unscaled();
}

void UIArrow::onDisabled() {
    way.kill();
    waving.rewind();  // otherwise it would sink a little each time
    waving.kill();
}

void UIArrow::onFrame() {
    if (SceneObject* now = FocusedObject(); now != pointedAt) PointAt(now, false);
}

void UIArrow::PointAt(SceneObject* target, bool isInstant) {
    pointedAt = target;
    way.kill();
    if (arrowImage && !arrowImage->isEnabled()) isInstant = true;
    if (arrowImage) arrowImage->setEnabled(target);
    if (!target) return;
    // The canvas may be scaled, if it is in front of a camera.
    const Transform& canvas = object().parent() ? object().parent()->transform() : transform();
    Vector3 place =
        target->transform().position() + canvas.toWorld(Vector3(arrowOffset, 0)) - canvas.toWorld(Vector3(0));
    place.z = transform().position().z;
    if (isInstant)
        transform().setPosition(place);
    else
        way = moveTo(transform(), place, moveTweenDuration).ease(Ease::OutQuint).unscaled();
}
