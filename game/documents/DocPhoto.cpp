#include "game/documents/DocPhoto.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"

using namespace Engine;

const DocPhoto* DocPhoto::Of(const Selectable* button) {
    const SceneObject* parent = button ? button->object().parent() : nullptr;
    return parent ? parent->get<DocPhoto>() : nullptr;
}

void DocPhoto::SetVisible(bool visible) {
    fading.kill();
    auto* group = get<CanvasGroup>();
    if (!group) return;
    isVisible = visible;
    group->alpha = visible ? 1 : 0;
}

Tween DocPhoto::FadeIn() {
    auto* group = get<CanvasGroup>();
    if (!std::exchange(isVisible, true) && group) fading = fadeTo(*group, 1, 1).boundTo(this);
    return fading;
}
