#pragma once
#include "vekworks/actionlist/ActionCheck.h"

namespace Vek {

class ActionLeaveCheck final : public ActionCheck {
public:
    ACTION(ActionLeaveCheck, Save, "Check leaving",
           "Saves the game before the player leaves it. Where that fails, it asks whether to leave all the same.")

    bool CheckCondition() override;
};

}
