#include "engine/core/ClassOf.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Texture.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/NPCData.h"

using namespace Vek;
using Engine::Vector3;

namespace {

constexpr const char* list = R"({"class": "ConstantID", "constantID": 7}, {"class": "Cutscene", "actionListType":
    "RunInBackground", "actions": [{"class": "ActionPause", "timeToPause": 0.5}, {"class": "ActionComment",
    "commentText": "at the lamp"}]})";

/// A path with three points; the second one runs a list.
std::string patrol(const std::string& fields) {
    return filled(R"({"name": "Lamp", "components": [$1]}, {"name": "Round", "components": [
        {"class": "ConstantID", "constantID": 8},
        {"class": "Paths", "nodes": [[0, 0, 0], [1, 0, 0], [3, 0, 0]], "nodeCommands": [{}, {"cutscene": "Lamp"}],
        $2}]})",
                  list, fields);
}

}

TEST(Walking, StopsOnTargetAtAnySpeedAndTimeScale) {
    struct {
        float scale;
        bool run;
        const char* fields;
    } const cases[] = {{1, false, ""},
                       {1, true, ""},
                       {5, false, ""},
                       {5, true, ""},
                       {30, true, ""},
                       {1, false, R"("retroPathfinding": true)"},
                       {5, true, R"("walkSpeedScale": 9, "runSpeedScale": 40)"}};
    for (const auto& [scale, run, fields] : cases) {
        SCOPED_TRACE(std::to_string(scale) + (run ? " running" : " walking") + fields);
        FiguresGame game(fields, "", {}, R"("destinationAccuracy": 1)");
        Engine::Time::setScale(scale);
        game.ida.MoveToPoint({3, 2, 5}, run);
        float farthest = 0;
        for (int i = 0; i < 600 && (game.ida.activePath || game.ida.charState != CharState::Idle); ++i) {
            game.frames();
            farthest = std::max(farthest, game.place(game.ida).x);
        }
        EXPECT_FALSE(game.ida.activePath);
        EXPECT_EQ(game.ida.charState, CharState::Idle);
        EXPECT_LE(farthest, 3.0001f);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.12f);
        EXPECT_NEAR(game.place(game.ida).y, 2, 0.12f);
        EXPECT_EQ(game.place(game.ida).z, 0);
        EXPECT_EQ(game.ida.GetMoveSpeed(), 0);
        const Vector3 there = game.place(game.ida);
        game.frames(60);
        EXPECT_EQ(game.place(game.ida), there);
        EXPECT_GT(game.ida.TransformForward().x, 0.99f);
        EXPECT_EQ(game.complaints, std::vector<std::string>());
    }
}

TEST(Walking, StandsStillAtZeroSpeed) {
    FiguresGame game(R"("walkSpeedScale": 0)");
    game.ida.MoveToPoint({3, 0, 0}, true);
    game.seconds(1);
    EXPECT_EQ(game.place(game.ida), Vector3(0));
    game.ida.MoveToPoint(game.place(game.ida));  // it is already there
    EXPECT_FALSE(game.ida.activePath);
}

TEST(Walking, PatrolEndsWhereItIsSentOrLosesItsPath) {
    const std::function<void(NPC&)> orders[] = {
        [](NPC& ida) { ida.MoveToPoint(ida.transform().position()); },
        [](NPC& ida) { ida.SetPath(nullptr, PathSpeed::Walk); },
        [](NPC& ida) {  // a list that sends it where it is passing
            auto& post = Engine::SceneObject::make("Post").add<Marker>();
            post.transform().setPosition(ida.transform().position() + Vector3(0.05f, 0, 0));
            const auto action = ActionCharPathFind::CreateNew(&ida, &post, PathSpeed::Walk, true, false, false);
            action->AssignValues(nullptr);
            action->Run();
        },
    };
    for (const auto& order : orders) {
        FiguresGame game("", patrol(R"("pathType": "PingPong")"));
        game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
        game.seconds(0.4f);
        const Vector3 there = game.place(game.ida);
        order(game.ida);
        game.seconds(2);
        EXPECT_LT(glm::distance(game.place(game.ida), there), 0.2f);
        EXPECT_EQ(game.ida.charState, CharState::Idle);
    }
}

TEST(Walking, SkippedWalkEndsAsAuthored) {
    FiguresGame game(R"("turn2DCharactersIn3DSpace": false)", R"({"name": "There", "position": [3, 0, 0],
        "rotation": [0, 0, 90], "components": [{"class": "Marker"}]}, {"name": "List", "components": [
        {"class": "Cutscene", "actions": [{"class": "ActionCharPathFind", "charToMove": "Ida", "marker": "There",
            "faceAfter": true}, {"class": "ActionPause", "timeToPause": 5}]}]})");
    Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
    game.seconds(0.5f);
    KickStarter::actionListManager()->EndCutscene();
    game.seconds(1);
    EXPECT_EQ(game.place(game.ida).x, 3);
    EXPECT_LT(game.ida.GetLookDirection().x, 0);
}

TEST(Walking, PatrolWaitsForTheActionListAtANode) {
    for (const char* fields : {R"("pathType": "ForwardOnly")", R"("nodePause": 0.5)"}) {
        FiguresGame game("", patrol(fields));
        game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
        for (int i = 0; i < 300 && game.said("at the lamp").empty(); ++i) game.frames();
        ASSERT_NE(game.said("at the lamp"), "");
        EXPECT_NEAR(game.place(game.ida).x, 1, 0.3f);
        EXPECT_EQ(game.ida.charState, CharState::Idle);
        game.seconds(3);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
        EXPECT_FALSE(game.ida.activePath);
    }
}

TEST(Walking, PatrolThatIsResumedDoesNothingTwiceAtANode) {
    for (const char* fields : {"", R"("nodePause": 0.3)"}) {
        FiguresGame game("", patrol(fields));
        game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
        Cutscene& lamp = *Engine::Scenes::findObject("Lamp")->get<Cutscene>();
        for (int i = 0; i < 300 && !lamp.IsRunning(); ++i) game.frames();
        game.ida.Halt();
        game.seconds(1);
        game.ida.ResumeLastPath();
        game.seconds(3);
        EXPECT_EQ(std::ranges::count_if(game.messages,
                                        [](const std::string& one) { return one.find("at the lamp") != one.npos; }),
                  1);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
    }
}

TEST(Walking, PatrolThatIsSkippedDuringAPauseIsOver) {
    FiguresGame game("", patrol(R"("nodePause": 0.3)"));
    game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
    const Cutscene& lamp = *Engine::Scenes::findObject("Lamp")->get<Cutscene>();
    for (int i = 0; i < 300 && !lamp.IsRunning(); ++i) game.frames();
    ASSERT_TRUE(game.ida.IsArriving());
    game.ida.Arrive();
    game.ida.ResumeLastPath();  // there is nothing left of it
    EXPECT_FALSE(game.ida.activePath);
    EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
}

TEST(Walking, LooksAheadWhenItWalksOnAfterAPause) {
    FiguresGame game(R"("turnBeforeWalking": true, "turnSpeed": -1)", R"({"name": "Round", "components": [
        {"class": "Paths", "nodes": [[0, 0, 0], [1, 0, 0], [2, 0, 0], [3, 0, 0]], "nodePause": 0.2}]})");
    game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
    game.seconds(0.5f);
    for (int i = 0; i < 400 && game.ida.activePath; ++i) {
        game.frames();
        ASSERT_GT(game.ida.TransformForward().x, 0.9f) << game.place(game.ida).x;
    }
    EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
}

TEST(Walking, OptionsChangeHowItSetsOffAndStops) {
    const struct {
        const char* what;
        const char* fields;
        float way, glide;  // in the first second, and after it is told to stop
        bool turns;
    } cases[] = {
        {"gathers speed and slows down", "", 1.76f, 0.06f, true},
        {"slows down gently", R"("deceleration": 1)", 1.76f, 0.43f, true},
        {"walks only when it has turned", R"("turnBeforeWalking": true, "turnSpeed": 0.5)", 0, 0, false},
        {"needn't turn", R"("turnBeforeWalking": true, "turnSpeed": 0.5, "turningAngleThreshold": 180)", 1.76f,
         0.06f, false},
        {"sets off and stops at once", R"("retroPathfinding": true)", 2, 0, true},
        {"only turns", R"("motionControl": "JustTurning")", 0, 0, true},
        {"is moved by somebody else", R"("motionControl": "Manual")", 0, 0, false},
        {"its picture doesn't change", R"("antiGlideMode": true)", 0, 0, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        FiguresGame game(one.fields);
        game.ida.SetRotation(90);
        game.ida.MoveToPoint({-9, 0, 0});
        game.seconds(1);
        const float reached = game.place(game.ida).x;
        EXPECT_NEAR(-reached, one.way, 0.05f);
        EXPECT_EQ(game.ida.TransformForward().x < -0.9f, one.turns);
        game.ida.EndPath();
        game.seconds(3);
        EXPECT_NEAR(reached - game.place(game.ida).x, one.glide, 0.05f);
        EXPECT_EQ(game.ida.charState, CharState::Idle);
    }
}

TEST(Walking, WithExactDestinationsItStillStopsOnTheWay) {
    FiguresGame game("", "", {}, R"("destinationAccuracy": 1, "experimentalAccuracy": true)");
    const std::vector<Vector3> corner{{3, 0, 0}, {3, 3, 0}};
    game.ida.MoveAlongPoints(corner, false);
    game.seconds(0.5f);
    const float reached = game.place(game.ida).x;
    game.ida.EndPath();
    game.seconds(5);
    EXPECT_NEAR(game.place(game.ida).x, reached, 0.5f);
    EXPECT_EQ(game.place(game.ida).y, 0);
    EXPECT_EQ(game.ida.charState, CharState::Idle);
    game.ida.MoveAlongPoints(corner, false);
    game.seconds(5);
    EXPECT_NEAR(glm::distance(game.place(game.ida), corner[1]), 0, 1e-3f);

    game.ida.MoveToPoint({3, 0, 0});
    for (int i = 0; i < 600 && game.ida.charState != CharState::Decelerate; ++i) game.frames();
    game.ida.Teleport({9, 0, 0});
    game.seconds(2);
    EXPECT_NEAR(game.place(game.ida).x, 9, 0.1f) << "it doesn't return to where it had walked";
}

TEST(Walking, FollowsAPathForwardsAfterWalkingBackwards) {
    FiguresGame game(R"("reverseSpeedFactor": 0.2)");
    game.ida.SetMoveDirectionAsBackward();
    game.ida.MoveToPoint({3, 0, 0});
    game.seconds(1);
    EXPECT_GT(game.place(game.ida).x, 1.5f);
    EXPECT_GT(game.ida.GetMoveSpeed(), 0) << "its animation doesn't run backwards";
}

TEST(Walking, MovesOnlyWhenItsPictureChanges) {
    FiguresGame game(R"("antiGlideMode": true)");
    auto& picture = game.ida.object().add<Engine::SpriteRenderer>();
    Engine::Sprite steps[2];
    game.ida.MoveToPoint({3, 0, 0});
    game.seconds(0.5f);
    for (int i = 0; i < 8; ++i) {
        const float before = game.place(game.ida).x;
        picture.sprite = &steps[i % 2];
        game.frames();
        const float after = game.place(game.ida).x;
        EXPECT_GT(after, before);
        game.frames(5);
        EXPECT_EQ(game.place(game.ida).x, after);
    }
}

TEST(Walking, GivesUpAtAnObstacle) {
    FiguresGame game(
        "", listed({FiguresGame::figure("Jon",
                                        R"("useRigidbody2DForMovement": true, "turn2DCharactersIn3DSpace": false)",
                                        R"({"class": "BoxShape"}, {"class": "Body", "gravityScale": 0})"),
                    R"({"name": "Cart", "position": [3, 0, 0], "components": [{"class": "BoxShape"}]})"}));
    NPC& jon = game.the("Jon");
    jon.MoveToPoint({9, 0, 0});
    game.seconds(5);
    EXPECT_NEAR(game.place(jon).x, 2, 0.01f) << "a body can't walk through it";
    EXPECT_FALSE(jon.activePath) << "or a list would wait for him forever";
    jon.MoveToPoint({-2, 0, 0});
    game.seconds(3);
    EXPECT_NEAR(game.place(jon).x, -2, 0.3f);
}

TEST(Walking, StopsWhereItsPathIsDestroyed) {
    FiguresGame game("",
                     R"({"name": "Way", "components": [{"class": "Paths", "nodes": [[0, 0, 0], [20, 0, 0]]}]})");
    Engine::SceneObject* way = Engine::Scenes::findObject("Way");
    game.ida.SetPath(way->get<Paths>());
    game.seconds(1);
    Engine::destroy(way);
    game.seconds(2);
    EXPECT_EQ(game.ida.charState, CharState::Idle);
    EXPECT_LT(game.place(game.ida).x, 6);
}

TEST(Walking, ListsAtANodeCanRunWhileItWalksOn) {
    const struct {
        const char* what;
        const char* command;
        const char* source;
        bool waits;
    } cases[] = {
        {"waits for a list of the scene", R"("cutscene": "Lamp")", "InScene", true},
        {"walks on", R"("cutscene": "Lamp", "pausesCharacter": false)", "InScene", false},
        {"waits for a list asset", R"("actionListAsset": "lamp")", "AssetFile", true},
        {"walks on beside a list asset", R"("actionListAsset": "lamp", "pausesCharacter": false)", "AssetFile",
         false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        FiguresGame game(
            "",
            filled(R"({"name": "Lamp", "components": [$1]}, {"name": "Round", "components": [
                {"class": "Paths", "pathSpeed": "Run", "nodes": [[0, 0, 0], [1, 0, 0], [9, 0, 0]], "commandSource": "$2",
                "nodeCommands": [{}, {$3}]}]})",
                   list, one.source, one.command),
            {{"lamp.json", R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [
                {"class": "ActionPause", "timeToPause": 0.5}, {"class": "ActionComment", "commentText": "at the lamp"}]})"}});
        game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
        for (int i = 0; i < 300 && game.said("at the lamp").empty(); ++i) game.frames();
        ASSERT_NE(game.said("at the lamp"), "");
        EXPECT_EQ(game.place(game.ida).x < 1.5f, one.waits);
        game.seconds(1);
        EXPECT_GT(game.place(game.ida).x, 4) << "it runs";
    }
}

TEST(Walking, EndedPatrolDoesNotRunTheNodesActionList) {
    FiguresGame game("", patrol(R"("nodePause": 1)"));
    game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
    game.seconds(1.2f);
    game.ida.EndPath();
    game.seconds(3);
    EXPECT_EQ(game.said("at the lamp"), "");
    EXPECT_EQ(game.ida.GetLastPath(), Engine::Scenes::findObject("Round")->get<Paths>());
    game.ida.ResumeLastPath();
    game.seconds(3);
    EXPECT_NE(game.said("at the lamp"), "");
}

TEST(Walking, PatrolCanBeEndedByItsOwnCallbacks) {
    {
        FiguresGame game("", patrol(R"("nodePause": 0.5)"));
        Cutscene& list = *Engine::Scenes::findObject("Lamp")->get<Cutscene>();
        list.actions = {ActionCharMove::CreateNew_StopMoving(&game.ida), ActionStopActionList::CreateNew(&list)};
        game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
        game.seconds(3);
        EXPECT_FALSE(game.ida.activePath);
        EXPECT_LT(game.place(game.ida).x, 1.5f);
    }
    FiguresGame game("", patrol(R"("pathType": "Loop", "teleportToStart": true)"));
    const int listener = EventManager::OnCharacterTeleport.add(
        [](Char* character, Vector3, Engine::Quaternion) { character->EndPath(); });
    game.ida.SetPath(Engine::Scenes::findObject("Round")->get<Paths>());
    game.seconds(8);
    EventManager::OnCharacterTeleport.remove(listener);
    EXPECT_FALSE(game.ida.activePath);
    EXPECT_LT(game.place(game.ida).x, 0.5f);
}

TEST(Walking, CanBeSentOnWhereItArrives) {
    for (const bool atTheNode : {true, false}) {
        FiguresGame game;
        int arrivals = 0;
        const auto sendBack = [&] {
            if (++arrivals == 1) game.ida.MoveToPoint({-2, 0, 0});
        };
        if (atTheNode)
            EventManager::OnCharacterReachNode.add(&game.ida, [&](Char*, Paths*, int) { sendBack(); });
        else
            EventManager::OnCharacterEndPath.add(&game.ida, [&](Char*, Paths*) { sendBack(); });
        game.ida.MoveToPoint({2, 0, 0});
        game.seconds(6);
        EXPECT_NEAR(game.place(game.ida).x, -2, 0.3f) << atTheNode;
        EXPECT_EQ(arrivals, 2);
        game.ida.SetPath(game.ida.get<Paths>());  // it leads nowhere now
        game.seconds(1);
        EXPECT_EQ(game.ida.charState, CharState::Idle);
    }
}

TEST(Walking, TurnsThroughFrontOrBack) {
    FiguresGame game;
    game.ida.spriteChild = &Engine::SceneObject::make("Picture", &game.ida.object()).transform();
    const auto turn = [&](float x) {
        game.ida.SetLookDirection({x, 0, 0}, false);
        std::string sides;
        for (int i = 0; i < 60; ++i) {
            game.frames();
            const std::string side = game.ida.GetSpriteDirectionSuffix();
            if (!sides.ends_with(side)) sides += side;
        }
        EXPECT_FALSE(game.ida.IsTurning());
        return sides;
    };
    game.ida.SetLookDirection({-1, 0, 0}, true);
    EXPECT_EQ(turn(2), "LUR");
    EXPECT_EQ(turn(-0.1f), "RDL");
    EXPECT_EQ(turn(-3), "L");

    game.ida.SetLookDirection({0.3f, 0, -5}, false);
    EXPECT_EQ(game.ida.GetLookDirection(), Vector3(0.3f, 0, 0));
}

TEST(Walking, LoadedCharacterContinuesToItsTarget) {
    constexpr const char* byAddress = R"("saveAssetReferencesByAddress": true)";
    std::string saved;
    Vector3 there;
    {
        FiguresGame game(R"("spriteDirectionData": {"directions": "Eight"})", "", {}, byAddress);
        game.ida.MoveAlongPoints({{1, 1, 0}, {4, 0, 0}}, true);
        game.ida.SetName("The night nurse", 12);
        game.ida.portraitIcon.texture = Engine::Assets::load<Engine::Texture>("curtain");
        game.seconds(0.5f);
        there = game.place(game.ida);
        ASSERT_TRUE(game.ida.isRunning);
        NPCData data;
        saved = Serializer::SaveScriptData(game.ida.SaveData(data));
    }
    FiguresGame game("", "", {}, byAddress);
    auto data = Serializer::LoadScriptData<NPCData>(saved);
    ASSERT_TRUE(data);
    game.ida.Teleport(there);
    game.ida.LoadData(*data);
    EXPECT_TRUE(game.ida.isRunning);
    EXPECT_EQ(game.ida.GetName(), "The night nurse");
    EXPECT_EQ(game.ida.portraitIcon.texture, Engine::Assets::load<Engine::Texture>("curtain"));
    EXPECT_EQ(game.ida.spriteDirectionData().SaveData(), "11111111");
    game.seconds(4);
    EXPECT_NEAR(game.place(game.ida).x, 4, 0.3f);
    EXPECT_NEAR(game.place(game.ida).y, 0, 0.3f);
}

TEST(Walking, LoadedCharacterDoesNothingTwiceAtANode) {
    const struct {
        const char* when;
        const char* path;
        float x;  // where it pauses
        int lists;
    } cases[] = {
        {"the list has run", R"("nodeCommands": [{}, {"cutscene": "Lamp", "pausesCharacter": false}])", 1, 0},
        {"the list comes after the pause", R"("nodeCommands": [{}, {"cutscene": "Lamp"}])", 1, 1},
        {"at the end", R"("nodeCommands": [{}, {}, {"cutscene": "Lamp", "pausesCharacter": false}])", 3, 0}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.when);
        FiguresGame game("", filled(R"({"name": "Lamp", "components": [{"class": "Cutscene", "actionListType":
            "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "at the lamp"}]}]},
            {"name": "Round", "components": [{"class": "ConstantID", "constantID": 8},
                {"class": "Paths", "nodes": [[0, 0, 0], [1, 0, 0], [3, 0, 0]], "nodePause": 2, $1}]})",
                                    one.path));
        Paths* round = Engine::Scenes::findObject("Round")->get<Paths>();
        game.ida.SetPath(round);
        while (game.place(game.ida).x < one.x - 0.3f) game.frames();
        game.seconds(1);
        NPCData data;
        game.ida.SaveData(data);
        game.messages.clear();
        game.ida.LoadData(data);
        game.seconds(12);
        EXPECT_EQ(std::ranges::count(game.messages, "at the lamp"), one.lists);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
        EXPECT_EQ(game.ida.GetLastPath(), round);

        game.ida.ResumeLastPath();  // there is nothing left of it
        game.seconds(2);
        EXPECT_NEAR(game.place(game.ida).x, 3, 0.3f);
        EXPECT_EQ(game.complaints, std::vector<std::string>());
    }
}

TEST(Walking, PauseBelongsToTheWalk) {
    FiguresGame game;
    game.ida.MoveToPoint({3, 0, 0});
    game.frames(10);
    game.ida.PausePath(0.5f);
    game.ida.MoveToPoint({0, 2, 0});
    game.seconds(4);
    EXPECT_NEAR(game.place(game.ida).y, 2, 0.3f);

    game.ida.PausePath(1);  // on no path
    NPCData data;
    game.ida.SaveData(data);
    EXPECT_TRUE(data.pathData.empty());
}

TEST(Walking, LoadedCharacterStaysIfItsNodeIsGone) {
    FiguresGame game("", patrol(""));
    Paths* round = Engine::Scenes::findObject("Round")->get<Paths>();
    game.ida.SetPath(round, 2, 1);
    NPCData data;
    game.ida.SaveData(data);
    round->nodes.resize(2);  // the case has been updated
    game.ida.LoadData(data);
    game.seconds(3);
    EXPECT_EQ(game.place(game.ida), Vector3(0));
    EXPECT_EQ(game.ida.charState, CharState::Idle);
    EXPECT_EQ(game.complaints, std::vector<std::string>());
}

TEST(Walking, LoadedCharacterContinuesItsPatrol) {
    FiguresGame game("", patrol(R"("pathType": "PingPong")"));
    Paths* round = Engine::Scenes::findObject("Round")->get<Paths>();
    game.ida.SetPath(round, 2, 1);
    game.seconds(0.5f);
    NPCData data;
    game.ida.SaveData(data);
    EXPECT_EQ(data.pathID, 8);
    game.ida.Halt();
    game.ida.LoadData(data);
    EXPECT_EQ(game.ida.GetPath(), round);
    EXPECT_EQ(game.ida.GetTargetNode(), 2);
    EXPECT_EQ(game.ida.GetPreviousNode(), 1);
}

TEST(Walking, PathTypesGiveTheNextNode) {
    FiguresGame game;
    Paths& path = Engine::SceneObject::make("Path").add<Paths>();
    path.nodes = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}};
    const auto walk = [&](Vek_PathType type, int node) {
        path.pathType = type;
        std::string nodes = std::to_string(node);
        for (int last = 0, i = 0; i < 5 && node >= 0; ++i) {
            const int next = path.GetNextNode(node, last, false, Vek_PathType::Loop);
            last = std::exchange(node, next);
            nodes += " " + std::to_string(node);
        }
        return nodes;
    };
    EXPECT_EQ(walk(Vek_PathType::Loop, 0), "0 1 2 0 1 2");
    EXPECT_EQ(walk(Vek_PathType::PingPong, 0), "0 1 2 1 0 1");
    EXPECT_EQ(walk(Vek_PathType::ForwardOnly, 0), "0 1 2 -1");
    EXPECT_EQ(walk(Vek_PathType::ReverseOnly, 2), "2 1 0 -1");
    EXPECT_EQ(path.Destination(), Vector3(0));
}

TEST(Walking, PathsAreMeasuredMovedAndSubdivided) {
    FiguresGame game;
    Paths& path = Engine::SceneObject::make("Path").add<Paths>();
    path.BuildNavPath({{0.0005f, 0, 0}, {3, 0, 0}});
    EXPECT_EQ(path.nodes, (std::vector<Vector3>{{0, 0, 0}, {3, 0, 0}}));
    path.nodes.push_back({3, 4, 0});
    EXPECT_EQ(path.GetTotalLength(), 7);
    EXPECT_EQ(path.GetLengthBetweenNodes(2, 1), 4);
    path.transform().setPosition({1, 0, 0});
    path.RecalculateToCenter({0, 0, 0}, 2);
    EXPECT_EQ(path.nodes, (std::vector<Vector3>{{1, 0, 0}, {2.5f, 0, 0}, {4, 0, 0}, {4, 2, 0}, {4, 4, 0}}));
}

TEST(Walking, NewPlayersGetAFreeId) {
    EXPECT_TRUE(PlayerPrefab(std::vector<int>{}).isDefault);
    EXPECT_EQ(PlayerPrefab({0, 1, 2}).ID, 3);
    EXPECT_EQ(PlayerPrefab({2, 1, 0}).ID, 3);
    EXPECT_FALSE(PlayerPrefab({2}).isDefault);
}
