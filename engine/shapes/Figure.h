#pragma once
#include <cmath>
#include <limits>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

/// Its corners themselves belong to it. Unlike a Rect it keeps both, so that no rounding moves one.
struct Area {
    Vector2 min{std::numeric_limits<float>::infinity()};
    Vector2 max{-std::numeric_limits<float>::infinity()};

    void add(Vector2 p) {
        min = glm::min(min, p);
        max = glm::max(max, p);
    }
    void add(const Area& other) {
        min = glm::min(min, other.min);
        max = glm::max(max, other.max);
    }
    void grow(float by) {  // rather by too much than by too little
        for (int axis : {0, 1}) {
            min[axis] = std::nextafter(min[axis] - by, -std::numeric_limits<float>::infinity());
            max[axis] = std::nextafter(max[axis] + by, std::numeric_limits<float>::infinity());
        }
    }
    bool contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x <= max.x && p.y <= max.y; }
    bool touches(const Area& b) const {
        return b.max.x >= min.x && b.max.y >= min.y && b.min.x <= max.x && b.min.y <= max.y;
    }
    Vector2 centre() const { return (min + max) * 0.5f; }
    Vector2 size() const { return max - min; }
};

using Outline = std::vector<Vector2>;  // closed: the last point joins the first

/// A flat figure with exact answers; its border belongs to it. What lies inside an odd number of its outlines is
/// filled. A disc is one edge without length, as wide as its radius.
class Figure {
public:
    Figure() = default;
    explicit Figure(std::span<const Outline> paths);
    explicit Figure(const Area& box);
    Figure(Vector2 centre, float radius);

    /// Takes over another figure with every point moved; makes no new memory once it has held one of that size.
    template <class Move>
    void take(const Figure& from, const Move& move, float radiusScale) {
        edges.clear();
        for (const Edge& edge : from.edges) edges.push_back({move(edge.a), move(edge.b)});
        radius = from.radius * radiusScale;
        findBounds();
    }

    /// Of two without discs: what is left when the other one is cut out.
    Figure without(const Figure& other) const;

    bool isEmpty() const { return edges.empty(); }
    const Area& bounds() const { return bounds_; }

    bool contains(Vector2 point) const;
    bool touches(Vector2 centre, float radius) const;
    bool touches(const Figure& other) const;
    /// The point itself when it lies inside.
    glm::dvec2 nearest(Vector2 point) const;

    static constexpr double never = std::numeric_limits<double>::infinity();
    /// How many times a way can be gone from a start until it meets the figure: 0 from inside.
    double meets(Vector2 start, Vector2 way) const;

    struct Stop {
        double part = never;   // of the way
        Vector2 normal{0, 0};  // of the other's border
    };
    /// How much of a way this figure can go until its border is as near as the gap to that of another one.
    Stop runs(Vector2 way, const Figure& other, double gap) const;

private:
    struct Edge {
        Vector2 a, b;
    };
    void findBounds();
    /// Where its edges must be cut, so that none is partly inside and partly outside the other one.
    std::vector<Edge> cutAt(const Figure& other) const;

    std::vector<Edge> edges;
    float radius = 0;
    Area bounds_;
};

}
