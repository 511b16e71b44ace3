#include "game/input/ActionLeaveCheck.h"

#include "game/input/GameReset.h"

namespace Vek {

bool ActionLeaveCheck::CheckCondition() {
    return GameReset::MayLeave();
}

}
