/*
 * Keeps a list of actions waiting, either for a number of seconds or while a Boolean is false.
 */
#include "game/actions/WaitActions.h"

#include "vekworks/variables/LocalVariables.h"

namespace Vek {

float ActionPauseCustom::Run() {
    // The first call asks to be run again after the pause, so a call while it is running ends it.
    if (isRunning) return Done();
    float time = timeToPause;
    if (runtimeVariable && location != VariableLocation::Component)
        time = runtimeVariable->type == VariableType::Float ? runtimeVariable->FloatValue()
                                                            : float(runtimeVariable->IntegerValue());
    return Again(time < 0 ? defaultPauseTime : time);
}

}

float ActionWaitForLocalVar::Run() {
    const Vek::GVar* variable = Vek::LocalVariables::GetVariable(variableID);
    // A missing variable, or one of another type, ends the wait at once.
    const bool isAwaited = variable && variable->type == Vek::VariableType::Boolean && !variable->BooleanValue();
    return isAwaited ? Again() : Done();
}
