#include "game/ui/ThingPictures.h"

#include <set>
#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "vekworks/inventory/InvItem.h"

using namespace Engine;

namespace {

RectTransform* partOf(const RectTransform& slot, const char* name) {
    const SceneObject* part = slot.object().find(name);
    return part ? part->get<RectTransform>() : nullptr;
}

RectTransform* iconOf(const RectTransform& slot) {
    return partOf(slot, "Icon");
}

Vector3 middleOf(const RectTransform& rect) {
    return rect.toWorld({rect.rect().centre(), 0});
}

/// In pixels.
float heightOf(const RectTransform& rect) {
    const Canvas* canvas = Canvas::around(&rect.object());
    return canvas ? rect.size().y * canvas->scaleFactor() : 0;
}

}

std::optional<ThingPictures::Look> ThingPictures::Of(const RectTransform& slot) {
    const RectTransform* icon = iconOf(slot);
    if (!icon) return std::nullopt;
    return Look{middleOf(*icon), heightOf(*icon)};
}

// ---- Hiding

void ThingPictures::Hide(RectTransform& part, float seconds) {
    Tweens::kill(&part, true);
    part.setLocalScale(Vector3(0));
    scaleTo(part, 1, 0).delay(seconds).unscaled();
}

void ThingPictures::HideIcon(const RectTransform& slot, float seconds) {
    if (RectTransform* icon = iconOf(slot)) Hide(*icon, seconds);
}

void ThingPictures::HideThing(const RectTransform& slot, float seconds) {
    HideIcon(slot, seconds);
    if (RectTransform* name = partOf(slot, "Name")) Hide(*name, seconds);
}

// ---- Moving

/// In front of all else on the canvas. It looks as large as it lay there, and will be `height` at a scale of 1.
RectTransform* ThingPictures::Copy(const Vek::InvItem& thing, const Look& from, float height,
                                   Canvas* canvas) const {
    if (!picture || !canvas || height <= 0) return nullptr;
    auto* copy = SceneObject::copy(picture->object(), &canvas->object()).get<RectTransform>();
    if (auto* image = copy->get<Image>()) image->sprite = thing.tex;
    copy->setPosition(from.place);
    copy->setSize(Vector2(height / canvas->scaleFactor()));
    copy->setLocalScale(Vector3(from.height / height));
    copy->object().setActive(true);
    return copy;
}

/// Where it leaves this menu, it is in front of both canvases.
void ThingPictures::Glide(const Vek::InvItem& thing, const Look& from, const RectTransform& slot,
                          float seconds) const {
    const std::optional<Look> to = Of(slot);
    if (!to) return;
    for (Canvas* canvas : std::set{Canvas::around(&owner.object()), Canvas::around(&slot.object())}) {
        RectTransform* copy = Copy(thing, from, to->height, canvas);
        if (!copy) return;
        scaleTo(*copy, 1, seconds).unscaled();
        moveTo(*copy, to->place, seconds).ease(Ease::InOutQuad).unscaled().onEnd([object = &copy->object()] {
            destroy(object);
        });
    }
    HideThing(slot, seconds);
}

void ThingPictures::Fly(const Vek::InvItem& thing, const Look& from, const RectTransform& slot, float start,
                        float seconds) const {
    RectTransform* copy = Copy(thing, from, from.height, Canvas::around(&owner.object()));
    if (!copy) return;
    const RectTransform* icon = iconOf(slot);
    if (start > 0) Hide(*copy, start);
    moveTo(*copy, middleOf(icon ? *icon : slot), seconds)
        .ease(Ease::InQuad)
        .delay(start)
        .unscaled()
        .onEnd([object = &copy->object()] { destroy(object); });
}

void ThingPictures::Appear(const RectTransform& slot) {
    RectTransform* icon = iconOf(slot);
    if (!icon) return;
    icon->setLocalScale(Vector3(0.6f));
    scaleTo(*icon, 1, 0.36f).ease(Ease::OutBack, 2.5f).unscaled();
}

/// In front of the neighbours, too. The name there is only seen once the light is over.
void ThingPictures::Shine(const RectTransform& slot) const {
    const RectTransform* icon = iconOf(slot);
    Canvas* canvas = Canvas::around(&owner.object());
    if (!light || !icon || !canvas) return;
    const RectTransform* part = partOf(slot, "Name");
    if (auto* name = part ? part->get<Graphic>() : nullptr) {
        Tweens::kill(name, true);
        const float shown = std::exchange(name->colour.a, 0);
        fadeTo(*name, shown, 0.15f).delay(0.35f).unscaled();
    }
    auto& shine = *SceneObject::copy(light->object(), &canvas->object()).get<RectTransform>();
    shine.setPosition(middleOf(*icon));
    shine.setLocalScale(Vector3(0));
    shine.object().setActive(true);
    scaleTo(shine, (slot.size().x + 100) / shine.size().x, 0.4f).unscaled();
    spinTo(shine, {0, 0, 40}, 0.6f).unscaled();
    if (auto* image = shine.get<Image>())
        fadeTo(*image, 0, 0.3f).ease(Ease::InQuad).delay(0.15f).unscaled().onEnd([object = &shine.object()] {
            destroy(object);
        });
}

void ThingPictures::Shake(const RectTransform& slot, float delay) {
    RectTransform* icon = iconOf(slot);
    if (!icon) return;
    const Sequence shake;
    shake.wait(delay);
    for (const float degrees : {24, -24, 18, -18, 10, 0}) shake.append(turnTo(*icon, {0, 0, degrees}, 0.07f));
    shake.unscaled();
}
