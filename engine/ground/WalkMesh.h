#pragma once
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

/// The size of who walks.
struct Walker {
    float radius = 0.3f;
    float height = 1.8f;
    float step = 0.3f;  // as high as this it climbs
    float slope = 45;   // degrees
    bool operator==(const Walker&) const = default;
};

/// What there is in a room, as triangles.
struct Surfaces {
    enum class Kind : unsigned char {
        Thing,  // in the way, unless a step leads onto it from the ground
        Ground,
        Obstacle  // in the way, even if it is flat
    };
    /// Three corners each, whichever way round.
    void add(std::span<const Vector3> triangles, Kind kind);

    std::vector<Vector3> corners;
    std::vector<Kind> kinds;  // of each triangle
};

/// Where a walker can stand, and the ways between. It is found once: what moves afterwards changes nothing.
class WalkMesh {
public:
    explicit WalkMesh(Surfaces surfaces, const Walker& walker = {}, Vector3 up = {0, 1, 0});
    ~WalkMesh();

    bool isEmpty() const { return !found; }

    /// The corners of the shortest way, without its start. It begins and ends where the walker can stand, and where
    /// nothing leads all the way, as near as possible.
    std::vector<Vector3> way(Vector3 from, Vector3 to) const;
    std::optional<Vector3> nearest(Vector3 point) const;
    /// As far as the ground goes in a straight line.
    Vector3 straight(Vector3 from, Vector3 to) const;

private:
    struct Found;
    std::unique_ptr<Found> found;
    Quaternion upright{1, 0, 0, 0};  // turns what is up on the ground to +y
};

}
