/*
 * Builds the Markdown reference of all actions as one string. A fixed introduction comes first,
 * then a section for each category that has actions, with a line for each action. The entries come
 * from a fresh ActionsManager, whose empty list `finish` fills from the registered classes, so
 * these must be registered before the call. The field names are read from the class descriptions.
 */
#include "vekworks/managers/ActionsPage.h"

#include <algorithm>

#include "engine/core/Reader.h"
#include "engine/core/Split.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

namespace {

// This table is plain text that nothing compares with the registered classes, so a renamed action
// has to be changed here by hand.
constexpr const char* beginning = R"(# What lists can do

Every action, by category, with its help text and the fields of its own; `README.md` says what all have in common. The
program writes this page: `./play --actions > content/actions.md`.

| I want to … | write |
|---|---|
| let somebody say something | `ActionSpeech`; with both faces `ActionSpeechStart`, `ActionSpeechZEV`, `ActionSpeechEnd` |
| let the player choose what to say | `ActionConversation` |
| give her a find, and show it | `ActionInventoryCheckAdd`, as `lists/find` does |
| give her a thing, or take it | `ActionInventorySet` |
| ask whether she has it | `ActionInventoryCheck` |
| remember that something has happened | `ActionVarSet`, and ask for it with `ActionVarCheck` |
| turn something on or off: a lamp, a light, steam | `ActionVisible` for a picture, `ActionSendMessage` "TurnOn" for a `LightSwitch` or `ParticleSwitch` |
| take something away for good | `ActionInstantiate` with `"invAction": "Remove"` |
| let something be touched, or no longer | `ActionHotspotEnable` |
| go to another room | `ActionScene` |
| let somebody walk | `ActionCharPathFind` to a `Marker` |
| play a sound, or music | `ActionSoundShot`, `ActionMusic` |
| look closer, or fade to black | `ActionCamera`, `ActionFade` |
| wait a moment | `ActionPause`; `"willWait": true` waits for what another action has begun |
| run another list, save, or end the game | `ActionRunActionList`, `ActionSaveHandle`, `ActionEndGame` |
)";

/// They keep what older lists have, and do nothing.
constexpr std::string_view idleFields[] = {"killAllInstances", "doFloat", "wrapMode2D", "checkByName",
                                           "variableNumber"};

/// "`invAction` (Add, Remove, Replace), `amount`"
std::string fieldsOf(const ActionType& action) {
    // Fields that ActionCheck also has are left out by name, which leaves those of the action's
    // own.
    const Engine::Fields& common = Engine::fieldsOf<ActionCheck>();
    std::string text;
    // The class is looked up without a test for null, so the name must be that of a registered
    // class.
    for (const Engine::Field& field : Engine::Classes::all().find(action.fileName)->fields()) {
        if (common.find(field.name) || std::ranges::count(idleFields, field.name)) continue;
        text += (text.empty() ? "`" : ", `") + std::string(field.name) + "`";
        if (field.type()->kind != Engine::FieldType::Kind::Enumeration) continue;
        const auto labelOf = [](std::string_view entry) {
            // Cuts an explicit value off an entry: "Add = 1" becomes "Add". Without an equals sign
            // the whole entry stays.
            return Engine::trimmed(entry.substr(0, entry.find('=')));
        };
        text += " (" + Engine::joined(Engine::split(field.type()->name, ','), ", ", labelOf) + ")";
    }
    return text;
}

}

std::string actionsPage() {
    ActionsManager catalogue;
    catalogue.finish();
    std::string page = beginning;
    for (int number = 0;; ++number) {
        const auto category = ActionCategory(number);
        // The first number without a label ends the page, so the category values must run from 0
        // without a gap.
        if (Engine::labelOf(category).empty()) return page;
        std::vector<ActionType> actions = catalogue.GetActionTypesInCategory(category);
        // An empty category gets no heading, but the loop goes on to the next.
        if (actions.empty()) continue;
        // Sorting by class name keeps the page independent of the order of registration.
        std::ranges::sort(actions, {}, &ActionType::fileName);
        page += "\n## " + Engine::labelOf(category) + "\n\n";
        for (const ActionType& action : actions) {
            const std::string fields = fieldsOf(action);
            // A full stop is added only where the field list follows: "Waits" with a field `time`
            // becomes "Waits. Fields: `time`".
            const bool isOpen = !action.description.ends_with('.') && !fields.empty();
            page += "- `" + action.fileName + "`, " + action.title + ": " + action.description +
                    (isOpen ? "." : "") + (fields.empty() ? "" : " Fields: " + fields) + "\n";
        }
    }
}

}
