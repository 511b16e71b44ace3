#include "game/documents/DocPhoto.h"

#include <set>
#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"

using namespace Engine;

namespace {

/// The one that this button opens. Null for other buttons.
const DocPhoto* photoOf(const Selectable* button) {
    const SceneObject* parent = button ? button->object().parent() : nullptr;
    return parent ? parent->get<DocPhoto>() : nullptr;
}

}

bool DocPhoto::IsSelectableInteractable(const Selectable* button) {
    const DocPhoto* photo = photoOf(button);
    return photo && photo->IsVisible();
}

Selectable* DocPhoto::Next(const Selectable* from, Way way) {
    Selectable* next = from ? (from->navigation.*way).get() : nullptr;
    std::set<const Selectable*> hidden;  // they may lead in a circle
    while (next && !IsSelectableInteractable(next) && hidden.insert(next).second) next = next->navigation.*way;
    return IsSelectableInteractable(next) ? next : nullptr;
}

Selectable* DocPhoto::GetVisibleButton(Selectable* button) {
    const DocPhoto* photo = photoOf(button);
    if (!photo || photo->IsVisible()) return button;
    const SceneObject* board = photo->object().parent();
    for (const SceneObject* child : board ? board->children() : std::vector<SceneObject*>())
        if (auto* other = child->getBelow<Selectable>(); IsSelectableInteractable(other)) return other;
    return nullptr;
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
