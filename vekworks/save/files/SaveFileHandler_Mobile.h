#pragma once
#include "engine/core/Date.h"
#include "engine/frame/Routine.h"
#include "vekworks/save/files/SaveFileHandler.h"

namespace Vek {

/// Each save in a file of its own. The autosave is also kept in the cloud, and for other saves that there is one:
/// where one of the rescue slots is missing then, a save that comes with the game takes its place.
class SaveFileHandler_Mobile : public iSaveFileHandler {
public:
    static constexpr const char* timestampKey_g_ = "save_timestamp";
    static inline bool isSync_g_ = false;  // the cloud has been looked at, so it may be written

    std::string GetDefaultSaveLabel(int saveID) override;
    void DeleteAll(int profileID) override;
    bool Delete(const SaveFile& saveFile) override;
    bool SupportsSaveThreading() override { return true; }
    bool Write(const std::string& fileName, const std::string& dataToSave) override;
    void Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) override;
    std::string Load(const SaveFile& saveFile, bool doLog) override;
    void LoadAsync(const SaveFile&, bool,
                   const std::function<void(const SaveFile&, const std::string&)>&) override {}
    std::vector<SaveFile> GatherSaveFiles(int profileID, const std::vector<std::string>& foundNames = {}) override;
    void ExistsSaveFiles(int, const std::function<void(const std::vector<std::string>&)>&) override {}
    std::optional<SaveFile> GetSaveFile(int saveID, int profileID) override;
    std::string GetSaveFilename(int saveID, int profileID) override;
    bool ReplaceAutosave() override;
    bool IsTrialSaveExists() override;
    void CopyTrialSaveData(int profileID) override;
    std::vector<SaveFile> GatherImportFiles(int profileID, int boolID, const std::string& projectName,
                                            const std::string& filePrefix) override;
    void SaveScreenshot(const SaveFile& /*saveFile*/) override {}

    /// " (12/24/2026)", as the settings want it.
    static std::string GetTimeString(const Engine::Date& dateTime);

    /// Sets an autosave aside that no game can go on from; in a free slot if only its scene can't be opened. Then
    /// it takes the cloud's if that is newer, which any is where there is none here, and makes up for missing
    /// rescue slots; an older one there is replaced. Whichever gives way goes to a free slot. Where no autosave is left
    /// of one, the latest save takes its place.
    static Engine::Routine sync();
    /// For a boot that could not look at the cloud.
    static void forceComplete();
    /// For whoever is about to write to the cloud: a game that another device has put there meanwhile goes to a
    /// free slot.
    static Engine::Routine KeepOthers();
    /// The slot of the last game that gave way, until the player has been told; 0 for none.
    static int OtherGame();
    static void ForgetOtherGame();

protected:
    /// What is said of it before its time: "Save 3".
    static std::string LabelOf(int saveID, bool isImport = false);

private:
    /// Of another game, where saves are looked for to import.
    struct Import {
        int boolID;  // a variable that must be true there; below 0 for none
        std::string projectName, filePrefix;
    };
    std::optional<SaveFile> Describe(int saveID, int profileID, const Import* import);
};

}
