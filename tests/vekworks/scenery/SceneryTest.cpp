/*
 * Runs scenery components in a loaded scene and compares positions, scales, colours and visibility
 * with values worked out by hand. The Scenery fixture opens one room with two cameras and a sprite
 * on a transformed shelf. Its tests put components on that sprite or on new objects, change the
 * camera with look, let time pass with seconds or game.frames, and read the result from transforms
 * and renderers. The two table-driven tests build a new game for each case instead, so that the
 * fields under test come from the scene's JSON.
 */
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/Light.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/Near.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/save/remember/RememberData.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/AlignToCamera.h"
#include "vekworks/scenery/Invisible.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/scenery/Parallax2D.h"
#include "vekworks/scenery/SpriteFader.h"
#include "vekworks/scenery/Switches.h"

using namespace Vek;
using Engine::SceneObject;
using Engine::SpriteRenderer;
using Engine::Vector2;
using Engine::Vector3;

namespace {

/// Two cameras, and an object on a shelf that is moved, rotated and scaled by 2.
struct Scenery : testing::Test {
    // The shelf moves, turns and doubles what is on it: a local (x, y) of Thing is (5 - 2y, 2x) in
    // the world. A mix-up of the two spaces therefore shows in the numbers.
    VekGame game{
        {{"scenes/Room.json",
          VekGame::scene(
              R"({"name": "Near", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "_Camera"}]},
            {"name": "Far", "position": [30, 5, -10], "components": [{"class": "Camera"}, {"class": "_Camera"}]},
            {"name": "Shelf", "position": [5, 0, 0], "rotation": [0, 0, 90], "scale": [2, 2, 2], "children": [
                {"name": "Thing", "components": [{"class": "SpriteRenderer"}, {"class": "Moveable"}]}]})")}}};
    SceneObject* thing = nullptr;
    Moveable* moveable = nullptr;

    void SetUp() override {
        game.open("Room");
        game.frames(3);
        // Complaints from opening the scene are dropped, so that a test counts just those it
        // causes itself.
        game.complaints.clear();
        thing = &the("Shelf/Thing");
        moveable = thing->get<Moveable>();
    }
    static SceneObject& the(const char* name) { return *Engine::Scenes::findObject(name); }
    void seconds(float time) { game.seconds(time); }
    void look(const char* camera, float time = 0) {
        KickStarter::mainCamera()->SetGameCamera(the(camera).get<_Camera>(), time);
    }
    void expectNoComplaint() {
        for (const std::string& complaint : game.complaints) ADD_FAILURE() << complaint;
    }
};

}

// ---- Moveable

TEST_F(Scenery, MovesRotatesAndScalesIndependently) {
    const auto place = [&]() -> const Engine::Transform& { return thing->transform(); };
    const auto move = [&](Vector3 to, TransformType type, float time, bool inWorld = false,
                          bool byNumbers = false) {
        moveable->Move(to, MoveMethod::Linear, inWorld, time, type, byNumbers, {}, false);
    };
    // Three movements of different kinds run at once. After 0.5 s the translation has done a
    // quarter of its way, 1 of 4. The rotation by numbers has reached 360 of 720 degrees, which
    // reads as 0; taken as an orientation, 720 would be no turn at all.
    move({4, 0, 0}, TransformType::Translate, 2);
    move({0, 0, 720}, TransformType::Rotate, 1, false, true);
    move({3, 3, 3}, TransformType::Scale, 4);
    seconds(0.5f);
    expectNear(place().localPosition(), {1, 0, 0}, 0.05f);
    EXPECT_NEAR(place().localEuler().z, 0, 7) << "one of two full turns";
    seconds(0.6f);
    EXPECT_FALSE(moveable->IsMoving(TransformType::Rotate));
    // Asked for CopyMarker, IsMoving answers for the other kinds: translation and scaling still
    // run, though the rotation has ended.
    EXPECT_TRUE(moveable->IsMoving(TransformType::CopyMarker));
    move({0, 0, 90}, TransformType::Rotate, 1, true);
    seconds(1);
    expectNear(place().localPosition(), {4, 0, 0});  // in its original parent's space
    EXPECT_TRUE(moveable->IsMoving(TransformType::Scale));
    // The scaling has had about 2.1 of its 4 seconds. Ending the movement puts it at its target
    // and doesn't leave it half way.
    moveable->EndMovement();
    expectNear(place().localScale(), {3, 3, 3});

    move({7, 1, 0}, TransformType::Translate, 0, true);
    expectNear(place().position(), {7, 1, 0});
    // World scale 1 on a shelf scaled by 2 takes a local scale of 0.5. Without a duration this is
    // accepted.
    move({1, 1, 1}, TransformType::Scale, 0, true);
    expectNear(place().localScale(), {0.5f, 0.5f, 0.5f});
    expectNoComplaint();
    move({1, 1, 1}, TransformType::Scale, 1, true);
    EXPECT_EQ(game.complaints.size(), 1u) << "in world space, it can't be scaled over time";

    moveable->Move(place().localEuler(), MoveMethod::Smooth, false, 2, TransformType::Rotate);
    EXPECT_FALSE(moveable->IsMoving(TransformType::Rotate)) << "it is there already";
    move({9, 9, 9}, TransformType::Translate, 2);
    EventManager::OnManuallyTurnVekOff.raise();
    EXPECT_FALSE(moveable->IsMoving(TransformType::Translate));
}

TEST_F(Scenery, SavesTheTargetOfARunningMovement) {
    for (const bool byNumbers : {true, false}) {
        moveable->Move({0, 3, 0}, MoveMethod::Linear, false, 1, TransformType::Translate);
        moveable->Move({0, 0, 45}, MoveMethod::Linear, false, 1, TransformType::Rotate, byNumbers, {}, false);
        seconds(0.2f);
        // Taken 0.2 s into the movement, the record must already hold its end, in world space.
        // Ending the movement then yields the values to compare with: local (0, 3, 0) is (-1, 0,
        // 0) in the world.
        MoveableData record;
        moveable->SaveData(record);
        moveable->EndMovement();
        const Engine::Transform& place = thing->transform();
        const Vector3 end = place.position(), turned = place.euler();
        expectNear({record.LocX, record.LocY, record.LocZ}, end);
        EXPECT_EQ(record.doEulerRotation, byNumbers);
        if (byNumbers) expectNear({record.RotX, record.RotY, record.RotZ}, turned);
        // Takes the rotation away, so that the check after loading can't pass on what was there
        // before.
        thing->transform().setLocalRotation({1, 0, 0, 0});
        moveable->LoadData(record);
        if (!byNumbers) expectNear(place.euler(), turned);
        thing->transform().setLocalPosition({0, 0, 0});
        thing->transform().setLocalRotation({1, 0, 0, 0});
    }
}

// ---- Effects of cameras

TEST_F(Scenery, VisibilityCanBeLimitedToACamera) {
    auto& limit = thing->add<LimitVisibility>();
    limit.limitToCameras = {the("Near").get<_Camera>()};
    const auto isSeen = [&] { return thing->get<SpriteRenderer>()->isEnabled(); };
    look("Far");
    EXPECT_FALSE(isSeen());
    look("Near");
    EXPECT_TRUE(isSeen());
    look("Far", 1);
    seconds(0.9f);
    EXPECT_TRUE(isSeen()) << "it stays visible during the transition";
    seconds(0.2f);
    EXPECT_FALSE(isSeen());

    look("Near");
    // The lock hides the object whatever the camera, so even looking through Near again doesn't
    // show it.
    limit.setIsLockedOff(true);
    EXPECT_FALSE(isSeen());
    look("Near");
    EXPECT_FALSE(isSeen());
    limit.setIsLockedOff(false);
    EXPECT_TRUE(isSeen()) << "it follows the current camera again";
    limit.negateEffect = true;
    look("Near");
    EXPECT_FALSE(isSeen());
    look("Far");
    EXPECT_TRUE(isSeen());
}

TEST_F(Scenery, ParallaxLayersMoveByDepth) {
    const auto layer = [](float depth, Vector3 place) -> Parallax2D& {
        SceneObject& object = SceneObject::make("Layer");
        object.transform().setPosition(place);
        auto& parallax = object.add<Parallax2D>();
        parallax.depth = depth;
        parallax.xScroll = true;
        return parallax;
    };
    // The camera at x = 30 moves a layer by depth times 30: 1 + 15 = 16 at depth 0.5, and 1 - 15 =
    // -14 at -0.5. y stays at 2, as yScroll isn't set on these three.
    const Parallax2D &still = layer(0, {1, 2, 3}), &far = layer(0.5f, {1, 2, 3}), &near = layer(-0.5f, {1, 2, 3});
    Parallax2D& held = layer(0.5f, {1, 2, 3});
    held.limitX = held.yScroll = true;
    // The limit holds the camera's x before depth is applied: 1 + 0.5 * 10 = 6. The offset is
    // added afterwards: y is 2 + 0.5 * 5 - 1 = 3.5.
    held.maxX = 10;
    held.yOffset = -1;
    look("Far");
    game.frames(2);
    expectNear(still.transform().position(), {1, 2, 3});
    expectNear(far.transform().position(), {16, 2, 3});
    expectNear(near.transform().position(), {-14, 2, 3});
    expectNear(held.transform().position(), {6, 3.5f, 3});
}

TEST(Parallax, LayersFollowWhatTheyAreSetTo) {
    // The camera is at (30, 5), and the wall reaches from (20, -1) to (60, 9).
    const char* const flat = R"("orthographic": true, "orthographicSize": 5)";
    // Without limits a layer goes to its start plus depth times what it reacts to: (1 + 15, 2 +
    // 2.5) for the camera, (1 + 20, 2 + 2) for the wall at (40, 4), and nowhere if no transform is
    // given. A background constraint puts it at an edge of the wall, but not under a perspective
    // camera, where maxX counts instead: 1 + 0.5 * 10 = 6.
    const struct {
        const char *camera, *options;
        Vector2 place;  // of a layer that began at (1, 2)
    } cases[] = {
        {flat, R"("depth": 0.5)", {16, 4.5f}},
        {flat, R"("depth": 0.5, "xOffset": -3)", {13, 4.5f}},
        {flat, R"("depth": 0.5, "limitY": true, "minY": -2, "maxY": 2)", {16, 3}},
        {flat, R"("depth": 2, "reactsTo": "Cursor")", {-1, 4}},  // which is in the lower right corner
        {flat, R"("depth": 0.5, "reactsTo": "Transform", "transformToReactTo": "Wall")", {21, 4}},
        {flat, R"("depth": 0.5, "reactsTo": "Transform")", {1, 2}},
        {flat, R"("limitX": true, "backgroundConstraint": "Wall")", {20, 2}},
        {flat, R"("limitX": true, "backgroundConstraint": "Wall", "horizontalConstraint": "Right")", {60, 2}},
        {flat, R"("limitY": true, "backgroundConstraint": "Wall")", {1, 9}},
        {flat, R"("limitY": true, "backgroundConstraint": "Wall", "verticalConstraint": "Bottom")", {1, -1}},
        {R"("orthographic": false)",
         R"("limitX": true, "maxX": 10, "depth": 0.5, "backgroundConstraint": "Wall")",
         {6, 4.5f}}};
    for (const auto& one : cases) {
        // 40000 bytes are 100 * 100 pixels of four bytes. The sprite is one unit wide and high
        // before scaling, which gives the wall its 40 by 10 units.
        VekGame game({{"brick.png", Engine::Bitmap{100, 100, std::vector<uint8_t>(40000)}.png()},
                      {"scenes/Room.json",
                       VekGame::scene(filled(R"({"name": "View", "position": [30, 5, -10], "components": [
                {"class": "Camera", $1}, {"class": "_Camera"}]},
            {"name": "Wall", "position": [40, 4, 0], "scale": [40, 10, 1], "components": [{"class": "SpriteRenderer", "sprite": "brick"}]},
            {"name": "Layer", "position": [1, 2, 0], "components": [{"class": "Parallax2D", "xScroll": true, "yScroll": true, $2}]})",
                                             one.camera, one.options))}});
        game.open("Room");
        KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject("View")->get<_Camera>());
        Engine::Input::feedMouse({1280, 0});
        game.frames(3);
        SCOPED_TRACE(one.options);
        expectNear(Engine::Scenes::findObject("Layer")->transform().position(), {one.place, 0}, 0.05f);
    }
}

TEST_F(Scenery, ObjectAlignsToItsCamera) {
    auto& align = thing->add<AlignToCamera>();
    // Taken off the shelf, so that the scale set below is also its scale in the world. Its turn of
    // 90 degrees is kept.
    thing->setParent(nullptr);
    thing->transform().setPosition({0, 0, 10});
    thing->transform().setLocalScale({4, 2, 1});
    align.cameraToAlignTo = the("Near").get<_Camera>();
    the("Near").transform().setEuler({10, 20, 30});
    align.Align();
    EXPECT_NEAR(align.distanceToCamera, 20, 0.001f) << "0 takes on the current distance";
    // The turn about y comes from the camera, x is levelled to 0, and z keeps the object's own 90.
    expectNear(thing->transform().euler(), {0, 20, 90});
    align.lockScale = true;
    // The first alignment with lockScale takes scale 4 at distance 20 as its measure. At distance
    // 10 the scale is halved to 2, so the object looks as large as before, and its z is -10 + 10 =
    // 0.
    align.Align();
    align.distanceToCamera = 10;
    align.Align();
    expectNear(thing->transform().position(), {0, 0, 0});
    EXPECT_NEAR(thing->transform().localScale().x, 2, 0.001f);
    align.distanceToCamera = -1;
    align.Align();
    EXPECT_EQ(align.distanceToCamera, 0);
}

TEST(AlignToCamera, FacesItAtTheChosenDistance) {
    // The camera is at z = -10, so distance 5 puts the sign at -5; with lockDistance off it stays
    // at 10. The sign keeps its own 5 degrees about z unless the full rotation is copied.
    const struct {
        const char* options;
        Vector3 place, turned;
    } cases[] = {{"", {0, 0, 10}, {0, 20, 5}},
                 {R"("distanceToCamera": 5)", {0, 0, -5}, {0, 20, 5}},
                 {R"("distanceToCamera": 5, "lockDistance": false)", {0, 0, 10}, {0, 20, 5}},
                 {R"("alignType": "CopyFullRotation")", {0, 0, 10}, {10, 20, 30}}};
    for (const auto& one : cases) {
        VekGame game({{"scenes/Room.json",
                       VekGame::scene(filled(R"({"name": "View", "position": [0, 0, -10], "rotation": [10, 20, 30],
                "components": [{"class": "Camera"}, {"class": "_Camera"}]},
            {"name": "Sign", "position": [0, 0, 10], "rotation": [0, 0, 5], "components": [{"class": "AlignToCamera", "cameraToAlignTo": "View", $1}]})",
                                             one.options))}});
        game.open("Room");
        SCOPED_TRACE(one.options);
        const Engine::Transform& sign = Engine::Scenes::findObject("Sign")->transform();
        expectNear(sign.position(), one.place);
        expectNear(sign.euler(), one.turned);
    }
}

// ---- Visibility

TEST_F(Scenery, ReversedFadeDoesNotJump) {
    auto& fader = thing->add<SpriteFader>();
    EXPECT_FALSE(fader.isFading);
    fader.Fade(FadeType::fadeOut, 1);
    seconds(0.5f);
    EXPECT_NEAR(fader.GetAlpha(), 0.5f, 0.05f);
    // The new fade goes on from the present alpha at the full rate: 0.5 plus a quarter of a second
    // gives 0.75. Spreading the rest over a whole second would give 0.625.
    fader.Fade(FadeType::fadeIn, 1);
    EXPECT_NEAR(fader.GetAlpha(), 0.5f, 0.05f);
    seconds(0.25f);
    EXPECT_NEAR(fader.GetAlpha(), 0.75f, 0.05f);
    // Switching the object off in the middle of a fade must not leave it half transparent when it
    // comes back.
    thing->setActive(false);
    seconds(1);
    thing->setActive(true);
    EXPECT_EQ(fader.GetAlpha(), 1);
    EXPECT_FALSE(fader.isFading);

    thing->get<SpriteRenderer>()->setEnabled(false);
    fader.Fade(FadeType::fadeIn, 1);
    seconds(0.1f);
    EXPECT_NEAR(fader.GetAlpha(), 0.1f, 0.05f) << "a hidden sprite fades in from 0";
    fader.Fade(FadeType::fadeOut, 0);
    EXPECT_EQ(fader.GetAlpha(), 0);

    thing->setActive(false);
    fader.Fade(FadeType::fadeIn, 1);
    thing->setActive(true);
    seconds(1.1f);
    EXPECT_EQ(fader.GetAlpha(), 1) << "it was switched off when the fade began";
}

TEST_F(Scenery, CharacterTakesTheTintOfNearbyLights) {
    SceneObject& lamp = SceneObject::make("Lamp");
    auto& light = lamp.add<Engine::Light>();
    lamp.add<LightSwitch>().TurnOn();
    light.range = 4;
    light.colour = {0.5f, 0.25f, 0, 1};
    auto& night = SceneObject::make("Night").add<TintMap>();
    night.colour = {0.5f, 0.5f, 0.75f};
    // The null entry among the lights has to be tolerated when the tint is worked out.
    night.lights = {&light, nullptr};
    auto& follower = thing->add<FollowTintMap>();
    const auto& colour = thing->get<SpriteRenderer>()->colour;
    const Engine::Colour own = thing->get<SpriteRenderer>()->colour = {0.5f, 0.25f, 0, 1};
    VisibilityData record;
    follower.LoadData(follower.SaveData(record));
    game.frames();
    EXPECT_EQ(colour, own) << "without a map";
    const auto expectColour = [&](float r, float g, float b) {
        game.frames();
        EXPECT_NEAR(colour.r, r, 0.01f);
        EXPECT_NEAR(colour.g, g, 0.01f);
        EXPECT_NEAR(colour.b, b, 0.01f);
        EXPECT_EQ(colour.a, 0.5f);
    };
    // The map's colour replaces this green and isn't mixed with it; alpha alone stays as set here.
    thing->get<SpriteRenderer>()->colour = {0, 1, 0, 0.5f};
    KickStarter::sceneSettings()->SetTintMap(&night);
    expectColour(0.5f, 0.5f, 0.75f);
    // The lamp's colour is now added to the map's: (0.5 + 0.5, 0.5 + 0.25, 0.75 + 0). The 5 units
    // along z don't count against the range of 4, while those along x did before.
    thing->transform().setPosition({0, 0, 5});
    expectColour(1, 0.75f, 0.75f);
    lamp.send("TurnOff");
    expectColour(0.5f, 0.5f, 0.75f);
    // Half way to intensity 0 the tint is half way to white: (0.5 + 1) / 2 = 0.75 and (0.75 + 1) /
    // 2 = 0.875.
    follower.SetIntensity(0, 1);
    seconds(0.5f);
    expectColour(0.75f, 0.75f, 0.875f);

    follower.SaveData(record);
    EXPECT_EQ(record.tintIntensity, 0) << "where the fade ends";
    follower.SetIntensity(1);
    follower.LoadData(record);
    expectColour(1, 1, 1);

    follower.SetIntensity(1);
    expectColour(0.5f, 0.5f, 0.75f);
    destroy(&night.object());  // as when a character comes into a room without one
    game.frames();
    expectColour(1, 1, 1);
}

TEST_F(Scenery, MessagesSwitchParticles) {
    SceneObject& grating = SceneObject::make("Grating");
    auto& steam = grating.add<Engine::ParticleSystem>();
    EXPECT_TRUE(steam.isPlaying());
    grating.add<ParticleSwitch>();
    EXPECT_FALSE(steam.isPlaying()) << "off at first";
    grating.send("TurnOn");
    EXPECT_TRUE(steam.isPlaying());
    grating.send("Pause");
    EXPECT_TRUE(steam.isPaused());
    expectNoComplaint();
    SceneObject::make("Nothing").add<ParticleSwitch>();
    EXPECT_EQ(game.complaints.size(), 1u);
}

TEST_F(Scenery, InvisibleHidesItsObjectOrChildren) {
    SceneObject& below = SceneObject::make("Below", thing);
    below.add<SpriteRenderer>();
    below.setActive(false);
    const auto hide = [&](ChildrenToAffect children, bool own) {
        thing->get<SpriteRenderer>()->setEnabled(true);
        below.get<SpriteRenderer>()->setEnabled(true);
        auto& invisible = thing->add<Invisible>();
        invisible.childrenToAffect = children;
        invisible.affectOwnObject = own;
        // Adding the component may already have hidden the sprite by its default fields, so it is
        // shown again before onCreated runs with the chosen ones.
        thing->get<SpriteRenderer>()->setEnabled(true);
        invisible.onCreated();
        Engine::destroyNow(&invisible);
        return std::pair(thing->get<SpriteRenderer>()->isEnabled(), below.get<SpriteRenderer>()->isEnabled());
    };
    // The child is inactive, so OnlyActive passes it over while All reaches it. The pairs hold the
    // renderers' own switches, which an object's inactive state leaves alone.
    EXPECT_EQ(hide(ChildrenToAffect::None, true), std::pair(false, true));
    EXPECT_EQ(hide(ChildrenToAffect::OnlyActive, true), std::pair(false, true));
    EXPECT_EQ(hide(ChildrenToAffect::All, false), std::pair(true, false));
}
