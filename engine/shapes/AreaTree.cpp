/*
 * Keeps shapes in a binary tree in which each inner node has two children and bounds around both.
 * Nodes refer to each other by index in one vector, and freed indices are reused. add() descends
 * to the leaf beside which the new one fits best, then climbs back up to refit and tighten the
 * branch; remove() lets the sibling take the parent's place.
 */
#include "engine/shapes/AreaTree.h"

namespace Engine {

namespace {

Area both(Area a, const Area& b) {
    a.add(b);
    return a;
}

// Half the perimeter: it predicts how often a query will visit this node.
float halfPerimeter(const Area& bounds) {
    const Vector2 size = bounds.size();
    return size.x + size.y;
}

}

// The vector may move when it grows, so no reference to a node may be held across this call.
int AreaTree::take() {
    if (unused.empty()) {
        nodes.emplace_back();
        return static_cast<int>(nodes.size()) - 1;
    }
    const int node = unused.back();
    unused.pop_back();
    // A leftover shape would make an inner node look like a leaf.
    nodes[node] = {};
    return node;
}

// A negative parent stands for the root. The parent link of `child` stays as it was, so the caller
// has to set it.
void AreaTree::replaceChild(int parent, int child, int by) {
    nodes[by].parent = parent;
    if (parent < 0) {
        root = by;
    } else {
        int* children = nodes[parent].children;
        // The comparison gives the slot, 0 or 1.
        children[children[1] == child] = by;
    }
}

int AreaTree::add(TouchShape& shape, const Area& bounds) {
    const int leaf = take();
    nodes[leaf].bounds = bounds;
    nodes[leaf].shape = &shape;
    if (root < 0) return root = leaf;

    int beside = root;
    while (!nodes[beside].shape) {
        const auto [left, right] = nodes[beside].children;
        const float growth = halfPerimeter(both(nodes[left].bounds, bounds)) - halfPerimeter(nodes[left].bounds);
        const float otherGrowth =
            halfPerimeter(both(nodes[right].bounds, bounds)) - halfPerimeter(nodes[right].bounds);
        // On a tie, such as when both sides already enclose the bounds, the side with fewer leaves
        // is taken.
        const bool takesLeft =
            growth != otherGrowth ? growth < otherGrowth : nodes[left].leaves <= nodes[right].leaves;
        beside = takesLeft ? left : right;
    }
    const int parent = take();
    // Must come before the links below change, as it needs the old parent of `beside`.
    replaceChild(nodes[beside].parent, beside, parent);
    nodes[parent].children[0] = beside;
    nodes[parent].children[1] = leaf;
    nodes[beside].parent = nodes[leaf].parent = parent;
    for (int node = parent; node >= 0; node = nodes[node].parent) {
        refit(node);
        improve(node);
    }
    return leaf;
}

// The leaf's number is invalid from here on, since a later add() may hand it out again.
void AreaTree::remove(int leaf) {
    const int parent = nodes[leaf].parent;
    unused.push_back(leaf);
    if (parent < 0) {
        root = -1;
        return;
    }
    const int sibling = nodes[parent].children[nodes[parent].children[0] == leaf];
    replaceChild(nodes[parent].parent, parent, sibling);
    unused.push_back(parent);
    for (int node = nodes[sibling].parent; node >= 0; node = nodes[node].parent) refit(node);
}

void AreaTree::refit(int node) {
    const auto [left, right] = nodes[node].children;
    nodes[node].bounds = both(nodes[left].bounds, nodes[right].bounds);
    nodes[node].leaves = nodes[left].leaves + nodes[right].leaves;
}

/// Swaps a child with a grandchild if that makes the tree tighter. Without this, shapes added in a row would form
/// one long chain.
void AreaTree::improve(int node) {
    float best = 0;
    int child = -1, grandchild = -1;
    for (int side : {0, 1}) {
        const int low = nodes[node].children[side], high = nodes[node].children[1 - side];
        if (nodes[high].shape) continue;
        for (int i : {0, 1}) {
            const int stays = nodes[high].children[1 - i];
            // Say `high` spans unit boxes at x = 0 and x = 10, and `low` is one at x = 1. Half its
            // perimeter is 12; with the far box swapped for `low` it is 3, a gain of 9.
            const float gain =
                halfPerimeter(nodes[high].bounds) - halfPerimeter(both(nodes[low].bounds, nodes[stays].bounds));
            if (gain <= best) continue;
            best = gain;
            child = low;
            grandchild = nodes[high].children[i];
        }
    }
    if (child < 0) return;
    const int high = nodes[grandchild].parent;
    replaceChild(high, grandchild, child);
    int* children = nodes[node].children;
    children[children[1] == child] = grandchild;
    nodes[grandchild].parent = node;
    // Only `high` needs this: the swap leaves the same leaves below `node`, so its bounds and
    // count still hold.
    refit(high);
}

}
