#pragma once
#include "vekworks/actionlist/Action.h"

// Actions on what the player chooses for all games.
namespace Vek {

ENUMERATION(OptionSetMethod, Language, Subtitles, SFXVolume, SpeechVolume, MusicVolume)
ENUMERATION(SplitLanguageType, TextAndVoice, TextOnly, VoiceOnly)

class ActionOptionSet final : public Action {
public:
    ACTION(ActionOptionSet, Save, "Set Option", "Set an Options variable to a specific value")
    INPUT(int, index, indexParameterID);  // the language's, or 1 and 0 for subtitles on and off
    INPUT(float, volume, volumeParameterID);
    FIELD(OptionSetMethod, method, OptionSetMethod::Language);
    FIELD(SplitLanguageType, splitLanguageType, SplitLanguageType::TextAndVoice);  // if the game tells them apart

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
