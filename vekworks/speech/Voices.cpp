// Finds the audio of speech lines.
#include "engine/sound/AudioClip.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

/// The audio for the current voice language, or the original if that is the fallback.
template <class T>
T* ofVoiceLanguage(const SpeechManager& settings, const Engine::Ref<T>& original,
                   const std::vector<Engine::Ref<T>>& translations) {
    // Language 0 is the original. Translations start at language 1, so language 2 is found at
    // index 1.
    const int language = Options::GetVoiceLanguage();
    T* replacement = language <= 0 || settings.fallbackAudio ? original.get() : nullptr;
    // With two translations, language 3 gets the original if fallbackAudio is set, and null if
    // not. An empty entry in the list is treated the same way below.
    if (language <= 0 || !settings.translateAudio || size_t(language) > translations.size()) return replacement;
    T* translated = translations[size_t(language) - 1];
    return translated ? translated : replacement;
}

}

// Null if the line is unknown or has no audio. Depending on the settings, the clip comes from the
// line itself or from a file whose name is made from the line, the speaker and the voice language.
// A file that isn't an AudioClip also gives null.
Engine::AudioClip* RuntimeLanguages::GetSpeechAudioClip(int lineID, Char* speaker) {
    const SpeechManager& settings = KickStarter::speechManager();
    const SpeechLine* line = FindLine(lineID);
    if (!line) return nullptr;
    if (settings.LinesNameVoices())
        return ofVoiceLanguage(settings, line->customAudioClip, line->customTranslationAudioClips);
    return dynamic_cast<Engine::AudioClip*>(LoadVoiceFile(*line, speaker, currentAudioAssetBundle, false));
}

Engine::Asset* RuntimeLanguages::GetSpeechLipsyncFile(int lineID, Char* speaker) {
    const SpeechManager& settings = KickStarter::speechManager();
    const SpeechLine* line = FindLine(lineID);
    if (!line) return nullptr;
    if (settings.LinesNameVoices())
        return ofVoiceLanguage(settings, line->customLipsyncFile, line->customTranslationLipsyncFiles);
    return LoadVoiceFile(*line, speaker, currentLipsyncAssetBundle, true);
}

// Looks for the file under its automatic name, either as it is or below the bundle's name. A file
// that can't be had in these two modes leaves a warning and gives null; in other modes the result
// is null without a warning.
Engine::Asset* RuntimeLanguages::LoadVoiceFile(const SpeechLine& line, Char* speaker, const Bundle& bundle,
                                               bool isLipsync) const {
    const SpeechManager& settings = KickStarter::speechManager();
    const std::string kind = isLipsync ? "lipsync" : "audio", capital = isLipsync ? "Lipsync" : "Audio";
    const std::string name =
        settings.GetAutoAssetPathAndName(line, speaker, Options::GetVoiceLanguageName(), isLipsync);
    if (settings.referenceSpeechFiles == ReferenceSpeechFiles::ByNamingConvention) {
        if (Engine::Assets::contains(name)) return Engine::Assets::load(name);
        VekDebug::LogWarning(capital + " file 'Resources/" + name + "' not found in Resources folder.");
    } else if (settings.referenceSpeechFiles == ReferenceSpeechFiles::ByAssetBundle) {
        const std::string cannot = "Cannot load " + kind + " file ";
        // This is asked before the name, because a bundle that is being loaded has no name yet and
        // would be reported as not loaded.
        if (isLoadingBundle) {
            VekDebug::LogWarning(cannot + "from AssetBundle as the AssetBundle is still being loaded.");
        } else if (bundle.name.empty()) {
            VekDebug::LogWarning(cannot + "'" + name + "' from AssetBundle as no AssetBundle is currently loaded.");
        } else {
            // For a bundle "voices" and a file "Ann12" the address is "voices/Ann12".
            const std::string address = bundle.name + "/" + name;
            if (Engine::Assets::contains(address)) return Engine::Assets::load(address);
            VekDebug::LogWarning(capital + " file '" + name + "' not found in Asset Bundle '" + bundle.name + "'.");
        }
    }
    return nullptr;
}

// ---- Bundles

Engine::Routine RuntimeLanguages::LoadBundles(int language) {
    // The flag doubles as the range check. A language outside the list leaves the current bundles
    // as they are and raises no event.
    isLoadingBundle = language >= 0 && size_t(language) < languages.size();
    if (!isLoadingBundle) co_return;
    co_await LoadBundle(currentAudioAssetBundle, languages[size_t(language)].audioAssetBundle);
    if (KickStarter::speechManager().UseFileBasedLipSyncing())
        co_await LoadBundle(currentLipsyncAssetBundle, languages[size_t(language)].lipsyncAssetBundle);
    // Cleared before the event, so that listeners can already fetch voices from the new bundles.
    isLoadingBundle = false;
    EventManager::Call_OnLoadSpeechAssetArchive(language);
}

// The name is taken by value, because the routine is suspended while it loads and a reference
// might not last that long.
Engine::Routine RuntimeLanguages::LoadBundle(Bundle& bundle, std::string name) {
    if (name == bundle.name) co_return;
    // The old bundle is let go before the new one is loaded, and also if the new name is empty or
    // leads to nothing.
    bundle = {};
    if (name.empty()) co_return;
    std::vector<Engine::AssetLoad> contents;
    // The loads are all started before the first one is awaited, so they needn't run one after
    // another.
    for (const std::string& address : Engine::Assets::addressesBelow(name))
        contents.push_back(Engine::Assets::loadAsync(address));
    if (contents.empty()) {
        VekDebug::LogWarning("Failed to load AssetBundle '" + name + "'");
        co_return;
    }
    for (const Engine::AssetLoad& one : contents) co_await Engine::finished(one);
    // The name is set only when everything has finished. After a failure it stays empty, so asking
    // for the same bundle again makes a new attempt.
    bundle = {std::move(name), std::move(contents)};
}

}
