#pragma once
#include "engine/files/Assets.h"

struct Achievement {
    FIELD(std::string, achievementID);  // at the player's account
    FIELD(int, trophyID);               // on consoles
    FIELD(std::string, title);
    FIELD(std::string, description);
};

/// What there is to achieve. Actions refer to an entry by its place.
class AchievementsManager : public Engine::Asset {
public:
    OBJECT_CLASS(AchievementsManager)
    FIELD(std::vector<Achievement>, achievements);
};
