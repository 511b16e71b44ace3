#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "vekworks/save/files/SaveFile.h"

namespace Vek {

/// Where save texts lie. Whoever hands one over hears through SaveSystem::OnFinishSaveRequest how it went.
class iSaveFileHandler {
public:
    virtual ~iSaveFileHandler() = default;
    virtual std::string GetDefaultSaveLabel(int saveID) = 0;
    virtual void DeleteAll(int profileID) = 0;
    virtual bool Delete(const SaveFile& saveFile) = 0;
    /// Whether Write may be called on a worker thread; else the main thread calls Save.
    virtual bool SupportsSaveThreading() = 0;
    virtual void Save(const SaveFile& saveFile, const std::string& dataToSave) {
        Finish(saveFile, dataToSave, Write(GetSaveFilename(saveFile.saveID, saveFile.profileID), dataToSave));
    }
    /// Touches nothing but the file.
    virtual bool Write(const std::string& fileName, const std::string& dataToSave) = 0;
    /// What else a save calls for, on the main thread.
    virtual void Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful);
    virtual std::string Load(const SaveFile& saveFile, bool doLog) = 0;  // "" for a missing one
    virtual void LoadAsync(const SaveFile& saveFile, bool doLog,
                           const std::function<void(const SaveFile&, const std::string&)>& callback) = 0;
    /// In the order of their ids. Handlers that can't look for themselves are given the names of what exists.
    virtual std::vector<SaveFile> GatherSaveFiles(int profileID,
                                                  const std::vector<std::string>& foundNames = {}) = 0;
    virtual void ExistsSaveFiles(int profileID,
                                 const std::function<void(const std::vector<std::string>&)>& callback) = 0;
    virtual std::optional<SaveFile> GetSaveFile(int saveID, int profileID) = 0;
    virtual std::string GetSaveFilename(int saveID, int profileID) = 0;  // without its folder
    /// No game can go on from the autosave. True if the latest other one has taken its place.
    virtual bool ReplaceAutosave() { return false; }
    virtual bool IsTrialSaveExists() = 0;
    virtual void CopyTrialSaveData(int profileID) = 0;
    virtual std::vector<SaveFile> GatherImportFiles(int profileID, int boolID, const std::string& projectName,
                                                    const std::string& filePrefix) = 0;
    virtual void SaveScreenshot(const SaveFile& saveFile) = 0;
};

}
