#pragma once
#include <string>

#include "engine/core/Ref.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// One save as the lists show it.
class SaveFile {
public:
    int saveID = 0;  // 0 is the autosave
    int profileID = 0;
    std::string label;
    Engine::Ref<Engine::Texture> screenShot;
    std::string fileName;            // its full path, like the next
    std::string screenshotFilename;  // "" for none
    int updatedTime = 0;             // sorts saves: the newer, the smaller

    SaveFile() = default;
    /// The time is in seconds since the start of 2015.
    SaveFile(int saveID, int profileID, std::string label, std::string fileName, Engine::Texture* screenShot,
             std::string screenshotFilename, int time);

    bool IsAutoSave() const { return saveID == 0; }
    /// The game's own slots, in which it keeps how episodes began. Players load them, but never save there.
    static constexpr int firstRescueSlot = 12, lastRescueSlot = 16;
    static bool IsRescueSlot(int saveID) { return saveID >= firstRescueSlot && saveID <= lastRescueSlot; }
    /// Behind all that players save in: games that gave way to another device's while every other slot was taken.
    static constexpr int firstSpareSlot = 20, endOfSlots = 30;
    /// As it stands in save texts.
    std::string GetSafeLabel() const;
    void SetLabel(const std::string& safeLabel);
};

}
