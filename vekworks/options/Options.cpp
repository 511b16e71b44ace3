#include "vekworks/options/Options.h"

#include <utility>

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/files/Preferences.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/files/SaveFile.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

iOptionsFileHandler& Options::OptionsFileHandler() {
    // Made on the first call and kept as the fallback whenever no override is set.
    static OptionsFileHandler_Preferences preferences;
    return optionsFileHandlerOverride ? *optionsFileHandlerOverride : preferences;
}

void Options::setOptionsFileHandler(std::unique_ptr<iOptionsFileHandler> handler) {
    optionsFileHandlerOverride = std::move(handler);
    // The options in memory came from the previous handler, so they are loaded afresh from the new
    // one.
    LoadPrefs();
}

void Options::OnInitPersistentEngine() {
    // Must come before LoadPrefs, which may save while it creates defaults. The global variables
    // don't hold the profile's values yet, and saving them then would replace the stored ones.
    areVariablesDue = true;
    LoadPrefs();
    KickStarter::runtimeLanguages().LoadAssetBundle(GetVoiceLanguage());
    KickStarter::saveSystem().UpdateSaveFileLabels();  // older ones can only be understood now
    // LoadPrefs has raised this event too, but before the voice language's asset bundle was
    // requested.
    EventManager::Call_OnChangeLanguage(GetLanguage());
}

void Options::onEnabled() {
    hear(EventManager::OnInitialiseScene, &Options::OnInitialiseScene);
}

// ---- Storage

namespace {

/// The profile whose options can't be read this time, or -1. Defaults stand in for them, and aren't stored: the next start
/// may find the player's own.
int unreadProfile = -1;

}

// There are three outcomes. Text that parses is returned; text that doesn't is replaced by
// defaults; without text, defaults are made up and, with doSave, become the active options. The
// result is empty if there is no settings manager to take defaults from, or if an existing profile
// can't be read and doSave is off.
std::optional<OptionsData> Options::LoadPrefsFromID(int ID, bool showLog, bool doSave) {
    const bool hasSettings = KickStarter::hasSettingsManager();
    const SavedText text = DoesProfileIDExist(ID) ? OptionsFileHandler().LoadOptions(ID, showLog) : SavedText();
    if (!text.empty()) {
        auto stored = Serializer::DeserializeOptionsData(text);
        if (stored) return std::move(*stored);
        VekDebug::LogWarning("Error retrieving OptionsData for profile #" + std::to_string(ID) +
                             " - rebuilding..\nException: " + stored.refusal.reason);
        const OptionsData fresh = hasSettings ? GenerateDefaultOptionsData(ID) : OptionsData(ID);
        // The damaged text is overwritten here whatever doSave says, but optionsData is left for
        // the caller to set.
        SavePrefsToID(ID, &fresh, false);
        return fresh;
    }
    // A profile that was never stored also gives a missing text, so only its existence tells a
    // failed read from a new profile.
    const bool isUnread = text.isMissing() && DoesProfileIDExist(ID);
    if (!hasSettings || (isUnread && !doSave)) return std::nullopt;
    const OptionsData fresh = GenerateDefaultOptionsData(ID);
    if (doSave) {
        // Has to be set before SavePrefs, which would otherwise store the defaults over the
        // profile that couldn't be read.
        if (isUnread) unreadProfile = ID;
        optionsData = fresh;
        SavePrefs();
    }
    // SavePrefs may have added the linked variables to optionsData, which the local copy lacks.
    return doSave ? optionsData : fresh;
}

// Needs a settings manager, which LoadPrefsFromID checks for first. The label follows from the ID,
// and fields not passed here keep the defaults of OptionsData.
OptionsData Options::GenerateDefaultOptionsData(int ID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    return OptionsData(settings.defaultLanguage, settings.defaultVoiceLanguage, settings.defaultShowSubtitles,
                       settings.defaultSfxVolume, settings.defaultMusicVolume, settings.defaultSpeechVolume, ID);
}

namespace {

/// Replaces a language that no longer exists or is disabled.
void replaceMissingLanguage(int& language, const RuntimeLanguages& languages, const char* warning) {
    if (!KickStarter::hasRuntimeLanguages()) return;  // the languages haven't been loaded yet
    // With three languages, a stored index of 5 logs the warning and becomes 0. If language 0 is
    // disabled, GetEnabledLanguageIndex then picks the replacement. An empty list gives 0 without
    // a warning.
    const int count = int(languages.Languages().size());
    int mended = language;
    if (language < 0 || language >= count) {
        if (count > 0) VekDebug::LogWarning(warning);
        mended = 0;
    }
    if (count > 0 && languages.Languages()[mended].isDisabled) mended = languages.GetEnabledLanguageIndex(mended);
    // The reference points into optionsData, so the new index is in place before the save, which
    // only happens if it differs. Variables are left out because those in memory may not belong to
    // the options just loaded.
    if (std::exchange(language, mended) != mended) Options::SavePrefs(false);
}

}

void Options::LoadPrefs() {
    // Each load gives an unreadable profile another chance.
    unreadProfile = -1;
    optionsData = LoadPrefsFromID(GetActiveProfileID(), true, true);
    const RuntimeLanguages& languages = KickStarter::runtimeLanguages();
    if (!optionsData) {
        VekDebug::LogWarning("No Options Data found!");
    } else {
        replaceMissingLanguage(optionsData->language, languages,
                               "Language set to an invalid index - reverting to original language.");
        // Without separate languages the voice index isn't used, so it is left as it was stored.
        if (KickStarter::speechManager().separateVoiceAndTextLanguages)
            replaceMissingLanguage(optionsData->voiceLanguage, languages,
                                   "Voice language set to an invalid index - reverting to original language.");
        EventManager::Call_OnChangeLanguage(GetLanguage());
    }
    KickStarter::saveSystem().GatherSaveFiles();
}

void Options::SavePrefs(bool updateVariables) {
    // While the variables are due, the linkedVariables text that was loaded is kept and stored
    // again unchanged.
    if (updateVariables && !areVariablesDue && KickStarter::hasRuntimeVariables()) {
        GlobalVariables::DownloadAll();
        if (optionsData)
            optionsData->linkedVariables =
                SaveSystem::CreateVariablesData(GlobalVariables::GetAllVars(), true, VariableLocation::Global);
    }
    SavePrefsToID(GetActiveProfileID(), nullptr, true);
}

void Options::SavePrefsToID(int ID, const OptionsData* data, bool showLog) {
    // Null stands for the active options, whichever ID they are stored under.
    if (!data && optionsData) data = &*optionsData;
    // Once the profile has been deleted, the block is lifted and the ID can be stored again.
    if (ID == unreadProfile && !DoesProfileIDExist(ID)) unreadProfile = -1;  // there is nothing left to keep
    if (!data || ID == unreadProfile) return;
    const std::string text = Serializer::SerializeObject(*data, true, &SaveSystem::OptionsFileFormatHandler());
    // An empty text isn't passed on, so it can't replace options that are already stored.
    if (!text.empty()) OptionsFileHandler().SaveOptions(ID, text, showLog);
}

void Options::UpdateSaveLabels(const std::vector<SaveFile>& files) {
    if (!optionsData) return;
    // Saves 0 and 3 labelled "Cave" and "Inn" give "0:Cave|3:Inn".
    optionsData->saveFileNames = Engine::joined(
        files, "|", [](const SaveFile& file) { return std::to_string(file.saveID) + ":" + file.GetSafeLabel(); });
    SaveNotes::store(files);
    SavePrefs();
    Engine::Preferences::save();  // does nothing if the options are there, too
}

// ---- Language and subtitles

namespace {

/// Null, with a warning, if no options have been loaded.
OptionsData* present() {
    if (Options::optionsData) return &*Options::optionsData;
    VekDebug::LogWarning("Could not find Options data!");
    return nullptr;
}

// Before the languages are available there is nothing to check the index against, so it passes
// unchanged.
int enabledLanguage(int i) {
    return KickStarter::hasRuntimeLanguages() ? KickStarter::runtimeLanguages().GetEnabledLanguageIndex(i) : i;
}

std::string nameOfLanguage(int i) {
    const RuntimeLanguages& languages = KickStarter::runtimeLanguages();
    return i >= 0 && size_t(i) < languages.Languages().size() ? languages.Languages()[i].name : "";
}

}

int Options::GetLanguage() {
    return optionsData ? optionsData->language : 0;
}

// With language 2 and voice language 1, the result is 0 if audio isn't translated, 1 if the
// languages are separate and 2 if they aren't.
int Options::GetVoiceLanguage() {
    const SpeechManager& speech = KickStarter::speechManager();
    if (!optionsData || !speech.translateAudio) return 0;
    return speech.separateVoiceAndTextLanguages ? optionsData->voiceLanguage : optionsData->language;
}

std::string Options::GetLanguageName() {
    return nameOfLanguage(GetLanguage());
}
std::string Options::GetVoiceLanguageName() {
    return nameOfLanguage(GetVoiceLanguage());
}

void Options::SetLanguage(int i) {
    i = enabledLanguage(i);
    OptionsData* data = present();
    if (!data) return;
    data->language = i;
    SavePrefs();
    EventManager::Call_OnChangeLanguage(i);
    // Asks for the voice language rather than i, because a separate voice language doesn't change
    // with the text.
    KickStarter::runtimeLanguages().LoadAssetBundle(GetVoiceLanguage());
}

void Options::SetVoiceLanguage(int i) {
    // Text and voice share one index here, so this changes the text language too and raises its
    // event instead of the one for voices.
    if (!KickStarter::speechManager().separateVoiceAndTextLanguages) {
        SetLanguage(i);
        return;
    }
    i = enabledLanguage(i);
    OptionsData* data = present();
    if (!data) return;
    data->voiceLanguage = i;
    SavePrefs();
    EventManager::Call_OnChangeVoiceLanguage(i);
    KickStarter::runtimeLanguages().LoadAssetBundle(i);
}

bool Options::AreSubtitlesOn() {
    return optionsData && optionsData->showSubtitles;
}

void Options::SetSubtitles(bool showSubtitles) {
    OptionsData* data = present();
    if (!data) return;
    data->showSubtitles = showSubtitles;
    SavePrefs();
    EventManager::Call_OnChangeSubtitles(showSubtitles);
}

// ---- Volume

void Options::SetVolume(SoundType soundType, float newVolume) {
    // A negative volume returns without the warning that present() gives when options are absent.
    OptionsData* data = newVolume < 0 ? nullptr : present();
    if (!data) return;
    if (soundType == SoundType::SFX) data->sfxVolume = newVolume;
    if (soundType == SoundType::Music) data->musicVolume = newVolume;
    if (soundType == SoundType::Speech) data->speechVolume = newVolume;
    SavePrefs();
    EventManager::Call_OnChangeVolume(soundType, newVolume);
}

namespace {

void setMixerVolume(SoundType soundType, float volume) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // Skips the same negative values as SetVolume, so the mixer and the stored options agree.
    if (volume < 0) return;
    if (soundType == SoundType::SFX)
        AdvGame::SetMixerVolume(settings.sfxMixerGroup, settings.sfxAttentuationParameter, volume);
    if (soundType == SoundType::Music)
        AdvGame::SetMixerVolume(settings.musicMixerGroup, settings.musicAttentuationParameter, volume);
    if (soundType == SoundType::Speech)
        AdvGame::SetMixerVolume(settings.speechMixerGroup, settings.speechAttentuationParameter, volume);
}

}

// SetVolume stores the value and tells listeners, then the mixer group gets it. The music and
// speech versions work alike.
void Options::SetSFXVolume(float newVolume) {
    SetVolume(SoundType::SFX, newVolume);
    setMixerVolume(SoundType::SFX, newVolume);
}
void Options::SetMusicVolume(float newVolume) {
    SetVolume(SoundType::Music, newVolume);
    setMixerVolume(SoundType::Music, newVolume);
}
void Options::SetSpeechVolume(float newVolume) {
    SetVolume(SoundType::Speech, newVolume);
    setMixerVolume(SoundType::Speech, newVolume);
}

// Without loaded options the three volumes read as full, not as the defaults in OptionsData.
float Options::GetSFXVolume() {
    return optionsData ? optionsData->sfxVolume : 1;
}
float Options::GetMusicVolume() {
    return optionsData ? optionsData->musicVolume : 1;
}
float Options::GetSpeechVolume() {
    return optionsData ? optionsData->speechVolume : 1;
}

/// Applies the volumes to sounds that are already playing.
void Options::ApplyVolumes() {
    // Sends out the present values without storing anything. A mixer group gets its volume before
    // listeners hear of it.
    for (const auto& [type, volume] : {std::pair(SoundType::Music, GetMusicVolume()),
                                       {SoundType::SFX, GetSFXVolume()},
                                       {SoundType::Speech, GetSpeechVolume()}}) {
        if (KickStarter::settingsManager().volumeControl == VolumeControl::AudioMixerGroups)
            setMixerVolume(type, volume);
        EventManager::Call_OnChangeVolume(type, volume);
    }
}

void Options::OnInitialiseScene() {
    if (KickStarter::settingsManager().volumeControl == VolumeControl::AudioMixerGroups)
        startRoutine(SetMixerVolumes());
}

Engine::Routine Options::SetMixerVolumes() {
    co_await Engine::nextFrame();
    // Without options the getters below would all return 1 and the mixers would start at full
    // volume.
    if (!optionsData) LoadPrefs();
    setMixerVolume(SoundType::Music, GetMusicVolume());
    setMixerVolume(SoundType::SFX, GetSFXVolume());
    setMixerVolume(SoundType::Speech, GetSpeechVolume());
}

}
