#pragma once
#include "engine/shapes/TouchShape.h"

/// Queries for the shapes in the x-y plane, using their current places and layers. Results are exact, and include
/// borders and triggers. `layers` is a bit mask (see Layers::mask).
namespace Engine::Shapes {

constexpr uint32_t everyLayer = ~0u;
constexpr float endless = std::numeric_limits<float>::infinity();

struct Hit {
    TouchShape* shape = nullptr;
    Vector2 point{0, 0};  // on the shape
    float distance = 0;   // 0 from inside
    explicit operator bool() const { return shape; }
};

/// The shape at a point. If there are several, the frontmost: the one with the smallest z, then the newest. The
/// same rule decides between shapes at equal distances.
Hit at(Vector2 point, uint32_t layers = everyLayer);
std::vector<Hit> allAt(Vector2 point, uint32_t layers = everyLayer);

/// With a direction of zero it tests only the start. Each shape is hit once, where the ray enters it.
Hit ray(Vector2 start, Vector2 direction, float length = endless, uint32_t layers = everyLayer);
std::vector<Hit> allOnRay(Vector2 start, Vector2 direction, float length = endless, uint32_t layers = everyLayer);

/// The nearest point on any shape.
Hit nearest(Vector2 point, uint32_t layers = everyLayer);
std::vector<Hit> allInCircle(Vector2 centre, float radius, uint32_t layers = everyLayer);  // nearest first
int countInCircle(Vector2 centre, float radius, uint32_t layers = everyLayer);  // the fastest, for pathfinding

std::vector<TouchShape*> allInArea(const Area& bounds, uint32_t layers = everyLayer);

}
