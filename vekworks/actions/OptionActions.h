#pragma once
#include "vekworks/actionlist/Action.h"

// Actions on the player's options, which apply to all saved games.
namespace Vek {

ENUMERATION(OptionSetMethod, Language, Subtitles, SFXVolume, SpeechVolume, MusicVolume)
ENUMERATION(SplitLanguageType, TextAndVoice, TextOnly, VoiceOnly)

class ActionOptionSet final : public Action {
public:
    ACTION(ActionOptionSet, Save, "Set Option", "Set an Options variable to a specific value")
    INPUT(int, index, indexParameterID);      // of the language; for subtitles 1 means on, 0 off
    INPUT(float, volume, volumeParameterID);  // 0 to 1
    FIELD(OptionSetMethod, method, OptionSetMethod::Language);
    /// Only if the speech manager separates the two.
    FIELD(SplitLanguageType, splitLanguageType, SplitLanguageType::TextAndVoice);

    static std::shared_ptr<ActionOptionSet> CreateNew_Language(
        int languageIndex, SplitLanguageType splitLanguageType = SplitLanguageType::TextAndVoice);
    static std::shared_ptr<ActionOptionSet> CreateNew_Subtitles(bool newState);
    static std::shared_ptr<ActionOptionSet> CreateNew_SFXVolume(float newVolume);
    static std::shared_ptr<ActionOptionSet> CreateNew_SpeechVolume(float newVolume);
    static std::shared_ptr<ActionOptionSet> CreateNew_MusicVolume(float newVolume);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    void SetLanguage() const;
};

}
