#include "engine/motion/LimbGoal.h"

#include "TestGame.h"

using namespace Engine;

namespace {

/// A character whose arm hangs down from the shoulder at (0, 1.4, 0). Its bones are 0.3 and 0.25 long.
struct Arm : TestGame {
    Arm()
        : TestGame(Content{{"scenes/Room.json", R"({"objects": [{"name": "Figure", "children": [{"name": "Upper",
        "position": [0, 1.4, 0], "children": [{"name": "Lower", "position": [0, -0.3, 0], "children": [
            {"name": "Hand", "position": [0, -0.25, 0]}]}]}]}]})"}}) {}
    Transform& the(const char* path) { return Scenes::findObject(path)->transform(); }
    Transform& begin() {
        open("Room");
        return the("Figure/Upper/Lower/Hand");
    }
    Transform& hand = begin();
    void reach() { goal.reach(hand, the("Figure").object(), {0, -1, -0.5f}); }
    LimbGoal goal;
};

}

TEST(LimbGoals, HandReachesTheGoalOrAsCloseAsPossible) {
    const Vector3 shoulder{0, 1.4f, 0};
    struct {
        Vector3 goal;
        bool isNear;
    } const cases[] = {{{0, 1.2f, 0.4f}, true},  {{0.3f, 1.5f, 0.2f}, true}, {{-0.2f, 1.8f, -0.1f}, true},
                       {{0, 0.85f, 0}, true},    {{0, 0.9f, 0}, true},       {{0, 1.4f, 5}, false},
                       {{0.01f, 1.4f, 0}, false}};
    Arm game;
    for (const auto& [goal, isNear] : cases) {
        game.goal.position = goal;
        game.goal.rotation = rotationOf({0, 40, 0});
        game.goal.positionWeight = game.goal.rotationWeight = 1;
        game.reach();
        const float left = glm::distance(game.hand.position(), goal);
        const float reach = glm::distance(game.hand.position(), shoulder);
        const float possible = std::clamp(glm::distance(goal, shoulder), 0.05f, 0.55f);
        EXPECT_NEAR(reach, possible, 1e-3f) << goal.x << ' ' << goal.y << ' ' << goal.z;
        EXPECT_EQ(left < 2e-3f, isNear) << goal.x << ' ' << goal.y << ' ' << goal.z;
        EXPECT_GT(std::abs(glm::dot(game.hand.rotation(), game.goal.rotation)), 0.9999f);
        EXPECT_EQ(game.the("Figure").rotation(), Quaternion(1, 0, 0, 0));
    }
}

TEST(LimbGoals, HandOfAMirroredFigureReachesItsGoalToo) {
    Arm game;
    game.the("Figure").setLocalScale({-1, 1, 1});
    game.goal.position = {0.3f, 1.5f, 0.2f};
    game.goal.positionWeight = 1;
    game.reach();
    EXPECT_LT(glm::distance(game.hand.position(), game.goal.position), 2e-3f);
}

TEST(LimbGoals, PartialWeightDoesNotAccumulateOverFrames) {
    Arm game;
    game.goal.position = {0, 1.5f, 0.4f};
    game.goal.positionWeight = 0.5f;
    game.reach();
    const Vector3 half = game.hand.position();
    EXPECT_GT(half.z, 0.2f);
    for (int i = 0; i < 50; ++i) game.reach();
    EXPECT_LT(glm::distance(game.hand.position(), half), 1e-4f);
    game.goal.positionWeight = 0;
    game.reach();
    EXPECT_LT(glm::distance(game.hand.position(), {0, 0.85f, 0}), 1e-4f) << "it hangs down again";

    // Clips may change only part of the rotation.
    Transform& upper = game.the("Figure/Upper");
    for (int i = 0; i < 50; ++i) {
        game.goal.restore();
        upper.setLocalEuler({-90, upper.localEuler().y, upper.localEuler().z});
        game.goal.position = {0.3f, 1.5f, 0.1f};
        game.goal.positionWeight = i < 40 ? 1 : 0;
        game.reach();
    }
    EXPECT_LT(glm::distance(game.hand.position(), {0, 1.4f, 0.55f}), 1e-4f) << "as the clip says, and no more";
}
