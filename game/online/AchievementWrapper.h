#pragma once
#include <string>

#include "engine/frame/Routine.h"

namespace Qarn {

/// Stores achievements on the device first, so that none is lost if the player's account can't be reached.
class AchievementWrapper {
public:
    static constexpr const char* FILENAME = "achievementCache.save";

    static void unlockAchievement(const std::string& id);
    /// Called at each start: reports achievements that the account doesn't have yet. Those of another account are
    /// dropped.
    static Engine::Routine reunlockAchievemnet();

private:
    static Engine::Routine Report(std::string id);
};

}
