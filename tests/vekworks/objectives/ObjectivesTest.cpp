#include "vekworks/VekGame.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/SaveSystem.h"

using namespace Vek;

namespace {

struct Objectives : testing::Test {
    VekGame game{{{"managers/inventory.json", R"({"class": "InventoryManager", "objectives": [
        {"ID": 3, "title": "Find the stop"},
        {"ID": 10, "title": "Own", "perPlayer": true, "lockStateWhenFail": false, "states": [
            {"ID": 4, "label": "Begun"}, {"ID": 5, "label": "Lost", "stateType": "Fail"},
            {"ID": 6, "label": "Done", "stateType": "Complete"}, {"ID": 7, "label": "Well done", "stateType": "Complete"}]}]})"}},
                 R"("playerSwitching": "Allow", "players": [{"ID": 0, "isDefault": true}, {"ID": 2}])"};
    RuntimeObjectives* objectives = nullptr;
    std::string told;
    int listeners[2];

    void SetUp() override {
        game.open("Room");
        objectives = &KickStarter::runtimeObjectives();
        listeners[0] = EventManager::OnObjectiveUpdate.add([this](Objective* objective, ObjectiveState* state) {
            told += std::to_string(objective->ID) + ":" + (state ? state->label : "?") + " ";
        });
        listeners[1] = EventManager::OnObjectiveSelect.add(
            [this](Objective* objective, ObjectiveState*) { told += "(" + std::to_string(objective->ID) + ") "; });
    }
    void TearDown() override {
        EventManager::OnObjectiveUpdate.remove(listeners[0]);
        EventManager::OnObjectiveSelect.remove(listeners[1]);
    }
    std::string heard() { return std::exchange(told, ""); }
};

}

TEST_F(Objectives, ReportChangesOnceAndStayCompleted) {
    objectives->SetObjectiveState(3, 0);
    objectives->SetObjectiveState(3, 0);
    EXPECT_EQ(heard(), "3:Started ");
    objectives->SetObjectiveState(3, ObjectiveStateType::Complete, true);
    objectives->SetObjectiveState(3, 1);
    EXPECT_EQ(heard(), "3:Completed (3) ");
    EXPECT_EQ(game.said("locked"), "");
    objectives->SetObjectiveState(3, 0, true);
    EXPECT_EQ(heard(), "(3) ");
    EXPECT_EQ(game.said("locked"), "Cannot update the state of completed Objective Find the stop as it is locked.");
    EXPECT_EQ(objectives->GetObjectiveState(3)->label, "Completed");

    objectives->SetObjectiveState(10, 5);
    objectives->SetObjectiveState(10, 8);
    EXPECT_NE(game.said("Cannot set the state of objective 10 to 8 because it does not exist!"), "");
    objectives->SetObjectiveState(10, ObjectiveStateType::Complete);  // the last state of that type
    EXPECT_EQ(heard(), "10:Lost 10:Well done ");
    objectives->SetObjectiveState(4, 0);
    EXPECT_NE(game.said("Cannot set the state of objective 4 because that ID does not exist!"), "");
    objectives->CancelObjective(3);
    objectives->SetObjectiveState(3, 9);
    EXPECT_NE(game.said("Objective 3 has no state 9"), "");
}

TEST(ObjectivesOfAuthors, CanBeReopened) {
    const std::tuple<const char*, int, bool> cases[] = {{"", 1, false},
                                                        {"", 2, false},
                                                        {R"("lockStateWhenComplete": false)", 1, true},
                                                        {R"("lockStateWhenComplete": false)", 2, false},
                                                        {R"("lockStateWhenFail": false)", 1, false},
                                                        {R"("lockStateWhenFail": false)", 2, true}};
    for (const auto& [fields, end, isReopened] : cases) {
        const VekGame::Content content{
            {"managers/inventory.json", filled(R"({"class": "InventoryManager", "objectives": [{"ID": 3, $1,
            "states": [{"ID": 0}, {"ID": 1, "stateType": "Complete"}, {"ID": 2, "stateType": "Fail"}]}]})",
                                               fields)}};
        VekGame game(content);
        game.open("Room");
        RuntimeObjectives& objectives = KickStarter::runtimeObjectives();
        objectives.SetObjectiveState(3, end);
        objectives.SetObjectiveState(3, 0);
        EXPECT_EQ(objectives.GetObjectiveState(3)->ID == 0, isReopened) << fields << end;
    }
}

TEST(ObjectivesOfAuthors, DescriptionsAreTranslated) {
    const VekGame::Content content{
        {"managers/inventory.json", R"({"class": "InventoryManager", "objectives": [{"ID": 3,
                    "title": "Stop", "titleLineID": 1, "description": "Find it", "descriptionLineID": 2,
                    "states": [{"label": "Begun", "labelLineID": 3, "description": "Ask", "descriptionLineID": 4}]}]})"},
        {"managers/speech.json", R"({"class": "SpeechManager", "languages": [{"name": "en"}, {"name": "de"}],
                    "lines": [{"lineID": 1, "textType": "Objective", "text": "Stop", "translationText": ["Halt"]},
                        {"lineID": 2, "textType": "Objective", "text": "Find it", "translationText": ["Finde sie"]},
                        {"lineID": 3, "textType": "Objective", "text": "Begun", "translationText": ["Begonnen"]},
                        {"lineID": 4, "textType": "Objective", "text": "Ask", "translationText": ["Frag"]}]})"}};
    VekGame game(content);
    game.open("Room");
    game.frames();
    Objective& stop = *InventoryManager::FindObjective(3);
    EXPECT_EQ(stop.GetTitle(1) + "/" + stop.GetDescription(1), "Halt/Finde sie");
    EXPECT_EQ(stop.states[0].GetLabel(1) + "/" + stop.states[0].GetDescription(1), "Begonnen/Frag");
    EXPECT_EQ(stop.GetDescription(0), "Find it");
}

TEST_F(Objectives, ListThePlayersOwnFirst) {
    const auto ids = [](const std::vector<ObjectiveInstance*>& list) {
        std::string all;
        for (const ObjectiveInstance* one : list) all += std::to_string(one->Objective()->ID) + " ";
        return all;
    };
    objectives->SetObjectiveState(3, 0);
    objectives->SetObjectiveState(10, 4);
    EXPECT_EQ(ids(objectives->GetObjectives()), "10 3 ");
    EXPECT_EQ(ids(objectives->GetObjectives(ObjectiveDisplayType::ActiveOnly)), "10 3 ");
    objectives->SetObjectiveState(10, 5);
    EXPECT_EQ(ids(objectives->GetObjectives(ObjectiveStateType::Fail)), "10 ");
    objectives->CancelObjective(10);
    EXPECT_EQ(ids(objectives->GetObjectives()), "3 ");

    objectives->SetObjectiveState(10, 99);  // the objective doesn't have this state
    EXPECT_EQ(objectives->GetObjectiveState(10), nullptr);
    EXPECT_EQ(ids(objectives->GetObjectives()), "10 3 ");
    EXPECT_EQ(ids(objectives->GetObjectives(ObjectiveDisplayType::All)), "3 ");
    objectives->SetObjectiveState(10, 4);
    EXPECT_EQ(objectives->GetObjectiveState(10)->label, "Begun");
}

TEST_F(Objectives, AreNotSelectedOnceTheyAreGone) {
    objectives->SetObjectiveState(3, 0, true);
    objectives->SetObjectiveState(10, 4);
    objectives->CancelObjective(10);
    EXPECT_TRUE(objectives->SelectedObjective());
    objectives->CancelObjective(3);
    EXPECT_FALSE(objectives->SelectedObjective());
}

TEST_F(Objectives, AreSaved) {
    objectives->SetObjectiveState(3, 1);
    objectives->SetObjectiveState(10, 5);
    heard();
    objectives->setSelectedObjective(objectives->GetObjectives(ObjectiveDisplayType::CompleteOnly).front());
    EXPECT_EQ(heard(), "(3) ");
    EXPECT_EQ(objectives->SelectedObjective(), objectives->GetObjective(3));
    MainData main;
    PlayerData player;
    EXPECT_EQ(objectives->SaveGlobalObjectives(main).globalObjectivesData.text(), "3:1");
    EXPECT_EQ(objectives->SavePlayerObjectives(player).playerObjectivesData.text(), "10:5");

    main.globalObjectivesData = "x:1|3|10:|3:0|99:1||3:1:2";
    objectives->AssignGlobalObjectives(main);
    EXPECT_EQ(objectives->SelectedObjective(), nullptr);
    objectives->ClearUniqueToPlayer();
    EXPECT_EQ(objectives->SaveGlobalObjectives(main).globalObjectivesData.text(), "10:0|3:0");
    objectives->AssignPlayerObjectives(player);
    EXPECT_EQ(objectives->GetObjectiveState(10)->label, "Lost");
    EXPECT_EQ(heard(), "");
}

TEST_F(Objectives, OtherPlayersKeepTheirOwn) {
    SaveSystem& saves = KickStarter::saveSystem();
    saves.AssignObjectivesToPlayer("3:0", 2);
    objectives->SetObjectiveState(10, 4, 2);
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(saves.GetPlayerData(2)->playerObjectivesData.text(), "3:0|10:4");
    objectives->SetObjectiveState(10, 6, 2);
    EXPECT_EQ(heard(), "10:Done ");
    EXPECT_EQ(objectives->GetObjectiveState(10, 2)->label, "Done");
    EXPECT_EQ(objectives->GetObjective(10), nullptr);

    objectives->SetObjectiveState(10, 4, 7);  // there is no such player
    EXPECT_EQ(objectives->GetObjectiveState(10, 7), nullptr);
    EXPECT_EQ(objectives->GetObjective(10), nullptr);

    objectives->SetObjectiveState(3, 1, 2);  // this objective is shared by all players
    EXPECT_EQ(objectives->GetObjectiveState(3)->label, "Completed");
    KickStarter::settingsManager().playerSwitching = PlayerSwitching::DoNotAllow;
    objectives->SetObjectiveState(10, 4, 2);
    EXPECT_EQ(objectives->GetObjectiveState(10)->label, "Begun");
}
