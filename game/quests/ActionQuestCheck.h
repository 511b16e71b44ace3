#pragma once
#include "game/quests/QuestSystem.h"
#include "vekworks/actionlist/Action.h"

namespace Vek {

class ActionQuestCheck final : public Action {
public:
    ACTION(ActionQuestCheck, Objective, "QuestCheck",
           "Completes the current quest if every item that counts has been found.")
    // Unused
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);

    float Run() override {
        if (isRunning) return Done();
        if (QuestSystem* quests = QuestSystem::instance_g) quests->CheckQuests();
        return Again();
    }
};

}
