/*
 * Holds what all runs of an asset list share, and starts those runs through AdvGame. Parameter
 * values are kept in a runtime copy, so the author's defaults survive and ResetValues can go back
 * to them. Running instances aren't stored here but looked up in the asset manager's records.
 */
#include "vekworks/actionlist/ActionListAsset.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/actionlist/WayAhead.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

void ActionListAsset::finish() {
    for (const auto& action : actions)
        if (action) action->isAssetFile = true;
}

void ActionListAsset::Interact() {
    AdvGame::RunActionListAsset(this);
}

// The values go into the asset's runtime copy before the start, so later runs see them too until
// they are replaced or reset.
void ActionListAsset::Interact(const std::vector<ActionParameter>& newParameters) {
    AssignParameterValues(newParameters);
    Interact();
}

RuntimeActionList* ActionListAsset::Interact(int parameterID, int parameterValue) {
    return AdvGame::RunActionListAsset(this, parameterID, parameterValue);
}

void ActionListAsset::RunFromIndex(int i) {
    AdvGame::RunActionListAsset(this, i, true);
}

// Compares addresses, so an equal copy of an action doesn't count, and null is never found.
bool ActionListAsset::Contains(const Action* action) const {
    return std::ranges::any_of(actions, [&](const auto& one) { return one && one.get() == action; });
}

namespace {

// Opening a conversation or changing its options belongs to the Dialogue category too, but nothing
// is spoken there.
bool isSaid(const Action& action) {
    return action.Category() == ActionCategory::Dialogue && !dynamic_cast<const ActionConversation*>(&action) &&
           !dynamic_cast<const ActionDialogOption*>(&action) &&
           !dynamic_cast<const ActionDialogOptionRename*>(&action);
}

}

bool ActionListAsset::OnlySpeaks() const {
    const auto isOnlySaid = [](const Action& action) {
        return dynamic_cast<const ActionCheck*>(&action) || isSaid(action);
    };
    // Works on a copy, so looking ahead can't change the values of a real run. Before the first
    // use of the parameters, the defaults stand in.
    std::vector<ActionParameter> present = runtimeParameters.empty() ? parameters : runtimeParameters;
    return lookAhead(actions, isOnlySaid, 0, useParameters ? &present : nullptr);
}

// ---- Parameters

std::vector<ActionParameter>* ActionListAsset::GetParameters() {
    // The copy is made on first use, and an empty one means "not made yet". The pointer leads into
    // the asset's own vector, so don't keep it across a reset.
    if (!useParameters || parameters.empty()) return nullptr;
    if (runtimeParameters.empty()) runtimeParameters = parameters;
    return &runtimeParameters;
}

ActionParameter* ActionListAsset::GetParameter(int parameterID) {
    return Action::GetParameterWithID(GetParameters(), parameterID);
}

// Matches by ID, not by position: if IDs 1 and 7 are given and the list has 0 and 1, only 1 is
// changed and 7 is ignored.
void ActionListAsset::AssignParameterValues(const std::vector<ActionParameter>& newParameters) {
    for (const ActionParameter& given : newParameters)
        if (ActionParameter* own = GetParameter(given.ID)) own->CopyValues(given);
}

void ActionListAsset::AfterDownloading() {
    if (revertToDefaultParametersAfterRunning) ResetParameters();
}

// Reaches only assets that are loaded at the moment.
void ActionListAsset::ResetAll() {
    for (ActionListAsset* list : Engine::Assets::loaded<ActionListAsset>()) list->ResetValues();
}

void ActionListAsset::ResetValues() {
    ResetParameters();
    for (const auto& action : actions) {
        if (!action) continue;
        action->ResetLastResult();
        action->ResetAssetValues();
    }
}

// ---- Running instances

std::vector<RuntimeActionList*> ActionListAsset::GetRuntimeInstances() const {
    // The cast gives null for a record without a list or with one of another class, so such
    // records are left out.
    std::vector<RuntimeActionList*> instances;
    for (const auto& record : KickStarter::actionListAssetManager().ActiveLists())
        if (record->IsFor(this))
            if (auto* instance = dynamic_cast<RuntimeActionList*>(record->actionList.get()))
                instances.push_back(instance);
    return instances;
}

void ActionListAsset::KillAllInstances() {
    const int ended = KickStarter::actionListAssetManager().EndAssetList(this);
    VekDebug::Log("Ended " + Engine::textOfNumber(ended) + " instances of the ActionList Asset '" + name() + "'",
                  this);
}

}
