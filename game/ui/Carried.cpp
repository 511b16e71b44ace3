#include "game/ui/Carried.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

using namespace Engine;

void Carried::Lift(const SceneObject& original, const PointerEvent& event) {
    const Canvas* canvas = Canvas::around(&original);
    const auto* place = original.get<RectTransform>();
    if (!canvas || !place) return;
    copy = SceneObject::copy(original, &canvas->object()).get<RectTransform>();
    copy->setAnchors({0.5f, 0.5f});
    copy->setPivot({0.5f, 0.5f});
    copy->setSize(place->size());
    if (auto* group = copy->get<CanvasGroup>()) group->blocksPointer = false;
    Follow(event);
}

void Carried::Follow(const PointerEvent& event) const {
    const RectTransform* screen = copy ? copy->parent() : nullptr;
    const auto place = screen ? localPoint(*screen, event) : std::nullopt;
    if (place) copy->setAnchoredPosition(*place - screen->rect().centre());
}

void Carried::LetGo() {
    if (copy) destroy(&copy->object());
    copy = nullptr;
}
