/*
 * Tests whether a straight line stays on the ground and clear of obstacles, and searches for the
 * shortest way round the polygon's corners. The constructor copies the polygon's edges and the
 * bounds of the other shapes, so an object describes the ground as it was then and must be built
 * anew after a change. The path search tests a line only when it comes up in its queue, as the
 * test is the costly step. Each test overwrites the same list of stops, so one object can't test
 * two lines at once.
 */
#include "vekworks/navigation/GroundLines.h"

#include <algorithm>
#include <cmath>
#include <queue>
#include <tuple>
#include <utility>

#include "engine/shapes/Shapes.h"

namespace Vek {

using Engine::Area;
using Engine::Vector2;

namespace {

using Exact = glm::dvec2;

double cross(Exact a, Exact b) {
    return a.x * b.y - a.y * b.x;
}

Area between(Vector2 a, Vector2 b) {
    return {glm::min(a, b), glm::max(a, b)};
}

}

// The spacing grows with the square of the radius. A radius of 0.02 puts circles 0.04 apart, so
// they just touch, while 0.1 puts them 1 apart with gaps of 0.8 between them. The polygon is kept
// by reference and must outlive this object.
GroundLines::GroundLines(const Engine::PolygonShape& ground, uint32_t layer, float searchRadius)
    : ground(ground), layer(layer), searchRadius(searchRadius), step(100 * searchRadius * searchRadius) {
    const auto toWorld = [&](Vector2 point) {
        return Vector2(ground.transform().toWorld({point + ground.offset, 0}));
    };
    for (const Engine::Outline& path : ground.paths)
        for (size_t i = 0; i < path.size(); ++i) {
            const Vector2 a = toWorld(path[i]), b = toWorld(path[(i + 1) % path.size()]);
            edges.push_back({a, b, between(a, b)});
        }

    Area around = ground.bounds();
    around.grow(searchRadius);
    for (const Engine::TouchShape* shape : Engine::Shapes::allInArea(around, layer)) {
        if (shape == &ground) {
            isThere = true;
            continue;
        }
        others.push_back(shape->bounds());
        others.back().grow(searchRadius);
    }
}

// Compares boxes only, so false means no more than that another shape may be near, and the circles
// have to decide. True rules out a touch by any circle centred in the area.
bool GroundLines::IsAlone(const Area& area) const {
    return std::ranges::none_of(others, [&](const Area& other) { return other.touches(area); });
}

/// Finds the points at which the line may enter or leave the polygon. Extra points do no harm.
void GroundLines::FindStops(Vector2 a, Vector2 b) {
    constexpr double tolerance = 1e-5;
    const Exact way = Exact(b) - Exact(a);
    const double length = glm::length(way);
    Area bounds = between(a, b);
    bounds.grow(float(tolerance));
    stops.assign({1.0});
    const auto stopAt = [&](double part) {
        if (part > 0 && part < 1) stops.push_back(part);
    };
    for (const Edge& edge : edges) {
        if (!bounds.touches(edge.bounds)) continue;
        const Exact side = Exact(edge.b) - Exact(edge.a), start = Exact(edge.a) - Exact(a);
        const double turn = cross(way, side);
        // Nearly parallel, or an edge without length: dividing by `turn` would give a useless or
        // infinite result, so both ends of the edge are projected onto the line instead.
        if (std::abs(turn) <= 1e-7 * length * glm::length(side)) {
            stopAt(glm::dot(start, way) / (length * length));
            stopAt(glm::dot(start + side, way) / (length * length));
            continue;
        }
        // For a line from (0, 0) to (4, 0) and an edge from (1, -1) to (1, 3), `turn` is 16 and
        // both fractions are 4 / 16 = 0.25, which is the point (1, 0).
        const double part = cross(start, way) / turn;  // fraction of the edge
        if (part >= -tolerance && part <= 1 + tolerance) stopAt(cross(start, side) / turn);
    }
    std::ranges::sort(stops);
}

bool GroundLines::IsLineClear(Vector2 a, Vector2 b) {
    const float length = glm::distance(a, b);
    if (length < 1e-5f) return true;
    FindStops(a, b);
    const Vector2 way = (b - a) / length;
    const auto pointAt = [&](double distance) { return a + way * float(distance); };
    int sample = 0;
    double from = 0;
    for (const double stop : stops) {
        const double to = stop * length;
        const double middle = (from + std::exchange(from, to)) / 2;
        // The first sample at or beyond the end of this part. With a step of 1 and an end at 2.5
        // it is 3, so samples 0 to 2 belong here. Counting goes on across parts, which keeps the
        // spacing even.
        const int end = int(std::ceil(to / step));
        if (sample >= end) continue;
        const Vector2 first = pointAt(double(sample) * step), last = pointAt(to);
        if (isThere && ground.contains(pointAt(middle)) && IsAlone(between(first, last))) {
            sample = end;  // all circles on this part touch the ground
            continue;
        }
        for (; sample < end; ++sample)
            if (Engine::Shapes::countInCircle(pointAt(double(sample) * step), searchRadius, layer) != 1)
                return false;
    }
    return true;
}

std::vector<Vector2> GroundLines::Shortest(Vector2 start, Vector2 target) {
    std::vector<Vector2> points{start, target};
    for (const Edge& edge : edges) points.push_back(edge.a);

    // A* search: only checks a line if it would be part of the shortest remaining path.
    struct Step {
        // The straight distance is never longer than the real rest of the way, so the first time
        // the target is accepted from the queue, its path is the shortest.
        double whole;  // including the straight distance to the target
        double gone;
        int to, from;
        bool operator<(const Step& other) const {
            return std::tie(whole, to, from) > std::tie(other.whole, other.to, other.from);
        }
    };
    const auto distance = [&](int i, int j) { return glm::distance(Exact(points[i]), Exact(points[j])); };
    std::vector<int> before(points.size(), -1);
    std::priority_queue<Step> open;
    open.push({distance(0, 1), 0, 0, 0});
    while (!open.empty()) {
        const Step next = open.top();
        open.pop();
        if (before[next.to] >= 0) continue;
        // Samples start at the first point given, so a line could get different answers in its two
        // directions. Ordering the indices gives it one direction. Only the entry for the start
        // has equal ones.
        const auto [low, high] = std::minmax(next.from, next.to);
        if (low != high && !IsLineClear(points[low], points[high])) continue;
        before[next.to] = next.from;
        if (next.to == 1) {
            std::vector<Vector2> way{target};
            for (int i = 1; i != 0;) way.push_back(points[i = before[i]]);
            std::ranges::reverse(way);
            return way;
        }
        for (int i = 1; i < int(points.size()); ++i) {
            if (before[i] >= 0) continue;
            const double gone = next.gone + distance(next.to, i);
            open.push({gone + distance(i, 1), gone, i, next.to});
        }
    }
    return {};
}

Vector2 GroundLines::Nearest(Vector2 point) const {
    Vector2 nearest = point;
    float least = std::numeric_limits<float>::infinity();
    for (const Edge& edge : edges) {
        const Vector2 side = edge.b - edge.a;
        const float square = glm::dot(side, side);
        // Limits the projection to the edge. For an edge from (0, 0) to (4, 0) and the point (6,
        // 3), 24 / 16 = 1.5 becomes 1, the corner (4, 0). An edge without length yields its
        // corner.
        const float part = square > 0 ? std::clamp(glm::dot(point - edge.a, side) / square, 0.0f, 1.0f) : 0;
        const Vector2 on = edge.a + side * part;
        const float distance = glm::distance(on, point);
        if (distance >= least) continue;
        least = distance;
        nearest = on;
    }
    return nearest;
}

}
