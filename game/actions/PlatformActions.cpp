/*
 * Answers whether the build that defineName gives by label or by number is defined; text that is
 * neither makes the check fail.
 */
#include "game/actions/PlatformActions.h"

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "game/online/DefineType.h"

namespace Vek {

bool ActionDefineCheck::CheckCondition() {
    using Qarn::DefineType;
    std::optional<int> value = Engine::valueOfLabel(labelsOf(DefineType{}), defineName);
    if (!value) value = Engine::numberOfText<int>(defineName);
    return value && Qarn::DefineTypeHelper::isDefined(DefineType(*value));
}

}
