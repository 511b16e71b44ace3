#include "vekworks/FiguresGame.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/PlayerLimits.h"

using namespace Vek;
using Engine::Vector3;

namespace {

/// A marker at (3, 1) that faces left, and a path from (0, 0) over (2, 0) to (2, 2).
constexpr const char* spot = R"({"name": "Spot", "position": [3, 1, 0], "rotation": [0, 0, 90], "components": [
    {"class": "Marker"}]}, {"name": "Round", "position": [1, 0, 0], "components": [{"class": "Paths",
    "nodes": [[0, 0, 0], [2, 0, 0], [2, 2, 0]]}]})";

struct MovementGame : FiguresGame {
    MovementGame() : FiguresGame("", spot) {}
    Marker* marker = Engine::Scenes::findObject("Spot")->get<Marker>();
    Paths* path = Engine::Scenes::findObject("Round")->get<Paths>();

    /// Returns the number of frames it took.
    int run(Action& action, int most = 900) {
        action.AssignValues(nullptr);
        int count = 0;
        while (action.Run() != 0 && count < most) {
            frames();
            ++count;
        }
        return count;
    }
};

}

TEST(MovementActions, CharacterWalksToMarkerAndFacesItsDirection) {
    for (const float scale : {1.0f, 5.0f}) {
        MovementGame game;
        Engine::Time::setScale(scale);
        const auto action =
            ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, true, true);
        const int frames = game.run(*action);
        EXPECT_GT(frames, 10);
        EXPECT_LT(frames, 900);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
        EXPECT_LT(game.ida.TransformForward().x, -0.99f);
        EXPECT_FALSE(action->isRunning);
        EXPECT_EQ(game.run(*action), 0);  // already there
    }
}

TEST(MovementActions, NoListWaitsForSomebodyWhoIsSwitchedOff) {
    MovementGame game;
    game.ida.object().setActive(false);
    EXPECT_LT(game.run(*ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, true, true)),
              3);
}

TEST(MovementActions, CharacterTurnsOnArrivalEvenIfTheListGoesOn) {
    for (const bool arrives : {true, false}) {
        MovementGame game;
        game.run(*ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, false, true));
        game.seconds(0.5f);
        if (!arrives) game.run(*ActionCharMove::CreateNew_StopMoving(&game.ida, true));
        game.seconds(4);
        EXPECT_EQ(game.ida.TransformForward().x < -0.99f, arrives);
    }
}

TEST(MovementActions, SkipOrTimeLimitEndsAWalkAtOnce) {
    MovementGame game;
    const auto skipped = ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, true, true);
    skipped->AssignValues(nullptr);
    skipped->Run();
    game.frames(5);
    skipped->Skip();
    EXPECT_EQ(game.place(game.ida), Vector3(3, 1, 0));
    EXPECT_FALSE(game.ida.activePath);
    EXPECT_LT(game.ida.TransformForward().x, -0.99f);

    for (const OnReachTimeLimit limit : {OnReachTimeLimit::StopMoving, OnReachTimeLimit::TeleportToDestination}) {
        game.ida.Teleport({-20, 1, 0});
        const auto late = ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, true, false);
        late->doTimeLimit = true;
        late->maxTime = 0.5f;
        late->onReachTimeLimit = limit;
        EXPECT_NEAR(game.run(*late), 30, 2);
        EXPECT_EQ(game.place(game.ida).x == 3, limit == OnReachTimeLimit::TeleportToDestination);
    }
}

TEST(MovementActions, CharacterFollowsAPathToItsEnd) {
    MovementGame game;
    const auto walk = ActionCharMove::CreateNew_NewPath(&game.ida, game.path, true);
    walk->willWait = true;
    EXPECT_GT(game.run(*walk), 30);
    EXPECT_NEAR(game.place(game.ida).y, 2, 0.3f);

    walk->AssignValues(nullptr);
    walk->Skip();
    EXPECT_EQ(game.place(game.ida), Vector3(2, 2, 0));
    EXPECT_GT(game.ida.TransformForward().x, 0.99f) << "the last piece leads straight up";
}

TEST(MovementActions, ListDoesNotWaitForAnEndlessPath) {
    MovementGame game;
    const auto walk = ActionCharMove::CreateNew_NewPath(&game.ida, game.path, true);
    walk->willWait = true;
    game.path->pathType = Vek_PathType::Loop;
    EXPECT_EQ(game.run(*walk), 0);
    EXPECT_NE(game.said("indefinite cutscene"), "");
    EXPECT_FALSE(walk->willWait);
}

TEST(MovementActions, StoppedWalkCanBeResumed) {
    MovementGame game;
    game.run(*ActionCharMove::CreateNew_NewPath(&game.ida, game.path, true));
    game.frames(20);
    game.run(*ActionCharMove::CreateNew_StopMoving(&game.ida, true));
    EXPECT_EQ(game.ida.charState, CharState::Idle);
    game.run(*ActionCharMove::CreateNew_ResumeLastPath(&game.ida));
    EXPECT_EQ(game.ida.GetPath(), game.path);
}

TEST(MovementActions, SkipEndsAWalkTheListDoesNotWaitFor) {
    MovementGame game;
    game.ida.charState = CharState::Custom;
    const auto walk = ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, false, false);
    walk->AssignValues(nullptr);
    EXPECT_FALSE(walk->GoesOn().isOn());
    EXPECT_EQ(walk->Run(), 0);
    game.frames(5);
    const Ongoing left = walk->GoesOn();
    walk->marker = nullptr;  // the action may already be in use for another walk
    walk->AssignValues(nullptr);
    EXPECT_TRUE(left.isOn());
    left.End();
    EXPECT_EQ(game.place(game.ida), Vector3(3, 1, 0));
    EXPECT_EQ(game.ida.charState, CharState::Idle);
    EXPECT_FALSE(left.isOn());
}

TEST(MovementActions, CharacterWhoIsAlreadyThereStillTurns) {
    MovementGame game;
    game.ida.Teleport({3, 1, 0});
    const auto face = ActionCharPathFind::CreateNew(&game.ida, game.marker, PathSpeed::Walk, true, true, true);
    for (const bool isSkipped : {false, true}) {
        game.ida.SetLookDirection({1, 0, 0}, true);
        face->AssignValues(nullptr);
        isSkipped ? face->Skip() : (void)game.run(*face);
        EXPECT_LT(game.ida.TransformForward().x, -0.99f) << isSkipped;
    }
}

TEST(MovementActions, CharactersFaceObjects) {
    MovementGame game;
    const auto turn = ActionCharFace::CreateNew_BodyFace(&game.ida, &game.marker->object(), false, false, true);
    game.ida.SetLookDirection({-1, 0, 0}, true);
    EXPECT_GT(game.run(*turn), 2);
    EXPECT_GT(game.ida.TransformForward().x, 0.9f);
    turn->copyRotation = turn->isInstant = true;
    EXPECT_EQ(game.run(*turn), 0);
    game.frames();
    EXPECT_LT(game.ida.TransformForward().x, -0.99f);
    game.run(*ActionCharFaceDirection::CreateNew(&game.ida, CharDirection::Right, RelativeTo::Camera, true, false));
    game.frames();
    EXPECT_GT(game.ida.TransformForward().x, 0.99f);
}

TEST(MovementActions, NobodyWaitsForWhoCannotTurn) {
    MovementGame game;
    game.ida.turnSpeed = game.ida.headTurnSpeed = 0;
    game.ida.SetLookDirection({-1, 0, 0}, true);
    Engine::SceneObject* object = &game.marker->object();
    EXPECT_LT(game.run(*ActionCharFace::CreateNew_BodyFace(&game.ida, object, false, false, true)), 3);
    EXPECT_LT(game.run(*ActionCharFace::CreateNew_HeadTurn(&game.ida, object, false, false, true)), 3);
    EXPECT_LT(game.ida.TransformForward().x, -0.99f);
}

TEST(MovementActions, PlayerLockWithoutAPlayerOnlyWarns) {
    MovementGame game;
    EXPECT_EQ(ActionPlayerLock().Run(), 0);
    EXPECT_NE(game.said("No Player found!"), "");
}
