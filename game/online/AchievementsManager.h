#pragma once
#include "engine/files/Assets.h"

struct Achievement {
    FIELD(std::string, achievementID);  // the id in the player's account
    FIELD(int, trophyID);               // the id on consoles
    FIELD(std::string, title);
    FIELD(std::string, description);
};

/// The game's achievements. Actions refer to them by index.
class AchievementsManager : public Engine::Asset {
public:
    OBJECT_CLASS(AchievementsManager)
    FIELD(std::vector<Achievement>, achievements);
};
