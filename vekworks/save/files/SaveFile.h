#pragma once
#include <string>

#include "engine/core/Ref.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// A save, as shown in lists.
class SaveFile {
public:
    int saveID = 0;  // 0 is the autosave
    int profileID = 0;
    std::string label;
    Engine::Ref<Engine::Texture> screenShot;
    std::string fileName;            // full path, like the next one
    std::string screenshotFilename;  // "" if there is none
    int updatedTime = 0;             // for sorting: smaller is newer; 0 for the autosave

    SaveFile() = default;
    /// `time` is in seconds since the start of 2015.
    SaveFile(int saveID, int profileID, std::string label, std::string fileName, Engine::Texture* screenShot,
             std::string screenshotFilename, int time);

    bool IsAutoSave() const { return saveID == 0; }
    /// Slots in which the game saves the start of episodes. Players can load but not overwrite them.
    static constexpr int firstRescueSlot = 12, lastRescueSlot = 16;
    static bool IsRescueSlot(int saveID) { return saveID >= firstRescueSlot && saveID <= lastRescueSlot; }
    /// Hidden slots behind those for players. They hold games that were replaced by another device's when all other
    /// slots were full.
    static constexpr int firstSpareSlot = 20, endOfSlots = 30;
    /// With special characters escaped, for save data.
    std::string GetSafeLabel() const;
    void SetLabel(const std::string& safeLabel);
};

}
