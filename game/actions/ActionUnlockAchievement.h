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

    /// Null if the table doesn't have it.
    const Achievement* Prize() const {
        const size_t place = size_t(achievementIndex);
        const bool isThere = achievementsManager && place < achievementsManager->achievements.size();
        return isThere ? &achievementsManager->achievements[place] : nullptr;
    }

    float Run() override {
        if (const Achievement* prize = Prize())
            Qarn::AchievementWrapper::unlockAchievement(prize->achievementID);
        else
            LogWarning("There is no achievement " + std::to_string(achievementIndex));
        return 0;
    }
};
