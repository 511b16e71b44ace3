#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "vekworks/save/files/SaveFile.h"

namespace Vek {

/// Stores save texts. The result of saving is reported to SaveSystem::OnFinishSaveRequest.
class iSaveFileHandler {
public:
    virtual ~iSaveFileHandler() = default;
    virtual std::string GetDefaultSaveLabel(int saveID) = 0;
    virtual void DeleteAll(int profileID) = 0;
    virtual bool Delete(const SaveFile& saveFile) = 0;
    /// True if Write can be called on a worker thread. Otherwise Save is called on the main thread.
    virtual bool SupportsSaveThreading() = 0;
    virtual void Save(const SaveFile& saveFile, const std::string& dataToSave) {
        Finish(saveFile, dataToSave, TryToWrite(GetSaveFilename(saveFile.saveID, saveFile.profileID), dataToSave));
    }
    /// Called on the main thread before each save.
    virtual void MakeRoomFor(const SaveFile& /*saveFile*/) {}
    /// Must not access anything but the file. It may throw.
    virtual bool Write(const std::string& fileName, const std::string& dataToSave) = 0;
    bool TryToWrite(const std::string& fileName, const std::string& dataToSave);  // never throws
    /// The rest of saving, on the main thread.
    virtual void Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful);
    virtual std::string Load(const SaveFile& saveFile, bool doLog) = 0;  // "" if missing
    virtual void LoadAsync(const SaveFile& saveFile, bool doLog,
                           const std::function<void(const SaveFile&, const std::string&)>& callback) = 0;
    /// Sorted by id. Handlers that can't search for files are given the existing names.
    virtual std::vector<SaveFile> GatherSaveFiles(int profileID,
                                                  const std::vector<std::string>& foundNames = {}) = 0;
    virtual void ExistsSaveFiles(int profileID,
                                 const std::function<void(const std::vector<std::string>&)>& callback) = 0;
    virtual std::optional<SaveFile> GetSaveFile(int saveID, int profileID) = 0;
    virtual std::string GetSaveFilename(int saveID, int profileID) = 0;  // without the folder
    /// Called if the autosave can't be loaded. Returns true if it was replaced with the latest other save.
    virtual bool ReplaceAutosave() { return false; }
    virtual bool IsTrialSaveExists() = 0;
    virtual void CopyTrialSaveData(int profileID) = 0;
    virtual std::vector<SaveFile> GatherImportFiles(int profileID, int boolID, const std::string& projectName,
                                                    const std::string& filePrefix) = 0;
    virtual void SaveScreenshot(const SaveFile& saveFile) = 0;
};

}
