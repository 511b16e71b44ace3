#pragma once
#include "vekworks/actionlist/Action.h"

// Actions on the glasses through which Mara sees the scene.
namespace Vek {

class ActionSenseOff final : public Action {
public:
    ACTION(ActionSenseOff, Custom, "Sense Off", "Takes the glasses off, or puts them on if they are off.")

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    /// Once it can be seen, the change is completed.
    void CutOff() override {
        if (step > 1) Skip();
    }

private:
    void Turn() const;

    bool IsSenseVirtualOn = false;  // the state when it began
    int step = 0;
};

class ActionSenseVirtual final : public Action {
public:
    ACTION(ActionSenseVirtual, Custom, "Sense Virtual OnOff", "Shows or hides what only the glasses can show.")
    FIELD(bool, isVirtual);

    float Run() override;
};

}
