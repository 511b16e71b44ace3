#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"

namespace Vek {

/// Saves that come with the game, whole, by their ids. They stand in for those that a player made on another
/// device.
class BackupSaveData : public Engine::Asset {
public:
    OBJECT_CLASS(BackupSaveData)

    struct SaveData {
        FIELD(int, key);
        FIELD(std::string, data);
    };
    FIELD(std::vector<SaveData>, data_);

    /// "" for none.
    std::string getData(int key) const {
        for (const SaveData& one : data_)
            if (one.key == key) return one.data;
        return "";
    }
};

}
