/*
 * Checks what characters show: the animation state, side and angle of their pictures, separate
 * heads, clips on bones, expressions, portraits, names and where speech appears. Drawn gives Ida a
 * picture whose animator has named states, so a test can compare the state's name; Clipped gives
 * her two bones whose angles tell which clip plays. Other tests set up a scene of their own.
 * Changes reach the picture only while frames run, so tests let a few pass before looking. Actions
 * get AssignValues or runtime fields first, and their Run is then called again until it returns 0.
 */
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Texture.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/Near.h"
#include "vekworks/SpeechGame.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scenery/Marker.h"

using namespace Vek;
using Engine::Vector3;

namespace {

/// An animator with these states, all without clips.
std::string controller(std::initializer_list<const char*> states) {
    std::string text;
    // All states share the clip that Drawn supplies, which has no curves, so only a state's name
    // tells which one is playing.
    for (const char* state : states) text = listed({text, filled(R"({"name": "$1", "clip": "stands"})", state)});
    return filled(R"({"class": "AnimationController", "layers": [{"states": [$1]}]})", text);
}

/// Ida with an animated picture.
struct Drawn : FiguresGame {
    explicit Drawn(const std::string& fields, std::initializer_list<const char*> states)
        : FiguresGame(fields, "",
                      {{"moves.json", controller(states)},
                       {"stands.json", R"({"class": "AnimationClip", "loops": true})"}}) {
        // The order counts: the picture gets its animator and controller first, then becomes the
        // sprite child, and ResetAnimator comes last, when all of it can be found.
        Engine::SceneObject& picture = Engine::SceneObject::make("Picture", &ida.object());
        picture.add<Engine::Animator>().setController(Engine::Assets::load<Engine::AnimationController>("moves"));
        ida.spriteChild = &picture.transform();
        ida.ResetAnimator();
    }
    // Runs two frames before reading, so that a change just made has reached the animator. A call
    // therefore moves the game on, and isn't a mere look.
    std::string shown() {
        frames(2);
        return std::string(ida.GetAnimator()->present().name);
    }
};

}

// Angles start at 0 for down and go by way of left (90) and up (180) to right (270). The first
// four digits of the saved text switch D, L, R and U on, and the rest the diagonals. The nearest
// direction that is switched on wins: with "00110100", which has R, U and UL, 100 gives UL at 135
// and 345 gives R at 270. At equal distance 45 gives D rather than L, and 180 gives L rather than
// R. Angles below 0 or above 360 wrap round.
TEST(FigureLooks, AnglesMapToSpriteDirections) {
    struct {
        const char* saved;
        SpriteDirectionData::Directions kind;
        std::vector<std::pair<float, const char*>> angles;
    } const cases[] = {
        {"11110000",
         SpriteDirectionData::Directions::Four,
         {{10, "D"}, {45, "D"}, {100, "L"}, {200, "U"}, {300, "R"}, {350, "D"}, {-20, "D"}, {361, "D"}}},
        {"11111111",
         SpriteDirectionData::Directions::Eight,
         {{30, "DL"}, {90, "L"}, {180, "U"}, {225, "UR"}, {300, "DR"}, {350, "D"}}},
        {"01100000", SpriteDirectionData::Directions::Custom, {{100, "L"}, {180, "L"}, {200, "R"}, {270, "R"}}},
        {"10010000", SpriteDirectionData::Directions::Custom, {{0, "D"}, {180, "U"}}},
        {"00100000", SpriteDirectionData::Directions::Custom, {{0, "R"}, {90, "R"}}},
        {"00110100", SpriteDirectionData::Directions::Custom, {{0, "R"}, {100, "UL"}, {200, "U"}, {345, "R"}}},
        {"00000000", SpriteDirectionData::Directions::None, {{90, ""}}}};
    for (const auto& [saved, kind, angles] : cases) {
        SpriteDirectionData data;
        data.LoadData(saved);
        EXPECT_EQ(data.directions, kind) << saved;
        EXPECT_EQ(data.SaveData(), saved);
        for (const auto& [angle, suffix] : angles)
            EXPECT_EQ(data.GetDirectionalSuffix(angle), suffix) << saved << " at " << angle;
        // Seven digits are one too few, so the text is ignored and the directions loaded before
        // stay as they were.
        data.LoadData("1111111");
        EXPECT_EQ(data.SaveData(), saved);
    }
}

TEST(FigureLooks, AnimationsMatchStateAndDirection) {
    // Only left and right are switched on, and the name of the running animation is empty.
    Drawn game(
        R"("runAnimSprite": "", "spriteDirectionData": {"directions": "Custom", "left": true, "right": true,
        "down": false, "up": false})",
        {"idle_L", "idle_R", "walk_R", "walk_L"});
    game.ida.SetLookDirection({1, 0, 0}, true);
    EXPECT_EQ(game.shown(), "idle_R");
    // She is told to run, but without a running animation the walking one has to stand in. After
    // the halt she keeps the side she was walking to.
    game.ida.MoveToPoint({-20, 0, 0}, true);
    game.seconds(0.5f);
    EXPECT_EQ(game.shown(), "walk_L");
    game.ida.Halt();
    EXPECT_EQ(game.shown(), "idle_L");
}

TEST(FigureLooks, SpritesForOneSideAreMirrored) {
    // There are no states for the left side, so looking left has to show the right one with a
    // negative x scale.
    Drawn game(R"("frameFlipping": "LeftMirrorsRight")", {"idle_R", "idle_D", "walk_R"});
    const auto mirrored = [&] { return game.ida.spriteChild->localScale().x < 0; };
    game.ida.SetLookDirection({-1, 0, 0}, true);
    EXPECT_EQ(game.shown(), "idle_R");
    EXPECT_TRUE(mirrored());
    // Mirroring changes only what is drawn: the direction asked for here is still left, though the
    // state on show ends in R.
    EXPECT_EQ(game.ida.GetSpriteDirectionSuffix(true), "L");
    game.ida.SetLookDirection({1, 0, 0}, true);
    EXPECT_EQ(game.shown(), "idle_R");
    EXPECT_FALSE(mirrored());

    // The object still looks right here, so it's the direction set by hand that brings the
    // mirrored picture back.
    game.ida.SetSpriteDirection(CharDirection::Left);
    EXPECT_EQ(game.shown(), "idle_R");
    EXPECT_TRUE(mirrored());
    // The custom state only suspends the mirroring. The direction set by hand stays, is still the
    // one to save, and mirrors the picture again as soon as she is idle.
    game.ida.charState = CharState::Custom;
    game.frames(2);
    EXPECT_FALSE(mirrored()) << "animations of lists show their own side";
    EXPECT_EQ(game.ida.GetSpriteDirectionToSave(), "L");
    game.ida.charState = CharState::Idle;
    game.frames(2);
    EXPECT_TRUE(mirrored());
    // However the object is turned, its picture faces the viewer.
    EXPECT_NEAR(game.ida.spriteChild->euler().y, 0, 0.01f);
}

TEST(FigureLooks, HeadCanTalkAndTurnByItself) {
    const struct {
        const char* what;
        TalkingAnimation kind;
        bool hasOwnHead;
        const char* body;
        const char* head;
        const char* silentHead;
    } cases[] = {
        {"the whole body talks", TalkingAnimation::Standard, false, "talk_D", "rest", "rest"},
        {"the head talks and looks at Bo", TalkingAnimation::Standard, true, "idle_D", "talk_L", "idle_L"},
        {"lists animate the face", TalkingAnimation::CustomFace, true, "idle_D", "rest", "rest"},
    };
    // The controller has two layers, the body's states in the first and the head's in the second.
    // The head's begins with "rest", which is what it shows as long as nothing plays there.
    const auto states = [](const char* names) { return filled(R"({"states": [$1]})", names); };
    const std::string moves = filled(R"({"class": "AnimationController", "layers": [$1, $2]})",
                                     states(R"({"name": "idle_D"}, {"name": "talk_D"})"),
                                     states(R"({"name": "rest"}, {"name": "idle_L"}, {"name": "talk_L"})"));
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        SpeechGame game("", {}, {{"moves.json", moves}});
        Char& ada = *game.ada;
        Engine::SceneObject& picture = Engine::SceneObject::make("Picture", &ada.object());
        auto& animator = picture.add<Engine::Animator>();
        animator.setController(Engine::Assets::load<Engine::AnimationController>("moves"));
        ada.spriteChild = &picture.transform();
        ada.ResetAnimator();
        ada.talkingAnimation = one.kind;
        ada.separateTalkingLayer = one.hasOwnHead;
        // A rotation of 180 faces the viewer, hence the body's D. Bo at -3 is to the left, hence
        // the head's L, so body and head can be told apart by their side.
        ada.SetRotation(180);
        game.bo->Teleport({-3, 0, 0});
        ada.SetHeadTurnTarget(&game.bo->transform(), {0, 0, 0}, true);
        game.say("Nobody gets off here.", &ada);
        game.frames(5);
        EXPECT_EQ(animator.present(0).name, one.body);
        EXPECT_EQ(animator.present(1).name, one.head);
        // Only the line ends, not the look at Bo: a head of its own goes from "talk_L" to
        // "idle_L", while the body is idle in all three cases.
        game.dialog().KillDialog(true, true);
        game.frames(5);
        EXPECT_EQ(animator.present(0).name, "idle_D");
        EXPECT_EQ(animator.present(1).name, one.silentHead);
    }
}

TEST(FigureLooks, PicturesIn3DFaceTheCamera) {
    // The camera is at (-5, 0, -5), turned by (20, 30, 0). The first way takes over only its yaw
    // of 30, the second its pitch of 20 as well. The third ignores its rotation and uses its
    // position: equal offsets in x and z make 45 degrees.
    const std::pair<const char*, Vector3> cases[] = {{"CameraFacingDirection", {0, 30, 0}},
                                                     {"FullCameraRotation", {20, 30, 0}},
                                                     {"RelativePositionToCamera", {0, 45, 0}}};
    for (const auto& [rotation, expected] : cases) {
        FiguresGame game("", FiguresGame::figure("Jon", filled(R"("rotateSprite3D": "$1")", rotation)), {},
                         R"("cameraPerspective": "ThreeD")");
        NPC& jon = game.the("Jon");
        jon.spriteChild = &Engine::SceneObject::make("Picture", &jon.object()).transform();
        Engine::Transform& camera = *KickStarter::CameraMainTransform();
        camera.setPosition({-5, 0, -5});
        camera.setEuler({20, 30, 0});
        game.frames(2);
        expectNear(jon.spriteChild->euler(), expected, 0.1f);
        // The camera now looks straight down, so a character looking along z points to the top of
        // the screen. That is 180, the angle of the U sprites.
        camera.setEuler({90, 0, 0});
        jon.SetLookDirection({0, 0, 1}, true);
        EXPECT_NEAR(jon.spriteAngle, 180, 1) << "seen from above, it faces up";
    }
}

TEST(FigureLooks, FlatCharacterFacesItsInitialRotation) {
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "Jon", "rotation": [0, -90, 0], "components": [
        {"class": "BoxShape"}, {"class": "NPC", "turn2DCharactersIn3DSpace": false}]})")}});
    game.open("Room");
    game.frames(2);
    const NPC& jon = *Engine::Scenes::findObject("Jon")->get<NPC>();
    EXPECT_LT(jon.TransformForward().x, -0.99f);
    // A flat shape turned by 90 degrees about y would be seen edge-on and have no width. The point
    // 0.4 to the side is inside only if the shape has not turned along with the look.
    EXPECT_TRUE(jon.get<Engine::BoxShape>()->contains({0.4f, 0}));
}

TEST(FigureLooks, FlatCharacterStaysClickableWhenRotated) {
    // With 0 seconds the turn is over at once, otherwise it takes that long. It ends at 90
    // degrees, to the right, while Jon starts at -90, to the left.
    const auto turn = [](Engine::SceneObject& jon, float seconds) {
        jon.get<Moveable>()->Move({0, 90, 0}, MoveMethod::Linear, true, seconds, TransformType::Rotate);
    };
    // Different ways to the same end: after each of them Jon must look right and his shape must
    // still lie flat. Every way gets a fresh scene, so none profits from the one before.
    const struct {
        const char* what;
        std::function<void(Engine::SceneObject&)> happens;
    } ways[] = {
        {"at once", [&](auto& jon) { turn(jon, 0); }},
        {"over time", [&](auto& jon) { turn(jon, 0.3f); }},
        {"skipped on the way",
         [&](auto& jon) {
             // A turn of 60 seconds can't finish within the frames that follow, so it has to be
             // EndMovement that takes Jon to the end of it.
             turn(jon, 60);
             // The lambda is generic, so the type of jon depends on the call, and the word
             // template is needed for get to be read as a template.
             jon.template get<Moveable>()->EndMovement();
         }},
        {"by so many degrees",
         [&](auto& jon) {
             ActionTransform action;
             action.runtimeLinkedProp = jon.template get<Moveable>();
             action.transformType = TransformType::Rotate;
             action.toBy = ToBy::By;
             // Added to the present rotation rather than replacing it: -90 and 180 make 90, which
             // is to the right.
             action.newVector = {0, 180, 0};
             action.Run();
         }},
        {"teleported",
         [&](auto& jon) {
             ActionTeleport action;
             action.runtimeObToMove = &jon;
             // This marker is turned by -90 about z, not y, which points its up axis to the right.
             // Copying its rotation must make Jon look that way without tilting his shape out of
             // place.
             action.runtimeTeleporter = Engine::Scenes::findObject("There")->get<Marker>();
             action.copyRotation = true;
             action.Run();
         }},
        {"remembered",
         [&](auto& jon) {
             turn(jon, 0);
             auto* memory = jon.template get<RememberNPC>();
             const std::string saved = memory->SaveData();
             // Turned back to the left after saving, so that only the loaded record can make him
             // look right again.
             jon.template get<NPC>()->SetRotation(-90);
             memory->LoadData(saved);
         }},
    };
    for (const auto& way : ways) {
        VekGame game(
            {{"scenes/Room.json", VekGame::scene(R"({"name": "Jon", "rotation": [0, -90, 0], "components": [
            {"class": "BoxShape"}, {"class": "Moveable"}, {"class": "RememberNPC", "constantID": 7},
            {"class": "NPC", "turn2DCharactersIn3DSpace": false}]},
            {"name": "There", "rotation": [0, 0, -90], "components": [{"class": "Marker"}]})")}});
        game.open("Room");
        game.frames(2);
        Engine::SceneObject& jon = *Engine::Scenes::findObject("Jon");
        way.happens(jon);
        game.frames(60);
        EXPECT_GT(jon.get<NPC>()->TransformForward().x, 0.99f) << way.what;
        // The point is taken from where Jon is now, since some of the ways may have moved him.
        EXPECT_TRUE(jon.get<Engine::BoxShape>()->contains(Engine::Vector2(jon.transform().position()) +
                                                          Engine::Vector2(0.4f, 0)))
            << way.what;
    }
}

TEST(FigureLooks, NewNameWithoutLineIdIsNotTranslated) {
    FiguresGame game(R"("speechLabel": "Girl", "lineID": 5)", "",
                     {{"managers/speech.json",
                       R"({"class": "SpeechManager", "languages": [{"name": "English"}, {"name": "Deutsch"}],
                        "lines": [{"lineID": 5, "textType": "Character", "text": "Girl", "translationText": ["Mädchen"]}]})"}});
    Options::SetLanguage(1);
    EXPECT_EQ(game.ida.GetName(1), "Mädchen");
    game.ida.SetName("Ida", -1);
    EXPECT_EQ(game.ida.GetName(1), "Ida");
}

TEST(FigureLooks, SetsAnimatorParameters) {
    // The names for talking and angle are left empty, as the controller has no such parameters. It
    // has no layers either: only the parameters are of interest here.
    FiguresGame game(
        R"("animationEngine": "SpritesStandardComplex", "talkParameter": "", "headYawParameter": "Yaw",
        "angleParameter": "")",
        "", {{"moves.json", R"({"class": "AnimationController", "parameters": [{"name": "Speed",
                        "kind": "Float"}, {"name": "Direction", "kind": "Int"}, {"name": "Yaw", "kind": "Float"}],
                        "layers": []})"}});
    Engine::SceneObject& picture = Engine::SceneObject::make("Picture", &game.ida.object());
    auto& animator = picture.add<Engine::Animator>();
    animator.setController(Engine::Assets::load<Engine::AnimationController>("moves"));
    game.ida.spriteChild = &picture.transform();
    game.ida.ResetAnimator();
    game.ida.MoveToPoint({20, 0, 0}, false);
    game.seconds(1);
    EXPECT_NEAR(animator.floatOf("Speed"), 1, 0.01f);
    // She walks to the right, and 2 is the number expected for that side.
    EXPECT_EQ(animator.intOf("Direction"), 2);
    game.ida.spriteAngle = 10;
    // The head's turn is given in radians and added to the sprite angle in degrees: -0.5236 is
    // -30, 10 and -30 make -20, and wrapped into the circle that is 340.
    game.ida.GetAnimEngine()->TurnHead({-0.5236f, 0});
    EXPECT_NEAR(animator.floatOf("Yaw"), 340, 0.01f);
}

TEST(FigureLooks, CustomAnimationReturnsToIdle) {
    for (const char* engine : {"SpritesStandard", "SpritesStandardComplex"}) {
        Drawn game(filled(R"("animationEngine": "$1")", engine), {"idle_D", "wave"});
        const auto wave = ActionCharAnim::CreateNew_PlayCustom(&game.ida, "wave");
        wave->AssignValues(nullptr);
        // A result below zero means that the action is still waiting and wants to be run again; 0
        // means it is done.
        EXPECT_LT(wave->Run(), 0) << engine;
        EXPECT_EQ(game.shown(), "wave");
        EXPECT_EQ(game.ida.charState, CharState::Custom);
        // The frames run by shown() have passed since the first call, so this one finds the
        // animation over and puts her back to idle.
        EXPECT_EQ(wave->Run(), 0);
        EXPECT_EQ(game.ida.charState, CharState::Idle);

        EXPECT_LT(wave->Run(), 0);
        // Skipping has to end the custom state by itself, without another call of Run.
        wave->Skip();
        EXPECT_EQ(game.ida.charState, CharState::Idle) << engine << ", skipped";
        EXPECT_LT(wave->Run(), 0);
        // An inactive object can't play its animation to the end, so waiting for it would never
        // stop; the action has to finish at once.
        game.ida.object().setActive(false);
        EXPECT_EQ(wave->Run(), 0) << "nobody sees it any more";
    }
}

TEST(FigureLooks, ActionsSetScaleDirectionAndSortingOrder) {
    FiguresGame game("", FiguresGame::figure("Jon", R"("turn2DCharactersIn3DSpace": false)",
                                             R"({"class": "SpriteRenderer"}, {"class": "FollowSortingMap"})"));
    NPC& jon = game.the("Jon");
    jon.spriteChild = &Engine::SceneObject::make("Picture", &jon.object()).transform();
    // The look stays to the right throughout. It shows later what the sprite falls back to when
    // the lock is released.
    jon.SetLookDirection({1, 0, 0}, true);
    ActionCharRender render;
    render._char = &jon;
    render.renderLock_sorting = render.renderLock_scale = render.renderLock_direction = RenderLock::Set;
    render.mapType = SortingMapType::OrderInLayer;
    render.sortingOrder = 7;
    // The scale is in percent, so 150 becomes a local scale of 1.5.
    render.scale = 150;
    render.direction = CharDirection::Left;
    render.AssignValues(nullptr);
    EXPECT_EQ(render.Run(), 0);
    game.frames(2);
    EXPECT_EQ(jon.GetSpriteDirection(), "_L");
    EXPECT_EQ(jon.get<Engine::SpriteRenderer>()->sortingOrder, 7);
    EXPECT_NEAR(jon.transform().localScale().y, 1.5f, 0.01f);
    // Only the direction is released. The sprite then follows the character's look again, which
    // gives R in place of the locked L.
    render.renderLock_direction = RenderLock::Release;
    render.Run();
    game.frames(2);
    EXPECT_EQ(jon.GetSpriteDirection(), "_R");
}

namespace {

/// A clip that keeps the arm and the leg at an angle for a second.
std::string holding(int angle) {
    // Both keys have the same value, so the angle doesn't depend on the moment at which it is
    // read. Arm and leg are separate curves, which lets a test see when a clip moves only one of
    // them.
    return filled(R"({"class": "AnimationClip", "length": 1, "curves": [
        {"object": "Arm", "property": "Transform.rotation.x", "keys": [[0, $1], [1, $1]]},
        {"object": "Leg", "property": "Transform.rotation.x", "keys": [[0, $1], [1, $1]]}]})",
                  angle);
}

/// Ida with an arm and a leg, animated without a controller.
struct Clipped : FiguresGame {
    Clipped()
        : FiguresGame(R"("animationEngine": "Legacy", "animCrossfadeSpeed": 0.2, "idleAnim": "stands",
                          "walkAnim": "walks", "talkAnim": "talks")",
                      "",
                      {{"stands.json", holding(10)},
                       {"walks.json", holding(20)},
                       {"talks.json", holding(30)},
                       {"waves.json", holding(50)},
                       {"marches.json", holding(60)}},
                      R"("saveAssetReferencesByAddress": true)") {
        for (const char* name : {"Arm", "Leg"}) Engine::SceneObject::make(name, &ida.object());
        ida.object().add<Engine::Animator>();
        ida.ResetAnimator();
        // The bone for the layer LeftArm. A clip played on that layer moves the arm and leaves the
        // leg to the clip below it.
        ida.leftArmBone = &ida.object().find("Arm")->transform();
        frames(2);
    }
    void expect(float arm, float leg, const char* what) {
        EXPECT_NEAR(ida.object().find("Arm")->transform().localEuler().x, arm, 0.01f) << what;
        EXPECT_NEAR(ida.object().find("Leg")->transform().localEuler().x, leg, 0.01f) << what;
    }
    static Engine::Ref<Engine::AnimationClip> clip(const char* name) {
        return Engine::Assets::load<Engine::AnimationClip>(name);
    }
};

}

TEST(FigureLooks, ClipsAnimateTheWholeBodyOrAPart) {
    Clipped game;
    game.seconds(0.5f);
    game.expect(10, 10, "it stands");
    game.ida.MoveToPoint({20, 0, 0}, true);
    game.seconds(0.5f);
    game.expect(20, 20, "it runs, though it can only walk");

    ActionCharAnim wave;
    wave.animChar = &game.ida;
    wave.clip = Clipped::clip("waves");
    wave.layer = AnimLayer::LeftArm;
    // Waiting makes Run return a value below zero until the clip is over, and the other flag lets
    // her go back to her standard animations afterwards.
    wave.willWait = wave.idleAfterCustom = true;
    wave.AssignValues(nullptr);
    EXPECT_LT(wave.Run(), 0);
    game.seconds(0.5f);
    game.expect(50, 20, "it walks on meanwhile");
    EXPECT_LT(wave.Run(), 0);
    // With the half second before, 1.1 seconds have passed, longer than the clip's one second. The
    // arm is back with the walk at 20, and she is still on her way.
    game.seconds(0.6f);
    EXPECT_EQ(wave.Run(), 0);
    game.expect(20, 20, "once");
    EXPECT_TRUE(game.ida.IsMovingAlongPath());

    // On the base layer the clip takes the whole body, so she can't walk on: her path ends as soon
    // as the action runs, before any frame.
    wave.layer = AnimLayer::Base;
    EXPECT_LT(wave.Run(), 0);
    EXPECT_FALSE(game.ida.IsMovingAlongPath());
    game.seconds(0.5f);
    game.expect(50, 50, "all of it");
    game.seconds(0.6f);
    EXPECT_EQ(wave.Run(), 0);
    // Time for the crossfade from waving to standing. With the path gone, the angle to return to
    // is 10 and no longer 20.
    game.seconds(0.5f);
    game.expect(10, 10, "and then it stands");
    EXPECT_LT(wave.Run(), 0);
    wave.Skip();
    EXPECT_EQ(game.ida.charState, CharState::Idle);
}

TEST(FigureLooks, ChangedStandardClipIsSaved) {
    Clipped game;
    ActionCharAnim change;
    change.animChar = &game.ida;
    // Nothing is played once here: the clip replaces the one she stands with, so the action is
    // done at the first Run.
    change.method = AnimMethodChar::SetStandard;
    change.clip = Clipped::clip("marches");
    change.AssignValues(nullptr);
    EXPECT_EQ(change.Run(), 0);
    game.seconds(0.5f);
    game.expect(60, 60, "it stands in another way");
    NPCData record;
    game.ida.SaveData(record);
    // Puts the old clip back after saving. Without this the angle would be 60 anyway and loading
    // would prove nothing; now it has to change from 10 to 60.
    game.ida.idleAnim = Clipped::clip("stands");
    game.ida.LoadData(record);
    game.seconds(0.5f);
    game.expect(60, 60, "after loading too");
}

TEST(FigureLooks, AnglesSnapToSteps) {
    // Angles go to the nearest step: 68 is just past 67.5, the middle between 45 and 90, and
    // becomes 90. Exactly in the middle, 45 goes down to 0. The result isn't wrapped, so 320
    // becomes 360 and not 0.
    const std::tuple<float, AngleSnapping, float> cases[] = {
        {100, AngleSnapping::NinetyDegrees, 90},   {45, AngleSnapping::NinetyDegrees, 0},
        {320, AngleSnapping::NinetyDegrees, 360},  {20, AngleSnapping::FortyFiveDegrees, 0},
        {68, AngleSnapping::FortyFiveDegrees, 90}, {33, AngleSnapping::None, 33}};
    for (const auto& [angle, snapping, expected] : cases)
        EXPECT_EQ(Char::FlattenSpriteAngle(angle, snapping), expected) << angle;
}

TEST(FigureLooks, SetsExpressionsByIdOrName) {
    FiguresGame game(R"("useExpressions": true, "expressions": [{"ID": 3, "label": "grave"}, {"ID": 4,
        "label": "glad"}])");
    // The name "none" has the fixed ID 99, which also clears the expression without a complaint.
    // An unknown name gives -1, and case counts, so "Glad" is unknown.
    EXPECT_EQ(game.ida.GetExpressionID("none"), 99);
    EXPECT_EQ(game.ida.GetExpressionID("glad"), 4);
    EXPECT_EQ(game.ida.GetExpressionID("Glad"), -1);
    game.ida.SetExpression("glad");
    EXPECT_EQ(game.ida.GetExpressionID(), 4);
    game.ida.SetExpression(99);
    EXPECT_FALSE(game.ida.CurrentExpression());
    EXPECT_EQ(game.complaints, std::vector<std::string>());
    // A valid expression is set first to show that an unknown ID doesn't leave it in place: 5
    // clears it and complains.
    game.ida.SetExpression(3);
    game.ida.SetExpression(5);
    EXPECT_FALSE(game.ida.CurrentExpression());
    game.ida.SetExpression("sad");
    EXPECT_EQ(game.complaints,
              (std::vector<std::string>{"Cannot find expression with ID = 5 on character Ida",
                                        "Cannot find expression with name = sad on character Ida"}));
}

TEST(FigureLooks, ActionChangesThePortrait) {
    FiguresGame game;
    Engine::Texture before(Engine::Bitmap{1, 1, {255, 0, 0, 255}}), after(Engine::Bitmap{1, 1, {0, 0, 255, 255}});
    game.ida.portraitIcon.texture = &before;
    EXPECT_EQ(game.ida.GetPortraitSprite()->picture(), &before);
    // The second round passes no texture, and the portrait from the first must stay. The cast
    // gives both entries the same type, which the list needs.
    for (Engine::Texture* face : {&after, static_cast<Engine::Texture*>(nullptr)}) {
        const auto action = ActionCharPortrait::CreateNew(&game.ida, face);
        action->AssignValues(nullptr);
        EXPECT_EQ(action->Run(), 0);
        EXPECT_EQ(game.ida.GetPortraitSprite()->picture(), &after);
    }
}

TEST(FigureLooks, TalksWhileItsLineLasts) {
    SpeechGame game;
    EXPECT_FALSE(game.ada->isTalking());
    Speech* line = game.say("Nobody gets off here.", game.ada);
    game.frames();
    EXPECT_TRUE(game.ada->isTalking());
    EXPECT_EQ(game.ada->GetCurrentSpeech(), line);
    EXPECT_FALSE(game.bo->isTalking());
    // Ends the line early. Two frames later she must no longer count as talking, although nobody
    // told her so directly.
    game.dialog().KillDialog(true, true);
    game.frames(2);
    EXPECT_FALSE(game.ada->isTalking());
}

TEST(FigureLooks, SpeechIsAboveTheTallestShape) {
    FiguresGame game("", "");
    // The circle is added first and is much lower than the box, so taking the first shape found
    // would put the speech too low. Expected is 4, the full height of the box.
    game.ida.object().add<Engine::CircleShape>().radius = 0.6f;  // others walk around it
    game.ida.object().add<Engine::BoxShape>().size = {1, 4};
    EXPECT_EQ(game.ida.GetSpeechWorldPosition().y, 4);
}
