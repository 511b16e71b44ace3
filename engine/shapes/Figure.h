#pragma once
#include <cmath>
#include <limits>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

/// An axis-aligned box that includes its border. It stores both corners, unlike Rect, so rounding can't move one.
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
    void grow(float by) {  // rounds outwards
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

using Outline = std::vector<Vector2>;  // closed: the last point is connected to the first

/// A flat shape for exact geometric queries. The border is part of it. A point is inside if an odd number of
/// outlines surround it. A disc is a single edge of length 0 with a radius.
class Figure {
public:
    Figure() = default;
    explicit Figure(std::span<const Outline> paths);
    explicit Figure(const Area& box);
    Figure(Vector2 centre, float radius);

    /// Copies another figure, moving every point. Reuses its memory.
    template <class Move>
    void take(const Figure& from, const Move& move, float radiusScale) {
        edges.clear();
        for (const Edge& edge : from.edges) edges.push_back({move(edge.a), move(edge.b)});
        radius = from.radius * radiusScale;
        findBounds();
    }

    /// What is left of this figure when the other one is cut out. Neither may have discs.
    Figure without(const Figure& other) const;

    bool isEmpty() const { return edges.empty(); }
    const Area& bounds() const { return bounds_; }

    bool contains(Vector2 point) const;
    bool touches(Vector2 centre, float radius) const;
    bool touches(const Figure& other) const;
    /// Returns the point itself if it is inside.
    glm::dvec2 nearest(Vector2 point) const;

    static constexpr double never = std::numeric_limits<double>::infinity();
    /// How far along `way` a ray from `start` hits the figure, in multiples of `way`; 0 from inside.
    double meets(Vector2 start, Vector2 way) const;

    struct Stop {
        double part = never;   // in multiples of `way`: above 1, the other figure is out of reach
        Vector2 normal{0, 0};  // of the other figure's border
    };
    /// How far this figure can move along `way` until only `gap` is left between it and another figure.
    Stop runs(Vector2 way, const Figure& other, double gap) const;

private:
    struct Edge {
        Vector2 a, b;
    };
    void findBounds();
    /// Cuts the edges so that each is entirely inside or entirely outside the other figure.
    std::vector<Edge> cutAt(const Figure& other) const;

    std::vector<Edge> edges;
    float radius = 0;
    Area bounds_;
};

}
