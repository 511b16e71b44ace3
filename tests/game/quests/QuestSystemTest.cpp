#include "game/HudGame.h"
#include "game/data/Variables.h"
#include "vekworks/managers/InventoryManager.h"

using Vek::EventManager;
using Vek::GlobalVariables;

namespace {
std::string counter() {
    return GlobalVariables::GetStringValue(Variable::QuestCounter);
}
}

TEST(QuestSystem, CompletesOnceAllCountedItemsAreHeld) {
    HudGame game;
    EXPECT_EQ(counter(), "");
    game.take(10);
    EXPECT_EQ(game.current(), -1);
    game.begin(1);
    EXPECT_EQ(game.current(), 1);
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>1</size>/3{/fade}");
    game.take(13);  // belongs to the quest, but doesn't count
    game.take(11);
    EXPECT_FALSE(game.isComplete(1));

    // The event is raised during Add(), when everything must be complete.
    std::vector<std::string> heard;
    const int listener =
        EventManager::OnObjectiveUpdate.add([&](Vek::Objective* objective, Vek::ObjectiveState* state) {
            heard.push_back(objective->title + " " + state->label + " " + counter());
        });
    game.take(12);
    EventManager::OnObjectiveUpdate.remove(listener);
    EXPECT_TRUE(game.isComplete(1));
    EXPECT_EQ(heard, std::vector<std::string>{"Street Completed <waitfor=1>{fade}<size=162.5%>3</size>/3{/fade}"});
    EXPECT_EQ(game.current(), 1);
}

TEST(QuestSystem, CountsOnlyTheCurrentObjective) {
    HudGame game;
    game.begin(1);
    game.begin(2);
    EXPECT_EQ(game.current(), 2);
    for (const int clue : {10, 11, 12}) game.take(clue);
    EXPECT_FALSE(game.isComplete(1));  // the quest is no longer current
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>0</size>/1{/fade}");
    game.begin(3);  // its title contains a slash
    EXPECT_EQ(game.current(), 3);
    EXPECT_EQ(counter(), "");
    EXPECT_FALSE(game.isComplete(3));
    SetFlag(Variable::QuestIsDone, true);
    game.begin(4);  // everything has been found already
    EXPECT_TRUE(game.isComplete(4));
    EXPECT_FALSE(IsSet(Variable::QuestIsDone));
    EXPECT_EQ(game.quests().quests->size(), 3u);
}

TEST(QuestSystem, SurvivesSceneChangesAndReloadsOnRestart) {
    HudGame game;
    game.open("Room");
    game.frames(3);
    const auto before = game.quests().quests;
    Vek::KickStarter::inventoryManager().GetItem(13)->GetProperty(11)->setBooleanValue(true);
    Vek::EventManager::Call_OnRestartGame();
    EXPECT_EQ(before->front().subObjectiveIDs.size(), 3u);
    EXPECT_EQ(game.quests().quests->front().subObjectiveIDs.size(), 4u);
}
