#include <algorithm>

#include "engine/input/Input.h"
#include "vekworks/ListGame.h"
#include "vekworks/actions/InputActions.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

namespace {

/// "m" runs the list "map" during gameplay; "left" does so also in cutscenes, but is off at first. The third input
/// has no name.
struct ActiveInputs : testing::Test {
    ListGame game{
        {{"Scene", Written::pause("0.1")}},
        {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
             {"action": "Map", "input": "m"}, {"action": "Turn", "input": "left", "scale": -1}]}]})"},
         {"lists/map.json",
          filled(R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [$1, $2]})",
                 Written::say("map"), Written::pause("0.2"))}},
        R"("activeInputs": [{"inputName": "Map", "actionListAsset": "lists/map"},
             {"ID": 2, "inputName": "Turn", "inputType": "Axis", "axisThreshold": -0.2,
              "gameStateFlags": "Normal|Cutscene", "enabledOnStart": false, "actionListAsset": "lists/map"},
             {"ID": 3}])"};
    std::vector<ActiveInput>& inputs = KickStarter::settingsManager().activeInputs;

    /// How often the list starts while the key is held for half a second.
    long runsFor(const char* key) {
        game.messages.clear();
        Engine::Input::feedKey(key, true);
        game.frames(30);
        const auto runs =
            std::ranges::count_if(game.messages, [](const auto& text) { return text.ends_with("map"); });
        Engine::Input::feedKey(key, false);
        game.frames(30);
        return runs;
    }
};

}

TEST_F(ActiveInputs, RunTheirListOnlyInTheirGameStates) {
    EXPECT_EQ(runsFor("m"), 1);
    EXPECT_EQ(runsFor("left"), 0);
    ActionInputActive::CreateNew(2, ChangeType::Enable)->Run();
    game.list("Scene").Interact();
    EXPECT_EQ(runsFor("left"), 3);  // an axis repeats each time its list has ended
    game.list("Scene").Interact();
    EXPECT_EQ(runsFor("m"), 0);
}

TEST_F(ActiveInputs, CanWaitForTheButtonToBeReleased) {
    inputs[0].buttonType = ActiveInput::ButtonType::OnButtonUp;
    EXPECT_EQ(runsFor("m"), 0) << "while it is held";
    EXPECT_EQ(game.heard(), "map");
}

TEST_F(ActiveInputs, SaveTextChangesOnlyTheInputsItNames) {
    EXPECT_EQ(ActiveInput::CreateSaveData(inputs), "1:1|2:0|3:1");
    ActiveInput::LoadSaveData("2:1|1:x|9:1|3");
    EXPECT_EQ(ActiveInput::CreateSaveData(inputs), "1:0|2:1|3:1");
}

TEST_F(ActiveInputs, CannotBeEnabledWithoutAName) {
    ActionInputActive::CreateNew(1, ChangeType::Disable)->Run();
    EXPECT_FALSE(inputs[0].IsEnabled());
    inputs[2].setIsEnabled(false);
    inputs[2].setIsEnabled(true);
    EXPECT_FALSE(inputs[2].IsEnabled());
    EXPECT_NE(game.said("Active input 3 has no input name!"), "");
}
