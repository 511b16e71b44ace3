#include "game/actions/WaitActions.h"

#include "vekworks/variables/LocalVariables.h"

namespace Vek {

float ActionPauseCustom::Run() {
    if (isRunning) return Done();
    const bool isKnown = runtimeVariable && location != VariableLocation::Component;
    const bool isWhole = isKnown && runtimeVariable->type != VariableType::Float;
    const float time = isWhole   ? float(runtimeVariable->IntegerValue())
                       : isKnown ? runtimeVariable->FloatValue()
                                 : timeToPause;
    return Again(time < 0 ? defaultPauseTime : time);
}

}

float ActionWaitForLocalVar::Run() {
    const Vek::GVar* variable = Vek::LocalVariables::GetVariable(variableID);
    const bool isAwaited = variable && variable->type == Vek::VariableType::Boolean && !variable->BooleanValue();
    return isAwaited ? Again() : Done();
}
