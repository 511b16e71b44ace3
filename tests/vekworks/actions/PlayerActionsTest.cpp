#include "engine/picture/Texture.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/TwoPlayers.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"

using namespace Vek;
using Engine::Vector3;

namespace {

void run(Action& action) {
    action.AssignParentList(nullptr);
    action.AssignValues(nullptr);
    action.Upgrade();
    EXPECT_EQ(action.Run(), 0);
}

}

TEST(PlayerActions, SwitchToAPlayerAtTheirOwnPosition) {
    TwoPlayers game;
    KickStarter::runtimeInventory().Add(1, 2);
    KickStarter::player()->Teleport({3, 0, 0});
    run(*ActionPlayerSwitch::CreateNew(game.mara, false, false));
    EXPECT_NE(game.said("already controlling the desired character"), "");
    run(*ActionPlayerSwitch::CreateNew(9, false, false));
    EXPECT_NE(game.said("Cannot switch Player - no Player"), "");
    EXPECT_EQ(KickStarter::player()->ID, game.mara);

    run(*ActionPlayerSwitch::CreateNew(game.jun, false, false));  // who is in another scene
    game.frames(8);
    EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
    EXPECT_TRUE(ActionPlayerCheck::CreateNew(game.jun)->CheckCondition());
    EXPECT_FALSE(ActionPlayerCheck::CreateNew(game.mara)->CheckCondition());
    const auto isInHall = ActionSceneCheck::CreateNew("Hall", SceneToCheck::Current);
    isInHall->playerID = game.jun;
    isInHall->chooseSceneByPlayerSwitching = 0;  // by number
    isInHall->CheckCondition();
    isInHall->playerID = -1;  // results for one player must not affect those for the whole game
    EXPECT_TRUE(isInHall->CheckCondition());
    EXPECT_EQ(game.coins(), 0);

    game.saves().MoveInactivePlayer(game.mara, "Hall", TeleportPlayerStartMethod::EnteredHere, game.otherStart);
    run(*ActionPlayerSwitch::CreateNew(game.mara, false, false));  // who is in this scene
    EXPECT_EQ(KickStarter::player()->ID, game.mara);
    EXPECT_EQ(KickStarter::player()->transform().position().x, game.otherX);
    EXPECT_EQ(game.coins(), 2);
    EXPECT_TRUE(game.instance(game.jun));
}

TEST(PlayerActions, TeleportThePlayerToAMarker) {
    TwoPlayers game;
    ActionTeleport teleport;
    teleport.isPlayer = true;
    teleport.teleporter = &Engine::SceneObject::make("Spot").add<Marker>();
    teleport.teleporter->transform().setPosition({5, 1, 0});
    run(teleport);
    EXPECT_EQ(KickStarter::player()->transform().position(), Vector3(5, 1, 0));
}

TEST(PlayerActions, SwitchToAPlayerAtTheCurrentPosition) {
    TwoPlayers game;
    KickStarter::runtimeInventory().Add(1, 2);
    KickStarter::player()->Teleport({3, 1, 0});
    const auto action = ActionPlayerSwitch::CreateNew(game.jun, false, true);
    action->newPlayerPosition = NewPlayerPosition::ReplaceCurrentPlayer;  // the form used by older data
    run(*action);
    game.frames(3);
    EXPECT_EQ(KickStarter::player()->ID, game.jun);
    EXPECT_EQ(KickStarter::player()->transform().position(), Vector3(3, 1, 0));
    EXPECT_EQ(game.coins(), 2);
    EXPECT_FALSE(game.instance(game.mara));
    EXPECT_EQ(game.saves().GetPlayerSceneName(game.mara), "");

    game.messages.clear();
    run(*ActionPlayerSwitch::CreateNew(game.mara, false, false));
    EXPECT_NE(game.said("Cannot switch to Player ID 0 because their current scene name = "), "");
    EXPECT_EQ(KickStarter::player()->ID, game.jun);
    run(*ActionPlayerSwitch::CreateNew(game.mara, true, false));
    EXPECT_EQ(KickStarter::player()->ID, game.mara);
    EXPECT_EQ(KickStarter::player()->transform().position(), Vector3(3, 1, 0));
}

TEST(PlayerActions, ItemsAreHandedOverOnlyIfAsked) {
    const struct {
        bool takesPlace, keepsItems;
        int juns, maras;  // coins, of which each had 2 or 3
    } cases[] = {{false, false, 3, 2}, {false, true, 5, 0}, {true, false, 3, 2}, {true, true, 5, 0}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::to_string(one.takesPlace) + std::to_string(one.keepsItems));
        TwoPlayers game;
        KickStarter::runtimeInventory().Add(1, 2);
        KickStarter::runtimeInventory().AddToOtherPlayer(std::make_shared<InvInstance>(1, 3).get(), game.jun,
                                                         false);
        run(*ActionPlayerSwitch::CreateNew(game.jun, one.takesPlace, one.keepsItems));
        game.frames(8);
        EXPECT_EQ(KickStarter::player()->ID, game.jun);
        EXPECT_EQ(game.coins(), one.juns);
        EXPECT_EQ(game.saves().GetItemsFromPlayer(game.mara)->GetCount(1), one.maras);
    }
}

TEST(PlayerActions, WalksGoOnAfterASwitchUnlessStopped) {
    for (const bool stops : {false, true}) {
        TwoPlayers game;
        game.saves().MoveInactivePlayer(game.jun, "Room", TeleportPlayerStartMethod::EnteredHere, game.otherStart);
        Player &mara = *game.instance(game.mara), &jun = *game.instance(game.jun);
        mara.MoveToPoint({-9, 0, 0}, false, true);
        jun.MoveToPoint({30, 0, 0}, false, true);
        const auto change = ActionPlayerSwitch::CreateNew(game.jun, false, false);
        change->stopOldMoving = change->stopNewMoving = stops;
        run(*change);
        EXPECT_EQ(KickStarter::player(), &jun);
        EXPECT_EQ(mara.IsMovingAlongPath(), !stops);
        EXPECT_EQ(jun.IsMovingAlongPath(), !stops);
    }
}

TEST(PlayerActions, FollowerComesAlongToTheNextSceneIfAsked) {
    for (const bool comes : {false, true}) {
        TwoPlayers game;
        game.saves().MoveInactivePlayer(game.jun, "Room", TeleportPlayerStartMethod::EnteredHere, game.otherStart);
        ActionCharFollow follow;
        follow.movePlayer = follow.followPlayer = true;
        follow.movePlayerID = game.jun;
        follow.followAcrossScenes = comes;
        run(follow);
        EXPECT_EQ(game.instance(game.jun)->GetFollowTarget(), KickStarter::player());
        KickStarter::sceneChanger().ChangeScene("Hall", true);
        game.frames(12);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
        EXPECT_EQ(game.instance(game.jun) != nullptr, comes);
        EXPECT_EQ(game.saves().GetPlayerSceneName(game.jun), comes ? "Hall" : "Room");
    }
}

TEST(PlayerActions, PlayerCanEnterTheNextSceneBesideItsStart) {
    for (const bool isBeside : {false, true}) {
        TwoPlayers game;
        KickStarter::player()->Teleport({3, 0, 0});
        ActionScene change;
        change.chooseSceneBy = ChooseSceneBy::Name;
        change.sceneName = "Hall";
        change.relativePosition = isBeside;
        change.relativeMarker = &Engine::SceneObject::make("Door").add<Marker>();
        change.relativeMarker->transform().setPosition({1, 0, 0});
        run(change);
        game.frames(12);
        ASSERT_EQ(SceneChanger::CurrentSceneName(), "Hall");
        EXPECT_EQ(KickStarter::player()->transform().position().x, isBeside ? 7 : 5);
    }
}

TEST(PlayerActions, ChangePlayersInOtherScenesByTheirRecord) {
    TwoPlayers game;
    const PlayerData& record = *game.saves().GetPlayerData(game.jun);
    ActionCharRename rename;
    rename.isPlayer = true;
    rename.playerID = game.jun;
    rename.newName = "The conductor";
    rename.lineID = 12;
    run(rename);
    EXPECT_EQ(record.playerSpeechLabel, "The conductor");
    EXPECT_EQ(record.playerDisplayLineID, 12);
    rename.newName = "";
    run(rename);
    EXPECT_EQ(record.playerSpeechLabel, "The conductor");

    ActionPlayerTeleportInactive send;
    send.playerID = game.jun;
    run(send);
    ASSERT_TRUE(game.instance(game.jun));
    EXPECT_EQ(game.instance(game.jun)->transform().position().x, 1);
    EXPECT_EQ(game.instance(game.jun)->GetName(), "The conductor");
    send.moveToCurrentScene = false;
    send.chooseSceneBy = ChooseSceneBy::Name;
    send.newSceneName = "Hall";
    run(send);
    game.frames(2);
    EXPECT_FALSE(game.instance(game.jun));
    EXPECT_EQ(record.currentSceneName, "Hall");
}

TEST(PlayerActions, HandsHoldObjectsUntilReleased) {
    FiguresGame game("", R"({"name": "Lantern", "position": [5, 0, 0]})");
    Engine::SceneObject& lantern = *Engine::Scenes::findObject("Lantern");
    const auto hold = ActionCharHold::CreateNew(&game.ida, &lantern, Hand::Right, {0, 0, 90});
    run(*hold);
    EXPECT_NE(game.said("Ida cannot hold object Lantern - no hand bone found."), "");
    Engine::SceneObject& hand = Engine::SceneObject::make("Hand", &game.ida.object());
    hand.transform().setLocalPosition({1, 2, 0});
    game.ida.rightHandBone = &hand.transform();
    run(*hold);
    EXPECT_EQ(lantern.transform().position(), Vector3(1, 2, 0));
    EXPECT_NEAR(lantern.transform().localEuler().z, 90, 0.01f);
    game.ida.ReleaseHeldObjects();
    EXPECT_FALSE(lantern.parent());
}
