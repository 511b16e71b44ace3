#pragma once
#include "engine/shapes/Figure.h"

namespace Engine {

class TouchShape;

/// Finds the few shapes near a place among many. One that moves costs a walk down and up, never a new tree.
class AreaTree {
public:
    int add(TouchShape& shape, const Area& bounds);  // gives its leaf
    void remove(int leaf);

    /// Visits the shapes that lie no farther than the limit, roughly the nearest first. `distance` tells it for
    /// some bounds, Figure::never for out of reach; the visitor may lower the limit, but not change the tree.
    template <class Distance, class Visit>
    void search(const Distance& distance, const double& limit, const Visit& visit) const {
        if (root >= 0 && isWithin(distance(nodes[root].bounds), limit)) search(root, distance, limit, visit);
    }

    /// Visits the shapes whose bounds touch these.
    template <class Visit>
    void search(const Area& bounds, const Visit& visit) const {
        search([&](const Area& its) { return its.touches(bounds) ? 0 : Figure::never; }, 0, visit);
    }

private:
    struct Node {
        Area bounds;
        TouchShape* shape = nullptr;  // of a leaf
        int parent = -1;
        int children[2] = {-1, -1};
        int leaves = 1;
    };

    static bool isWithin(double distance, double limit) { return distance < Figure::never && distance <= limit; }

    template <class Distance, class Visit>
    void search(int at, const Distance& distance, const double& limit, const Visit& visit) const {
        const Node& node = nodes[at];
        if (node.shape) return visit(*node.shape);
        const double distances[2] = {distance(nodes[node.children[0]].bounds),
                                     distance(nodes[node.children[1]].bounds)};
        const int near = distances[1] < distances[0];
        for (int side : {near, 1 - near})
            if (isWithin(distances[side], limit)) search(node.children[side], distance, limit, visit);
    }

    int take();
    void replaceChild(int parent, int child, int by);
    void refit(int node);
    void improve(int node);

    std::vector<Node> nodes;
    std::vector<int> unused;
    int root = -1;
};

}
