#pragma once
#include "engine/frame/Job.h"
#include "vekworks/save/files/SaveFile.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"

namespace Vek {

class iSaveFileHandler;

/// A single save in progress. It has a copy of the game's data, converts it to text and writes that to a file. If
/// threading is enabled in the settings, this happens in the background.
class SaveOperation {
public:
    SaveOperation(SaveData saveData, std::vector<SingleLevelData> allLevelData, SaveFile requestedSave);

    const SaveFile& RequestedSave() const { return requestedSave; }
    bool Matches(const SaveFile& saveFile) const { return saveFile.IsSameSlot(requestedSave); }

    void BeginOperation();
    bool HasBegun() const { return hasBegun; }
    bool IsWorking() const { return writing.isValid() && !writing.isDone(); }
    /// Waits for the background work if necessary. The file handler then informs the save system.
    void SendSaveToFile();
    bool IsSent() const { return isSent; }

private:
    struct Written {
        std::string allData;
        bool wasSuccessful = false;
    };

    SaveData saveData;
    std::vector<SingleLevelData> allLevelData;
    SaveFile requestedSave;
    Engine::Job<Written> writing;
    bool hasBegun = false, isSent = false;
};

}
