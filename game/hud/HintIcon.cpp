#include "game/hud/HintIcon.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "vekworks/inventory/InvItem.h"

using namespace Engine;

void HintIcon::ShowOnly(SceneObject* icon) {
    shown = icon;
    for (const Ref<SceneObject>& one : icons) Show(one, one == icon);
    Show(picture, picture && &picture->object() == icon);
    Show(tick, tick == icon);
}

void HintIcon::ShowKind(HintSolution::Kind kind, const Vek::InvItem* item) {
    if (picture && item && item->tex) {
        picture->sprite = item->tex;
        return ShowOnly(&picture->object());
    }
    ShowOnly(size_t(kind) < icons.size() ? icons[size_t(kind)].get() : nullptr);
}

void HintIcon::ShowTick() {
    if (!tick) return;
    ShowOnly(tick);
    Land();
}

void HintIcon::Land() const {
    if (!shown) return;
    const Vector3 size = shown->transform().localScale();
    shown->transform().setLocalScale(size * Vector3{2, 2, 1});
    scaleTo(shown->transform(), size, 0.25f).ease(Ease::OutBack);
}
