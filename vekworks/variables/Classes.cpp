/*
 * Adds the variable classes to the given registry, which has to happen before they are looked up
 * there.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/variables/LinkVariableToAnimator.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

void registerVariables(Engine::Classes& classes) {
    classes.add<LinkVariableToAnimator>();
    classes.add<LocalVariables>();
    classes.add<RuntimeVariables>();
    classes.add<Variables>();
}

}
