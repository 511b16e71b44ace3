#include "engine/picture/Texture.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/TwoPlayers.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/TransformActions.h"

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
