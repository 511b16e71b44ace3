/*
 * Searches everything that running lists and conversations could still do for an action that loads
 * the last save. isLoadAhead gathers the starting points, and WaysAhead keeps them as a stack of
 * lists and positions. LeadToLastSave takes positions off, adds what can follow each action, and
 * stops at the first match or when the stack is empty. No check is evaluated, so the answer is
 * about what is possible, not what is likely.
 */
#include "vekworks/save/LoadAhead.h"

#include <set>
#include <vector>

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

namespace {

using Actions = std::vector<std::shared_ptr<Action>>;

// Loading a game counts only if the autosave is selected. Loading any other kind of save doesn't.
bool loadsLastSave(const Action& action) {
    if (const auto* save = dynamic_cast<const ActionSaveHandle*>(&action))
        return save->saveHandling == SaveHandling::ContinueFromLastSave ||
               (save->saveHandling == SaveHandling::LoadGame && save->selectSaveType == SelectSaveType::Autosave);
    const auto* end = dynamic_cast<const ActionEndGame*>(&action);
    return end && end->endGameType == Vek_EndGameType::LoadAutosave;
}

/// All ways that lists can take, whatever their checks would say now and whatever the player will answer.
class WaysAhead {
public:
    // An index outside the list, or an empty entry, ends that way silently. So callers can pass
    // index + 1 behind the last action. The stack keeps a pointer to the list, which must
    // therefore outlive the search.
    void Add(const Actions& actions, int index) {
        if (index >= 0 && index < int(actions.size()) && actions[size_t(index)]) todo.emplace_back(&actions, index);
    }
    void Add(const ActionList* list, const ActionListAsset* asset, int index = 0) {
        if (list)
            Add(list->actions, index);
        else if (asset)
            Add(asset->actions, index);
    }
    void Add(const Conversation* talk) {
        if (talk)
            for (const ButtonDialog& option : talk->options) Add(option.dialogueOption, option.assetFile);
    }
    // One run can add several starts: the action it goes on behind, its start index and the
    // conversation at its end.
    void Add(const ActiveList& run) {
        if (const Action* present = run.ActionToGoOnBehind())
            Add(run.actionList->actions, run.actionList->IndexOf(present));
        if (!run.IsToGoOn()) return;
        Add(run.actionList, run.actionListAsset, run.startIndex);
        Add(run.GetConversationOnEnd());
    }

    bool LeadToLastSave() {
        std::set<const Action*> seen;
        while (!todo.empty()) {
            const auto [actions, index] = todo.back();
            todo.pop_back();
            Action& action = *(*actions)[size_t(index)];
            // Each action is followed once, so lists that run in a loop or call each other still
            // come to an end.
            if (!seen.insert(&action).second) continue;
            // The endings of a disabled action don't count. The way goes straight on to the next
            // action.
            if (!action.isEnabled) {
                Add(*actions, index + 1);
                continue;
            }
            if (loadsLastSave(action)) return true;
            action.Upgrade();
            if (const auto* run = dynamic_cast<const ActionRunActionList*>(&action))
                Add(run->Target().Actions(), run->StartIndex());
            if (const auto* question = dynamic_cast<const ActionConversation*>(&action))
                Add(question->conversation);
            // All endings are followed, so both results of a check are covered. A linked cutscene
            // is added besides whatever Next gives.
            for (const ActionEnd& ending : action.endings) {
                Add(*actions, ending.Next(*actions, index));
                if (ending.resultAction == ResultAction::RunCutscene)
                    Add(ending.linkedCutscene, ending.linkedAsset);
            }
        }
        return false;
    }

private:
    std::vector<std::pair<const Actions*, int>> todo;
};

}

bool isLoadAhead() {
    WaysAhead ways;
    // Lists that neither pause the game nor are to go on are left out.
    if (const ActionListManager* lists = KickStarter::actionListManager())
        for (const auto& run : lists->AllActiveLists())
            if (run->PausesGameplay() || run->IsToGoOn()) ways.Add(*run);
    for (const Conversation* talk : Engine::Scenes::findAll<Conversation>(true))
        for (const auto& next : talk->WhatFollows()) ways.Add(*next);
    return ways.LeadToLastSave();
}

}
