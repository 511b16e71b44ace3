#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/shapes/Figure.h"

namespace Engine {
class PolygonShape;
}

namespace Vek {

/// The ways that are free over one polygon. A line is free when small circles along it each touch one thing on the
/// ground's layer: none is off the ground, a second one is in the way.
class GroundLines {
public:
    GroundLines(const Engine::PolygonShape& ground, uint32_t layer, float searchRadius);

    bool IsLineClear(Engine::Vector2 a, Engine::Vector2 b);
    /// From the start over the polygon's corners to the target, both among them; empty where there is no way.
    std::vector<Engine::Vector2> Shortest(Engine::Vector2 start, Engine::Vector2 target);
    /// On the polygon's border.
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
    float searchRadius, step;
    bool isThere = false;
    std::vector<Edge> edges;
    std::vector<Engine::Area> others;  // of the same layer, as wide as circles can touch them
    std::vector<double> stops;         // where a line may enter or leave the polygon, in parts of it
};

}
