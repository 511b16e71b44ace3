#include "game/glasses/TargetIcon.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "game/common/Show.h"
#include "game/glasses/ObjectManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/CursorManager.h"

using Engine::SceneObject;

namespace {

/// The first thing below it, unless that is always seen.
SceneObject* iconOf(const SceneObject& hotspot) {
    SceneObject* first = hotspot.children().empty() ? nullptr : hotspot.children().front();
    return first && (!first->isActiveSelf() || first->name() == "Icon") ? first : nullptr;
}

}

SceneObject* TargetIcon::Icon() const {
    const auto* manager = bufferObject ? bufferObject->get<ObjectManager>() : nullptr;
    return manager ? manager->staging.get() : bufferObject.get();
}

Engine::SpriteRenderer* TargetIcon::Picture() const {
    SceneObject* icon = Icon();
    return icon ? icon->getBelow<Engine::SpriteRenderer>() : nullptr;
}

void TargetIcon::ShowIcon(const Vek::Hotspot& hotspot) {
    if (!hotspot.isEnabled() || !hotspot.IsOn()) return;
    const SceneObject* parent = hotspot.object().parent();
    SceneObject* thing = parent ? parent->parent() : nullptr;
    const auto* manager = thing ? thing->get<ObjectManager>() : nullptr;
    bufferObject = manager && manager->unknown ? thing : iconOf(hotspot.object());
    Show(Icon(), true);
    PaintUse(hotspot);
}

void TargetIcon::PaintUse(const Vek::Hotspot& hotspot) {
    Engine::SpriteRenderer* picture = Picture();
    if (!picture) return;
    RestorePicture();
    auto& cursors = Vek::KickStarter::cursorManager();
    const Vek::Button* use = hotspot.GetFirstUseButton();
    Vek::CursorIcon* sign = nullptr;
    if (Vek::Present::inHand() && !cursors.cursorIcons.empty())
        sign = &cursors.cursorIcons.front();  // that for using things
    else if (!picture->sprite && use)
        sign = cursors.GetCursorIconFromID(use->iconID);
    if (sign) ownSprite = std::exchange(picture->sprite, sign->GetSprite(0));
}

void TargetIcon::Paint(const Vek::Hotspot& hotspot, bool isPale) {
    PaintUse(hotspot);
    if (Engine::SpriteRenderer* picture = Picture()) picture->colour.a = isPale ? 0.5f : 1;
}

void TargetIcon::RestorePicture() {
    Engine::SpriteRenderer* picture = Picture();
    if (picture && ownSprite) picture->sprite = *ownSprite;
    ownSprite.reset();
}

void TargetIcon::FadeIcon() {
    if (Engine::SpriteRenderer* picture = Picture()) fading = Engine::fadeTo(*picture, 0, 0.3f).delay(0.1f).keep();
}

void TargetIcon::HideBufferObjectIfExist() {
    fading.kill();
    RestorePicture();
    if (Engine::SpriteRenderer* picture = Picture()) picture->colour.a = 1;  // next time it is opaque again
    Show(Icon(), false);
    bufferObject = nullptr;
}
