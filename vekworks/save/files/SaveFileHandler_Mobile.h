#pragma once
#include "engine/frame/Routine.h"
#include "engine/text/Date.h"
#include "vekworks/save/files/SaveFileHandler.h"

namespace Vek {

/// Stores each save in a file. The cloud has a copy of the autosave, and a list of the other saves. If one of those
/// is missing here and belongs in a rescue slot, a save that is shipped with the game replaces it.
class SaveFileHandler_Mobile : public iSaveFileHandler {
public:
    static constexpr const char* timestampKey_g_ = "save_timestamp";
    static inline bool isSync_g_ = false;  // the cloud has been read, so it may be written

    std::string GetDefaultSaveLabel(int saveID) override;
    void DeleteAll(int profileID) override;
    bool Delete(const SaveFile& saveFile) override;
    bool SupportsSaveThreading() override { return true; }
    void MakeRoomFor(const SaveFile& saveFile) override;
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

    /// "12/24/2026", depending on the settings. The language is that of Engine::Date.
    static std::string DateText(const Engine::Date& date, std::string_view language = "");
    static std::string GetTimeString(const Engine::Date& dateTime);  // " (12/24/2026)"

    /// Synchronises the autosave with the cloud: the newer of the two replaces the older one, which is kept in a free slot
    /// unless the newer one continues it. Missing rescue slots are also filled. See LocalAutosave for one that can't be
    /// loaded.
    static Engine::Routine sync();
    /// For starting the game without access to the cloud.
    static void forceComplete();
    /// Call it before writing to the cloud: if another device has stored a different game there, that is copied to
    /// a free slot. Throws if that isn't possible: then the cloud must stay as it is.
    static Engine::Routine KeepOthers();

    // Until the player has been informed:

    static int OtherGame();  // the slot of the last game that was replaced; 0 if there is none
    static void ForgetOtherGame();
    static bool IsGameLost();  // the autosave could no longer be loaded; now there is an earlier one, or none
    static void ForgetLostGame();

protected:
    /// The label without the time: "Save 3".
    static std::string LabelOf(int saveID, bool isImport = false);

private:
    /// Another game whose saves can be imported.
    struct Import {
        int boolID;  // a variable that must be true in the save; ignored if below 0
        std::string projectName, filePrefix;
    };
    std::optional<SaveFile> Describe(int saveID, int profileID, const Import* import);
    static void EndAutosave();  // called when it has been deleted
};

}
