/*
 * Puts Ida into small scenes with another figure or the player and checks how she follows, looks
 * at, makes room for or walks past them. The usual path is the same: a FiguresGame is built from
 * JSON fields for Ida and JSON for the other objects, figures are teleported into place, frames or
 * seconds pass, and positions, looks or paths are compared. Nearly everything happens along the x
 * axis, so the sign of a look's x tells left from right. Time has to pass between an order and its
 * check, because walking and turning happen while frames run.
 */
#include "vekworks/FiguresGame.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/scenery/LimitVisibility.h"

using namespace Vek;
using Engine::Vector3;

// The distances 2 and 4 given to FollowAssign divide the cases: 1.5 away she only turns to Jon, 3
// away she walks, 5 away she runs.
TEST(Company, FollowerWalksRunsAndStopsNearby) {
    // However often the path is recalculated, the walk still counts as following.
    FiguresGame game("", FiguresGame::figure("Jon"), {}, R"("pathfindUpdateFrequency": 0.05)");
    NPC& jon = game.the("Jon");
    // Halting and teleporting first gives every distance the same start, so no path or speed is
    // left from the call before. The 0.3 seconds leave room for several updates at a frequency of
    // 0.1.
    const auto follow = [&](float distance) {
        game.ida.Halt();
        game.ida.Teleport({0, 0, 0});
        jon.Teleport({distance, 0, 0});
        game.ida.FollowAssign(&jon, false, 0.1f, 2, 4, true);
        game.seconds(0.3f);
    };
    follow(1.5f);
    EXPECT_FALSE(game.ida.activePath);
    EXPECT_GT(game.ida.GetLookDirection().x, 0);
    follow(3);
    EXPECT_TRUE(game.ida.isWalking);
    follow(5);
    EXPECT_TRUE(game.ida.isRunning);
    while (game.ida.isRunning) game.frames();
    // Running gives way to walking about 3 from Jon, between the two distances; the walk then goes
    // on to the nearer one, 2, and ends in Idle.
    EXPECT_NEAR(game.between(game.ida, jon), 3, 0.2f);
    game.seconds(3);
    EXPECT_NEAR(game.between(game.ida, jon), 2, 0.2f);
    EXPECT_EQ(game.ida.charState, CharState::Idle);

    follow(5);
    NPCData data;
    // Jon gets his constant ID before the save, so that the record has a number to refer to him
    // by. After loading she must be on her way to him again.
    jon.object().add<ConstantID>().constantID = 9;
    game.ida.SaveData(data);
    game.ida.LoadData(data);
    game.seconds(0.2f);
    EXPECT_TRUE(game.ida.activePath);
    game.ida.FollowStop();
    EXPECT_FALSE(game.ida.activePath);

    // A frequency of zero is refused as a whole: there is one complaint and no follow target is
    // set.
    game.ida.FollowAssign(&jon, false, 0, 1, 2, false);
    EXPECT_EQ(game.complaints, std::vector<std::string>{"NPC Ida cannot follow because frequency was zero."});
    EXPECT_FALSE(game.ida.GetFollowTarget());
}

TEST(Company, FollowerWhoKeepsNoDistanceFindsNobodyInTheWay) {
    // A minimum distance of 0 must not keep her from following while making room is switched on:
    // starting 5 away, she still ends 2 from Jon.
    FiguresGame game(R"("moveOutOfPlayersWay": true, "minPlayerDistance": 0)", FiguresGame::figure("Jon"));
    NPC& jon = game.the("Jon");
    jon.Teleport({5, 0, 0});
    game.ida.FollowAssign(&jon, false, 0.1f, 2, 4, true);
    game.seconds(4);
    EXPECT_NEAR(game.between(game.ida, jon), 2, 0.2f);
}

TEST(Company, FollowerComesAsNearAtAnotherDepth) {
    for (const char* keepsAway : {"false", "true"}) {
        FiguresGame game(filled(R"("moveOutOfPlayersWay": $1)", keepsAway), FiguresGame::figure("Jon"));
        // Depth must not count towards the distance. She is expected at x = 3, which is 2 short of
        // Jon along x, though 4 in depth would make it about 4.5 in a straight line. Ending in
        // Idle shows that she doesn't keep trying to get nearer.
        game.the("Jon").Teleport({5, 0, 4});  // only for who is in front
        game.ida.FollowAssign(&game.the("Jon"), false, 0.1f, 2, 4, true);
        game.seconds(4);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.2f) << keepsAway;
        EXPECT_EQ(game.ida.charState, CharState::Idle);
    }
}

TEST(Company, FollowingAtStartCanBeOverridden) {
    const std::string follows = R"("isStartFollowPlayer": true)";
    const std::string mara = R"({"name": "Mara", "components": [{"class": "Player"}]})";
    {
        FiguresGame game(follows, mara);
        // The player becomes the target only after the start, so a good second has to pass before
        // the check.
        game.seconds(1.1f);
        EXPECT_EQ(game.ida.GetFollowTarget(), KickStarter::player());
        EXPECT_EQ(game.ida.followDistance, 100);
    }
    {
        FiguresGame game(follows, mara);
        // The stop is given before any time has passed here, and must still hold after the moment
        // at which following would have begun.
        game.ida.StopFollowing();
        game.seconds(1.5f);
        EXPECT_FALSE(game.ida.GetFollowTarget());
    }
    {
        FiguresGame game(follows, mara);
        NPCData data;
        // No time passes between the start and this save, yet the record must already name the
        // player and the distance of 200.
        game.ida.SaveData(data);
        EXPECT_TRUE(data.followTargetIsPlayer);
        EXPECT_EQ(data.followDistanceMax, 200);
        Engine::destroy(&game.ida.object());
        game.seconds(1.5f);  // there is nobody left to follow
    }
}

// At 300 the player is farther off than the default follow distances of 100 and 200, so plain
// following would set her walking. Here only her look may change, to either side, while her place
// stays at the origin.
TEST(Company, FollowingAtStartCanMeanOnlyLooking) {
    FiguresGame game(R"("isStartFollowPlayer": true, "isOnlyTurnFace": true)",
                     R"({"name": "Mara", "position": [-300, 0, 0], "components": [{"class": "Player"}]})");
    game.seconds(4);
    EXPECT_LT(game.ida.TransformForward().x, -0.9f);
    EXPECT_EQ(game.place(game.ida), Vector3(0));
    KickStarter::player()->Teleport({300, 0, 0});
    game.seconds(4);
    EXPECT_GT(game.ida.TransformForward().x, 0.9f);
}

TEST(Company, PlayerIsNoticedWhenNear) {
    FiguresGame game(R"("looksAtPlayerWithin": 3, "turnSpeed": -1)",
                     R"({"name": "Mara", "position": [-9, 0, 0], "components": [{"class": "Player"}]},
        {"name": "Turns", "position": [9, 0, 0], "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionCharFace", "charToMove": "Ida", "faceObject": "Turns"}, {"class": "ActionPause", "timeToPause": 1}]}]})");
    // Each pair holds the player's x and the x of the look expected. At 2 or -2 the player is
    // within 3 and she looks that way; at -9 she goes back to her own look, 1.
    const struct { float player, look; } cases[] = {{-9, 1}, {-2, -1}, {2, 1}, {-2, -1}, {-9, 1}};
    game.ida.SetLookDirection({1, 0, 0}, true);
    for (const auto& one : cases) {
        KickStarter::player()->Teleport({one.player, 0, 0});
        game.frames(3);
        EXPECT_NEAR(game.ida.TransformForward().x, one.look, 0.1f) << one.player;
    }
    KickStarter::player()->Teleport({-2, 0, 0});
    game.frames(3);
    // The player is near on the left, but the list turns her to the object on the right, and the
    // list must win. Its pause of one second keeps it running during the check.
    Engine::Scenes::findObject("Turns")->get<Cutscene>()->Interact();
    game.frames(3);
    EXPECT_NEAR(game.ida.TransformForward().x, 1, 0.1f) << "a list has turned her";
}

TEST(Company, WhoeverHasNeverBeenTurnedLooksThereAgain) {
    for (const float authored : {90.0f, 180.0f}) {  // to the right, and to the viewer
        SCOPED_TRACE(authored);
        FiguresGame game("",
                         filled(R"({"name": "Mara", "position": [-9, 0, 0], "components": [{"class": "Player"}]},
            {"name": "Jun", "rotation": [0, $1, 0], "components": [{"class": "NPC", "looksAtPlayerWithin": 2}]})",
                                authored));
        const NPC& jun = game.the("Jun");
        // Read before the player first comes near. Nobody has set a look by then, so the object's
        // authored rotation is all there is to return to.
        const Vector3 before = jun.TransformForward();
        for (const float player : {-1.0f, -9.0f}) {
            KickStarter::player()->Teleport({player, 0, 0});
            game.seconds(3);
            const Vector3 look = player == -1 ? Vector3(-1, 0, 0) : before;
            EXPECT_LT(glm::distance(jun.TransformForward(), look), 0.1f) << player;
        }
    }
}

TEST(Company, SavesKeepTheLookFromBeforeThePlayerCame) {
    FiguresGame game(R"("looksAtPlayerWithin": 3, "turnSpeed": -1)",
                     R"({"name": "Mara", "position": [-2, 0, 0], "components": [{"class": "Player"}]})");
    auto& remember = game.ida.object().add<RememberNPC>();
    // The player is always on the side opposite to her own look. With own = 1 he comes to -2, she
    // turns to -1, the game is saved and loaded, and once he is at -9 she must look to 1 again. A
    // record of only the momentary look would leave her at -1.
    for (const float own : {1.0f, -1.0f}) {
        KickStarter::player()->Teleport({-own * 9, 0, 0});
        game.frames(3);
        game.ida.SetLookDirection({own, 0, 0}, true);
        KickStarter::player()->Teleport({-own * 2, 0, 0});
        game.frames(3);
        // Without this turn the save would be taken in her own look and the checks below would
        // prove nothing.
        ASSERT_NEAR(game.ida.TransformForward().x, -own, 0.1f);
        remember.LoadData(remember.SaveData());
        game.frames(3);
        EXPECT_NEAR(game.ida.TransformForward().x, -own, 0.1f) << "the player is still there";
        KickStarter::player()->Teleport({-own * 9, 0, 0});
        game.frames(3);
        EXPECT_NEAR(game.ida.TransformForward().x, own, 0.1f);
    }
}

TEST(Company, FollowerWhoIsSentSomewhereArrivesInALoadedGameToo) {
    FiguresGame game("", R"({"name": "Mara", "position": [0, 0, 0], "components": [{"class": "Player"}]})");
    auto& remember = game.ida.object().add<RememberNPC>();
    // She follows the player here, who stands at 0. The goal at 2 is nearer to him than the follow
    // distance of 3, so following alone gives no reason to go there: the walk itself has to
    // survive loading.
    game.ida.FollowAssign(nullptr, true, 0.1f, 3, 6, true);
    game.ida.Teleport({-2, 0, 0});
    game.ida.MoveToPoint({2, 0, 0});
    game.seconds(0.3f);
    remember.LoadData(remember.SaveData());
    game.seconds(5);
    EXPECT_NEAR(game.place(game.ida).x, 2, 0.2f);
}

TEST(Company, WhoeverIsSentElsewhereWhileMakingRoomDoesNotTurnToThePlayer) {
    FiguresGame game(R"("moveOutOfPlayersWay": true, "minPlayerDistance": 1.5)",
                     R"({"name": "Mara", "position": [0, 0, 0], "components": [{"class": "Player"}]})");
    // At 1 she is inside the minimum distance of 1.5. The ASSERT needs a lambda that returns
    // nothing, and on failure leaves only the lambda, not the test.
    const auto makeRoom = [&] {
        game.ida.Teleport({1, 0, 0});
        game.frames(5);
        ASSERT_TRUE(game.ida.isEvadingPlayer());
    };
    const auto lookAfterwards = [&] {
        game.seconds(5);
        EXPECT_FALSE(game.ida.activePath);
        return game.ida.GetLookDirection().x;
    };
    makeRoom();
    EXPECT_LT(lookAfterwards(), 0);
    makeRoom();
    // Sent to 4 while still evading, she must keep the look of her new walk, to the right. Left
    // alone, as above, she ends by turning left to the player.
    game.ida.MoveToPoint({4, 0, 0});
    EXPECT_GT(lookAfterwards(), 0);
}

TEST(Company, NobodyWalksIntoThePlayer) {
    FiguresGame game(R"("moveOutOfPlayersWay": true, "minPlayerDistance": 1.5)",
                     R"({"name": "Mara", "position": [0, 0, 0], "components": [{"class": "Player"}]})");
    // Goals at 0.2 and -1 lie within 1.5 of the player, so she must stay left of -1.4 and end near
    // -2. The goal at -2 is far enough away to be reached, and the one at 3 lies beyond him, so
    // she has to get past.
    const struct {
        float goal, farthest, end;
    } cases[] = {{0.2f, -1.4f, -2}, {-1, -1.4f, -2}, {-2, -1.9f, -2}, {3, 3.2f, 3}};  // from the left
    for (const auto& one : cases) {
        game.ida.Teleport({-6, 0, 0});
        game.ida.MoveToPoint({one.goal, 0, 0}, false, true);
        float farthest = -9;
        // The farthest point is taken frame by frame, since the end alone would not show a walk
        // into the player followed by a step back. It starts at -9, left of her start at -6.
        for (int i = 0; i < 600; ++i) {
            game.frames();
            farthest = std::max(farthest, game.ida.transform().position().x);
        }
        EXPECT_LT(farthest, one.farthest) << one.goal;
        EXPECT_NEAR(game.ida.transform().position().x, one.end, 0.6f) << one.goal;
    }
}

TEST(Company, NobodyMakesRoomBeforeWhatThePlayerUses) {
    FiguresGame game(R"("moveOutOfPlayersWay": true, "minPlayerDistance": 1.4)",
                     R"({"name": "Mara", "position": [-6, 0, 0], "components": [{"class": "Player"}]},
        {"name": "Desk", "position": [1.2, 0, 0], "components": [{"class": "BoxShape"}, {"class": "Interaction"},
            {"class": "Hotspot", "walkToMarker": "Spot", "provideUseInteraction": true,
             "useButtons": [{"interaction": "Desk", "playerAction": "WalkToMarker"}]}],
         "children": [{"name": "Spot", "position": [-1.2, 0, 0], "components": [{"class": "Marker"}]}]})");
    // She stands exactly on the marker: the desk is at 1.2 and its child at -1.2 from it, which
    // makes 0. When the player comes there, she has to clear both him and the desk by more than
    // 1.3.
    game.ida.Teleport({0, 0, 0});
    auto& desk = *Engine::Scenes::findObject("Desk")->get<Hotspot>();
    desk.RunUseInteraction();
    game.seconds(8);
    EXPECT_NEAR(game.place(game.the("Mara")).x, 0, 0.2f);
    EXPECT_GT(game.between(game.ida, game.the("Mara")), 1.3f);
    EXPECT_GT(game.between(game.ida, desk), 1.3f);
}

namespace {

/// No way leads anywhere.
class Cage : public NavigationEngine {
public:
    OBJECT_CLASS(Cage)
    std::vector<Vector3> GetPointsArray(Vector3, Vector3, Char*) override {
        // The count lets the test see how often a way is sought, while the empty list gives the
        // caller no points to walk along.
        ++asked;
        return {};
    }
    int asked = 0;
};

}

TEST(Company, WhoeverFindsNoRoomDoesNotAskAllTheTime) {
    FiguresGame game(R"("moveOutOfPlayersWay": true)", R"({"name": "Mara", "components": [{"class": "Player"}]})");
    auto cage = std::make_unique<Cage>();
    // Taken before the cage is moved away. Moving the unique_ptr hands over ownership but leaves
    // the object where it is, so the reference stays good as long as the manager keeps the engine.
    const Cage& seen = *cage;
    Engine::Scenes::findObject("Engine")->add<NavigationManager>().navigationEngine = std::move(cage);
    game.seconds(1);
    // The lower bound shows that she goes on looking for room, the upper one that failing doesn't
    // make her ask without limit.
    EXPECT_GT(seen.asked, 30);
    EXPECT_LT(seen.asked, 300);
}

TEST(Company, NobodyStepsAroundWhomTheyCannotSee) {
    FiguresGame game(
        "",
        R"({"name": "Jon", "position": [3, 0, 0], "components": [{"class": "SpriteRenderer"}, {"class": "NPC"}]},
        {"name": "Eve", "components": [{"class": "NPC"}], "children": [
            {"name": "Picture", "components": [{"class": "SpriteRenderer"}, {"class": "Passing", "aside": -0.2}]}]})");
    // Ida goes far off, so that Jon at 3 is the only one on Eve's way from 0 to 6.
    game.ida.Teleport({50, 0, 0});
    const Engine::Transform& picture = Engine::Scenes::findObject("Picture")->transform();
    for (const bool isSeen : {true, false}) {
        LimitVisibility::Show(game.the("Jon").object(), true, isSeen);
        game.the("Eve").Teleport({0, 0, 0});
        game.the("Eve").MoveToPoint({6, 0, 0});
        float lowest = 0;
        while (game.the("Eve").activePath) {
            game.frames();
            // Stepping aside shows in the picture's height, not in Eve's own place. The lowest
            // value of the walk is kept, because the picture may be back at 0 by the end: -0.2 if
            // Jon is seen, 0 if he is hidden.
            lowest = std::min(lowest, picture.position().y);
        }
        EXPECT_NEAR(lowest, isSeen ? -0.2f : 0, 0.01f);
    }
}
