// Hotspots and triggers in scenes with depth.
#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/RigidBody.h"
#include "engine/input/Input.h"
#include "vekworks/Finger.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/InteractiveBoundary.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/screen/VekScreen.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;
using Engine::Scenes::findObject;

namespace {

// A piece of the settings. Tests that need further settings join it to them with listed().
const std::string depth = R"("cameraPerspective": "ThreeD")";

// Writes a position as a JSON array. std::to_string gives six decimals, so {6, 0, 0} becomes
// [6.000000, 0.000000, 0.000000].
std::string at(Vector3 place) {
    return "[" + std::to_string(place.x) + ", " + std::to_string(place.y) + ", " + std::to_string(place.z) + "]";
}

/// A cube of two units whose list says its name. `more` has further fields of the hotspot.
std::string cube(const std::string& name, Vector3 place, const std::string& more = "") {
    // The name is used three times: for the object, in the text of its list, and as the hotspot's
    // link to that list. It must therefore be unique in the scene. The collider reaches one unit
    // from `place` to each side.
    return filled(R"({"name": "$1", "position": $2, "components": [{"class": "BoxCollider", "size": [2, 2, 2]},
            {"class": "Interaction", "actions": [{"class": "ActionComment", "commentText": "$1 is used"}]},
            {"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{"interaction": "$1"}], $3}]})",
                  name, at(place), more);
}

// Sets the main camera of the running game, so a HotspotGame has to exist first. The angles are in
// degrees, and with all of them 0 the camera looks along +z.
void look(Vector3 from, Vector3 euler) {
    Engine::Transform& camera = KickStarter::CameraMain()->transform();
    camera.setPosition(from);
    camera.setEuler(euler);
    KickStarter::CameraMain()->orthographic = false;
}

// Taps where `place` appears on the screen, so look() has to come before it. The tap can reach
// anything on the line from the camera through that point, not just what lies at the point.
void tap(HotspotGame& game, Vector3 place) {
    Finger(game).tap(Finger::onScreen(place), 10);
}

}

// From z = -10 the line through the origin meets the Glass at -3, then Near, then Far. The Glass
// has a collider but no hotspot and must not stop the pointer.
TEST(HotspotsInSpace, NearestUnderThePointerIsUsed) {
    HotspotGame game(
        listed({cube("Near", {0, 0, 0}), cube("Far", {0, 0, 6}),
                cube("Fenced", {6, 0, 0}, R"("interactiveBoundary": "Fence")"), cube("Behind", {9, 0, 6}),
                R"({"name": "Glass", "position": [0, 0, -3], "components": [{"class": "BoxCollider",
                             "size": [2, 2, 0.1]}]},
                             {"name": "Fence", "position": [-20, 0, 0], "components": [{"class": "BoxCollider", "trigger": true},
                                 {"class": "InteractiveBoundary"}]})"}),
        depth);
    look({0, 0, -10}, {0, 0, 0});
    tap(game, {0, 0, 0});
    EXPECT_NE(game.said("Near is used"), "");
    EXPECT_EQ(game.said("Far is used"), "");
    game.hotspot("Near").TurnOff();
    tap(game, {0, 0, 0});
    EXPECT_NE(game.said("Far is used"), "") << "neither the glass nor a hotspot that is off blocks it";

    // Mara isn't inside the hotspot's boundary.
    tap(game, {6, 0, -1});
    EXPECT_EQ(game.said("Fenced is used"), "");
    // Gives Mara a body with which the Fence can notice her. The boundary lies at x = -20, far
    // from the hotspot that it guards, because only her own position matters.
    game.mara().object().add<Engine::CharacterBody>();
    game.mara().transform().setPosition({-20, 0, 0});
    // The boundary learns in these frames that she is inside.
    game.frames(5);
    tap(game, {6, 0, -1});
    EXPECT_NE(game.said("Fenced is used"), "");

    // The front of Far is at z = 5, so 15 units from the camera and well beyond the 5 allowed
    // here. It could be used before, so the messages are cleared first.
    KickStarter::settingsManager().hotspotRaycastLength = 5;
    game.messages.clear();
    tap(game, {0, 0, 6});
    EXPECT_EQ(game.said("is used"), "") << "too far away";
}

// The limit comes from the detector of the current player. A player without one can use hotspots
// at any place, even after another player was held back.
TEST(HotspotsInSpace, AreInReachOfWhoHasNoDetector) {
    HotspotGame game(cube("Clock", {0, 0, 0}), depth);
    look({0, 0, -10}, {0, 0, 0});
    // This detector has no collider, so it finds nothing and the Clock counts as out of Mara's
    // reach.
    game.mara().hotspotDetector = &Engine::SceneObject::make("Reach", &game.mara().object()).add<DetectHotspots>();
    game.frames(3);
    tap(game, {0, 0, 0});
    EXPECT_EQ(game.said("Clock is used"), "");
    KickStarter::setPlayer(&Engine::SceneObject::make("Jun").add<Player>());
    game.frames(20);
    tap(game, {0, 0, 0});
    EXPECT_NE(game.said("Clock is used"), "") << "it was only too far away for Mara";
}

// The Fence has no collider, so nobody can ever be inside it and Fenced stays out of use for the
// whole test.
TEST(HotspotsInSpace, PointerIgnoresThoseOutsideTheirBoundary) {
    HotspotGame game(
        listed({cube("Fenced", {0, 0, 0}, R"("interactiveBoundary": "Fence")"), cube("Open", {0, 0, 6}),
                R"({"name": "Fence", "components": [{"class": "InteractiveBoundary"}]})"}),
        depth);
    look({0, 0, -10}, {0, 0, 0});
    // Fenced is the first on this line but is passed over, so the pointer counts as being over
    // Open, which lies behind it.
    tap(game, {0, 0, 0});
    EXPECT_TRUE(game.interaction().IsMouseOverHotspot());
    EXPECT_NE(game.said("Open is used"), "");
    game.hotspot("Open").TurnOff();
    // Asked without running a frame in between: the answer must follow the change at once. Fenced
    // is still under the pointer but doesn't count.
    EXPECT_FALSE(game.interaction().IsMouseOverHotspot());
    tap(game, {4, 0, 0});
    EXPECT_FALSE(game.interaction().IsMouseOverHotspot());
}

// With the cursor locked there is no pointer to place, so turning the camera is the only way to
// choose a hotspot.
TEST(HotspotsInSpace, WorkInFirstPerson) {
    HotspotGame game(
        listed({cube("Left", {-8, 0, 0}), cube("Ahead", {0, 1, 6}),
                R"({"name": "Ways", "components": [{"class": "ArrowPrompt",
                             "upArrow": {"isPresent": true, "linkedCutscene": "Up"}}]},
                         {"name": "Up", "components": [{"class": "Cutscene", "actions": [
                             {"class": "ActionComment", "commentText": "upstairs"}]}]})"}),
        listed(
            {depth,
             R"("inputMethod": "MouseAndKeyboard", "movementMethod": "FirstPerson", "lockCursorOnStart": true)"}));
    Engine::SceneObject& eyes = Engine::SceneObject::make("Eyes", &game.mara().object());
    eyes.transform().setLocalPosition({0, 1, 0});
    game.mara().transform().setPosition({0, 0, 0});
    look({0, 1, 0}, {0, 0, 0});
    game.frames(2);
    // Stops the test if it fails, because the clicks below aim with the middle of the view only
    // while the cursor is locked.
    ASSERT_TRUE(KickStarter::playerInput()->IsCursorLocked());
    // Holds the button for three frames, then lets go and leaves ten frames for the hotspot's list
    // to speak.
    const auto click = [&] {
        Engine::Input::feedMouseButton(0, true);
        game.frames(3);
        Engine::Input::feedMouseButton(0, false);
        game.frames(10);
    };
    click();
    EXPECT_NE(game.said("Ahead is used"), "") << "a click uses the hotspot in the middle of the view";
    // A turn of -90 degrees makes the camera look along -x, straight at Left, which is 8 units
    // away.
    look({0, 0, 0}, {0, -90, 0});
    click();
    EXPECT_NE(game.said("Left is used"), "");

    findObject("Ways")->get<ArrowPrompt>()->TurnOn();
    game.frames(60);
    game.messages.clear();
    // The camera still looks at Left, which has just answered such a click, so silence here can
    // only come from the arrows.
    click();
    EXPECT_EQ(game.said("is used"), "") << "active arrows block hotspots";
    findObject("Ways")->get<ArrowPrompt>()->DoUp();
    game.frames(5);
    EXPECT_NE(game.said("upstairs"), "");
}

// The icon's position follows the collider or the centre point, and the icon disappears while
// another collider stands between it and the camera.
TEST(HotspotsInSpace, IconsAreCentredAndHiddenWhenOccluded) {
    HotspotGame game(listed({cube("Clock", {0, 0, 4}), cube("Door", {0, 0, 0})}),
                     listed({depth, R"("hotspotIconDisplay": "Always", "occludeIcons": true)"}));
    look({0, 0, -10}, {0, 0, 0});
    auto& collider = *findObject("Clock")->get<Engine::BoxCollider>();
    collider.offset = {0, 0.5f, 0};
    // Must follow the change of the offset, so that the collider takes it over.
    collider.changed();
    EXPECT_EQ(game.hotspot("Clock").GetIconPosition(), Vector3(0, 0.5f, 4));
    // Passing true asks for the position relative to the hotspot, so the z of 4 drops out and only
    // the collider's offset remains.
    EXPECT_EQ(game.hotspot("Clock").GetFacingPosition(true), Vector3(0, 0.5f, 0));
    game.frames(2);
    // The line from the camera at z = -10 to the icon at z = 4 passes the origin at a height of
    // about 0.36, inside the Door.
    EXPECT_EQ(game.hotspot("Clock").IconAlpha(), 0);
    EXPECT_EQ(game.hotspot("Door").IconAlpha(), 1);
    findObject("Door")->transform().setPosition({5, 0, 0});
    game.frames(2);
    // The icon's position is in the middle of the Clock's own collider, so that collider must not
    // hide it.
    EXPECT_EQ(game.hotspot("Clock").IconAlpha(), 1);

    Engine::Transform& above = Engine::SceneObject::make("Above").transform();
    above.setPosition({0, 2, 4});
    game.hotspot("Clock").centrePoint = &above;
    // This spot is on the same line of sight, but beyond the icon. The line rises 2 units over the
    // 14 to the icon, so it is 3 units up after 21, at z = 11. A check that didn't end at the icon
    // would meet the Door there.
    findObject("Door")->transform().setPosition({0, 3, 11});
    game.frames(2);
    EXPECT_EQ(game.hotspot("Clock").IconAlpha(), 1) << "the door is behind it";
}

// Objects are found through a trigger sphere that moves with Mara, and the detector selects the
// nearest of them.
TEST(HotspotsInSpace, AreDetectedNearThePlayer) {
    HotspotGame game(
        listed({cube("High", {0, 9, 0}), cube("Low", {0, 0, 5})}),
        listed({depth, R"("hotspotDetection": "PlayerVicinity", "hotspotsInVicinity": "NearestOnly")"}));
    Engine::SceneObject& mara = game.mara().object();
    mara.add<Engine::CharacterBody>();
    Engine::SceneObject& reach = Engine::SceneObject::make("Reach", &mara);
    auto& sphere = reach.add<Engine::SphereCollider>();
    sphere.trigger = true;
    sphere.radius = 10;
    sphere.changed();
    auto& detector = reach.add<DetectHotspots>();
    game.mara().hotspotDetector = &detector;
    mara.transform().setPosition({0, 0, 0});
    game.frames(5);
    EXPECT_EQ(detector.GetAllDetectedHotspots().size(), 2u);
    // High is 9 units away and Low only 5. Leaving out the height would put High at distance 0 and
    // select it instead.
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Low")) << "depth counts as much as height";
    // Low is now 35 units away, far outside the radius of 10, so both hotspots have to be dropped
    // from the list again.
    mara.transform().setPosition({0, 0, -30});
    game.frames(5);
    EXPECT_TRUE(detector.GetAllDetectedHotspots().empty());
}

// Both ways of detecting are taken through the same walk, followed by a check that switching the
// trigger on notices who is already inside.
TEST(TriggersInSpace, FireForCharactersAndRigidBodies) {
    // The trigger passes the object that entered as parameter 0 to its list. The zone reaches from
    // -1 to 1 on each axis.
    const auto zone = [](const std::string& more) {
        return filled(
            R"({"name": "Zone", "components": [{"class": "BoxCollider", "size": [2, 2, 2], "trigger": true},
            {"class": "Vek_Trigger", "actionListType": "RunInBackground", "useParameters": true,
             "parameters": [{"ID": 0, "parameterType": "SceneObject"}],
             "actions": [{"class": "ActionComment", "commentText": "[param:0] is here"}], $1}]})",
            more);
    };
    for (const char* method : {"RigidbodyCollision", "TransformPosition"}) {
        HotspotGame game(zone(filled(R"("detectionMethod": "$1")", method)), depth);
        auto& walker = game.mara().object().add<Engine::CharacterBody>();
        walker.transform().setPosition({0, 0.9f, -5});
        // 60 steps of 0.05 are 3 units, which brings the walker from z = -5 to -2, still in front
        // of the zone. The same again brings her to z = 1, and on the way she must have set it
        // off.
        for (int i = 0; i < 60; ++i) {
            walker.move({0, 0, 0.05f});
            game.frames();
        }
        EXPECT_EQ(game.said("is here"), "") << method;
        for (int i = 0; i < 60; ++i) {
            walker.move({0, 0, 0.05f});
            game.frames();
        }
        EXPECT_NE(game.said("is here"), "") << method;

        Vek_Trigger& trigger = *findObject("Zone")->get<Vek_Trigger>();
        // She leaves before the trigger is turned off, so her next entry happens entirely while it
        // is off.
        walker.transform().setPosition({0, 0, -5});
        trigger.TurnOff();
        game.frames(3);
        game.messages.clear();
        EXPECT_FALSE(trigger.IsOn());
        walker.transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_EQ(game.said("is here"), "") << method;
        // She doesn't move any more, so it's the turning on itself that must notice her.
        trigger.TurnOn();
        game.frames(3);
        EXPECT_NE(game.said("is here"), "") << method;
    }
    HotspotGame game(
        listed({zone(R"("detects": "AnyObject")"),
                R"({"name": "Barrel", "position": [0, 3, 0], "components": [{"class": "SphereCollider"},
                 {"class": "RigidBody"}]})"}),
        depth);
    // The barrel starts two units above the top of the zone and needs this time to fall into it.
    game.frames(60);
    EXPECT_NE(game.said("is here"), "");
}

// Several colliders under one body count as a single object, and a collider that is itself a
// trigger doesn't count as its owner being there.
TEST(TriggersInSpace, DetectBodyCollidersButNotTriggerColliders) {
    for (const std::string type : {"OnEnter", "OnExit"}) {
        HotspotGame game(
            filled(R"({"name": "Zone", "components": [{"class": "BoxCollider", "size": [4, 4, 4], "trigger": true},
                {"class": "InteractiveBoundary"},
                {"class": "Vek_Trigger", "actionListType": "RunInBackground", "detects": "SetObject", "obToDetect": "Cart",
                 "triggerType": "$1", "actions": [{"class": "ActionComment", "commentText": "the cart"}]}]},
            {"name": "Cart", "position": [20, 0, 0], "components": [{"class": "RigidBody", "kinematic": true}], "children": [
                {"name": "Front", "position": [1, 0, 0], "components": [{"class": "BoxCollider"}]},
                {"name": "Back", "position": [-1, 0, 0], "components": [{"class": "BoxCollider"}]}]})",
                   type),
            depth);
        const auto timesSaid = [&] {
            return std::ranges::count_if(game.messages,
                                         [](const std::string& one) { return one.starts_with("the cart"); });
        };
        Engine::Transform& cart = findObject("Cart")->transform();
        // The cart crosses the zone, which reaches from -2 to 2, from right to left. 0.25 has an
        // exact binary value, so x really becomes 0 and the check inside is reached.
        for (float x = 6; x > -6; x -= 0.25f) {
            cart.setPosition({x, 0, 0});
            game.frames();
            if (x == 0) {
                // At x = 0 the colliders are at 1 and -1, both in the zone. Entering must have
                // been told once, not once per collider, and leaving not yet.
                EXPECT_EQ(timesSaid(), type == "OnEnter" ? 1 : 0);
            }
        }
        game.frames(3);
        // For OnExit the single message may come only when the second collider is out as well.
        EXPECT_EQ(timesSaid(), 1) << type;

        Engine::SceneObject& mara = game.mara().object();
        mara.add<Engine::CharacterBody>();
        auto& reach = Engine::SceneObject::make("Reach", &mara).add<Engine::SphereCollider>();
        reach.trigger = true;
        reach.radius = 10;
        const auto& zone = *findObject("Zone")->get<InteractiveBoundary>();
        // The zone ends at x = 2, so the sphere of radius 10 overlaps it from here while her body
        // is still 6 units away.
        mara.transform().setPosition({8, 0, 0});
        game.frames(3);
        EXPECT_FALSE(zone.PlayerIsPresent()) << "only her detector touches the zone";
        mara.transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_TRUE(zone.PlayerIsPresent());
    }
}

// Two separate checks share the scene: the search for the floor through the view, and what Move
// does to a body that is falling.
TEST(Space, FindsTheFloorUnderAPointAndStopsMovedBodies) {
    HotspotGame game(
        R"({"name": "Floor", "layer": "NavMesh", "components": [{"class": "BoxCollider", "size": [50, 0.2, 50]}]},
        {"name": "Lamp", "position": [0, 5, 0], "components": [{"class": "SphereCollider"}, {"class": "RigidBody"}, {"class": "Moveable"}]})",
        listed({depth, R"("navMeshLayer": "NavMesh")"}));
    look({0, 10, -10}, {45, 0, 0});
    // The camera is at (0, 10, -10) and looks down at 45 degrees, so the line through this point
    // runs on towards the origin. The top of the floor is at 0.1, half of its thickness, which the
    // line meets at z = -0.1.
    const Vector3 ground = AdvGame::GetScreenNavMesh({0, 5, -5});
    EXPECT_NEAR(ground.y, 0.1f, 0.01f);
    EXPECT_NEAR(ground.z, -0.1f, 0.05f);
    // From the camera the line to this point rises, so it can't meet the floor.
    EXPECT_EQ(AdvGame::GetScreenNavMesh({0, 50, 100}), Vector3(0, 50, 100))
        << "without ground the point stays the same";

    auto& lamp = *findObject("Lamp")->get<Engine::RigidBody>();
    // No frames are run in this test, so the lamp must already be falling when the game is ready.
    // Without this speed the check after Move would show nothing.
    EXPECT_LT(lamp.velocity.y, -0.5f);
    // With a time of 0 the lamp is moved at once. As no frame follows, its position and speed can
    // be compared exactly; a speed left over from the fall would carry it away from its new place.
    lamp.get<Moveable>()->Move({0, 8, 0}, MoveMethod::Linear, true, 0, TransformType::Translate);
    EXPECT_EQ(lamp.velocity, Vector3(0));
    EXPECT_EQ(lamp.transform().position(), Vector3(0, 8, 0));
}
