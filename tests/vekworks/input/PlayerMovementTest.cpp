#include "vekworks/input/PlayerMovement.h"

#include "engine/input/Input.h"
#include "vekworks/Finger.h"
#include "vekworks/VekGame.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/PlayerLimits.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;
using Engine::Vector2;

namespace {

/// A floor of 8 by 1, a screen of 1280 by 720 that shows a height of 10, and a character in the middle.
const std::string room = R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
    {"class": "MultiSceneChecker"}, {"class": "SceneSettings", "navMesh": "Floor"}, {"class": "EventManager"},
    {"class": "PlayerInput"}, {"class": "PlayerInteraction"}, {"class": "PlayerMovement"}, {"class": "PlayerCursor"},
    {"class": "ActionListManager"}, {"class": "LocalVariables"}, {"class": "NavigationManager"}]},
    {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [{"class": "Camera"},
        {"class": "MainCamera", "fadeTexture": "curtain"}]},
    {"name": "Floor", "layer": "NavMesh", "components": [{"class": "NavigationMesh"},
        {"class": "PolygonShape", "paths": [[[-4, -0.5], [4, -0.5], [4, 0.5], [-4, 0.5]]]}]},
    {"name": "Mara", "components": [{"class": "Player", "turn2DCharactersIn3DSpace": false}]}]})";

class Walked : public VekGame {
public:
    explicit Walked(const std::string& settings = "")
        : VekGame(
              {{"scenes/Room.json", room},
               {"game.json", R"({"layers": ["Default", "NavMesh"]})"},
               {"marker.json", R"({"class": "Template", "object": {"name": "Marker"}})"}},
              listed(
                  {R"("inputMethod": "TouchScreen", "movementMethod": "PointAndClick", "movingTurning": "Engine2D",
                  "clickMarker": "marker")",
                   settings})) {
        open("Room");
        frames(30);
    }
    Player& mara() const { return *KickStarter::player(); }
    void tap(Vector2 place) { finger.tap(Finger::onScreen({place, 0}), 4); }
    /// A finger that goes down, moves and stays.
    void drag(Vector2 from, Vector2 to, int count) {
        finger.touch(Finger::onScreen({from, 0}));
        finger.touch(Finger::onScreen({to, 0}), count);
    }
    void expectAt(Vector2 place, float tolerance) const {
        const Vector2 seen(mara().transform().position());
        EXPECT_LT(glm::distance(seen, place), tolerance) << seen.x << ", " << seen.y;
    }
    bool hasMarker() const { return KickStarter::playerMovement()->ClickMarkerInstance(); }

    Finger finger{*this};
};

}

TEST(PlayerMovement, TapOffTheFloorWalksToTheNearestPoint) {
    Walked game;
    game.tap({3, 3});
    EXPECT_TRUE(game.hasMarker());
    EXPECT_FALSE(game.mara().isRunning);
    game.frames(240);
    EXPECT_NEAR(game.mara().transform().position().x, 3, 0.35f);
    EXPECT_NEAR(game.mara().transform().position().y, 0.5f, 0.35f);
}

TEST(PlayerMovement, DoubleTapRunsAndATapOnThePlayerIsIgnored) {
    Walked game;
    game.tap({0.1f, 0});
    EXPECT_FALSE(game.mara().activePath);
    EXPECT_FALSE(game.hasMarker());
    game.frames(30);
    game.tap({3, 0});
    game.tap({3, 0});
    EXPECT_TRUE(game.mara().isRunning);
    game.mara().EndPath();
    game.frames(30);

    KickStarter::settingsManager().doubleClickMovement = DoubleClickMovement::RequiredToWalk;
    game.tap({-3, 0});
    EXPECT_FALSE(game.mara().activePath);
    game.tap({-3, 0});
    EXPECT_TRUE(game.mara().activePath);
    EXPECT_FALSE(game.mara().isRunning);
}

TEST(PlayerMovement, KeysMoveThePlayer) {
    Walked game(R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")");
    KickStarter::playerInput()->InputGetAxisDelegate.add(
        [](std::string_view name) { return name == "Horizontal" ? -1.0f : 0.0f; });
    game.frames(60);
    EXPECT_LT(game.mara().transform().position().x, -0.5f);
}

TEST(PlayerMovement, FirstPersonViewTurnsByInputAndActions) {
    Walked game(R"("inputMethod": "MouseAndKeyboard", "movementMethod": "FirstPerson")");
    Player& mara = game.mara();
    auto& eyes = Engine::SceneObject::make("Eyes", &mara.object()).add<FirstPersonCamera>();
    mara.firstPersonCamera = &eyes;
    auto& moon = Engine::SceneObject::make("Moon");
    moon.transform().setPosition({-8, 6, 0});
    const auto look = ActionCharFace::CreateNew_BodyFace(&mara, &moon, false, false, false);
    for (const bool looksUp : {false, true}) {
        look->lookUpDown = looksUp;
        look->AssignValues(nullptr);
        look->Run();
        game.frames(90);  // the character may move meanwhile
        EXPECT_NEAR(mara.GetTilt(), looksUp ? -36.87f : 0, 0.1f);
        EXPECT_LT(mara.TransformForward().x, -0.99f);
    }

    KickStarter::playerInput()->InputGetFreeAimDelegate.add(
        [](bool /*isLocked*/) { return Vector2(0.1f, -0.05f); });
    game.frames(30);
    EXPECT_GT(mara.GetTilt(), -30);
    EXPECT_GT(mara.TransformForward().z, 0.5f);
}

TEST(PlayerMovement, PlayerLockedToAPathMovesOnlyAlongIt) {
    Walked game(R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")");
    static float push;
    KickStarter::playerInput()->InputGetAxisDelegate.add(
        [](std::string_view name) { return name == "Horizontal" ? push : 0.0f; });
    auto& path = Engine::SceneObject::make("Rail").add<Paths>();
    path.nodes = {{-3, 0, 0}, {0, 0.3f, 0}, {3, 0, 0}};
    const auto hold = ActionPlayerLockPath::CreateNew(&path);
    hold->lockedPathCanReverse = true;
    hold->AssignValues(nullptr);
    hold->Run();
    game.expectAt({-3, 0}, 0.01f);
    push = 1;
    game.frames(40);
    game.mara().Halt();  // as a screen does when it opens
    game.frames(40);
    const Vector2 there(game.mara().transform().position());
    EXPECT_GT(there.x, -2);
    game.expectAt({there.x, 0.3f - std::abs(there.x) / 10}, 0.05f);
    push = -1;
    game.frames(60);
    EXPECT_LT(game.mara().transform().position().x, there.x - 0.5f);
    EXPECT_TRUE(game.mara().IsLockedToPath());
    game.mara().Halt();
    hold->unlock = true;
    hold->Run();
    EXPECT_FALSE(game.mara().IsLockedToPath());
    EXPECT_EQ(path.pathType, Vek_PathType::ForwardOnly);

    push = 0;
    hold->unlock = false;
    hold->Run();
    game.mara().Halt();
    game.mara().MoveToPoint({1, -0.4f, 0});
    hold->unlock = true;
    hold->Run();
    EXPECT_TRUE(game.mara().IsPathfinding()) << "a walk elsewhere goes on";
    game.mara().Halt();
    EXPECT_FALSE(game.mara().IsLockedToPath());

    hold->unlock = false;
    hold->Run();
    KickStarter::stateHandler().setEnforceCutsceneMode(true);  // a list moves her elsewhere
    game.mara().MoveToPoint({1, -0.4f, 0});
    game.seconds(5);
    game.expectAt({1, -0.4f}, 0.25f);
    KickStarter::stateHandler().setEnforceCutsceneMode(false);

    game.mara().Teleport({1.2f, -0.5f, 0});
    path.nodes = {{0, 0, 0}, {1, 1, 0}, {3, 1, 0}};
    game.mara().SetLockedPath(&path, false, PathSnapping::None, 0);
    EXPECT_LT(game.mara().GetLookDirection().x, 0);  // to the node that she goes to
}

TEST(PlayerMovement, StickPushedHalfwayWalksSlowly) {
    float way[2];
    for (const bool magnitudeCounts : {false, true}) {
        Walked game(
            filled(R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct", "magnitudeAffectsDirect": $1)",
                   magnitudeCounts ? "true" : "false"));
        KickStarter::playerInput()->InputGetAxisDelegate.add(
            [](std::string_view name) { return name == "Horizontal" ? 0.4f : 0.0f; });
        game.frames(60);
        way[magnitudeCounts] = game.mara().transform().position().x;
    }
    EXPECT_GT(way[1], 0.5f);
    EXPECT_NEAR(way[1] / way[0], 0.7f, 0.05f);
}

TEST(PlayerMovement, DragsMoveThePlayerToTheEdgeOfTheFloor) {
    for (const std::string method : {"Drag", "Direct"}) {
        Walked game(filled(R"("movementMethod": "$1")", method));
        game.drag({-2, -3}, {-1, -3}, 40);
        game.finger.letGo(40);
        const float x = game.mara().transform().position().x;
        EXPECT_GT(x, 0.5f) << method;
        game.frames(30);
        game.expectAt({x, 0}, 0.01f);
        game.drag({-2, -3}, {-2, -2}, 60);
        game.finger.letGo(40);
        game.expectAt({x, 0.5f}, 0.1f);
        game.drag({-2, -3}, {2, -3}, 120);
        game.expectAt({4, 0.5f}, 0.1f);
        game.finger.letGo(40);
    }
}

TEST(PlayerMovement, PlayerFollowsAHeldTouch) {
    for (const float depth : {0.0f, 2.0f}) {  // only tells which figure is in front
        Walked game(R"("movementMethod": "StraightToCursor")");
        game.mara().Teleport({0, 0, depth});
        game.drag({-3, 0.3f}, {-2, 0.3f}, 120);
        game.expectAt({-2, 0.3f}, 0.4f);
        game.drag({-2, 0.3f}, {3, -0.3f}, 240);
        game.expectAt({3, -0.3f}, 0.4f);
        EXPECT_EQ(game.mara().charState, CharState::Idle) << depth;
        game.finger.letGo(40);
        game.expectAt({3, -0.3f}, 0.4f);
    }
}

TEST(PlayerMovement, PlayerStopsWhenAHeldTouchEnds) {
    for (const char* settings : {"", R"(, "singleTapStraight": true)"}) {
        Walked game(filled(R"("movementMethod": "StraightToCursor", "pathfindUpdateFrequency": 0.2 $1)", settings));
        game.drag({-3, 0.3f}, {3, 0}, 50);
        const float x = game.mara().transform().position().x;
        EXPECT_GT(x, 0.5f);
        game.finger.letGo(60);
        EXPECT_NEAR(game.mara().transform().position().x, x, 0.3f) << settings;
    }
}

TEST(PlayerMovement, TapsLeadWhereTheSettingsSay) {
    const std::string down = R"("navMeshSearchDirection": "StraightDownFromCursor")",
                      straight = R"("movementMethod": "StraightToCursor")",
                      exact = R"("destinationAccuracy": 1, "experimentalAccuracy": true)";
    const struct {
        std::string settings;
        Vector2 tap, end;
        float tolerance;
    } cases[]{{"", {5, 2}, {4, 0.5f}, 0.3f},
              {down, {5, 2}, {3.5f, 0.5f}, 0.3f},  // there is nothing below, so it looks to the lower left
              {listed({down, R"("walkableClickRange": 0)"}), {3, 2}, {0, 0}, 0.01f},
              {exact, {3, 0}, {3, 0}, 0.001f},
              {straight, {3, 0}, {0, 0}, 0.1f},  // it needs a longer touch
              {listed({straight, R"("singleTapStraight": true)"}), {3, 0}, {3, 0}, 0.3f},
              {listed({straight, R"("singleTapStraight": true, "walkableClickRange": 0)"}), {3, 2}, {0, 0}, 0.01f},
              {listed({straight, R"("singleTapStraight": true, "singleTapStraightPathfind": true)"}),
               {5, 2},
               {4, 0.5f},
               0.3f}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.settings);
        Walked game(one.settings);
        game.tap(one.tap);
        game.frames(300);
        game.expectAt(one.end, one.tolerance);
    }
}

TEST(PlayerMovement, KeysLeadWhereTheSettingsSay) {
    const struct {
        const char* settings;
        Vector2 push, way;
    } cases[]{{"", {1, 0.3f}, {1, 0.3f}},
              {R"("limitDirectMovement": "FourDirections")", {1, 0.3f}, {1, 0}},
              {R"("limitDirectMovement": "FourDirections")", {0.5f, 1}, {0, 1}},
              {R"("limitDirectMovement": "EightDirections")", {1, 0.3f}, {1, 0}},
              {R"("limitDirectMovement": "EightDirections")", {0.7f, 1}, {1, 1}},
              {R"("stopTurningWhenReleaseInput": true)", {0, 1}, {0, 1}},
              {R"("stopTurningWhenReleaseInput": true)", {1, 0.3f}, {1, 0.3f}}};
    for (const auto& one : cases) {
        Walked game(listed({R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")", one.settings}));
        Vector2 push = one.push;
        KickStarter::playerInput()->InputGetAxisDelegate.add([&](std::string_view name) {
            return name == "Horizontal" ? push.x : name == "Vertical" ? push.y : 0.0f;
        });
        const auto expectOnWay = [&](const char* moment) {
            const Vector2 seen = glm::normalize(Vector2(game.mara().transform().position()));
            EXPECT_LT(glm::distance(seen, glm::normalize(one.way)), 0.01f)
                << one.settings << ", " << moment << ": " << seen.x << ", " << seen.y;
        };
        game.frames(12);
        expectOnWay("pushed");
        push = {0, 0};
        game.frames(60);
        expectOnWay("released");
    }
}
