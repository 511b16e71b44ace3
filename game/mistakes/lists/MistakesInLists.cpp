/*
 * Reads a list as it is written and tells where its course breaks off or where values don't
 * arrive. TellMistakesOfList goes through the actions for their endings, for what they hand to
 * other lists and for stops without a target, then through the whole list for long pauses and for
 * actions that no way reaches. The last of these relies on the first: where readEndings has told
 * of a lacking ending, readReach keeps silent. TellOfMissingValues uses the same readValues for
 * lists of the scene that run a file.
 */
#include "game/mistakes/lists/MistakesInLists.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/CheckByClass.h"
#include "game/mistakes/reading/OpenScene.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/managers/InventoryManager.h"

using Engine::textOfNumber;

namespace {

// ---- Endings

void readEnding(const Vek::ActionEnd& ending, int listLength, const std::string& place) {
    using Vek::ResultAction;
    const bool namesList = ending.linkedCutscene || ending.linkedAsset;
    // Just one of these needs to be filled in to show that a jump was meant, even if the ending
    // says Continue.
    const bool namesAction = ending.skipAction >= 0 || ending.skipActionActual;
    // The index must lie from 0 to listLength - 1 unless the action itself is named. In a list of
    // 4, a skipAction of 3 passes and 4 is told. The branches exclude each other, so an ending is
    // told of once at most.
    if (ending.resultAction == ResultAction::Skip && !ending.skipActionActual &&
        (ending.skipAction < 0 || ending.skipAction >= listLength))
        Mistake::TellMissing(place, "There is no action " + textOfNumber(ending.skipAction) + " to go on with");
    else if (ending.resultAction == ResultAction::RunCutscene && !namesList)
        Mistake::TellOfLack(place,
                            "\"RunCutscene\" needs the list to run, as its \"linkedCutscene\" or \"linkedAsset\"");
    else if (ending.resultAction == ResultAction::Continue && (namesList || namesAction))
        Mistake::Tell(place, std::string("its ending is not followed without \"resultAction\": \"") +
                                 (namesList ? "RunCutscene" : "Skip") + "\"");
}

void readEndings(const Vek::Action& action, int listLength, const std::string& place) {
    for (const Vek::ActionEnd& ending : action.endings) readEnding(ending, listLength, place);
    const int results = action.NumSockets(), endings = int(action.endings.size());
    // An action without any endings isn't told, nor one with a single result. With 2 results, 1
    // ending is told and 2 are not.
    if (results < 2 || endings == 0 || endings >= results) return;
    // A check gets a message of its own, because its second result is the answer no.
    if (dynamic_cast<const Vek::ActionCheck*>(&action))
        Mistake::Tell(
            place, "without a second ending the list is over if the answer is no; {} goes on with the next action");
    else
        Mistake::Tell(place, "it has " + textOfNumber(results) + " results and only " + textOfNumber(endings) +
                                 " endings, so after the others the list is over");
}

// ---- Other lists

/// `field` would hand over the rest.
void readValues(const std::vector<Vek::ActionParameter>& values, const std::string& field,
                const std::string& place) {
    // Only items are judged. A negative number means that the value was never given; 0 is looked
    // up like any other.
    for (const Vek::ActionParameter& value : values) {
        if (value.parameterType != Vek::ParameterType::InventoryItem) continue;
        if (value.intValue < 0)
            Mistake::Tell(place,
                          "the list doesn't learn which item, for that takes " + field + ": [{\"intValue\": …}]");
        else if (!Vek::InventoryManager::FindItem(value.intValue))
            Mistake::TellMissing(place, "There is no item " + textOfNumber(value.intValue));
    }
}

/// Whether another action of the scene gives the list its values beforehand.
bool isPrepared(const Vek::ActionRunActionList& run) {
    const auto others = ActionsOf<Vek::ActionRunActionList>(Engine::Scenes::findAll<Vek::ActionList>(true));
    // Both the list in the scene and the one in the file have to agree, so preparing another list
    // doesn't count.
    return std::ranges::any_of(others, [&](const auto* other) {
        return other->runMode == Vek::ActionRunActionList::RunMode::SetParametersOnly &&
               other->actionList == run.actionList && other->invActionList == run.invActionList;
    });
}

void readHandedOver(const Vek::ActionRunActionList& run, const std::string& place) {
    if (run.listSource == Vek::ListSource::InScene && run.invActionList)
        Mistake::Tell(place, "it runs nothing, for a list in a file needs \"listSource\": \"AssetFile\"");
    std::vector<Vek::ActionParameter> values = GivenBy(run);
    // Only the unknown values are dropped. A number that is given but belongs to no item is still
    // told by readValues.
    if (isPrepared(run))  // what is still unknown here comes from the other action
        std::erase_if(values, [](const Vek::ActionParameter& value) { return value.intValue < 0; });
    readValues(values, "\"setParameters\": true and \"localParameters\"", place);
}

void readStop(const Vek::ActionStopActionList& stop, const std::string& place) {
    // The source decides which field counts: for AssetFile an "actionList" doesn't help, and the
    // parameter and the constant ID count only for a list in the scene.
    const bool isInFile = stop.listSource == Vek::ListSource::AssetFile;
    const bool isNamed =
        isInFile ? bool(stop.invActionList) : stop.actionList || stop.parameterID >= 0 || stop.constantID;
    if (!isNamed)
        Mistake::TellOfLack(place, std::string("it stops nothing, for it lacks its \"") +
                                       (isInFile ? "invActionList" : "actionList") + "\"");
}

// ---- Time and ways

/// Seconds are easily taken for thousandths.
void readPauses(const List& list) {
    // 300 seconds, so the shortest pause told is reported as 5 minutes. The message cuts off
    // fractions: 450 seconds are told as 7.
    constexpr float longest = 300;
    // Own() must not be null, since the type of the list is read from it below. Scenes in which no
    // hints appear are left out.
    if (!list.Own() || !InGameHints::AppearIn(Engine::Scenes::active().name())) return;  // a film may be as long
    for (int i = 0; i < int(list.All().size()); ++i)
        if (const auto* pause = dynamic_cast<const Vek::ActionPause*>(list.At(i));
            pause && pause->timeToPause >= longest &&
            list.Own()->actionListType == Vek::ActionListType::PauseGameplay)
            Mistake::Tell(list.PlaceOf(i), "players wait for " + textOfNumber(int(pause->timeToPause / 60)) +
                                               " minutes here, for a \"timeToPause\" counts in seconds");
}

/// Why nothing follows this action.
std::string whyOver(const Vek::Action& before) {
    // Asked before the sockets, so that a scene change gets the more helpful text even if it has
    // none.
    if (dynamic_cast<const Vek::ActionScene*>(&before))
        return "a list ends with its ActionScene; one in a file goes on in the next room if it has "
               "\"isSkippable\": false and \"canSurviveSceneChanges\": true";
    return before.NumSockets() == 0 ? "the list ends with the action before it" : "nothing before it leads there";
}

/// Finds actions that no ending leads to, nor another list.
void readReach(const List& list, const std::set<const Vek::Action*>& jumpedTo) {
    const Actions& actions = list.All();
    // The list begins at 0, but also wherever another list jumps in; without those starts their
    // targets would be told as never running.
    std::vector<int> begins{0};
    for (int i = 1; i < int(actions.size()); ++i)
        if (jumpedTo.contains(list.At(i))) begins.push_back(i);
    const std::vector<bool> areReached = AreReached(list, begins);
    for (int i = 1; i < int(actions.size()); ++i) {
        // Just the first action of a gap is told. If 0 and 1 are reached but 2, 3 and 4 aren't,
        // the message is for 2, since the others follow from it. Starting at 1 keeps i - 1 within
        // the list.
        if (areReached[size_t(i)] || !areReached[size_t(i) - 1] || !list.At(i)) continue;
        const Vek::Action& before = *list.At(i - 1);
        const bool lacksEnding = !before.endings.empty() && int(before.endings.size()) < before.NumSockets();
        if (lacksEnding) continue;  // that is told already
        // If one field of the action before is the reason, the message goes to that action, where
        // it has to be set, and not to the one that is never reached.
        if (const char* needed = NeededToGoOn(before))
            Mistake::Tell(list.PlaceOf(i - 1), "without \"" + std::string(needed) +
                                                   "\": true the list ends here, and what follows never runs");
        else
            Mistake::Tell(list.PlaceOf(i), "it never runs, for " + whyOver(before));
    }
}

}

void TellMistakesOfList(const List& list, const std::set<const Vek::Action*>& jumpedTo) {
    // Empty entries are skipped but keep their index, so the places told and the targets of jumps
    // stay right.
    for (int i = 0; i < int(list.All().size()); ++i)
        if (const Vek::Action* action = list.At(i)) {
            readEndings(*action, int(list.All().size()), list.PlaceOf(i));
            CheckByClass(*action, list.PlaceOf(i), readHandedOver, readStop);
        }
    readPauses(list);
    readReach(list, jumpedTo);
}

void TellOfMissingValues(const OpenScene& scene) {
    // Lists with a source in the scene are left out; for the others the place told is that of the
    // object in the scene, where the values have to be given.
    for (const auto* list : scene.All<Vek::ActionList>())
        if (list->source == Vek::ActionListSource::AssetFile)
            readValues(GivenBy(*list), "\"parameters\"", placeOf(list->object()));
}
