#pragma once
#include "vekworks/actionlist/ActionCheck.h"

namespace Vek {

class ActionLeaveCheck final : public ActionCheck {
public:
    ACTION(ActionLeaveCheck, Save, "Check leaving",
           "Saves the game before the player leaves it. If that fails, asks whether to leave anyway.")

    bool CheckCondition() override;
    bool OnlyReads() const override { return false; }
};

}
