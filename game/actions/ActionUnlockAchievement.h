#pragma once
#include "game/online/AchievementWrapper.h"
#include "game/online/AchievementsManager.h"
#include "vekworks/actionlist/Action.h"

class ActionUnlockAchievement final : public Vek::Action {
public:
    ACTION(ActionUnlockAchievement, Custom, "Unlock Achievement",
           "Gives the player one of the achievements in a table.")
    FIELD(Engine::Ref<AchievementsManager>, achievementsManager);
    FIELD(int, achievementIndex, -1);  // index in the table, from 0

    float Run() override {
        const size_t place = size_t(achievementIndex);
        if (achievementsManager && place < achievementsManager->achievements.size())
            Qarn::AchievementWrapper::unlockAchievement(achievementsManager->achievements[place].achievementID);
        return 0;
    }
};
