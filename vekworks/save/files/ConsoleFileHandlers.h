#pragma once
#include "vekworks/options/OptionsFileHandler.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

// Saves and options on consoles. This build doesn't include the consoles' storage, so nothing is saved, although
// Write reports success. To add it, implement NintendoSaveManager and set SaveSystem::saveFileHandlerOverride.
namespace Vek {

class NintendoSaveManager {
public:
    static void Init() {}
    static std::string GetSavePath(const std::string& /*fileName*/) { return ""; }
    static std::string GetSaveDirectory() { return ""; }
    static bool IsExistFile(const std::string& /*fileName*/) { return false; }
    static void Save(const std::string& /*fileName*/, const std::string& /*text*/) {}
    static std::string Load(const std::string& /*fileName*/) { return ""; }
    static void DeleteSaveData(const std::string& /*fileName*/) {}
    static void DeleteSaveDatas(const std::vector<std::string>& /*fileNames*/) {}
    static std::string GetOptionPath() { return ""; }
    static bool IsExistOptionData() { return false; }
    static void SaveOptionData(const std::string& /*text*/) {}
    static std::string LoadOptionData() { return ""; }
    static void Flush() {}
    static void ClearBuffer() {}
};

/// Uses the same slots and labels as the mobile version, but without the time and the cloud.
class SaveFileHandler_Console : public SaveFileHandler_Mobile {
public:
    void Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) override;
    bool Delete(const SaveFile& saveFile) override;
    void DeleteAll(int profileID) override;
    std::optional<SaveFile> GetSaveFile(int saveID, int profileID) override;
    bool IsTrialSaveExists() override { return false; }
    void CopyTrialSaveData(int /*profileID*/) override {}

protected:
    virtual bool Exists(const std::string& fileName) = 0;
    virtual void Remove(const std::vector<std::string>& /*fileNames*/) {}
};

class SaveFileHandler_Switch : public SaveFileHandler_Console {
public:
    bool Write(const std::string& fileName, const std::string& dataToSave) override;
    std::string Load(const SaveFile& saveFile, bool doLog) override;

protected:
    bool Exists(const std::string& fileName) override { return NintendoSaveManager::IsExistFile(fileName); }
    void Remove(const std::vector<std::string>& names) override { NintendoSaveManager::DeleteSaveDatas(names); }
};

/// This platform can't search for files.
class SaveFileHandler_PS5 : public SaveFileHandler_Console {
public:
    bool Write(const std::string& /*fileName*/, const std::string& /*dataToSave*/) override { return true; }
    std::string Load(const SaveFile& /*saveFile*/, bool /*doLog*/) override { return ""; }
    std::vector<SaveFile> GatherSaveFiles(int profileID, const std::vector<std::string>& foundNames = {}) override;

protected:
    bool Exists(const std::string& fileName) override;

private:
    std::vector<std::string> names;
};

class OptionsFileHandler_PS5 : public iOptionsFileHandler {
public:
    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    void Flush() override {}
    SavedText LoadOptions(int /*profileID*/, bool /*showLog*/) override { return ""; }
    void DeleteOptions(int profileID) override;
    int GetActiveProfile() override { return 0; }
    void SetActiveProfile(int /*profileID*/) override {}
    bool DoesProfileExist(int /*profileID*/) override { return false; }
};

}
