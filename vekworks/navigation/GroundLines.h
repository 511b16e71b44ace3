#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/shapes/Figure.h"

namespace Engine {
class PolygonShape;
}

namespace Vek {

/// Finds free paths on a polygon. A line is free if small circles along it touch exactly one shape on the ground
/// layer: with none they are off the ground, and a second one is an obstacle.
class GroundLines {
public:
    GroundLines(const Engine::PolygonShape& ground, uint32_t layer, float searchRadius);

    bool IsLineClear(Engine::Vector2 a, Engine::Vector2 b);
    /// The path from start to target via the polygon's corners, including both ends. Empty if there is none.
    std::vector<Engine::Vector2> Shortest(Engine::Vector2 start, Engine::Vector2 target);
    /// The nearest point on the polygon's edge.
    Engine::Vector2 Nearest(Engine::Vector2 point) const;

private:
    struct Edge {
        Engine::Vector2 a, b;
        Engine::Area bounds;
    };
    void FindStops(Engine::Vector2 a, Engine::Vector2 b);
    bool IsAlone(const Engine::Area& area) const;

    const Engine::PolygonShape& ground;
    uint32_t layer;
    float searchRadius, step;  // radius of the circles, and the distance between them
    bool isThere = false;      // the polygon itself is on the layer
    std::vector<Edge> edges;
    std::vector<Engine::Area> others;  // other shapes on the layer, enlarged by the radius of the circles
    std::vector<double> stops;         // where a line can cross the polygon's edge, as fractions of it
};

}
