#include "engine/ground/WalkMesh.h"

#include <gtest/gtest.h>

using namespace Engine;
using Kind = Surfaces::Kind;

namespace {

void add(Surfaces& surfaces, const std::vector<Vector3>& points, const std::vector<size_t>& corners, Kind kind) {
    std::vector<Vector3> triangles;
    for (const size_t corner : corners) triangles.push_back(points[corner]);
    surfaces.add(triangles, kind);
}

void addBlock(Surfaces& surfaces, Vector3 low, Vector3 high, Kind kind) {
    std::vector<Vector3> points;
    for (int i = 0; i < 8; ++i)
        points.push_back({(i & 1 ? high : low).x, (i & 2 ? high : low).y, (i & 4 ? high : low).z});
    add(surfaces, points, {0, 1, 3, 0, 3, 2, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
                           2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 3, 7, 1, 7, 5},
        kind);
}

/// A floor of 20 by 20 with some blocks on it.
Surfaces room(const std::vector<std::tuple<Vector3, Vector3, Kind>>& blocks) {
    Surfaces surfaces;
    addBlock(surfaces, {-10, -1, -10}, {10, 0, 10}, Kind::Ground);
    for (const auto& [low, high, kind] : blocks) addBlock(surfaces, low, high, kind);
    return surfaces;
}

/// The smallest distance between a path and a point.
float distance(Vector3 from, const std::vector<Vector3>& way, Vector3 place) {
    float least = glm::distance(from, place);
    for (const Vector3 to : way) {
        for (float part = 0; part <= 1; part += 0.01f)
            least = std::min(least, glm::distance(glm::mix(from, to, part), place));
        from = to;
    }
    return least;
}

}

TEST(WalkMesh, PathsAvoidObstaclesAndCrossLowSteps) {
    struct Case {
        const char* what;
        Vector3 low, high;
        Kind kind;
        bool isInTheWay;
    };
    const Case cases[] = {
        {"a wall", {-1, 0, -4}, {1, 3, 4}, Kind::Thing, true},
        {"a table", {-1, 1, -4}, {1, 1.1f, 4}, Kind::Thing, true},
        {"a bridge", {-1, 2.2f, -4}, {1, 2.4f, 4}, Kind::Thing, false},
        {"a doorstep", {-1, 0, -4}, {1, 0.2f, 4}, Kind::Thing, false},
        {"a high step", {-1, 0, -4}, {1, 0.5f, 4}, Kind::Ground, true},
        {"a flower bed", {-1, 0, -4}, {1, 0.01f, 4}, Kind::Obstacle, true},
    };
    for (const Case& test : cases) {
        const WalkMesh mesh(room({{test.low, test.high, test.kind}}));
        const Vector3 from(-4, 0, 0), to(4, 0, 0);
        const std::vector<Vector3> way = mesh.way(from, to);
        ASSERT_FALSE(way.empty()) << test.what;
        EXPECT_LT(glm::distance(way.back(), to), 0.1f) << test.what;
        EXPECT_EQ(way.size() > 1, test.isInTheWay) << test.what;
        if (test.isInTheWay) {
            EXPECT_GT(distance(from, way, {0, 0, 0}), 3) << test.what;
            EXPECT_LT(mesh.straight(from, to).x, -1.2f) << test.what;
        } else {
            EXPECT_NEAR(mesh.straight(from, to).x, 4, 0.1f) << test.what;
        }
    }
}

TEST(WalkMesh, PathToAnUnreachableGoalEndsNearIt) {
    const WalkMesh mesh(
        room({{{-0.2f, 0, -10}, {0.2f, 3, 10}, Kind::Thing}, {{4, 0, 4}, {7, 1, 7}, Kind::Ground}}));
    const std::vector<Vector3> beyondTheWall = mesh.way({-4, 0, 0}, {4, 0, 0});
    ASSERT_EQ(beyondTheWall.size(), 1u);
    EXPECT_LT(glm::distance(beyondTheWall[0], {-0.5f, 0, 0}), 0.15f);
    const std::vector<Vector3> ontoThePlatform = mesh.way({5, 0, -4}, {5, 1, 5});
    ASSERT_FALSE(ontoThePlatform.empty());
    EXPECT_LT(glm::distance(ontoThePlatform.back(), {5, 0, 3.7f}), 0.15f);
    EXPECT_LT(glm::distance(*mesh.nearest({5, 1.2f, 5}), {5, 1, 5}), 0.1f);
    const std::vector<Vector3> outOfTheRoom = mesh.way({5, 0, -4}, {50, 0, -4});
    ASSERT_FALSE(outOfTheRoom.empty());
    EXPECT_LT(glm::distance(outOfTheRoom.back(), {9.7f, 0, -4}), 0.15f);
}

TEST(WalkMesh, WorksOnRotatedGround) {
    Surfaces wall;  // up points towards the viewer
    const std::vector<Vector3> points{{-5, -5, 3}, {5, -5, 3}, {5, 5, 3}, {-5, 5, 3},
                                      {-1, -5, 3}, {1, -5, 3}, {1, 4, 3}, {-1, 4, 3}};
    add(wall, points, {0, 1, 2, 0, 2, 3}, Kind::Ground);
    add(wall, points, {4, 5, 6, 4, 6, 7}, Kind::Obstacle);
    const WalkMesh mesh(wall, {}, {0, 0, -1});
    const std::vector<Vector3> way = mesh.way({-3, 0, 3}, {3, 0, 3});
    ASSERT_GT(way.size(), 1u);
    EXPECT_GT(distance({-3, 0, 3}, way, {0, 0, 3}), 2.5f);
    EXPECT_LT(glm::distance(way.back(), {3, 0, 3}), 0.1f);

    const WalkMesh none(wall);  // for an upright character it is a wall
    EXPECT_TRUE(none.isEmpty());
    EXPECT_TRUE(none.way({-3, 0, 3}, {3, 0, 3}).empty());
    EXPECT_FALSE(none.nearest({0, 0, 0}));
}
