#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"

namespace Vek {

/// Complete saves that are shipped with the game, by id. They replace saves made on another device, which aren't
/// available here.
class BackupSaveData : public Engine::Asset {
public:
    OBJECT_CLASS(BackupSaveData)

    struct SaveData {
        FIELD(int, key);
        FIELD(std::string, data);
    };
    FIELD(std::vector<SaveData>, data_);

    /// "" if there is none.
    std::string getData(int key) const {
        for (const SaveData& one : data_)
            if (one.key == key) return one.data;
        return "";
    }
};

}
