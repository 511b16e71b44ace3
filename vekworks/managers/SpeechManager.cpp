#include "vekworks/managers/SpeechManager.h"

#include "vekworks/character/Char.h"
#include "vekworks/core/Ids.h"

namespace Vek {

SpeechLine* SpeechManager::GetLine(int lineID) {
    return firstWith(lines, lineID, &SpeechLine::lineID);
}

std::string SpeechManager::GetAutoAssetPathAndName(const SpeechLine& line, const Char* speaker,
                                                   const std::string& language, bool isLipsync) const {
    const std::string name =
        line.GetFilename(speaker && line.SeparatePlayerAudio() ? speaker->object().name() : "");
    if (referenceSpeechFiles == ReferenceSpeechFiles::ByAssetBundle) return name;
    const bool isTranslated = translateAudio && !languages.empty() && language != languages[0].name;
    return (isLipsync ? "lipsync/" : "speech/") + (isTranslated ? language + "/" : "") + name;
}

bool SpeechManager::IsTextTypeTranslatable(Vek_TextType textType) const {
    return translatableTextTypes >> int(textType) & 1;
}

bool SpeechManager::UseFileBasedLipSyncing() const {
    return lipSyncMode == LipSyncMode::ReadPamelaFile || lipSyncMode == LipSyncMode::ReadSapiFile ||
           lipSyncMode == LipSyncMode::ReadPapagayoFile || lipSyncMode == LipSyncMode::RogoLipSync;
}

bool SpeechManager::LipSyncingIsAudioBased() const {
    return lipSyncMode > LipSyncMode::FromSpeechText;
}

}
