#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class PlayerData;

/// The documents that the player has collected, and the one that is open.
class RuntimeDocuments : public Engine::Component {
public:
    COMPONENT(RuntimeDocuments)

    void OnInitPersistentEngine() {}
    void ClearCollection() {}
    void AssignPlayerDocuments(const PlayerData& /*playerData*/) {}
};

}
