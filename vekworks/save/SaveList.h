#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "vekworks/save/files/SaveFile.h"
#include "vekworks/save/files/SaveFileHandler.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// The active profile's saved games, as shown in menus. A slot is a position in the list; an id is the save's own
/// number.
class SaveList {
public:
    static constexpr int MAX_SAVES = 20;  // the ids of saves that players can make are below this

    std::vector<SaveFile> foundSaveFiles, foundImportFiles;
    std::vector<std::string> foundSaveFileExists;  // file names, for handlers that can't search for files
    bool isTrialSaveExists = false;
    bool isSaveDataExistenceCheckCompleted = false;

    static const std::string& PersistentDataPath();
    static std::string PathOf(const std::string& fileName) { return PersistentDataPath() + "/" + fileName; }
    static std::string FilePrefix();  // for the game's files and stored options

    static iSaveFileHandler& SaveFileHandler();
    static inline std::unique_ptr<iSaveFileHandler> saveFileHandlerOverride;
    static std::string SaveLabel();
    static std::string ImportLabel();
    static std::string AutosaveLabel();
    static std::string GenerateSaveSuffix(int saveID, int profileID = -1);  // -1 for the active profile
    static std::string GetSaveExtension();

    void GatherSaveFiles();
    void UpdateSaveFileLabels();  // applies the labels that are stored in the options
    /// Only logs a warning, because this build can't import saves.
    void GatherImportFiles(const std::string& projectName, const std::string& filePrefix, int boolID);
    void CheckSaveDataExistence(const std::function<void()>& callback);
    void CopyTrialSaveData();  // makes the demo's save the autosave, unless there is one

    // `useSaveID` decides which of the two numbers before it counts.
    static bool DoesSaveExist(int elementSlot, int saveID, bool useSaveID);
    static bool DoesSaveExist(int saveID) { return DoesSaveExist(0, saveID, true); }
    static bool DoesImportExist(int saveID);
    int GetNumSaves(bool includeAutoSaves = true) const;
    static int GetNumSlots();  // the same as GetNumSaves(true)
    static int GetNumImportSlots();
    static std::string GetSaveSlotLabel(int elementSlot, int saveID, bool useSaveID);
    static std::string GetImportSlotLabel(int elementSlot, int saveID, bool useSaveID);
    static Engine::Texture* GetSaveSlotScreenshot(int elementSlot, int saveID, bool useSaveID);
    static Engine::Texture* GetImportSlotScreenshot(int elementSlot, int saveID, bool useSaveID);
    const SaveFile* GetSaveFile(int saveID) const;

    static void DeleteSave(int saveID);
    void DeleteSave(int elementSlot, int saveID, bool useSaveID);
    void RenameSave(const std::string& newLabel, int saveIndex);
    void RenameSaveByID(const std::string& newLabel, int saveID);
    void DeleteProfile(int profileIndex = -2, bool includeActive = true);  // -2 for the active profile
    void DeleteProfileID(int profileID);

protected:
    ~SaveList() = default;
    /// Called before deleting one save of a profile, or all. Otherwise one that is still to be written would reappear.
    virtual void EndSaving(int profileID, std::optional<int> saveID = {}) = 0;
};

}
