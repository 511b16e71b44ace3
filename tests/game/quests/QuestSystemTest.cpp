/*
 * Plays small quests in a HudGame and checks what the player sees and what is recorded. Items
 * enter the inventory with take() and objectives start with begin(); the counter text in
 * Variable::QuestCounter, the completion state and the flag QuestIsDone have to follow from what
 * is held and which objective is current. The later tests restart the game and write saves.
 */
#include "game/HudGame.h"
#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "vekworks/character/Player.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneSettings.h"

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
    // Taken before the quest begins, so the counter has to start at 1 of 3 rather than at 0.
    game.take(game.ticket);
    EXPECT_EQ(game.current(), -1);
    game.begin(game.street);
    EXPECT_EQ(game.current(), game.street);
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>1</size>/3{/fade}");
    game.take(game.stone);  // belongs to the quest, but doesn't count
    game.take(game.rubbing);
    EXPECT_FALSE(game.isComplete(game.street));

    // The event is raised during Add(), when everything must be complete.
    std::vector<std::string> heard;
    // Reads the counter inside the callback, because once take() has returned it can no longer
    // show whether the text already said 3/3 when the event was raised.
    const int listener =
        EventManager::OnObjectiveUpdate.add([&](Vek::Objective* objective, Vek::ObjectiveState* state) {
            heard.push_back(objective->title + " " + state->label + " " + counter());
        });
    game.take(game.tag);
    EventManager::OnObjectiveUpdate.remove(listener);
    EXPECT_TRUE(game.isComplete(game.street));
    EXPECT_TRUE(IsSet(Variable::QuestIsDone));
    EXPECT_EQ(heard, std::vector<std::string>{"Street Completed <waitfor=1>{fade}<size=162.5%>3</size>/3{/fade}"});
    EXPECT_EQ(game.current(), game.street);
}

TEST(QuestSystem, CountsWhatThePresentPlayerHas) {
    HudGame game;
    game.begin(game.street);
    game.take(game.ticket);
    game.take(game.rubbing);
    Vek::KickStarter::runtimeInventory().Remove(game.ticket);
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>1</size>/3{/fade}");
    // A new inventory and a new player hold none of the clues, so the same quest falls from 1 to 0
    // without being begun again.
    Vek::KickStarter::runtimeInventory().AssignPlayerInventory(std::make_shared<Vek::InvCollection>());
    Vek::KickStarter::setPlayer(&Engine::SceneObject::make("Jun").add<Vek::Player>());
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>0</size>/3{/fade}");
}

TEST(QuestSystem, CountsOnlyTheCurrentObjective) {
    HudGame game;
    game.begin(game.street);
    game.begin(game.room);
    EXPECT_EQ(game.current(), game.room);
    // These three would complete the street, but the room is current and counts none of them,
    // hence 0 of 1.
    for (const int clue : {game.ticket, game.rubbing, game.tag}) game.take(clue);
    EXPECT_FALSE(game.isComplete(game.street));  // the quest is no longer current
    EXPECT_EQ(counter(), "<waitfor=1>{fade}<size=162.5%>0</size>/1{/fade}");
    game.begin(game.aside);  // its title contains a slash
    EXPECT_EQ(game.current(), game.aside);
    EXPECT_EQ(counter(), "");
    EXPECT_FALSE(game.isComplete(game.aside));
    // Set by hand to prove that begin() clears it, even for an objective that is complete at once.
    SetFlag(Variable::QuestIsDone, true);
    game.begin(game.nothingToFind);  // everything has been found already
    EXPECT_TRUE(game.isComplete(game.nothingToFind));
    EXPECT_FALSE(IsSet(Variable::QuestIsDone));
    EXPECT_EQ(game.quests().quests->size(), 3u);
}

TEST(QuestSystem, SurvivesSceneChangesAndReloadsOnRestart) {
    HudGame game;
    game.open("Room");
    game.frames(3);
    // Keeps hold of the old list. The restart has to build a new one, with the stone as a fourth
    // item, and leave the old one at 3.
    const auto before = game.quests().quests;
    Vek::KickStarter::inventoryManager()
        .GetItem(game.stone)
        ->GetProperty(ItemProperty::Counts)
        ->setBooleanValue(true);
    Vek::EventManager::Call_OnRestartGame();
    EXPECT_EQ(before->front().subObjectiveIDs.size(), 3u);
    EXPECT_EQ(game.quests().quests->front().subObjectiveIDs.size(), 4u);
}

TEST(QuestSystem, NotesHowMuchWasFoundInSavesThatDoNotTell) {
    HudGame game;
    game.take(game.ticket);
    Vek::InvVar place(0, Vek::VariableType::String);
    place.label = "Place";
    // With the same ticket held, a save at Street is noted as 1/3, while one at Hill gets an empty
    // note.
    for (const char* name : {"Street", "Hill"}) {
        place.textVal = name;
        Vek::KickStarter::sceneSettings()->attributes = {place};
        Vek::SaveSystem::SaveNewGame();
        game.seconds(1);
    }
    std::vector<std::string> progress;
    for (const Vek::SaveFile& file : Vek::KickStarter::saveSystem().foundSaveFiles)
        progress.push_back(file.note->progress);
    EXPECT_EQ(progress, (std::vector<std::string>{"1/3", ""}));
}
