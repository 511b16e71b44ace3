#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/RigidBody.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/Finger.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

namespace {

std::string block(const std::string& name, const std::string& place, const std::string& size,
                  const std::string& more = "", const std::string& fields = "") {
    return filled(R"({"name": "$1", "position": $2, $3, "components": [{"class": "BoxCollider", "size": $4, $5}]})",
                  name, place, more, size, fields);
}
const std::string capsule = R"({"class": "CharacterBody", "radius": 0.3, "height": 1.6, "offset": [0, 0.8, 0]})";

/// A floor of 20 by 20 with a wall across the middle, seen from the front and above, and Mara in front of the wall.
class Space : public VekGame {
public:
    explicit Space(const std::string& objects = "", const std::string& settings = "",
                   const std::string& body = capsule,
                   const std::string& scene = R"("navigationMethod": "EngineNavigation")")
        : VekGame({{"game.json", R"({"layers": ["Default", "Untouchable", "NavMesh"]})"},
                   {"scenes/Room.json", room(objects, body, scene)}},
                  listed({R"("cameraPerspective": "ThreeD", "inputMethod": "TouchScreen",
                      "movementMethod": "PointAndClick")",
                          settings})) {
        open("Room");
        frames(30);
        complaints.clear();
    }
    Player& mara() const { return *KickStarter::player(); }
    Vector3 place() const { return mara().transform().position(); }
    NavigationEngine& ways() const { return *KickStarter::navigationManager()->navigationEngine; }

    void tap(Vector3 point) { finger.tap(Finger::onScreen(point), 4); }
    /// Calls `look` in every frame until she arrives.
    template <class Look>
    void walk(const Look& look) {
        for (int i = 0; i < 900 && (mara().activePath || mara().charState != CharState::Idle); ++i) {
            frames();
            look(place());
        }
        EXPECT_EQ(mara().charState, CharState::Idle);
    }
    void walk() {
        walk([](Vector3) {});
    }
    void expectAt(Vector3 there, float tolerance = 0.25f) const {
        EXPECT_LT(glm::distance(place(), there), tolerance) << place().x << ", " << place().y << ", " << place().z;
    }

    Finger finger{*this};

private:
    static std::string room(const std::string& objects, const std::string& body, const std::string& settings) {
        return filled(
            R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
            {"class": "MultiSceneChecker"}, {"class": "SceneSettings", $1}, {"class": "EventManager"}, {"class": "PlayerInput"},
            {"class": "PlayerInteraction"}, {"class": "PlayerMovement"}, {"class": "PlayerCursor"}, {"class": "ActionListManager"},
            {"class": "LocalVariables"}, {"class": "NavigationManager"}]},
            {"name": "Camera", "tag": "MainCamera", "position": [0, 12, -16], "rotation": [40, 0, 0], "components": [
                {"class": "Camera", "orthographic": false}, {"class": "MainCamera", "fadeTexture": "curtain"}]}, $2,
                {"name": "Mara", "position": [0, 0, -3], "components": [{"class": "Player",
                "groundCheckLayer": "NavMesh", "animationEngine": "StateMachineAnimator"}, $3]}]})",
            settings,
            listed({block("Floor", "[0, -0.5, 0]", "[20, 1, 20]", R"("layer": "NavMesh")"),
                    block("Wall", "[0, 1, 0]", "[6, 2, 1]"), objects}),
            body);
    }
};

}

TEST(InSpace, TapOnTheFloorWalksAroundObstacles) {
    // A trigger zone isn't a wall, and doesn't block taps.
    Space game(block("Zone", "[0, 1, 3]", "[3, 2, 3]", "", R"("trigger": true)"));
    EXPECT_EQ(game.complaints, std::vector<std::string>());
    game.tap({0, 0, 4});
    ASSERT_TRUE(game.mara().activePath);
    float aside = 0;
    game.walk([&](Vector3 place) {
        aside = std::max(aside, std::abs(place.x));
        const Vector3 wall = glm::clamp(place, Vector3(-3, place.y, -0.5f), Vector3(3, place.y, 0.5f));
        EXPECT_GT(glm::distance(place, wall), 0.28f) << place.x << ", " << place.z;
        EXPECT_NEAR(place.y, 0, 0.05f);
    });
    EXPECT_GT(aside, 3.2f);
    game.expectAt({0, 0, 4});

    game.tap({0, 2, 0});  // on the wall: she goes to the floor in front of it, or nowhere
    game.walk();
    EXPECT_NEAR(game.place().y, 0, 0.05f);
    EXPECT_EQ(game.complaints, std::vector<std::string>());
}

TEST(InSpace, PathsUpdateWhenObstaclesMove) {
    Space game(listed({block("Door", "[6.5, 1, 0]", "[7, 2, 1]"), block("Gate", "[-6.5, 1, 0]", "[7, 2, 1]")}));
    const Vector3 from(0, 0, -3), to(0, 0, 3);
    EXPECT_LT(game.ways().GetPointsArray(from, to).back().z, -0.6f);
    Engine::Scenes::findObject("Gate")->setActive(false);
    const std::vector<Vector3> way = game.ways().GetPointsArray(from, to);
    EXPECT_LT(glm::distance(way.back(), to), 0.1f);
    EXPECT_LT(way.front().x, -3);
    for (int i = 0; i < 20; ++i) {
        const Vector3 near = game.ways().GetPointNear({0, 0, -2}, 1, 2);
        EXPECT_GT(glm::distance(near, {0, 0, -2}), 0.95f);
        EXPECT_LT(glm::distance(near, {0, 0, -2}), 2.1f);
        EXPECT_LT(near.z, -0.6f);
    }
}

TEST(InSpace, NavigationMeshLimitsWhereToWalk) {
    // Without pathfinding around walls, except for those listed.
    const std::string mesh =
        R"({"name": "Ground", "position": [0, 0.02, 0], "components": [{"class": "NavigationMesh"},
        {"class": "BoxCollider", "size": [8, 0, 8]}]})";
    for (const bool hasObstacle : {false, true}) {
        Space game(listed({mesh, hasObstacle ? R"({"name": "Bed", "components": [{"class": "StaticObstacle"},
            {"class": "BoxCollider", "size": [4, 0.1, 2]}]})"
                                             : ""}),
                   "", capsule, R"("navigationMethod": "meshCollider", "navMesh": "Ground")");
        const std::vector<Vector3> way = game.ways().GetPointsArray({0, 0, -3}, {0, 0, 9});
        EXPECT_EQ(way.size() > 1, hasObstacle);
        EXPECT_NEAR(way.back().z, 4, 0.1f);
        EXPECT_TRUE(game.mara().IsGrounded());  // on the floor: this mesh can't carry anyone
        EXPECT_NEAR(game.place().y, 0, 0.05f);
        game.tap({2, 0, -3});
        game.walk();
        game.expectAt({2, 0, -3});
        EXPECT_EQ(game.complaints, std::vector<std::string>());
    }
}

TEST(InSpace, BlockedCharacterStopsWalking) {
    Space game;
    game.mara().MoveToPoint({0, 0, 4});  // in a straight line
    game.walk();
    EXPECT_LT(game.place().z, -0.75f);
    EXPECT_GT(game.place().z, -1.2f);
}

TEST(InSpace, SlowsDownAtAWall) {
    const struct {
        const char* fields;
        bool slowsDown, looksSlower;
    } cases[] = {
        {"", false, false},
        {R"("doWallReduction": true, "wallDistance": 2)", false, true},
        {R"("doWallReduction": true, "wallDistance": 2, "wallReductionOnlyParameter": false)", true, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.fields);
        Space game(filled(R"({"name": "Ida", "position": [0, 0, -6], "components": [{"class": "NPC",
            "animationEngine": "StateMachineAnimator", $1}, $2]})",
                          one.fields, capsule));
        NPC& ida = *Engine::Scenes::findObject("Ida")->get<NPC>();
        game.mara().Teleport({5, 0, 0});
        ida.MoveToPoint({0, 0, 4});
        while (ida.transform().position().z < -1.5f) game.frames();
        const float before = ida.transform().position().z;
        EXPECT_EQ(ida.GetMoveSpeed() < 0.7f, one.looksSlower);
        game.frames(6);
        EXPECT_EQ(ida.transform().position().z - before < 0.15f, one.slowsDown);
    }
}

TEST(InSpace, EachBodyTypeWalksFallsAndJumps) {
    const std::string shape =
        R"({"class": "CapsuleCollider", "radius": 0.3, "height": 1.6, "offset": [0, 0.8, 0]})";
    struct Case {
        const char* what;
        std::string body;
        bool jumps;
    };
    const Case cases[] = {
        {"a character", capsule, true},
        {"a pushed body", listed({shape, R"({"class": "RigidBody", "mass": 60})"}), true},
        {"a body that is moved", listed({shape, R"({"class": "RigidBody", "kinematic": true})"}), false},
        {"none", "", false},
    };
    for (const Case& test : cases) {
        Space game("", "", test.body);
        SCOPED_TRACE(test.what);
        game.mara().MoveToPoint({3, 0, -5});
        game.walk();
        game.expectAt({3, 0, -5}, 0.35f);
        EXPECT_GT(glm::dot(game.mara().TransformForward(), glm::normalize(Vector3(3, 0, -2))), 0.9f);
        EXPECT_EQ(game.complaints, std::vector<std::string>());
        if (!test.jumps) continue;

        EXPECT_TRUE(game.mara().IsGrounded(true));
        PlayerInput& input = *KickStarter::playerInput();
        const auto jump = [&] {
            input.SimulateInputButton("Jump");
            float highest = 0;
            for (int i = 0; i < 90; ++i) {
                game.frames();
                highest = std::max(highest, game.place().y);
            }
            EXPECT_FALSE(game.mara().isJumping);
            EXPECT_NEAR(game.place().y, 0, 0.05f);
            return highest;
        };
        EXPECT_NEAR(jump(), 0.8f, 0.15f);
        game.mara().jumpingLocked = true;
        EXPECT_LT(jump(), 0.05f);

        game.mara().Teleport({3, 3, -5});
        game.frames(2);
        EXPECT_FALSE(game.mara().IsGrounded());
        game.frames(90);
        EXPECT_NEAR(game.place().y, 0, 0.05f);
    }
}

TEST(InSpace, KeysMoveThePlayerInTheCamerasDirection) {
    for (const char* method : {"Direct", "FirstPerson"}) {
        Space game("", filled(R"("inputMethod": "MouseAndKeyboard", "movementMethod": "$1")", method));
        SCOPED_TRACE(method);
        KickStarter::playerInput()->InputGetAxisDelegate.add(
            [](std::string_view name) { return name == "Vertical" ? 1.0f : 0.0f; });
        game.frames(180);  // as far as the wall
        game.expectAt({0, 0, -0.8f}, 0.1f);
    }
}

TEST(InSpace, HeldTouchSteersThePlayer) {
    {
        Space game("", R"("movementMethod": "StraightToCursor")");
        game.finger.touch(Finger::onScreen({4, 0, -5}), 240);
        game.expectAt({4, 0, -5}, 0.4f);
        game.finger.letGo(4);
    }
    Space game("", R"("movementMethod": "Drag")");
    const Vector2 start = Finger::onScreen({0, 0, -6});
    game.finger.touch(start, 3);
    game.finger.touch(start + Vector2(200, 0), 60);
    EXPECT_GT(game.place().x, 1);
    EXPECT_NEAR(game.place().z, -3, 0.3f);
    game.finger.touch(start + Vector2(0, 200), 60);  // moving up on the screen means away from the viewer
    EXPECT_GT(game.place().z, -2);
    game.finger.letGo(4);
    game.frames(60);
    EXPECT_EQ(game.mara().charState, CharState::Idle);
}

TEST(InSpace, CharactersFollowAndStepAside) {
    Space game(filled(R"({"name": "Ida", "position": [-5, 0, -6], "components": [{"class": "NPC", "animationEngine":
        "StateMachineAnimator"}, $1]})",
                      capsule));
    NPC& ida = *Engine::Scenes::findObject("Ida")->get<NPC>();
    const auto between = [&] { return glm::distance(ida.transform().position(), game.place()); };
    game.mara().Teleport({0, 0, 4});
    ida.FollowAssign(&game.mara(), false, 0.2f, 2, 5, true);
    game.frames(600);
    EXPECT_LT(between(), 2.3f);
    EXPECT_GT(between(), 1);
    ida.StopFollowing();

    ida.moveOutOfPlayersWay = true;
    ida.minPlayerDistance = 2;
    game.mara().MoveToPoint(ida.transform().position());
    game.frames(180);
    EXPECT_GT(between(), 1.5f);
    EXPECT_EQ(game.complaints, std::vector<std::string>());
}

TEST(InSpace, CharactersLetThePlayerPass) {
    Space game(filled(R"({"name": "Ida", "position": [0, 0, -5], "components": [{"class": "NPC", "animationEngine":
        "StateMachineAnimator", "moveOutOfPlayersWay": true, "minPlayerDistance": 1.2}, $1]})",
                      capsule));
    game.mara().Teleport({0, 0, -8});
    game.frames(10);
    game.mara().MoveToPoint({0, 0, -2});
    game.frames(600);
    game.expectAt({0, 0, -2});
}

TEST(InSpace, PlayerClimbsLaddersAndRamps) {
    const std::string shape =
        R"({"class": "CapsuleCollider", "radius": 0.3, "height": 1.6, "offset": [0, 0.8, 0]})";
    for (const std::string& body :
         {capsule, listed({shape, R"({"class": "RigidBody", "mass": 60})"}), std::string()}) {
        SCOPED_TRACE(body);
        Space game(R"({"name": "Ladder", "position": [4, 0, -3], "components": [{"class": "Paths", "affectY": true,
            "nodes": [[4, 0, -3], [4, 3, -3], [7, 3, -3]]}]})",
                   "", body);
        game.mara().SetPath(Engine::Scenes::findObject("Ladder")->get<Paths>());
        float highest = 0;
        game.walk([&](Vector3 place) { highest = std::max(highest, place.y); });
        EXPECT_NEAR(highest, 3, 0.2f);
        EXPECT_NEAR(game.place().x, 7, 0.5f);
    }
    Space game(
        listed({block("Balcony", "[6, 2.9, 5]", "[6, 0.2, 6]", R"("layer": "NavMesh")"),
                block("Ramp", "[6, 1.45, -1]", "[2, 0.2, 7]", R"("layer": "NavMesh", "rotation": [-25, 0, 0])")}));
    for (const Vector3 goal : {Vector3(6, 3, 5), Vector3(6, 0, 6)}) {  // onto it, and below it
        game.mara().MoveToPoint(goal, false, true);
        game.walk();
        game.expectAt(goal, 0.3f);
    }
}

TEST(InSpace, TeleportStopsAFallAndFrozenBodyCanJump) {
    Space game("", "", R"({"class": "CapsuleCollider", "radius": 0.3, "height": 1.6, "offset": [0, 0.8, 0]},
        {"class": "RigidBody", "mass": 60})");
    game.mara().Teleport({30, 0, 0});  // outside the floor
    game.frames(300);
    EXPECT_LT(game.place().y, -20);
    game.mara().Teleport({0, 0.05f, -5});
    game.frames(30);
    game.expectAt({0, 0, -5}, 0.1f);

    game.mara().freezeRigidbodyWhenIdle = true;
    game.frames(10);
    KickStarter::playerInput()->SimulateInputButton("Jump");
    float highest = 0;
    for (int i = 0; i < 60; ++i) {
        game.frames();
        highest = std::max(highest, game.place().y);
    }
    EXPECT_NEAR(highest, 0.8f, 0.15f);
}

TEST(InSpace, ReplacedPlayerLandsAndStops) {
    FiguresGame game(
        "", listed({R"({"name": "Jun", "components": [{"class": "Player", "ID": 5}]})",
                    filled(R"({"name": "Mara", "components": [{"class": "Player", "ID": 0}, $1]})", capsule),
                    block("Floor", "[0, -0.5, 0]", "[40, 1, 20]")}));
    Player& mara = *KickStarter::player();
    game.frames(30);
    mara.charState = CharState::Move;  // as if a key were held
    mara.SetLookDirection({1, 0, 0}, true);
    mara.SetMoveDirectionAsForward();
    mara.Jump();
    game.frames(5);
    ASSERT_TRUE(mara.isJumping);
    KickStarter::setPlayer(Engine::Scenes::findObject("Jun")->get<Player>());
    game.seconds(2);
    EXPECT_FALSE(mara.isJumping);
    EXPECT_EQ(mara.charState, CharState::Idle);
}
