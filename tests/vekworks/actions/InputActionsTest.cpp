#include "engine/core/Split.h"
#include "engine/input/Input.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionList.h"

using namespace Vek;

namespace {

/// Runs a check while keys are pressed, each letter for a tenth of a second and "." for none, and returns what came of
/// it: "yes", "no", or "" if the list still waits.
std::string answerTo(const std::string& check, const char* keys) {
    VekGame game({{"scenes/Room.json",
                   VekGame::scene(filled(R"({"name": "List", "components": [{"class": "Cutscene", "actions": [
                {$1, "endings": [{}, {"resultAction": "Skip", "skipAction": 2}]},
                {"class": "ActionComment", "commentText": "yes", "endings": [{"resultAction": "Stop"}]},
                {"class": "ActionComment", "commentText": "no"}]}]})",
                                         check),
                                  R"({"class": "PlayerQTE"})")},
                  {"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                {"action": "Pull", "input": "p"}, {"action": "Horizontal", "input": "a", "scale": -1}, {"action": "Horizontal", "input": "d"},
                {"action": "Vertical", "input": "s", "scale": -1}, {"action": "Vertical", "input": "w"}]}]})"}},
                 R"("inputMethod": "MouseAndKeyboard")");
    game.open("Room");
    game.frames(5);
    game.messages.clear();
    Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
    for (char last = '.'; const char key : std::string(keys)) {
        if (last != '.' && key != last) Engine::Input::feedKey(std::string(1, last), false);
        if (key != '.' && key != last) Engine::Input::feedKey(std::string(1, key), true);
        last = key;
        game.frames(6);
    }
    return Engine::joined(game.messages, " ");
}

}

TEST(ActionQTE, IsWonOnlyAsItsOptionsSay) {
    const std::string challenge =
        R"("class": "ActionQTE", "inputName": "$1", "duration": 2.5, "qteType": "$2", $3)";
    const struct {
        const char *input, *type, *options, *keys, *answer;
    } cases[] = {
        {"Pull", "SingleKeypress", "", "..p.", "yes"},
        {"Pull", "SingleKeypress", "", "..x...p.", "yes"},
        {"Pull", "SingleKeypress", R"("wrongKeyFails": true)", "..x.", "no"},
        {"Pull", "SingleKeypress", "", "..........................", "no"},
        {"Pull", "HoldKey", R"("holdDuration": 0.5)", "pppppppp", "yes"},
        {"Pull", "HoldKey", R"("holdDuration": 0.5)", "pppp.pppp", ""},
        {"Pull", "HoldKey", R"("holdDuration": 0.5, "wrongKeyFails": true)", "pppp.x.", "no"},
        {"Pull", "HoldKey", R"("holdDuration": 3)", "p", "no"},
        {"Pull", "ButtonMash", R"("targetPresses": 3)", "p....p....p.", "yes"},
        {"Pull", "ButtonMash", R"("targetPresses": 3, "doCooldown": true, "cooldownTime": 0.3)", "p....p....p.",
         ""},
        {"Pull", "ButtonMash", R"("targetPresses": 3, "doCooldown": true, "cooldownTime": 0.3)", "p.p.p.", "yes"},
        {"Horizontal", "SingleAxis", R"("axisThreshold": 0.5)", "aaa.ddd.", "yes"},
        {"Horizontal", "SingleAxis", R"("axisThreshold": 0.5, "wrongKeyFails": true)", "aaa.", "no"},
        {"Horizontal", "SingleAxis", R"("axisThreshold": -0.5, "wrongKeyFails": true)", "aaa.", "yes"},
        {"Horizontal", "ThumbstickRotation", R"("verticalInputName": "Vertical")", "wwwwddddssssaaaawwww", "yes"},
        {"Horizontal", "ThumbstickRotation", R"("verticalInputName": "Vertical")", "wwwwddddssssaaaa", ""},
        {"Horizontal", "ThumbstickRotation", R"("verticalInputName": "Vertical", "targetRotations": 0.5)",
         "wwwwddddssssaaaa", "yes"},
        {"Horizontal", "ThumbstickRotation", R"("verticalInputName": "Vertical", "rotationIsClockwise": false)",
         "wwwwddddssssaaaawwww", ""},
        {"Horizontal", "ThumbstickRotation", R"("verticalInputName": "Vertical", "rotationIsClockwise": false)",
         "wwwwaaaassssddddwwww", "yes"}};
    for (const auto& one : cases)
        EXPECT_EQ(answerTo(filled(challenge, one.input, one.type, one.options), one.keys), one.answer)
            << one.type << " " << one.options << " " << one.keys;
}

TEST(ActionInputCheck, AsksForAButtonOrAnAxis) {
    const struct {
        const char *options, *keys, *answer;
    } cases[] = {{R"("inputName": "Pull")", "p", "yes"},
                 {R"("inputName": "Pull")", "a", "no"},
                 {R"("checkType": "Axis", "inputName": "Horizontal")", "d", "no"},
                 {R"("checkType": "Axis", "inputName": "Horizontal")", ".", "yes"},
                 {R"("checkType": "Axis", "inputName": "Horizontal", "axisCondition": "LessThan")", "a", "yes"},
                 {R"("checkType": "Axis", "inputName": "Horizontal", "axisCondition": "MoreThan")", "a", "no"},
                 {R"("checkType": "Axis", "inputName": "Horizontal", "axisCondition": "NotEqualTo")", "a", "yes"},
                 {R"("checkType": "Axis", "axisCondition": "NotEqualTo", "axisValue": 1)", ".", "no"}};
    for (const auto& one : cases)
        EXPECT_EQ(answerTo(filled(R"("class": "ActionInputCheck", $1)", one.options), one.keys), one.answer)
            << one.options << " " << one.keys;
}
