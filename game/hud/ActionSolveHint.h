#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionSolveHint final : public Action {
public:
    ACTION(
        ActionSolveHint, Inventory, "Solve hint",
        "Does what a tap on a hint does, as soon as the player could tap it.  It must be one that can be solved.")
    ITEM(invID, parameterID);

    float Run() override;
};

}
