/*
 * Makes a list wait, joins its parallel lines and picks a random ending. For a join, Reset counts
 * the actions that can lead to it, each Run takes one off, and GetNextOutputIndex lets the list
 * continue when none is left.
 */
#include "vekworks/actions/FlowActions.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "vekworks/actionlist/RuntimeActionList.h"

namespace Vek {

float ActionPause::Run() {
    // The first call asks for another one after the pause; the second finds isRunning set and
    // finishes.
    if (isRunning) return Done();
    return Again(timeToPause < 0 ? defaultPauseTime : timeToPause);
}

// ---- Joining lines

void ActionWaitMultiple::Reset(ActionList* list) {
    Action::Reset(list);
    triggersToWait = 0;
    const int own = list->IndexOf(this);
    if (own == 0)
        return LogWarning(
            "This Action should not be first in an ActionList, as it will prevent others from running!");
    // Only what this run can come to counts: lines that arrived before a pause won't come again.
    std::vector<int> ahead;
    // Notes each index once, so `ahead` is both the queue and the record of visited actions, and
    // loops in the list come to an end.
    const auto leadsHere = [&](int next) {
        const int i = next < 0 ? next : list->FirstEnabled(next);
        if (std::ranges::find(ahead, i) == ahead.end()) ahead.push_back(i);
        return i == own;
    };
    for (const int i : list->ResumeIndices()) leadsHere(i);
    // Goes by index because leadsHere adds to `ahead` during the loop, which would invalidate
    // iterators.
    for (size_t k = 0; k < ahead.size(); ++k) {
        const int i = ahead[k];
        Action* other = size_t(i) < list->actions.size() ? list->actions[size_t(i)].get() : nullptr;
        if (!other || other == this) continue;
        other->Upgrade();
        int ways = 0;
        for (const ActionEnd& ending : other->endings) ways += leadsHere(ending.Next(list->actions, i));
        // An action counts once even if several of its endings lead here.
        triggersToWait += ways > 0;
    }
}

float ActionWaitMultiple::Run() {
    --triggersToWait;
    return 0;
}

int ActionWaitMultiple::GetNextOutputIndex() {
    constexpr int neverAgain = 100;  // until the list restarts
    // With two lines, the first arrival leaves 1 and stops here; the second leaves 0 and
    // continues.
    if (triggersToWait > 0) return -1;
    triggersToWait = neverAgain;
    return 0;
}

// ---- Random choice

int ActionRandomCheck::GetNextOutputIndex() {
    if (numSockets <= 0) {
        LogWarning("Could not compute Random check because no values were possible!");
        return -1;
    }
    int pick = Engine::Random::range(0, numSockets);
    // With a single socket, the loop below could never find a different pick.
    if (numSockets < 2 || !disallowSuccessive) return pick;

    GVar* variable =
        runtimeVariable && runtimeVariable->type == VariableType::Integer ? runtimeVariable.variable : nullptr;
    int& last = RuntimeActionList::StoredOf(*this, parentList).ownVarValue;
    if (saveToVariable && variable) last = variable->IntegerValue();
    if (saveToVariable && !variable) LogWarning("No Integer variable found!");
    while (pick == last) pick = Engine::Random::range(0, numSockets);
    last = pick;
    if (saveToVariable && variable) {
        variable->setIntegerValue(pick);
        variable->Upload(location, runtimeVariable.variables);
    }
    return pick;
}

}
