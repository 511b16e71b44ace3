/*
 * Drives a player through a small street by taps, held keys and teleports, lets simulated time
 * pass, and compares positions, walking limits and camera bounds with expected numbers. The street
 * puts scene attributes, camera, walking restriction and walker together in its constructor, so a
 * test starts with limits already worked out. Player, settings and variables are shared through
 * KickStarter, and tests change them after the street exists. Tests that use keys choose touch
 * screen input, set up the input delegate and switch to the InGame map, in this order, before the
 * first key. The last two tests move the camera's bounds and height instead.
 */
#include "engine/picture/SpriteRenderer.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"
#include "game/HudGame.h"
#include "game/input/VekInputBridge.h"
#include "game/player/PlayerMoveRestriction.h"
#include "game/player/PointClickHorizontal2D.h"
#include "game/player/SetTargetPlayerCamera2d.h"
#include "game/quests/QuestCutScene.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/variables/LocalVariables.h"

using Engine::Vector2;
using Vek::KickStarter;
namespace Scenes = Engine::Scenes;

namespace {

/// A street whose width is set by the scene's attributes.
class Street : public HudGame {
public:
    // Attributes are pairs of id and value. The objects are further JSON for the scene, added
    // after the view.
    explicit Street(const std::vector<std::pair<int, int>>& attributes, const std::string& objects = "")
        : HudGame(listed(
              {R"({"name": "View", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "GameCamera2D"},
            {"class": "CameraRig", "targets": [{"isPlayer": true}]}, {"class": "SetTargetPlayerCamera2d"}]})",
               objects})) {
        // The attributes go in before the walker is added, because it derives its limits from them
        // during the frames at the end.
        for (const auto& [id, value] : attributes) {
            Vek::InvVar attribute(id, Vek::VariableType::Integer);
            attribute.val = value;
            KickStarter::sceneSettings()->attributes.push_back(attribute);
        }
        KickStarter::mainCamera()->SetGameCamera(Scenes::findObject("View")->get<Vek::_Camera>());
        mara().object().add<PlayerMoveRestriction>();
        // Walking is the starting point for all tests here; the one about running turns this on
        // itself.
        Vek::GlobalVariables::GetVariable("IsPlayerRun")->setBooleanValue(false);
        walker = &mara().object().add<PointClickHorizontal2D>();
        frames(12);
    }
    // Takes a place in the world at height 0. The camera converts it, so the same x gives another
    // screen point once the camera has moved or zoomed.
    void tapAt(float x) { tap(Vector2(KickStarter::CameraMain()->worldToScreen({x, 0, 0}))); }
    Vek::CameraRig& rig() { return *Scenes::findObject("View")->get<Vek::CameraRig>(); }

    // Belongs to Mara's object and is set near the end of the constructor.
    PointClickHorizontal2D* walker = nullptr;
};

}

TEST(PointClickHorizontal2D, SceneAttributesLimitWalking) {
    using Attributes = std::vector<std::pair<int, int>>;
    // Attribute 0 is half the width: 20 gives -20 to 20. Attribute 1 replaces it for walking, so
    // 15 gives -15 to 15. Attribute 2 moves the right end to 30, but counts only together with
    // attribute 1: without that, the limits stay at -20 and 20.
    for (const auto& [attributes, limits] : {std::pair<Attributes, Vector2>({{0, 20}}, {-20, 20}),
                                             {{{0, 20}, {1, 15}}, {-15, 15}},
                                             {{{0, 20}, {1, 15}, {2, 30}}, {-15, 30}},
                                             {{{0, 20}, {2, 30}}, {-20, 20}},
                                             {{}, {-8.6f, 8.6f}}}) {  // without any, she stays in the picture
        Street game(attributes);
        EXPECT_EQ(game.walker->horizontalLimits, limits);
        // The camera keeps to attribute 0 even where walking ends at 15 or 30. Without attributes
        // its edge is 9.6, and she stops one unit before it, at 8.6.
        EXPECT_EQ(game.rig().rightBoundary, attributes.size() ? 20 : 9.6f);
        // 500 lies beyond all the limits in the table, so she has to be put back exactly on the
        // right one.
        game.mara().Teleport({500, 0, 0});
        game.frames(2);
        EXPECT_EQ(game.mara().transform().position().x, limits.y);
    }
}

/// Who can be played, too, may have left the room.
TEST(PointClickHorizontal2D, OnlyWhoIsPlayedHasToStayInTheRoom) {
    Street game({{0, 20}});
    auto& jun = Engine::SceneObject::make("Jun").add<Vek::Player>();
    jun.object().add<PlayerMoveRestriction>();
    jun.Teleport({30, 0, 0});
    game.frames(5);
    EXPECT_EQ(jun.transform().position().x, 30);
    // Nothing but the change of player happens between the two checks, so this alone brings Jun
    // from 30 back to 20.
    KickStarter::setPlayer(&jun);
    game.frames(5);
    EXPECT_EQ(jun.transform().position().x, 20);
}

TEST(PointClickHorizontal2D, AllPartsOfTheFloorLimitWalking) {
    Street game({{0, 20}}, R"({"name": "Floor", "components": [{"class": "NavigationMesh"},
        {"class": "PolygonShape", "paths": [[[-5, -1], [5, -1], [5, 1], [-5, 1]]]},
        {"class": "PolygonShape", "paths": [[[4, 0], [30, 0], [30, 3], [4, 3]]]}]})");
    // The limits were worked out before this floor was assigned, hence the call of SceneWidth. The
    // two shapes reach from -5 to 5 and from 4 to 30, together from -5 to 30. The scene cuts the
    // right end to 20, while the left one stays at -5, where the floor ends.
    KickStarter::sceneSettings()->navMesh = Scenes::findObject("Floor")->get<Vek::NavigationMesh>();
    game.walker->SceneWidth();
    EXPECT_EQ(game.walker->horizontalLimits, Vector2(-5, 20));
}

TEST(PointClickHorizontal2D, TapsWalkToWholeUnits) {
    Street game({{0, 5}});
    KickStarter::settingsManager().destinationAccuracy = 1;
    game.rig().contentFitter.targetHeight = 16;  // makes a half equal to a whole number of pixels
    // The camera needs time to take up the new height, which tapAt depends on.
    game.seconds(1);
    // Halves go to the even neighbour: 2.5 to 2, 3.5 to 4 and -2.5 to -2. A tap at 7.2 ends at 5,
    // the limit of the scene.
    for (const auto& [tapped, reached] : {std::pair(2.5f, 2.0f), {3.5f, 4}, {-2.5f, -2}, {7.2f, 5}}) {
        // A walk starts where the last one ended, so a failure message needs the start as well.
        const float from = game.mara().transform().position().x;
        game.tapAt(tapped);
        EXPECT_FALSE(game.mara().isRunning);
        // Enough for the longest way, the seven units from -2 to 5.
        game.seconds(6);
        EXPECT_FLOAT_EQ(game.mara().transform().position().x, reached) << "from " << from;
    }
}

TEST(PointClickHorizontal2D, IgnoresTapsWhileSheMustNotWalkOrTheFrameworkMovesHer) {
    Street game({{0, 5}});
    // She starts five units away from the tapped place, so a tap that gets through shows in her
    // position.
    game.mara().Teleport({5, 0, 0});
    KickStarter::stateHandler().SetMovementSystem(false);
    game.tapAt(0);
    game.seconds(1);
    // Walking is allowed again before the second tap, so that the movement method is the one thing
    // left to stop her.
    KickStarter::stateHandler().SetMovementSystem(true);
    KickStarter::settingsManager().movementMethod = Vek::MovementMethod::Drag;
    game.tapAt(0);
    game.seconds(1);
    EXPECT_EQ(game.mara().transform().position().x, 5);
}

/// Held keys make her walk to the end of the scene, unless something interrupts her.
TEST(PointClickHorizontal2D, CutscenesStopWalkingByKeys) {
    Street game({{0, 20}}, R"({"name": "List", "components": [{"class": "Cutscene", "actions": [
        {"class": "ActionPause", "timeToPause": 3}]}]})");
    const auto place = [&] { return game.mara().transform().position().x; };
    KickStarter::settingsManager().inputMethod = Vek::InputMethod::TouchScreen;
    VekInputBridge::SetUpInputDelegate();
    game.changeMap("InGame");
    game.hold("d");
    game.seconds(1);
    const float begun = place();
    EXPECT_GT(begun, 0.5f);
    Scenes::findObject("List")->get<Vek::Cutscene>()->Interact();
    // Half a second is for coming to a halt. The next check follows at 2.5 seconds, while the
    // pause of 3 seconds still runs and the key is still held.
    game.seconds(0.5f);
    const float stopped = place();
    EXPECT_LT(stopped, begun + 0.5f);
    game.seconds(2);
    EXPECT_EQ(place(), stopped);
    // The key is released before the list ends. At 3.5 seconds the list is over, and she must not
    // take up the old walk again.
    game.hold("d", false);
    game.seconds(1);
    EXPECT_EQ(place(), stopped);
}

TEST(PointClickHorizontal2D, WhoIsNotPlayedAnyMoreStopsWalkingByKeys) {
    Street game({{0, 20}});
    KickStarter::settingsManager().inputMethod = Vek::InputMethod::TouchScreen;
    VekInputBridge::SetUpInputDelegate();
    game.changeMap("InGame");
    auto& jun = Engine::SceneObject::make("Jun").add<Vek::Player>();
    jun.object().add<PointClickHorizontal2D>();
    game.hold("d");
    game.seconds(1);
    const Engine::Transform& mara = game.mara().transform();
    const float place = mara.position().x;
    // The key stays down during the change. Mara may need up to one unit to stop, and Jun has to
    // start without a new key press.
    KickStarter::setPlayer(&jun);
    game.seconds(2);
    EXPECT_LT(mara.position().x, place + 1);
    EXPECT_GT(jun.transform().position().x, 0.5f) << "the key leads the other one";
}

/// Others who can be played stand in the same room.
TEST(PointClickHorizontal2D, AKeyUsesWhatIsMarkedOnceAndThenItIsMarkedAgain) {
    // The icon begins inactive, so seeing it active later proves that marking the hotspot has
    // switched it on.
    Street game({{0, 20}}, R"({"name": "Box", "position": [1, 0, 0], "components": [
        {"class": "BoxShape"}, {"class": "Interaction", "actionListType": "RunInBackground"},
        {"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{"interaction": "Box", "playerAction": "DoNothing"}]}],
        "children": [{"name": "Icon", "active": false, "components": [{"class": "SpriteRenderer"}]}]})");
    KickStarter::settingsManager().inputMethod = Vek::InputMethod::TouchScreen;
    // Jun has a walker too. If both walkers answered the same key, the uses would be counted
    // twice.
    auto& jun = Engine::SceneObject::make("Jun");
    jun.add<Vek::Player>();
    jun.add<PointClickHorizontal2D>();
    game.mara().object().add<Engine::Body>().kinematic = true;
    auto& reach = Engine::SceneObject::make("Reach", &game.mara().object());
    auto& box = reach.add<Engine::BoxShape>();
    // Four units wide, the shape reaches two to each side of her and so covers the box at 1.
    box.size = {4, 4};
    box.trigger = true;
    box.changed();
    game.mara().hotspotDetector = &reach.add<Vek::DetectHotspots>();
    VekInputBridge::SetUpInputDelegate();
    game.changeMap("InGame");
    game.press("c");  // the first key only shows what the next one uses
    game.seconds(1);
    auto& hotspot = game.the<Vek::Hotspot>("Box");
    const auto& icon = game.the<Engine::SpriteRenderer>("Box/Icon");
    int uses = 0;
    Vek::EventManager::OnHotspotInteract.add(&reach, [&](Vek::Hotspot*, Vek::Button*) { ++uses; });
    for (int pressed = 1; pressed <= 2; ++pressed) {
        // Checked before both presses: after the first use the hotspot has to be marked again, or
        // the second press would have nothing to use.
        ASSERT_EQ(IntractIconManager::Instance().nearestHotspot, &hotspot);
        EXPECT_TRUE(icon.isActive() && icon.colour.a > 0);
        game.press("return");
        game.seconds(1);
        EXPECT_EQ(uses, pressed);
    }
}

TEST(PointClickHorizontal2D, RunsIfSettingsAndSceneAllowIt) {
    Street game({{0, 20}});
    auto& locals = KickStarter::localVariables()->localVars;
    // The label must exist before the scene is asked about it. Its value is still false here, so
    // running is allowed.
    locals.emplace_back().label = "IsForceWalk";
    Vek::GlobalVariables::GetVariable("IsPlayerRun")->setBooleanValue(true);
    EXPECT_TRUE(game.mara().isRunning);
    EXPECT_EQ(game.mara().runningLocked, Vek::PlayerMoveLock::AlwaysRun);
    Vek::Player &mara = game.mara(), &jun = Engine::SceneObject::make("Jun").add<Vek::Player>();
    // Running passes to whoever is played, at once and without a frame in between, even though Jun
    // has no walker.
    KickStarter::setPlayer(&jun);
    EXPECT_TRUE(jun.isRunning);
    KickStarter::setPlayer(&mara);
    // IsPlayerRun remains true, so this shows that the scene's variable wins. It takes effect with
    // the event for a changed scene, which the test raises itself.
    locals.front().setBooleanValue(true);
    Vek::EventManager::Call_OnAfterChangeScene(Vek::LoadingGame::No);
    EXPECT_FALSE(game.mara().isRunning);
    EXPECT_EQ(game.mara().runningLocked, Vek::PlayerMoveLock::Free);
    KickStarter::settingsManager().inputMethod = Vek::InputMethod::TouchScreen;
    VekInputBridge::SetUpInputDelegate();
    game.changeMap("InGame");
    game.hold("d");
    game.seconds(0.5f);
    // Having moved proves that she really walks; somebody standing still wouldn't be running
    // either.
    EXPECT_GT(game.mara().transform().position().x, 0.2f);
    EXPECT_FALSE(game.mara().isRunning) << "by keys, too";
}

TEST(SetTargetPlayerCamera2d, ChangesAndRestoresItsBounds) {
    for (const float left : {-20.0f, -12.0f}) {  // the second room goes farther to the right
        Street game(std::vector<std::pair<int, int>>{});
        // The bounds are changed after the camera's components have started, so restoring must
        // bring back the values found when SetBound300 is called, not those from the start.
        game.rig().leftBoundary = left;
        game.rig().rightBoundary = 20;
        auto& moves = *Scenes::findObject("View")->get<SetTargetPlayerCamera2d>();
        moves.SetBound300();
        game.frames(5);
        EXPECT_EQ(game.rig().leftBoundary, -200);
        moves.RestoreBound();
        game.seconds(0.5f);
        // The way back is gradual. After half a second the bound is still left of -20 in both
        // rooms, and after 1.1 seconds it is exactly the old one.
        EXPECT_LT(game.rig().leftBoundary, -20);
        game.seconds(0.6f);
        EXPECT_EQ(game.rig().leftBoundary, left);
        EXPECT_EQ(game.rig().rightBoundary, 20);
    }
}

TEST(SetTargetPlayerCamera2d, ZoomsInAndOut) {
    Street game({{0, 20}});
    auto& moves = *Scenes::findObject("View")->get<SetTargetPlayerCamera2d>();
    const float height = game.rig().contentFitter.targetHeight;
    moves.UpTargetHeight();
    // The zoom takes about a second and ends at half the height.
    game.seconds(1.1f);
    EXPECT_EQ(game.rig().contentFitter.targetHeight, height / 2);
    moves.RestoreTargetHeight();
    game.seconds(0.5f);
    moves.SetTargetHeight();  // closer again on the way back, and at once
    EXPECT_EQ(game.rig().contentFitter.targetHeight, height / 2);
    // The zoom before this began on the way back, at a height between the two. If that height had
    // been remembered as the one to restore, the last check would fail.
    moves.RestoreTargetHeight();
    game.seconds(1.1f);
    EXPECT_EQ(game.rig().contentFitter.targetHeight, height);
}
