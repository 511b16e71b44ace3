#pragma once
#include <vector>

#include "engine/ui/CanvasGroup.h"

namespace Engine {

class Graphic;
class GraphicRaycaster;
class Mask;
class Painter;
class Selectable;

/// What a canvas shows, in drawing order, with the groups and masks of each graphic. Rebuilt only when objects or
/// components are added, removed, reordered, or switched on or off.
class CanvasTree {
public:
    struct Node {
        Graphic* graphic;  // this or `selectable` can be null
        Selectable* selectable;
        GraphicRaycaster* raycaster;
        int group, mask;  // index of the nearest one, or -1
    };
    struct Group {
        CanvasGroup* group;
        int above;
    };
    struct Clip {
        Mask* mask;
        Graphic* graphic;
        int above;
    };

    void update(const SceneObject& root);
    const std::vector<Node>& nodes() const { return nodes_; }
    void draw(Painter& painter, const Grouping& around);

    Grouping groupingOf(int group, const Grouping& around) const;  // `around` is that of the canvas's parent
    /// Whether it also shows beside its camera's viewport.
    static bool passesView(const Node& node, const Grouping& look) { return look.passesView && node.mask < 0; }
    const Clip* mask(const Node& node) const { return node.mask < 0 ? nullptr : &clips[node.mask]; }
    const Clip* above(const Clip& clip) const { return clip.above < 0 ? nullptr : &clips[clip.above]; }

private:
    void add(const SceneObject& object, Node around, bool isRoot);
    void enter(Painter& painter, int mask);

    uint64_t version = 0;
    std::vector<Node> nodes_;
    std::vector<Group> groups;
    std::vector<Clip> clips;
    std::vector<Grouping> looks;  // of the groups, used while drawing
    std::vector<int> entered;     // masks, used while drawing
};

}
