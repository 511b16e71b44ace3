#pragma once
#include <limits>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

/// Its corners themselves belong to it. Unlike a Rect it keeps both, so that no rounding moves one.
struct Bounds {
    Vector2 min{std::numeric_limits<float>::infinity()};
    Vector2 max{-std::numeric_limits<float>::infinity()};

    void add(Vector2 p) {
        min = glm::min(min, p);
        max = glm::max(max, p);
    }
    void add(const Bounds& other) {
        min = glm::min(min, other.min);
        max = glm::max(max, other.max);
    }
    void grow(float by) {
        min -= by;
        max += by;
    }
    bool contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x <= max.x && p.y <= max.y; }
    bool touches(const Bounds& b) const {
        return b.max.x >= min.x && b.max.y >= min.y && b.min.x <= max.x && b.min.y <= max.y;
    }
    Vector2 centre() const { return (min + max) * 0.5f; }
    Vector2 size() const { return max - min; }
};

using Path = std::vector<Vector2>;  // closed: the last point joins the first

/// A flat figure with exact answers; its border belongs to it. What lies inside an odd number of its outlines is
/// filled. A disc is one edge without length, as wide as its radius.
class Figure {
public:
    Figure() = default;
    explicit Figure(std::span<const Path> paths);
    Figure(Vector2 centre, float radius);

    template <class Place>
    Figure placed(const Place& place, float radiusScale) const {
        Figure copy = *this;
        copy.radius *= radiusScale;
        for (Edge& edge : copy.edges) edge = {place(edge.a), place(edge.b)};
        copy.findBounds();
        return copy;
    }

    bool isEmpty() const { return edges.empty(); }
    const Bounds& bounds() const { return bounds_; }

    bool contains(Vector2 point) const;
    bool touches(Vector2 centre, float radius) const;
    bool touches(const Figure& other) const;
    /// The point itself when it lies inside.
    Vector2 nearest(Vector2 point) const;

    static constexpr double never = std::numeric_limits<double>::infinity();
    /// How far a ray goes until it meets the figure: 0 from inside, else never or up to any distance.
    double meets(Vector2 start, glm::dvec2 unitDirection) const;

    struct Stop {
        double distance = never;
        glm::dvec2 normal{0, 0};  // away from the other
    };
    /// Where this figure, moved along a direction, first runs against the border of another one.
    Stop slides(glm::dvec2 unitDirection, const Figure& other) const;

private:
    struct Edge {
        Vector2 a, b;
    };
    void findBounds();

    std::vector<Edge> edges;
    float radius = 0;
    Bounds bounds_;
};

}
