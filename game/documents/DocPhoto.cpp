#include "game/documents/DocPhoto.h"

#include <algorithm>
#include <limits>
#include <set>
#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/Focus.h"

using namespace Engine;

namespace {

/// The one that this button opens. Null for other buttons.
const DocPhoto* photoOf(const Selectable* button) {
    const SceneObject* parent = button ? button->object().parent() : nullptr;
    return parent ? parent->get<DocPhoto>() : nullptr;
}

/// Those of all photos on the same board, this one included.
std::vector<Selectable*> buttonsAround(const DocPhoto* photo) {
    std::vector<Selectable*> buttons;
    const SceneObject* board = photo ? photo->object().parent() : nullptr;
    for (const SceneObject* child : board ? board->children() : std::vector<SceneObject*>())
        if (auto* button = child->getBelow<Selectable>(); photoOf(button)) buttons.push_back(button);
    return buttons;
}

}

bool DocPhoto::IsSelectableInteractable(const Selectable* button) {
    const DocPhoto* photo = photoOf(button);
    return photo && photo->CanOpen() && button->isEnabled() && button->interactable;
}

Selectable* DocPhoto::Next(const Selectable* from, Way way) {
    Selectable* next = from ? (from->navigation.*way).get() : nullptr;
    std::set<const Selectable*> hidden;  // they may lead in a circle
    while (next && !IsSelectableInteractable(next) && hidden.insert(next).second) next = next->navigation.*way;
    return IsSelectableInteractable(next) ? next : nullptr;
}

Selectable* DocPhoto::FindInteractableButton(const Selectable& current, Vector2 direction) {
    Selectable* nearest = nullptr;
    float distance = std::numeric_limits<float>::max();
    for (Selectable* button : buttonsAround(photoOf(&current))) {
        const float way = DistanceTowards(direction, current, *photoOf(button));
        if (button == &current || way >= distance || !IsSelectableInteractable(button)) continue;
        distance = way;
        nearest = button;
    }
    return nearest;
}

Selectable* DocPhoto::GetVisibleButton(Selectable* button) {
    const DocPhoto* photo = photoOf(button);
    if (!photo || photo->IsVisible()) return button;
    const std::vector<Selectable*> others = buttonsAround(photo);
    const auto first = std::ranges::find_if(others, IsSelectableInteractable);
    return first == others.end() ? nullptr : *first;
}

void DocPhoto::SetVisible(bool visible) {
    fading.kill();
    auto* group = get<CanvasGroup>();
    if (!group) return;
    isVisible = visible;
    group->alpha = visible ? 1 : 0;
}

void DocPhoto::FadeIn() {
    auto* group = get<CanvasGroup>();
    if (!std::exchange(isVisible, true) && group) fading = fadeTo(*group, 1, 1).boundTo(this);
}
