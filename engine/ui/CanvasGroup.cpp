#include "engine/ui/CanvasGroup.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

Grouping Grouping::of(const SceneObject* object) {
    if (!object) return {};
    const Grouping around = of(object->parent());
    const auto* group = object->get<CanvasGroup>();
    return group && group->isEnabled() ? around.with(*group) : around;
}

Grouping Grouping::with(const CanvasGroup& inner) const {
    return {.alpha = (inner.fadesAlone ? 1 : alpha) * clamp01(inner.alpha),
            .passesView = passesView || inner.passesView,
            .interactable = interactable && inner.interactable,
            .blocksPointer = blocksPointer && inner.blocksPointer};
}

}
