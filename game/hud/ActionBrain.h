#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/save/remember/RememberRecord.h"

namespace Vek {

class ActionBrain final : public Action {
public:
    ACTION(ActionBrain, Dialogue, "BrainMode",
           "Shows Mara thinking: the menu \"Brain\" replaces the scene, or closes again.")
    FIELD(int, parameterID, -1);  // has no effect
    FIELD(Vek_OnOff, onOff, Vek_OnOff::On);

    float Run() override;
    void Skip() override;
    void CutOff() override;

private:
    void Enter() const;
    static void Leave();
};

}
