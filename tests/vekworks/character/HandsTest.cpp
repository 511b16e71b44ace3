#include "engine/motion/Animator.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/save/remember/NPCData.h"

using namespace Vek;
using Engine::Vector3;

namespace {

/// Ida with an arm, a neck and two objects to reach for.
struct Reaching : FiguresGame {
    Reaching()
        : FiguresGame(R"("animationEngine": "StateMachineAnimator", "ikHeadTurning": true)",
                      R"({"name": "Shelf", "position": [0.2, 1.5, 0.4], "components": [{"class": "ConstantID",
                             "constantID": 12}]}, {"name": "Door", "position": [-0.1, 1.2, 0.3]})",
                      {}, R"("cameraPerspective": "ThreeD", "movingTurning": "ScreenSpace")") {
        Engine::SceneObject* upper = bone("Upper", ida.object(), {0.2f, 1.4f, 0});
        Engine::SceneObject* lower = bone("Lower", *upper, {0, -0.3f, 0});
        ida.rightHandBone = &bone("Hand", *lower, {0, -0.3f, 0})->transform();
        ida.neckBone = &bone("Neck", ida.object(), {0, 1.5f, 0})->transform();
    }
    static Engine::SceneObject* bone(const char* name, Engine::SceneObject& parent, Vector3 place) {
        Engine::SceneObject& made = Engine::SceneObject::make(name, &parent);
        made.transform().setLocalPosition(place);
        return &made;
    }
    Engine::Transform& place(const char* name) { return Engine::Scenes::findObject(name)->transform(); }
    float left(const char* name) { return glm::distance(ida.rightHandBone->position(), place(name).position()); }
    void hold(IKHoldMethod method, const char* name = nullptr, bool isSkipped = false) {
        ActionCharHold action;
        action._char = &ida;
        action.hand = Hand::Right;
        action.charHoldMethod = CharHoldMethod::MoveHandWithIK;
        action.ikHoldMethod = method;
        if (name) action.objectToHold = &place(name).object();
        action.AssignValues(nullptr);
        isSkipped ? action.Skip() : void(action.Run());
    }
};

}

TEST(Hands, ActionsReachForObjectsAndLetGo) {
    Reaching game;
    const Vector3 atRest = game.ida.rightHandBone->position();
    game.hold(IKHoldMethod::SetTarget, "Shelf");
    game.seconds(0.5f);
    EXPECT_GT(game.left("Shelf"), 0.1f);
    game.seconds(0.6f);
    EXPECT_LT(game.left("Shelf"), 1e-3f);
    game.place("Shelf").setPosition({0.1f, 1.4f, 0.4f});
    game.frames();
    EXPECT_LT(game.left("Shelf"), 1e-3f) << "it holds on";

    game.hold(IKHoldMethod::SetTarget, "Door");
    Vector3 before = game.ida.rightHandBone->position();
    for (int i = 0; i < 70; ++i) {
        game.frames();
        EXPECT_LT(glm::distance(std::exchange(before, game.ida.rightHandBone->position()), before), 0.05f) << i;
    }
    EXPECT_LT(game.left("Door"), 1e-3f);
    game.hold(IKHoldMethod::Release);
    game.seconds(0.5f);
    EXPECT_GT(game.left("Door"), 0.05f);
    game.seconds(0.6f);
    EXPECT_LT(glm::distance(game.ida.rightHandBone->position(), atRest), 1e-3f);

    game.hold(IKHoldMethod::SetTarget, "Shelf", true);
    game.frames(2);
    EXPECT_LT(game.left("Shelf"), 1e-3f) << "skipped";
    game.hold(IKHoldMethod::ReleaseInstantly);
    game.frames(2);
    EXPECT_LT(glm::distance(game.ida.rightHandBone->position(), atRest), 1e-3f);
}

TEST(Hands, ReachTargetsAreSaved) {
    Reaching game;
    game.hold(IKHoldMethod::SetTarget, "Shelf", true);
    NPCData record;
    game.ida.SaveData(record);
    EXPECT_EQ(record.rightHandIKState.text(), "12:0,0#1,1");
    EXPECT_EQ(record.leftHandIKState.text(), "");
    game.hold(IKHoldMethod::ReleaseInstantly);
    game.frames(2);
    game.ida.LoadData(record);
    game.frames(2);
    EXPECT_LT(game.left("Shelf"), 1e-3f) << "at once";
    game.hold(IKHoldMethod::Release);
    game.ida.SaveData(record);
    EXPECT_EQ(record.rightHandIKState.text(), "") << "it is letting go";

    IKLimbController& hand = game.ida.RightHandIKController();
    for (const char* text : {"12:0,0:1,1", "0:0,0", "x:0,0", "12:", "12:1#2", "99:0,0#1,1"}) {
        hand.LoadData(text);
        EXPECT_FALSE(hand.GetLastActiveCommand()) << text;
    }
    EXPECT_NE(game.said("Could not find IK target with Constant ID = 99"), "");
    hand.LoadData("12:0,0#x,y#0.5,1");
    ASSERT_TRUE(hand.GetLastActiveCommand());
    EXPECT_EQ(hand.CreateSaveData(), "12:0,0#0.5,1");
    hand.AddTarget(&game.place("Door"), {{0, 1}}, true);
    EXPECT_EQ(hand.CreateSaveData(), "0:0,1");
    EXPECT_NE(game.said("Cannot save IK target Door because it has no Constant ID component."), "");
}

TEST(Hands, ReachWeightFollowsItsCurve) {
    Reaching game;
    Engine::Transform* const shelf = &game.place("Shelf");
    const Engine::Curve half{{0, 0, 2, 2}, {0.5f, 1, 2, 2}}, slow{{0, 0, 0.25f, 0.25f}, {4, 1, 0.25f, 0.25f}};
    IKCommand command(shelf, slow, false);
    command.Update(2);
    EXPECT_NEAR(command.Weight(), 0.5f, 1e-5f);
    command.Update(9);
    EXPECT_EQ(command.Weight(), 1) << "a curve longer than a second also reaches its end";
    command.Update(0);
    command.Deactivate(half);
    EXPECT_EQ(command.ProportionAlong(), 1) << "a new curve keeps the progress";
    command.Update(0.25f);
    EXPECT_FALSE(command.IsReadyToDestroy());
    command.Update(0.25f);
    EXPECT_TRUE(command.IsReadyToDestroy());
    IKCommand instant(shelf, {{0, 1}}, false);
    instant.Update(0.1f);
    EXPECT_EQ(instant.Weight(), 1) << "a curve of length 0 acts at once";
}

TEST(Hands, NobodyWaitsForACurveThatEndsBelowItsTarget) {
    Reaching game;
    IKLimbController& hand = game.ida.RightHandIKController();
    const Engine::Curve half{{0, 0.2f, 0.6f, 0.6f}, {0.5f, 0.5f, 0.6f, 0.6f}};
    for (const bool reaches : {true, false}) {
        reaches ? hand.AddTarget(&game.place("Shelf"), half, false) : hand.Clear(false);
        game.frames(2);
        EXPECT_TRUE(hand.IsInTransition());
        game.seconds(0.6f);
        EXPECT_FALSE(hand.IsInTransition()) << reaches;
    }
}

TEST(Hands, LetGoOfAllThatTheyHold) {
    Reaching game;
    for (const char* name : {"Shelf", "Door"}) game.ida.HoldObject(&game.place(name).object(), Hand::Right);
    Engine::SceneObject &shelf = game.place("Shelf").object(), &door = game.place("Door").object();
    EXPECT_EQ(shelf.parent(), &game.ida.rightHandBone->object());
    door.setParent(&game.ida.object());  // a list has put it elsewhere
    game.ida.ReleaseHeldObjects();
    EXPECT_FALSE(shelf.parent());
    EXPECT_EQ(door.parent(), &game.ida.object());
}

TEST(Hands, HeadTurnsAtTheNeck) {
    Reaching game;
    const auto aside = [&] {
        const Vector3 way = game.ida.neckBone->forward(), ahead = game.ida.TransformForward();
        return glm::degrees(std::atan2(way.x, way.z) - std::atan2(ahead.x, ahead.z));
    };
    game.ida.SetRotation(0);
    game.place("Door").setPosition({1, 1.5f, 1});
    game.ida.SetHeadTurnTarget(&game.place("Door"), {0, 0, 0}, false);
    game.seconds(2);
    EXPECT_NEAR(aside(), 45, 1);
    game.ida.upperBodyBone = &Reaching::bone("Chest", game.ida.object(), {0, 1, 0})->transform();
    game.ida.neckBone->object().setParent(&game.ida.upperBodyBone->object());
    game.ida.bodyIKTurnFactor = 0.4f;
    game.seconds(1);
    EXPECT_NEAR(game.ida.upperBodyBone->localEuler().y, 18, 1);
    EXPECT_NEAR(aside(), 45, 1) << "both together";
    game.ida.ClearHeadTurnTarget(true);
    game.frames(2);
    EXPECT_NEAR(aside(), 0, 0.1f);

    Engine::SceneObject &bird = Engine::SceneObject::make("Bird"), &cat = Engine::SceneObject::make("Cat");
    game.ida.SetHeadTurnTarget(&bird.transform(), {0, 0, 0}, false);
    for (const bool isThere : {true, false}) {
        game.ida.SetHeadTurnTarget(&cat.transform(), {0, 0, 0}, false, HeadFacing::Hotspot);
        EXPECT_EQ(game.ida.GetHeadTurnTarget(), isThere ? &bird.transform() : &cat.transform());
        if (isThere) Engine::destroyNow(&bird);
    }
}
