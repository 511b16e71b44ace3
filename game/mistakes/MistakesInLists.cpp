/*
 * Checks a single action list: the inputs of its actions, their texts, and whether a way leads to
 * each of them. TellMistakesOfList goes through the actions one by one, and readTexts hands what
 * players read to the TextBoxes to be measured and to OwnTexts to be read. Reach is judged last
 * and over the whole list, since it depends on how the actions lead to each other and on where
 * other lists jump in.
 */
#include "game/mistakes/MistakesInLists.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/hud/ActionSceneTitle.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInActions.h"
#include "game/mistakes/MistakesInForms.h"
#include "game/mistakes/OwnTexts.h"
#include "game/mistakes/Runs.h"
#include "game/mistakes/TextBoxes.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"

using Engine::textOfNumber;

namespace {

void readLines(const Vek::SpeakingAction& action, const std::string& place, const TextBoxes& boxes,
               OwnTexts& texts) {
    const bool isTalk = dynamic_cast<const Vek::ActionSpeechZEV*>(&action);
    // A parameter number of 0 or more means that the text comes from a parameter, so an empty
    // "messageText" is no mistake then.
    if (action.messageText.empty() && action.messageParameterID < 0)
        Mistake::Tell(place, "nothing is said, for it lacks its \"messageText\"");
    if (isTalk && std::ranges::count(Vek::ActionInputs::Unset(action), "speaker"))
        Mistake::TellOfLack(place, "nobody says this, for it lacks its \"speaker\" or \"isPlayer\": true");
    // With separateLines each part of the speech has a translation number of its own and is
    // measured by itself. Otherwise the whole text counts as one line with index 0.
    const int lines = Vek::KickStarter::speechManager().separateLines ? int(action.GetSpeechArray().size()) : 1;
    for (int i = 0; i < lines; ++i) {
        const std::string line = action.GetTranslatableString(i);
        (isTalk ? boxes.talk : boxes.line).Measure(line, action.GetTranslationID(i), place, "this");
        texts.Read(line, action.GetTranslationID(i), place);
    }
}

void readTexts(const Vek::Action& action, const std::string& place, const TextBoxes& boxes, OwnTexts& texts) {
    if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(&action))
        readLines(*speaking, place, boxes, texts);
    // A variable that is set counts as text for players only if a form shows it; other string
    // values are left alone.
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action); set && IsTextOfForm(set->variableID))
        texts.Read(set->stringValue, set->lineID, place);
    if (const auto* title = dynamic_cast<const Vek::ActionSceneTitle*>(&action)) {
        texts.Read(title->sceneTitle, title->lineID, place);
        boxes.title.Measure(title->sceneTitle, title->lineID, place, "this");
    }
}

/// Why nothing follows this action.
std::string whyOver(const Vek::Action& before) {
    if (dynamic_cast<const Vek::ActionScene*>(&before))
        return "a list ends with its ActionScene; one in a file goes on in the next room if it has "
               "\"isSkippable\": false and \"canSurviveSceneChanges\": true";
    // No sockets means that the action before leads nowhere by its nature. With sockets, its
    // endings must point elsewhere.
    return before.NumSockets() == 0 ? "the list ends with the action before it" : "nothing before it leads there";
}

/// Finds actions that no ending leads to, nor another list.
void readReach(const List& list, const std::set<const Vek::Action*>& jumpedTo) {
    const Actions& actions = list.All();
    // Action 0 is where the list itself begins. Actions that other lists jump to are further
    // beginnings, so they and what follows them count as reached.
    std::vector<int> begins{0};
    for (int i = 1; i < int(actions.size()); ++i)
        if (jumpedTo.contains(list.At(i))) begins.push_back(i);
    const std::vector<bool> areReached = AreReached(list, begins);
    for (int i = 1; i < int(actions.size()); ++i) {
        // Tells just the first action of an unreached stretch. If 0 and 1 are reached but 2, 3 and
        // 4 aren't, 2 is told, while 3 and 4 are skipped because the action before them is
        // unreached too.
        if (areReached[size_t(i)] || !areReached[size_t(i) - 1] || !list.At(i)) continue;
        const Vek::Action& before = *list.At(i - 1);
        // Two sockets with one ending written is a lack. No endings at all isn't counted as one
        // here, so such an action goes on to the checks below.
        const bool lacksEnding = !before.endings.empty() && int(before.endings.size()) < before.NumSockets();
        if (lacksEnding) continue;  // that is told already
        if (const char* needed = NeededToGoOn(before))
            Mistake::Tell(list.PlaceOf(i - 1), "without \"" + std::string(needed) +
                                                   "\": true the list ends here, and what follows never runs");
        else
            Mistake::Tell(list.PlaceOf(i), "it never runs, for " + whyOver(before));
    }
}

}

void TellMistakesOfList(const List& list, const std::set<const Vek::Action*>& jumpedTo, const TextBoxes& boxes,
                        OwnTexts& texts) {
    for (int i = 0; i < int(list.All().size()); ++i) {
        if (!list.At(i)) continue;
        Vek::Action& action = *list.All()[size_t(i)];
        const std::string place = list.PlaceOf(i);
        for (const std::string& missing : Vek::ActionInputs::Missing(action)) Mistake::TellMissing(place, missing);
        TellMistakesOfAction(action, int(list.All().size()), place);
        readTexts(action, place, boxes, texts);
    }
    readReach(list, jumpedTo);
}
