#include "SoundFiles.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/sound/Sound.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

/// Turns an arm and a leg.
std::string clip(const char* keys) {
    return filled(
        R"({"class": "AnimationClip", "length": 1, "curves": [{"object": "Arm", "property": "Transform.rotation.x", "keys": $1},
        {"object": "Leg", "property": "Transform.rotation.x", "keys": $1}]})",
        keys);
}

/// Mara at x = -4, Ida in the middle and a bell at x = 4. Both have a head. A list has the actions.
class Figures : public VekGame {
public:
    explicit Figures(const std::string& actions, const std::string& ida = "")
        : VekGame({{"scenes/Room.json", scene(filled(R"(
            {"name": "Mara", "position": [-4, 0, 0], "components": [{"class": "Player", "neckBone": "Mara/Head"}], "children": [{"name": "Head"}]},
            {"name": "Ida", "components": [{"class": "NPC", "neckBone": "Ida/Head", $2}], "children": [{"name": "Head"}, {"name": "Arm"}, {"name": "Leg"},
                {"name": "Feet", "components": [{"class": "AudioSource"}, {"class": "Sound"}]}]},
            {"name": "Bell", "position": [4, 0, 0]},
            {"name": "List", "components": [{"class": "Cutscene", "actions": [$1]}]})",
                                                     actions, ida))},
                   {"rests.json", clip("[[0, 10], [1, 10]]")},
                   {"lifts.json", clip("[[0, 0, 60], [1, 60, 60]]")},
                   {"boots.wav", silence(1)},
                   {"socks.wav", silence(1)}}) {
        open("Room");
        frames(3);
    }
    Char& the(const char* name) const { return *findObject(name)->get<Char>(); }
    void run() const { findObject("List")->get<Cutscene>()->Interact(); }
};

}

TEST(ActionCharAnim, ChangesSpeedAndSoundOfTheSteps) {
    const struct {
        const char* change;
        float speed;
        const char* heard;
    } cases[] = {{R"("standard": "Walk")", 2, "socks"},
                 {R"("standard": "Walk", "changeSpeed": true, "newSpeed": 4)", 4, "socks"},
                 {R"("standard": "Walk", "newSpeed": 4, "newSound": "boots")", 2, "socks"},
                 {R"("standard": "Walk", "changeSound": true, "newSound": "boots")", 2, "boots"},
                 {R"("standard": "Walk", "changeSound": true)", 2, ""},
                 {R"("standard": "Run", "changeSpeed": true, "newSpeed": 4, "changeSound": true)", 2, "socks"}};
    for (const char* engine : {"Legacy", "SpritesStandard", "SpritesStandardComplex", "StateMachineAnimator"}) {
        for (const auto& one : cases) {
            SCOPED_TRACE(std::string(engine) + one.change);
            Figures game(
                filled(
                    R"({"class": "ActionCharAnim", "animChar": "Ida", "method": "SetStandard", "controllerMethod": "SetStandard", $1})",
                    one.change),
                filled(R"("animationEngine": "$1", "walkSound": "socks", "soundChild": "Ida/Feet")", engine));
            Char& ida = game.the("Ida");
            ida.MoveToPoint({50, 0, 0});
            game.seconds(1);
            game.run();
            game.seconds(1);
            const float from = ida.transform().position().x;
            game.seconds(1);
            EXPECT_NEAR(ida.transform().position().x - from, one.speed, 0.1f);
            const Engine::AudioSource& feet = *findObject("Ida/Feet")->get<Engine::AudioSource>();
            EXPECT_EQ(feet.isPlaying() ? feet.clip->name() : "", one.heard);
        }
    }
}

TEST(ActionCharAnim, PlaysAClipAsOftenAsItSays) {
    // Within a second, the clip turns the arm and the leg from 0 to 60 degrees. At rest they are at 10.
    const struct {
        const char* options;
        float arm, leg;  // after a second and a half
    } cases[] = {{R"("layer": "LeftArm")", 10, 10},
                 {R"("layer": "LeftArm", "playMode": "PlayOnceAndClamp")", 60, 10},
                 {R"("layer": "LeftArm", "playMode": "Loop")", 30, 10},
                 {R"("layer": "LeftArm", "doLoop": true)", 30, 10},
                 {R"("playMode": "Loop")", 60, 60},
                 {R"("playModeBase": "Loop")", 30, 30},
                 {R"("doLoop": true)", 30, 30},
                 {R"("idleAfterCustom": true)", 60, 60},
                 {R"("idleAfterCustom": true, "willWait": true)", 10, 10}};
    for (const auto& one : cases) {
        Figures game(
            filled(R"({"class": "ActionCharAnim", "animChar": "Ida", "clip": "lifts", $1})", one.options),
            R"("animationEngine": "Legacy", "idleAnim": "rests", "animCrossfadeSpeed": 0, "leftArmBone": "Ida/Arm"}, {"class": "Animator")");
        game.frames(3);
        game.run();
        game.seconds(1.5f);
        EXPECT_NEAR(findObject("Ida/Arm")->transform().localEuler().x, one.arm, 3) << one.options;
        EXPECT_NEAR(findObject("Ida/Leg")->transform().localEuler().x, one.leg, 3) << one.options;
    }
}

TEST(ActionCharFace, TurnsWhomAndWhereItSays) {
    const struct {
        const char *who, *options, *looksAt;  // the object that the head turns to
        bool toTheRight;
    } cases[] = {
        {"Ida", R"("charToMove": "Ida", "faceObject": "Bell")", "", true},
        {"Ida", R"("charToMove": "Ida", "facePlayer": true)", "", false},
        {"Mara", R"("isPlayer": true, "faceObject": "Bell")", "", true},
        {"Ida", R"("charToMove": "Ida", "faceType": "Head", "faceObject": "Mara")", "Mara", true},
        {"Ida", R"("charToMove": "Ida", "faceType": "Head", "facePlayer": true, "lookAtHead": true)", "Mara/Head",
         true},
        {"Ida", R"("charToMove": "Ida", "faceType": "Head", "faceObject": "Bell", "lookAtHead": true)", "Bell",
         true},
        {"Ida", R"("charToMove": "Ida", "faceType": "Head", "faceObject": "Bell", "stopLooking": true)", "", true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options);
        Figures game(filled(R"({"class": "ActionCharFace", "isInstant": true, $1})", one.options));
        Char& turned = game.the(one.who);
        turned.SetLookDirection({1, 0, 0}, true);
        turned.SetHeadTurnTarget(nullptr, {}, true);
        game.run();
        game.frames(3);
        EXPECT_EQ(turned.TransformForward().x > 0, one.toTheRight);
        const Engine::Transform* target =
            turned.headFacing == HeadFacing::None ? nullptr : turned.GetHeadTurnTarget();
        EXPECT_EQ(target ? target->object().path() : "", one.looksAt);
    }
}

TEST(ActionCharFaceDirection, IsRelativeToTheCameraOrTheCharacter) {
    const struct {
        const char* options;
        Engine::Vector3 forward;  // of Ida, who faced left
    } cases[] = {{R"("direction": "Right")", {1, 0, 0}},
                 {R"("direction": "Left")", {-1, 0, 0}},
                 {R"("direction": "Down", "relativeTo": "Character")", {1, 0, 0}},
                 {R"("relativeTo": "Character")", {-1, 0, 0}}};
    for (const auto& one : cases) {
        Figures game(filled(R"({"class": "ActionCharFaceDirection", "charToMove": "Ida", "isInstant": true, $1})",
                            one.options));
        game.the("Ida").SetLookDirection({-1, 0, 0}, true);
        game.run();
        game.frames(3);
        EXPECT_LT(glm::distance(game.the("Ida").TransformForward(), one.forward), 0.01f) << one.options;
    }
}

TEST(ActionCharFollow, KeepsTheGivenDistance) {
    const struct {
        const char* options;
        float distance;  // from Mara, after five seconds
        bool facesHer;
    } cases[] = {{R"("followPlayer": true)", 1, false},
                 {R"("charToFollow": "Mara", "followDistance": 3)", 3, false},
                 {R"("followPlayer": true, "followDistance": 5)", 4, false},
                 {R"("followPlayer": true, "followDistance": 5, "faceWhenIdle": true)", 4, true},
                 {R"("followPlayer": true, "followType": "StopFollowing")", 4, false},
                 {R"("followPlayer": true, "movePlayer": true)", 1, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options);
        Figures game(filled(R"({"class": "ActionCharFollow", "npcToMove": "Ida", "updateFrequency": 0.2, $1})",
                            one.options));
        Char& ida = game.the("Ida");
        ida.SetLookDirection({1, 0, 0}, true);
        game.run();
        game.seconds(5);
        EXPECT_NEAR(ida.transform().position().x + 4, one.distance, 0.3f);
        EXPECT_EQ(one.distance == 4 && ida.TransformForward().x < 0, one.facesHer);
    }
}
