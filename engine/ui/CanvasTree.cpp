#include "engine/ui/CanvasTree.h"

#include "engine/scene/Guarded.h"
#include "engine/ui/Canvas.h"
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

void CanvasTree::draw(Painter& painter, const Grouping& around) {
    looks.clear();
    entered.clear();
    for (const auto& [group, above] : groups) looks.push_back((above < 0 ? around : looks[above]).with(*group));
    for (const Node& node : nodes_) {
        const Grouping& look = node.group < 0 ? around : looks[node.group];
        if (!node.graphic || look.alpha <= 0) continue;
        enter(painter, node.mask);
        const int openCount = painter.openCount();
        if (passesView(node, look)) painter.pushWhole();
        guarded(*node.graphic, [&](Graphic& one) {
            one.draw(painter, one.transform().localToWorld(), withAlpha(one.shade, one.shade.a * look.alpha));
        });
        painter.popTo(openCount);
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
    const Shape* shape = nullptr;
    if (clip.mask->byShape && clip.graphic) guarded(*clip.graphic, [&](Graphic& one) { shape = one.shape(); });
    if (shape)
        painter.pushMask(*shape, place);
    else
        painter.pushClip(place, dynamic_cast<RectTransform&>(clip.mask->transform()).rect(), clip.mask->fade);
    entered.push_back(mask);
}

Grouping CanvasTree::groupingOf(int group, const Grouping& around) const {
    return group < 0 ? around : groupingOf(groups[group].above, around).with(*groups[group].group);
}

}
