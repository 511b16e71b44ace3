#pragma once
#include "engine/shapes/Figure.h"

namespace Engine {

class TouchShape;

/// A bounding volume tree that finds the shapes near a place. Moving a shape updates only its branch.
class AreaTree {
public:
    int add(TouchShape& shape, const Area& bounds);  // returns its leaf
    void remove(int leaf);

    /// Visits the shapes that are no farther away than `limit`, roughly nearest first. `distance` gives the
    /// distance of some bounds, or Figure::never if they are out of reach. The visitor may lower the limit, but
    /// must not change the tree.
    template <class Distance, class Visit>
    void search(const Distance& distance, const double& limit, const Visit& visit) const {
        if (root >= 0 && isWithin(distance(nodes[root].bounds), limit)) search(root, distance, limit, visit);
    }

    /// Visits the shapes whose bounds overlap these.
    template <class Visit>
    void search(const Area& bounds, const Visit& visit) const {
        search([&](const Area& its) { return its.touches(bounds) ? 0 : Figure::never; }, 0, visit);
    }

private:
    struct Node {
        Area bounds;
        TouchShape* shape = nullptr;  // null except for leaves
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
