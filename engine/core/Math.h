#pragma once

// Left-handed space: x right, y up, z forward. Public functions and authored data use degrees.
#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <limits>
#include <optional>
#include <string_view>

namespace Engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Matrix = glm::mat4;
using Quaternion = glm::quat;

/// Straight (not premultiplied) colour, each channel from 0 to 1.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
};

/// Reads "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa"; nullopt for any other text.
std::optional<Colour> colourOf(std::string_view text);

inline Colour operator*(Colour a, Colour b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}
inline Colour withAlpha(Colour c, float alpha) {
    return {c.r, c.g, c.b, alpha};
}

/// x and y are the corner with the smallest coordinates.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    bool contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    Vector2 centre() const { return {x + width / 2, y + height / 2}; }
};

inline float lerp(float a, float b, float t) {
    return a + (b - a) * t;
}
inline Vector2 lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * t;
}
inline Vector3 lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * t;
}
inline Colour lerp(Colour a, Colour b, float t) {
    return {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t), lerp(a.a, b.a, t)};
}
/// How far something comes in that time, from 0 to 1, if each second leaves the same part of what was left. Unlike a fixed
/// part for each frame, it takes as long on every machine.
inline float nearing(float rate, float seconds) {
    return 1 - std::exp(-rate * seconds);
}
/// Normalised; 0 for a vector of almost no length.
inline Vector3 unitOf(Vector3 way) {
    const float length = glm::length(way);
    return length < 1e-5f ? Vector3(0) : way / length;
}
inline float clamp01(float v) {
    return v < 0 ? 0 : v > 1 ? 1 : v;
}
/// Equal within single precision: 1000 and 1000.0005, 0 and the smallest numbers there are.
inline bool isNear(float a, float b) {
    return std::abs(a - b) <
           std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

/// Rotation from Euler angles in degrees: first about z, then x, then y.
Quaternion rotationOf(Vector3 euler);
/// Euler angles in degrees, each from 0 to below 360.
Vector3 eulerOf(Quaternion rotation);
/// The same angles without whole turns.
Vector3 withinATurn(Vector3 euler);

}
