#include "engine/ui/GraphicRaycaster.h"

#include "engine/ui/Mask.h"

namespace Engine {

void GraphicRaycaster::raycast(PointerEvent& event, std::vector<Hit>& hits) {
    Canvas* canvas = this->canvas();
    if (!canvas || !canvas->isActive()) return;
    const CanvasTree& tree = canvas->drawer().tree();
    const ScreenRay ray(event.position, canvas->viewer());
    const auto lies = [&](const Component& component) {
        const auto& rect = static_cast<RectTransform&>(component.transform());
        const auto point = rect.meet(ray);
        return point && rect.rect().contains(*point);
    };
    for (int order = int(tree.nodes().size()); order-- > 0;) {
        const CanvasTree::Node* node = &tree.nodes()[order];
        if (node->raycaster != this || !node->graphic || !node->graphic->catchesPointer) continue;
        if (!lies(*node->graphic) || !tree.blocksPointer(*node)) continue;
        bool isVisible = true;
        for (const auto* clip = tree.mask(*node); clip && isVisible; clip = tree.above(*clip))
            isVisible = lies(*clip->mask);
        if (isVisible) hits.push_back({&node->graphic->object(), this, event.position, order});
    }
}

}
