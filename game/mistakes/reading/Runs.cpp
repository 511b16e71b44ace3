/*
 * Works out, without running anything, what an action starts and which actions can come after it.
 * RunBy gathers the lists behind a run action, an "Interact" call, a talk and the endings, and
 * clears isKnown where a target is lacking. ActionsAfter numbers the endings as RunBy does, so
 * that its result and Runs::Behind can be joined by that number. AreReached repeats ActionsAfter
 * within one list, while BegunAlone applies RunBy to many lists to find those that nothing among
 * them starts.
 */
#include "game/mistakes/reading/Runs.h"

#include <algorithm>

#include "engine/files/Assets.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/actions/ScreenActions.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/speech/Conversation.h"

using Vek::ActionParameter;
using Vek::ResultAction;
using Parameters = std::vector<ActionParameter>;

namespace {

constexpr int unknown = -1;  // in place of a parameter's ID

/// Null if it is a file.
const Vek::ActionList* ownListOf(const Vek::ActionRunActionList& run) {
    return run.listSource == Vek::ListSource::InScene ? run.actionList.get() : nullptr;
}

// An empty List means that there is nothing to run: no source is set, or the one that is set is
// null.
List listOf(const Vek::ActionRunActionList& run) {
    if (const Vek::ActionList* own = ownListOf(run)) return List(*own);
    const bool isFile = run.listSource == Vek::ListSource::AssetFile && run.invActionList;
    return isFile ? List(*run.invActionList) : List();
}

void readRun(const Vek::ActionRunActionList& run, Runs& runs) {
    const List list = listOf(run);
    if (!list) {
        runs.isKnown = false;
        return;
    }
    // The list is recorded even if only its parameters are set; &= keeps an earlier false from
    // being overwritten.
    runs.isKnown &= run.runMode != Vek::ActionRunActionList::RunMode::SetParametersOnly;  // it runs later
    runs.lists.push_back({list.Parameters().empty() ? list : list.With(GivenBy(run)), -1, run.StartIndex()});
}

void readCall(const Engine::SceneObject* called, Runs& runs) {
    // A call without an object could reach any list, so the result is no longer known.
    runs.isKnown &= called != nullptr;
    if (!called) return;
    // An object can carry several lists, and the call reaches each of them.
    for (const auto& component : called->components())
        if (const auto* list = dynamic_cast<const Vek::ActionList*>(component.get()))
            runs.lists.push_back({List(*list)});
}

void readCalls(const Vek::Action& action, Runs& runs) {
    constexpr std::string_view operation = "Interact";
    const auto* message = dynamic_cast<const Vek::ActionSendMessage*>(&action);
    if (message && (message->messageToSend == Vek::MessageToSend::Interact || message->customMessage == operation))
        readCall(message->linkedObject, runs);
    if (const auto* event = dynamic_cast<const Vek::ActionEvent*>(&action))
        for (const Engine::Call& call : event->engineEvent)
            if (call.operation == operation) readCall(call.object, runs);
}

}

// Starts with the list's own values and lays those of the run action over them. A value that is
// linked to another parameter can't be known here, so it is dropped: with IDs 0, 1 and 2 and
// parameterIDs {-1, 5}, only 0 and 2 are left.
Parameters GivenBy(const Vek::ActionRunActionList& run) {
    using RunMode = Vek::ActionRunActionList::RunMode;
    const Vek::ActionList* own = ownListOf(run);
    Parameters values = own ? GivenBy(*own) : listOf(run).Parameters();
    if (run.runMode == RunMode::RunOnly && !run.setParameters) return values;
    for (size_t i = 0; i < run.localParameters.size(); ++i) {
        const ActionParameter& given = run.localParameters[i];
        // Upgraded data is matched by ID, older data by position. A given value without a
        // counterpart is skipped.
        const auto value = run.hasUpgradedAgain ? std::ranges::find(values, given.ID, &ActionParameter::ID)
                           : i < values.size()  ? values.begin() + long(i)
                                                : values.end();
        if (value == values.end()) continue;
        value->CopyValues(given);
        // Only marked here, since erasing at once would shift the positions that later rounds of
        // the loop count on.
        if (i < run.parameterIDs.size() && run.parameterIDs[i] >= 0) value->ID = unknown;
    }
    std::erase_if(values, [](const ActionParameter& value) { return value.ID == unknown; });
    return values;
}

const Runs::Run* Runs::Behind(int ending) const {
    // Without the test for ending >= 0, asking for -1 would find a list that the action itself
    // runs.
    const auto run = std::ranges::find(lists, ending, &Run::ending);
    return ending >= 0 && run != lists.end() ? &*run : nullptr;
}

Runs RunBy(const Vek::Action& action) {
    Runs runs;
    if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action)) readRun(*run, runs);
    readCalls(action, runs);
    // With overrideOptions the answers run nothing of their own; what follows is then in the
    // endings below.
    if (const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action); talk && !talk->overrideOptions) {
        runs.talk = talk->conversation.get();
        runs.isKnown &= runs.talk != nullptr;
    }
    // The counter also goes up for endings that run nothing, so it stays the index in
    // action.endings: if only the second one runs a cutscene, that gets 1. A linked file goes
    // before a linked cutscene.
    for (int i = 0; const Vek::ActionEnd& ending : action.endings) {
        if (ending.resultAction == ResultAction::RunCutscene) {
            if (ending.linkedAsset)
                runs.lists.push_back({List(*ending.linkedAsset), i});
            else if (ending.linkedCutscene)
                runs.lists.push_back({List(*ending.linkedCutscene), i});
        }
        ++i;
    }
    return runs;
}

// Errs on the side of yes: a TimelinePlayer is enough by itself, and for an Animator any loaded
// clip with such a cue counts, whether or not it plays that clip.
bool MayBeCalled(const Engine::Component& component, std::string_view operation) {
    const auto calls = [&](const Engine::AnimationClip* clip) {
        return std::ranges::count(clip->events, operation, &Engine::AnimationClip::Cue::operation) > 0;
    };
    return component.get<Engine::TimelinePlayer>() ||
           (component.get<Engine::Animator>() &&
            std::ranges::any_of(Engine::Assets::loaded<Engine::AnimationClip>(), calls));
}

List ListOf(const Vek::ButtonDialog& answer, const Vek::Conversation& talk) {
    if (talk.interactionSource == Vek::InteractionSource::AssetFile)
        return answer.assetFile ? List(*answer.assetFile) : List();
    return answer.dialogueOption ? List(*answer.dialogueOption) : List();
}

// Null means that the talk ends with this answer, or that the other conversation isn't set.
const Vek::Conversation* TalkAfter(const Vek::ButtonDialog& answer, const Vek::Conversation& talk) {
    if (answer.conversationAction == Vek::ConversationAction::RunOtherConversation)
        return answer.newConversation.get();
    return answer.conversationAction == Vek::ConversationAction::ReturnToConversation ? &talk : nullptr;
}

// First collects everything that these lists run, directly or through the answers of a talk, and
// only then picks the rest. Both passes are needed, for a list may be run by one that comes after
// it.
std::vector<List> BegunAlone(const std::vector<Vek::ActionList*>& lists) {
    std::set<List> run;
    const auto readTalk = [&](const Vek::Conversation* talk) {
        if (!talk) return;
        for (const Vek::ButtonDialog& answer : talk->options) run.insert(ListOf(answer, *talk));
    };
    for (const Vek::ActionList* list : lists) {
        readTalk(list->conversation);
        for (const auto& action : list->GetActions()) {
            if (!action) continue;
            const Runs runs = RunBy(*action);
            for (const Runs::Run& one : runs.lists) run.insert(one.list);
            readTalk(runs.talk);
        }
    }
    std::vector<List> alone;
    for (const Vek::ActionList* list : lists)
        if (!run.contains(*list)) alone.emplace_back(*list);
    return alone;
}

std::set<const Vek::Action*> JumpedTo(const Actions& actions) {
    std::set<const Vek::Action*> all;
    for (const auto& action : actions) {
        const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(action.get());
        // A run from the start jumps nowhere, and without a target there is nothing to jump to.
        if (!run || run->runFromStart || !run->Target()) continue;
        const Actions& others = run->Target().Actions();
        // A start index past the end begins no action: with 3 actions, 3 is ignored.
        if (const int first = run->StartIndex(); first < int(others.size()))
            all.insert(others[size_t(first)].get());
    }
    return all;
}

// ---- What follows

const char* NeededToGoOn(const Vek::Action& action) {
    // A talk that doesn't wait, has no endings and doesn't override its options leaves the list
    // over; so does running another list, unless that is in parallel.
    const auto* talk = dynamic_cast<const Vek::ActionConversation*>(&action);
    if (talk && !talk->willWait && !talk->overrideOptions && talk->endings.empty()) return "willWait";
    const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action);
    return run && !run->runInParallel ? "runInParallel" : nullptr;
}

namespace {

/// What follows each of its results. Older data says so in other fields.
std::vector<Vek::ActionEnd> endingsOf(const Vek::Action& action) {
    // Fewer endings than sockets are filled up with default ones, so that each socket has an
    // index.
    if (!action.endings.empty()) {
        std::vector<Vek::ActionEnd> all = action.endings;
        while (int(all.size()) < action.NumSockets()) all.emplace_back(true);
        return all;
    }
    const auto ending = [](ResultAction result, int target) {
        Vek::ActionEnd made;
        made.resultAction = result;
        made.skipAction = target;
        return made;
    };
    // The order matters: 0 is the ending for true and 1 the one for false.
    if (const auto* check = dynamic_cast<const Vek::ActionCheck*>(&action))
        return {ending(check->resultActionTrue, check->skipActionTrue),
                ending(check->resultActionFail, check->skipActionFail)};
    return {ending(action.endAction, action.skipAction)};
}

}

// There must be an action at i, for it is dereferenced at once. The indices may lie past the end
// of the list, so callers have to check them.
std::vector<NextAction> ActionsAfter(const List& list, int i) {
    const Vek::Action& action = *list.At(i);
    // A disabled action is passed over, whatever its endings say.
    if (!action.isEnabled) return {{i + 1}};
    const auto* door = dynamic_cast<const Vek::ActionScene*>(&action);
    // Changing the scene takes the list with it, unless the action only preloads or the list is a
    // file that survives this.
    const bool isLeftBehind = door && !door->onlyPreload && !(list.File() && list.File()->SurvivesSceneChanges());
    const bool goesOn = dynamic_cast<const Vek::ActionConversation*>(&action) ||
                        dynamic_cast<const Vek::ActionSaveHandle*>(&action);  // if there is nothing to load
    if (NeededToGoOn(action) || isLeftBehind || (action.NumSockets() == 0 && !goesOn)) return {{NextAction::none}};
    std::vector<NextAction> next;
    for (const Vek::ActionEnd& ending : endingsOf(action))
        next.push_back({ending.Next(list.All(), i), int(next.size())});
    return next;
}

// Keeps a stack of indices still to visit. From 0, with an action 0 that leads to 2 and an action
// 2 that ends the list, 0 and 2 become true and 1 stays false.
std::vector<bool> AreReached(const List& list, std::vector<int> begins) {
    std::vector<bool> areReached(list.All().size());
    while (!begins.empty()) {
        const int i = begins.back();
        begins.pop_back();
        // Drops NextAction::none and indices past the end; the test for those already reached lets
        // loops come to an end.
        if (i < 0 || i >= int(areReached.size()) || areReached[size_t(i)]) continue;
        areReached[size_t(i)] = true;
        if (!list.At(i))
            begins.push_back(i + 1);  // its class is misspelt
        else
            for (const NextAction& next : ActionsAfter(list, i)) begins.push_back(next.index);
    }
    return areReached;
}

bool LeavesScene(const Vek::Action& action) {
    // The class alone decides; no field of the action is read.
    return dynamic_cast<const Vek::ActionScene*>(&action) || dynamic_cast<const Vek::ActionSceneObject*>(&action) ||
           dynamic_cast<const Vek::ActionSceneSwitchPrevious*>(&action) ||
           dynamic_cast<const Vek::ActionEndGame*>(&action) ||
           dynamic_cast<const Vek::ActionPlayerSwitch*>(&action);
}
