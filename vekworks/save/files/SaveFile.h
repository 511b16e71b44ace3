#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Ref.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// What was so when a game was saved. SaveSummary makes the text of it that players read. These texts may be tokens.
struct SaveNote {
    std::string place, objective;  // where the player was, and what they pursued there
    std::string progress;          // how much they had found, such as "2/5"
    int64_t time = 0;              // see Engine::Date::local; 0 if it isn't shown
};

/// A save, as shown in lists.
class SaveFile {
public:
    int saveID = 0;  // 0 is the autosave
    int profileID = 0;
    std::string label;
    std::optional<SaveNote> note;  // shown in place of the label; none if the save was given one of its own
    bool hasNews = true;           // false for an autosave that only tells where everybody stands by now
    Engine::Ref<Engine::Texture> screenShot;
    std::string fileName;            // full path, like the next one
    std::string screenshotFilename;  // "" if there is none
    int updatedTime = 0;             // for sorting: smaller is newer; 0 for the autosave

    SaveFile() = default;
    /// `time` is in seconds since the start of 2015.
    SaveFile(int saveID, int profileID, std::string label, std::string fileName, Engine::Texture* screenShot,
             std::string screenshotFilename, int time);

    bool IsAutoSave() const { return saveID == 0; }
    bool IsSameSlot(const SaveFile& other) const { return saveID == other.saveID && profileID == other.profileID; }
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
