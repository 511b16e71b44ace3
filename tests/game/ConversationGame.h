#pragma once

/// Content for all games with a menu "Conversation".
namespace ConversationGame {

/// What the menu asks, in variables that the game finds by their labels.
constexpr int question = 75;
constexpr int sentence = 76;
constexpr int windowMessage = 77;

constexpr const char* variables = R"({"class": "VariablesManager", "vars": [
    {"id": 24, "type": "Boolean", "label": "ConversationQuestionFlag"}, {"id": 30, "type": "Boolean", "label": "ConversationSentenceFlag"},
    {"id": 33, "type": "Boolean"}, {"id": 35, "type": "Integer", "label": "ConversationNumlockFlag"},
    {"id": 39, "type": "Boolean", "label": "ConversationSystemWindowFlag"}, {"id": 73, "type": "Boolean", "label": "InGameDocButtonFlag"},
    {"id": 74, "type": "Boolean", "label": "ConversationNewOff"}, {"id": 75, "type": "String", "label": "ConversationQuestion"},
    {"id": 76, "type": "String", "label": "ConversationSentenceText"}, {"id": 77, "type": "String", "label": "SystemWindowMessage"}]})";

constexpr const char* settings =
    R"({"class": "SettingsManager", "spawnPersistentEngine": false, "movementMethod": "None",
    "cameraPerspective": "TwoD", "inputMethod": "TouchScreen"})";

}
