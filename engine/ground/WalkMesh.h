#pragma once
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

/// The size and abilities of a character, in scene units.
struct Walker {
    float radius = 0.3f;
    float height = 1.8f;
    float step = 0.3f;  // the highest step it can climb
    float slope = 45;   // degrees
    bool operator==(const Walker&) const = default;
};

/// The geometry of a room, as triangles.
struct Surfaces {
    /// Recast's areas: 0 can't be walked on, and where triangles meet the highest kind counts.
    enum class Kind : unsigned char {
        Thing,  // blocks the way, unless a step leads onto it from the ground
        Ground,
        Obstacle  // blocks the way even if it is flat
    };
    /// Three corners per triangle, in either winding order.
    void add(std::span<const Vector3> triangles, Kind kind);

    std::vector<Vector3> corners;
    std::vector<Kind> kinds;  // one per triangle
};

/// Where a walker can stand, and the paths between. It is computed once; objects that move later don't change it.
class WalkMesh {
public:
    explicit WalkMesh(Surfaces surfaces, const Walker& walker = {}, Vector3 up = {0, 1, 0});
    ~WalkMesh();

    bool isEmpty() const { return !found; }  // there is no place to stand

    /// The corners of the shortest path, without its start. Both ends are moved to the nearest place where the
    /// walker can stand. If the goal can't be reached, the path ends as near to it as possible.
    std::vector<Vector3> way(Vector3 from, Vector3 to) const;
    std::optional<Vector3> nearest(Vector3 point) const;  // where the walker can stand; nullopt if empty
    /// Follows a straight line for as long as there is ground.
    Vector3 straight(Vector3 from, Vector3 to) const;

private:
    struct Found;
    std::unique_ptr<Found> found;
    Quaternion upright{1, 0, 0, 0};  // turns the ground's up direction to +y
};

}
