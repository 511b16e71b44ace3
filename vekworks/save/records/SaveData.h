#pragma once
#include "vekworks/save/records/MainData.h"
#include "vekworks/save/records/PlayerData.h"

namespace Vek {

/// The first part of a save text; the second is the list of SingleLevelData.
class SaveData {
public:
    FIELD(MainData, mainData);
    FIELD(std::vector<PlayerData>, playerData);
};

}
