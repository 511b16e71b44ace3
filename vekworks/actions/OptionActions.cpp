/*
 * Changes one player option when the action runs. Depending on method, the new value travels in
 * index (language and subtitles) or in volume (the three volumes). AssignValues has to come before
 * Run, since Run hands volume to Options without another range check. A language index is checked
 * only at run time, against the speech manager's languages.
 */
#include "vekworks/actions/OptionActions.h"

#include <algorithm>

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

namespace Vek {

namespace {

std::shared_ptr<ActionOptionSet> make(OptionSetMethod method, int index, float volume = 0) {
    auto made = std::make_shared<ActionOptionSet>();
    made->method = method;
    made->index = index;
    made->volume = volume;
    return made;
}

}

std::shared_ptr<ActionOptionSet> ActionOptionSet::CreateNew_Language(int languageIndex,
                                                                     SplitLanguageType splitLanguageType) {
    auto made = make(OptionSetMethod::Language, languageIndex);
    made->splitLanguageType = splitLanguageType;
    return made;
}
// The bool is kept in index as 1 or 0, which Run turns back with index == 1.
std::shared_ptr<ActionOptionSet> ActionOptionSet::CreateNew_Subtitles(bool newState) {
    return make(OptionSetMethod::Subtitles, newState);
}
std::shared_ptr<ActionOptionSet> ActionOptionSet::CreateNew_SFXVolume(float newVolume) {
    return make(OptionSetMethod::SFXVolume, 0, newVolume);
}
std::shared_ptr<ActionOptionSet> ActionOptionSet::CreateNew_SpeechVolume(float newVolume) {
    return make(OptionSetMethod::SpeechVolume, 0, newVolume);
}
std::shared_ptr<ActionOptionSet> ActionOptionSet::CreateNew_MusicVolume(float newVolume) {
    return make(OptionSetMethod::MusicVolume, 0, newVolume);
}

void ActionOptionSet::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // For subtitles, the parameter behind index is read as a boolean and stored as a number again.
    if (method == OptionSetMethod::Subtitles)
        index = int(AssignBoolean(parameters, indexParameterID, BoolValue(index)));
    // 1.5 becomes 1 and -0.2 becomes 0.
    volume = std::clamp(volume, 0.0f, 1.0f);
}

float ActionOptionSet::Run() {
    switch (method) {
        case OptionSetMethod::Language:
            SetLanguage();
            break;
        case OptionSetMethod::Subtitles:
            Options::SetSubtitles(index == 1);
            break;
        case OptionSetMethod::SFXVolume:
            Options::SetSFXVolume(volume);
            break;
        case OptionSetMethod::SpeechVolume:
            Options::SetSpeechVolume(volume);
            break;
        case OptionSetMethod::MusicVolume:
            Options::SetMusicVolume(volume);
            break;
    }
    return 0;
}

void ActionOptionSet::SetLanguage() const {
    const SpeechManager& speech = KickStarter::speechManager();
    // With three languages, 0 to 2 pass; -1 or 3 changes neither the text nor the voice language.
    if (index < 0 || size_t(index) >= speech.Languages().size()) {
        LogWarning("Could not set language to index: " + std::to_string(index) + " - does this language exist?");
        return;
    }
    const bool isSplit = speech.separateVoiceAndTextLanguages;
    // Without separate languages, splitLanguageType is ignored and the one language is set. With
    // them, TextOnly reaches just this call, VoiceOnly just the next, and TextAndVoice both.
    if (!isSplit || splitLanguageType != SplitLanguageType::VoiceOnly) Options::SetLanguage(index);
    if (isSplit && splitLanguageType != SplitLanguageType::TextOnly) Options::SetVoiceLanguage(index);
}

}
