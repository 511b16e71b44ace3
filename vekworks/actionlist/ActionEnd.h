#pragma once
#include <memory>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

class Action;
class ActionListAsset;
class Cutscene;

ENUMERATION(ResultAction, Continue, Stop, Skip, RunCutscene)

/// What a list does after an action.
class ActionEnd {
public:
    FIELD(ResultAction, resultAction, ResultAction::Continue);
    FIELD(int, skipAction, -1);                    // for Skip: the index of the next action, from 0
    FIELD(Engine::Ref<Action>, skipActionActual);  // the same as a reference; takes precedence if in this list
    FIELD(Engine::Ref<Cutscene>, linkedCutscene);
    FIELD(Engine::Ref<ActionListAsset>, linkedAsset);

    ActionEnd() = default;
    explicit ActionEnd(bool stopAfter) : resultAction(stopAfter ? ResultAction::Stop : ResultAction::Continue) {}
    explicit ActionEnd(int skipAction) : skipAction(skipAction) {}  // on purpose not yet a Skip, but a Continue
    explicit ActionEnd(Action* skipActionActual);
    explicit ActionEnd(Cutscene* linkedCutscene);
    explicit ActionEnd(ActionListAsset* linkedAsset);

    /// The index that follows this one in the same list; -1 if the list ends or another one follows.
    int Next(const std::vector<std::shared_ptr<Action>>& actions, int index) const;
};

}
