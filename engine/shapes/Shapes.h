#pragma once
#include "engine/shapes/TouchShape.h"

/// What lies where, in the x-y plane. Answers are exact, count borders in and triggers too, and go by the place and
/// the layer that every shape has at this moment. Layers are given as a mask (see Layers::mask).
namespace Engine::Shapes {

constexpr uint32_t everyLayer = ~0u;
constexpr float endless = std::numeric_limits<float>::infinity();

struct Hit {
    TouchShape* shape = nullptr;
    Vector2 point{0, 0};  // of the shape
    float distance = 0;   // 0 from inside
    explicit operator bool() const { return shape; }
};

/// Of several at a point, the one in front: the smallest z, then the youngest. The same order settles all that is
/// equally far.
Hit at(Vector2 point, uint32_t layers = everyLayer);
std::vector<Hit> allAt(Vector2 point, uint32_t layers = everyLayer);

/// A direction of zero asks for the start alone. Each shape is hit once, where the ray enters it.
Hit ray(Vector2 start, Vector2 direction, float length = endless, uint32_t layers = everyLayer);
std::vector<Hit> allOnRay(Vector2 start, Vector2 direction, float length = endless, uint32_t layers = everyLayer);

/// The nearest point of any shape.
Hit nearest(Vector2 point, uint32_t layers = everyLayer);
std::vector<Hit> allInCircle(Vector2 centre, float radius, uint32_t layers = everyLayer);  // the nearest first
int countInCircle(Vector2 centre, float radius, uint32_t layers = everyLayer);  // the fastest: for pathfinding

std::vector<TouchShape*> allInArea(const Area& bounds, uint32_t layers = everyLayer);

}
