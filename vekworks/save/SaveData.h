#pragma once
#include "vekworks/save/MainData.h"
#include "vekworks/save/PlayerData.h"

namespace Vek {

/// The first part of a save text; the second is the list of SingleLevelData.
class SaveData {
public:
    FIELD(MainData, mainData);
    FIELD(std::vector<PlayerData>, playerData);
};

}
