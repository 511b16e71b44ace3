#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/save/remember/RememberRecord.h"

// Actions on how Mara sees the scene, on her quests and on the screen in which she thinks.
namespace Vek {

class ActionSenseOff final : public Action {
public:
    ACTION(ActionSenseOff, Custom, "Sense Off", "Takes the glasses off, or puts them on when they are off.")

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;

private:
    void Turn() const;

    bool IsSenseVirtualOn = false;  // when it began
    int step = 0;
};

class ActionSenseVirtual final : public Action {
public:
    ACTION(ActionSenseVirtual, Custom, "Sense Virtual OnOff", "Shows or hides what only the glasses can show.")
    FIELD(bool, isVirtual);

    float Run() override;
};

class ActionBrain final : public Action {
public:
    ACTION(ActionBrain, Dialogue, "BrainMode",
           "Lets Mara think: the menu \"Brain\" takes the scene's place, or gives it back.")
    FIELD(int, parameterID, -1);
    FIELD(Vek_OnOff, onOff, Vek_OnOff::On);

    float Run() override;

private:
    static void Enter();
    static void Leave();
};

class ActionQuestCheck final : public Action {
public:
    ACTION(ActionQuestCheck, Objective, "QuestCheck",
           "Completes the present quest if everything that counts has been found.")
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);

    float Run() override;
};

}
