#include "vekworks/actions/FlowActions.h"

#include "engine/core/Random.h"
#include "vekworks/actionlist/RuntimeActionList.h"

namespace Vek {

float ActionPause::Run() {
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
    for (int i = 0; i < int(list->actions.size()); ++i) {
        Action* other = list->actions[size_t(i)].get();
        if (!other || other == this || !other->isEnabled) continue;
        other->Upgrade();
        const auto leadsHere = [&](const ActionEnd& ending) {
            const bool continues = ending.resultAction == ResultAction::Continue;
            if (!continues && ending.resultAction != ResultAction::Skip) return false;
            return list->FirstEnabled(continues ? i + 1 : list->IndexOfTarget(ending)) == own;
        };
        triggersToWait += std::ranges::any_of(other->endings, leadsHere);
    }
}

float ActionWaitMultiple::Run() {
    --triggersToWait;
    return 0;
}

int ActionWaitMultiple::GetNextOutputIndex() {
    constexpr int neverAgain = 100;  // until the list restarts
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
    if (numSockets < 2 || !disallowSuccessive) return pick;

    GVar* variable =
        runtimeVariable && runtimeVariable->type == VariableType::Integer ? runtimeVariable.variable : nullptr;
    int& last = RuntimeActionList::StoredOf(*this, parentList).ownVarValue;
    if (saveToVariable && variable) last = variable->IntegerValue();
    if (saveToVariable && !variable) LogWarning("No Integer variable found!");
    while (pick == last) pick = Engine::Random::range(0, numSockets);
    last = pick;
    if (saveToVariable && variable) variable->setIntegerValue(pick);
    return pick;
}

}
