#pragma once
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/options/OptionsData.h"
#include "vekworks/options/OptionsFileHandler.h"

namespace Vek {

class GVar;
class SaveFile;

/// The options of each profile; there can be up to 50. The active profile's options are in memory and are stored
/// after each change. An index refers to the existing profiles, without the active one unless `includeActive` is
/// set; an id is the profile's own number.
class Options : public Engine::Component {
public:
    COMPONENT(Options)

    static constexpr int maxProfiles = 50;
    static inline std::optional<OptionsData> optionsData;  // of the active profile; empty before the first load
    /// Set after loading a profile until its variables have been applied. Until then they mustn't be saved.
    static inline bool areVariablesDue = false;

    static iOptionsFileHandler& OptionsFileHandler();
    static void setOptionsFileHandler(std::unique_ptr<iOptionsFileHandler> handler);  // null for the preferences

    void OnInitPersistentEngine();
    void onEnabled() override;
    static void DrawStatus();

    // ---- Storage

    static void LoadPrefs();
    /// If the profile has no options yet, returns the defaults. With `doSave`, these also become the active profile's.
    static std::optional<OptionsData> LoadPrefsFromID(int ID, bool showLog = false, bool doSave = true);
    static std::optional<OptionsData> LoadDefaultPrefs() { return LoadPrefsFromID(0, false, false); }
    static OptionsData GenerateDefaultOptionsData(int ID);
    static void SavePrefs(bool updateVariables = true);
    /// Without `data`, stores the active profile's options.
    static void SavePrefsToID(int ID, const OptionsData* data = nullptr, bool showLog = false);
    static void SaveDefaultPrefs(const OptionsData& data) { SavePrefsToID(0, &data, false); }
    static void Flush() { OptionsFileHandler().Flush(); }
    static void UpdateSaveLabels(const std::vector<SaveFile>& files);

    // ---- Profiles

    static int GetActiveProfileID();
    static void SetActiveProfileID(int ID) { OptionsFileHandler().SetActiveProfile(ID); }
    static bool DoesProfileIDExist(int ID);
    static bool DoesProfileExist(int index, bool includeActive = true);
    static bool DoesProfileExist(const std::string& label);
    static int ProfileIndexToID(int index, bool includeActive = true);  // -1 if the index is too high
    static int FindFirstEmptyProfileID();                               // 0 if all are in use
    static int GetNumProfiles();
    static std::string GetProfileName(int index = -1, bool includeActive = true);  // -1 for the active one
    static std::string GetProfileIDName(int ID);
    static bool SwitchProfile(int index, bool includeActive);
    static bool SwitchProfileID(int ID);
    /// Copies the present options and switches to them. Returns the new id, or -1 if there are too many profiles.
    static int CreateProfile(const std::string& label = "");
    /// An index of -2 means the active profile.
    static void RenameProfile(const std::string& newProfileLabel, int profileIndex = -2, bool includeActive = true);
    static void RenameProfileID(const std::string& newProfileLabel, int ID);
    static void DeleteProfilePrefs(int ID);  // if it is active, switches to the first of the others
    static void DeleteDefaultProfile() { DeleteProfilePrefs(0); }
    /// A global variable with its value in another profile.
    static std::optional<GVar> GetProfileVariable(int profileID, int variableID);

    // ---- Language, subtitles and volume

    static int GetLanguage();
    static int GetVoiceLanguage();
    static std::string GetLanguageName();
    static std::string GetVoiceLanguageName();
    static void SetLanguage(int i);
    static void SetVoiceLanguage(int i);
    static bool AreSubtitlesOn();
    static void SetSubtitles(bool showSubtitles);

    /// From 0 to 1; below 0 changes nothing. Doesn't set the volume of mixer groups, which the next three do.
    static void SetVolume(SoundType soundType, float newVolume);
    static void SetSFXVolume(float newVolume);
    static void SetMusicVolume(float newVolume);
    static void SetSpeechVolume(float newVolume);
    static float GetSFXVolume();
    static float GetMusicVolume();
    static float GetSpeechVolume();

private:
    void OnInitialiseScene();
    static Engine::Routine SetMixerVolumes();
    static void ApplyVolumes();

    static inline std::unique_ptr<iOptionsFileHandler> optionsFileHandlerOverride;
};

}
