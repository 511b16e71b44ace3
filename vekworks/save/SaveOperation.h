#pragma once
#include "engine/frame/Job.h"
#include "vekworks/save/files/SaveFile.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"

namespace Vek {

class iSaveFileHandler;

/// One save on its way: a copy of all that the game was when it was asked for becomes a text, and that a file.
/// Where the settings want threads, both happen beside the frames.
class SaveOperation {
public:
    SaveOperation(SaveData saveData, std::vector<SingleLevelData> allLevelData, SaveFile requestedSave);

    const SaveFile& RequestedSave() const { return requestedSave; }
    bool Matches(const SaveFile& saveFile) const {
        return saveFile.saveID == requestedSave.saveID && saveFile.profileID == requestedSave.profileID;
    }

    void BeginOperation();
    bool HasBegun() const { return hasBegun; }
    bool IsWorking() const { return writing.isValid() && !writing.isDone(); }
    /// Waits for the work if need be. The file handler then reports to the save system.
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
