#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class MainData;
class PlayerData;

/// The tasks that the player was given.
class RuntimeObjectives : public Engine::Component {
public:
    COMPONENT(RuntimeObjectives)

    void OnInitPersistentEngine() {}
    void ClearUniqueToPlayer() {}
    void AssignPlayerObjectives(const PlayerData& /*playerData*/) {}
    void SaveGlobalObjectives(MainData& /*mainData*/) {}
    void AssignGlobalObjectives(const MainData& /*mainData*/) {}
};

}
