#pragma once
#include <string>

#include "engine/frame/Routine.h"

namespace Qarn {

/// Achievements are noted on the device first, so none is lost that the player's account could not be told of.
class AchievementWrapper {
public:
    static constexpr const char* FILENAME = "achievementCache.save";

    static void unlockAchievement(const std::string& id);
    /// At each start: tells the account what it doesn't know yet. What was noted for another account is dropped.
    static Engine::Routine reunlockAchievemnet();

private:
    static Engine::Routine Report(std::string id);
};

}
