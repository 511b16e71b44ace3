#include "engine/ui/CanvasTree.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Selectable.h"

namespace Engine {

void CanvasTree::update(const SceneObject& root) {
    if (version == root.version()) return;
    version = root.version();
    nodes_.clear();
    groups.clear();
    clips.clear();
    add(root, {nullptr, nullptr, nullptr, -1, -1}, true);
}

void CanvasTree::add(const SceneObject& object, Node around, bool isRoot) {
    if (!object.isActive()) return;
    const Parts parts(object);
    if (!isRoot && (parts.isHidden || (parts.canvas && parts.canvas->sortsItself()))) return;
    if (parts.group) {
        groups.push_back({parts.group, around.group});
        around.group = int(groups.size()) - 1;
    }
    if (parts.raycaster) around.raycaster = parts.raycaster;
    if (parts.graphic || parts.selectable)
        nodes_.push_back({parts.graphic, parts.selectable, around.raycaster, around.group, around.mask});
    if (parts.mask) {
        clips.push_back({parts.mask, parts.graphic, around.mask});
        around.mask = int(clips.size()) - 1;
    }
    for (const SceneObject* child : object.children()) add(*child, around, false);
}

void CanvasTree::draw(Painter& painter, float alpha) {
    const Look whole{alpha, false};
    looks.clear();
    for (const auto& [group, above] : groups) {
        const Look& around = above < 0 ? whole : looks[above];
        looks.push_back({(group->fadesAlone ? alpha : around.alpha) * clamp01(group->alpha),
                         group->passesView || around.passesView});
    }
    for (const Node& node : nodes_) {
        const auto [shown, passesView] = node.group < 0 ? whole : looks[node.group];
        if (!node.graphic || shown <= 0) continue;
        enter(painter, node.mask);
        Graphic& graphic = *node.graphic;
        const bool isWhole = passesView && node.mask < 0;
        if (isWhole) painter.pushWhole();
        graphic.draw(painter, graphic.transform().localToWorld(),
                     withAlpha(graphic.shade, graphic.shade.a * shown));
        if (isWhole) painter.pop();
    }
    enter(painter, -1);
}

/// Closes masks that the next graphic isn't in, then opens those it is in.
void CanvasTree::enter(Painter& painter, int mask) {
    const auto liesIn = [&](int outer) {
        int inner = mask;
        while (inner > outer) inner = clips[inner].above;  // outer masks come first in the list
        return inner == outer;
    };
    while (!entered.empty() && !liesIn(entered.back())) {
        painter.pop();
        entered.pop_back();
    }
    if (mask < 0 || (!entered.empty() && entered.back() == mask)) return;
    const Clip& clip = clips[mask];
    enter(painter, clip.above);
    const Matrix& place = clip.mask->transform().localToWorld();
    const Shape* shape = clip.mask->byShape && clip.graphic ? clip.graphic->shape() : nullptr;
    if (shape)
        painter.pushMask(*shape, place);
    else
        painter.pushClip(place, dynamic_cast<RectTransform&>(clip.mask->transform()).rect(), clip.mask->fade);
    entered.push_back(mask);
}

bool CanvasTree::isInteractable(const Node& node) const {
    for (int at = node.group; at >= 0; at = groups[at].above)
        if (!groups[at].group->interactable) return false;
    return true;
}

bool CanvasTree::blocksPointer(const Node& node) const {
    for (int at = node.group; at >= 0; at = groups[at].above)
        if (!groups[at].group->blocksPointer) return false;
    return true;
}

}
