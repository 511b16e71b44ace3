#pragma once
#include "engine/core/Field.h"

namespace Vek {

class Action;
class ActionListAsset;
class Cutscene;

ENUMERATION(ResultAction, Continue, Stop, Skip, RunCutscene)

/// Where a list goes on after an action.
class ActionEnd {
public:
    FIELD(ResultAction, resultAction, ResultAction::Continue);
    FIELD(int, skipAction, -1);                    // for Skip: the place in the list, counted from 0
    FIELD(Engine::Ref<Action>, skipActionActual);  // the same by reference; it counts first if it is in the list
    FIELD(Engine::Ref<Cutscene>, linkedCutscene);
    FIELD(Engine::Ref<ActionListAsset>, linkedAsset);

    ActionEnd() = default;
    explicit ActionEnd(bool stopAfter) : resultAction(stopAfter ? ResultAction::Stop : ResultAction::Continue) {}
    explicit ActionEnd(int skipAction) : skipAction(skipAction) {}  // a Continue all the same
    explicit ActionEnd(Action* skipActionActual);
    explicit ActionEnd(Cutscene* linkedCutscene);
    explicit ActionEnd(ActionListAsset* linkedAsset);
};

}
