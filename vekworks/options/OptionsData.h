#pragma once
#include <vector>

#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// The stored options of a profile.
class OptionsData {
public:
    FIELD(int, language);  // 0 is the original language
    FIELD(int, voiceLanguage);
    FIELD(bool, showSubtitles);
    FIELD(float, sfxVolume, 0.9f);
    FIELD(float, musicVolume, 0.6f);
    FIELD(float, speechVolume, 1);
    FIELD(SavedText, linkedVariables, "");  // see SaveSystem::CreateVariablesData
    FIELD(SavedText, saveFileNames, "");    // "0:label|3:label"
    FIELD(int, lastSaveID, -1);
    FIELD(SavedText, previousSaveIDs, "");  // "4;7"
    FIELD(SavedText, label, "Profile 1");
    FIELD(int, ID);

    OptionsData() = default;
    explicit OptionsData(int ID);
    OptionsData(int language, int voiceLanguage, bool showSubtitles, float sfxVolume, float musicVolume,
                float speechVolume, int ID);
    /// Copies the options for a new profile.
    OptionsData(const OptionsData& source, int ID);

    std::vector<int> GetPreviousSaveIDs() const;
    void SetPreviousSaveIDs(const std::vector<int>& saveIDs);
};

}
