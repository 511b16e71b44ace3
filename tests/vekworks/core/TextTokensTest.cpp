/*
 * Tests the two ways in which text is evaluated: tokens in square brackets replaced by values, and
 * formulas computed to a number. The first test fills the managers and the scene with one source
 * for each kind of token, then converts a table of texts, where a token that can't be resolved has
 * to stay as written. The second feeds formulas, many of them malformed, which must give 0 and not
 * fail.
 */
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

TEST(TextTokens, AreReplacedByCurrentValues) {
    VekGame game({{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                      {"id": 1, "type": "String", "textVal": "[var:2]"}, {"id": 2, "type": "Integer", "val": 5},
                      {"id": 3, "type": "String", "textVal": "[var:3][var:3]"}]})"},
                  {"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                      {"id": 6, "label": "Lamp", "altLabel": "The watchman's lamp"}]})"},
                  {"managers/speech.json",
                   R"({"class": "SpeechManager", "lines": [{"lineID": 12, "text": "Mind the gap"}]})"},
                  {"scenes/Room.json", VekGame::scene(R"({"name": "Box", "components": [{"class": "ConstantID",
                      "constantID": 70}, {"class": "Variables", "vars": [{"id": 4, "type": "Boolean", "val": 1}]}]})")}});
    game.open("Room");
    KickStarter::runtimeVariables().SetCustomToken(9, "custom");
    KickStarter::runtimeVariables().setTextEventTokenKeys({"key"});
    const int number = EventManager::OnRequestTextTokenReplacement.add(
        [](const std::string& key, const std::string& value) { return key + "=" + value; });
    // The first entry keeps its default ID and the second gets 3. Parameters are found by ID and
    // not by position, so [param:1] matches neither and stays.
    std::vector<ActionParameter> parameters(2);
    parameters[0].parameterType = ParameterType::GlobalVariable;
    parameters[0].intValue = 2;
    parameters[1].ID = 3;
    parameters[1].parameterType = ParameterType::InventoryItem;
    parameters[1].intValue = 6;

    // A replacement is converted in turn: [var:1] gives [var:2], which gives 5. An unknown
    // variable also keeps later ones from being replaced, as [var:99] [var:2] shows. For the first
    // parameter, param gives the stored number 2 and paramval the value of variable 2, which is 5.
    const std::pair<const char*, const char*> cases[] = {{"plain", "plain"},
                                                         {"[var:2]!", "5!"},
                                                         {"[Var:2][VAR:2]", "5[VAR:2]"},
                                                         {"[var:2][var:2]", "55"},
                                                         {"[var:1]", "5"},
                                                         {"[var:99] [var:2]", "[var:99] [var:2]"},
                                                         {"[var:x][var:]", "[var:x][var:]"},
                                                         {"[var:2", "[var:2"},
                                                         {"[compvar:70:4]", "True"},
                                                         {"[compvar:0:4]", "[compvar:0:4]"},
                                                         {"[param:0] [paramval:0]", "2 5"},
                                                         {"[param:3] [paramlabel:3]", "6 The watchman's lamp"},
                                                         {"[param:1]", "[param:1]"},
                                                         {"[line:12]", "Mind the gap"},
                                                         {"[token:9]", "custom"},
                                                         {"[key:a]", "key=a"}};
    for (const auto& [text, result] : cases)
        EXPECT_EQ(AdvGame::ConvertTokens(text, 0, nullptr, &parameters), result) << text;
    EXPECT_EQ(AdvGame::ConvertTokens("[param:0]"), "[param:0]");
    // Each replacement doubles the tokens, so without a limit the text would grow for ever.
    EXPECT_LE(AdvGame::ConvertTokens("[var:3]").size(), 100'000u);  // it holds itself, twice
    // The handler was added without an owner object, so its number is what takes it out again.
    EventManager::OnRequestTextTokenReplacement.remove(number);
}

TEST(Formulas, AreComputed) {
    VekGame game;
    game.open("Room");
    // Operators of equal rank go from left to right: 7 % 4 / 2 is 3 / 2 = 1.5. The remainder keeps
    // the sign of the left side, so -7 % 4 is -3. Powers and exponents such as 1e3 aren't part of
    // the syntax.
    const std::pair<const char*, double> cases[] = {
        {"1 + 2 * 3", 7},    {"(1+2)*3", 9}, {"-2 - -3", 1}, {"7 % 4 / 2", 1.5}, {"-7 % 4", -3}, {" .5*4 ", 2},
        {"2-3-4", -5},       {"", 0},        {"2 ^ 3", 0},   {"1 +", 0},         {"(1", 0},      {"1e3", 0},
        {"system('ls')", 0}, {"1 2", 0}};
    for (const auto& [formula, result] : cases) EXPECT_EQ(AdvGame::CalculateFormula(formula), result) << formula;
    EXPECT_TRUE(std::isinf(AdvGame::CalculateFormula("1/0")));
    // A parser that calls itself for each bracket without a limit on depth would run out of stack
    // here.
    EXPECT_EQ(AdvGame::CalculateFormula(std::string(1'000'000, '(')), 0);
    EXPECT_EQ(game.said("Cannot compute formula: 2 ^ 3"), "Cannot compute formula: 2 ^ 3");
}
