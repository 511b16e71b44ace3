#pragma once
#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// Stores the options of each profile as text. A game chooses one with Options::setOptionsFileHandler.
class iOptionsFileHandler {
public:
    virtual ~iOptionsFileHandler() = default;
    virtual void SaveOptions(int profileID, const std::string& dataString, bool showLog) = 0;
    virtual void Flush() = 0;  // writes what a handler may have put off
    virtual SavedText LoadOptions(int profileID, bool showLog) = 0;
    virtual void DeleteOptions(int profileID) = 0;
    virtual int GetActiveProfile() = 0;
    virtual void SetActiveProfile(int profileID) = 0;
    virtual bool DoesProfileExist(int profileID) = 0;
};

/// Stores them in the preferences. Used if the game doesn't choose another.
class OptionsFileHandler_Preferences : public iOptionsFileHandler {
public:
    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    void Flush() override {}
    SavedText LoadOptions(int profileID, bool showLog) override;
    void DeleteOptions(int profileID) override;
    int GetActiveProfile() override;
    void SetActiveProfile(int profileID) override;
    bool DoesProfileExist(int profileID) override;

    static std::string GetPrefKeyName(int profileID);
};

/// Stores each profile in a file.
class OptionsFileHandler_PC : public iOptionsFileHandler {
public:
    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    void Flush() override {}
    SavedText LoadOptions(int profileID, bool showLog) override;
    void DeleteOptions(int profileID) override;
    int GetActiveProfile() override;
    void SetActiveProfile(int profileID) override;
    bool DoesProfileExist(int profileID) override;

    static std::string GetFilePath(int profileID);

protected:
    static std::string fileName(int profileID);
};

/// Uses files named after the game, also for the number of the active profile.
class OptionsFileHandler_SystemFile : public iOptionsFileHandler {
public:
    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    void Flush() override {}
    SavedText LoadOptions(int profileID, bool showLog) override;
    void DeleteOptions(int profileID) override;
    int GetActiveProfile() override;
    void SetActiveProfile(int profileID) override;
    bool DoesProfileExist(int profileID) override;

    static std::string GetProfileFullFilename(int profileID);
    static std::string GetActiveProfileDataFullFilename();
};

}
