#include "vekworks/speech/SpeechLine.h"

#include "engine/core/Split.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"

namespace Vek {

std::string SpeechLine::GetTranslation(const std::string& originalText, int language) const {
    if (language <= 0) return originalText;
    if (size_t(language) <= translationText.size()) return translationText[language - 1];
    VekDebug::LogWarning("A translation is being requested that does not exist!");
    return originalText;
}

std::string SpeechLine::GetFilename(const std::string& overrideName) const {
    const SpeechManager& settings = KickStarter::speechManager();
    const auto reference = settings.referenceSpeechFiles;
    const bool isByName =
        reference == ReferenceSpeechFiles::ByNamingConvention || reference == ReferenceSpeechFiles::ByAssetBundle;
    if (isByName && !customFilename.empty() && overrideName.empty()) return customFilename;
    const std::string name = GetSubfolderPath(overrideName) + std::to_string(lineID);
    const bool isTranslated =
        reference == ReferenceSpeechFiles::ByAddress && settings.translateAudio && Options::GetVoiceLanguage() > 0;
    return isTranslated ? name + "_" + Options::GetVoiceLanguageName() : name;
}

std::string SpeechLine::GetSubfolderPath(const std::string& overrideName) const {
    std::string name = owner.empty() ? "Narrator" : owner;
    if (isPlayer && textType == Vek_TextType::Speech && !KickStarter::speechManager().usePlayerRealName)
        name = "Player";
    if (!overrideName.empty() && SeparatePlayerAudio()) name = overrideName;
    Engine::replaceAll(name, "£", "_");
    for (size_t at = 0; (at = name.find_first_of("/`'!@$%^&*(){}:;.|<,>?#-=+\"", at)) != name.npos;) name[at] = '_';
    return name;
}

bool SpeechLine::SeparatePlayerAudio() const {
    const SpeechManager& speech = KickStarter::speechManager();
    return isPlayer && textType == Vek_TextType::Speech && owner == "Player" && speech.usePlayerRealName &&
           speech.separateSharedPlayerAudio && SettingsManager::CanSwitchPlayers();
}

}
