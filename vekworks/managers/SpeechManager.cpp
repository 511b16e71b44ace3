#include "vekworks/managers/SpeechManager.h"

namespace Vek {

SpeechLine* SpeechManager::GetLine(int lineID) {
    for (SpeechLine& line : lines)
        if (line.lineID == lineID) return &line;
    return nullptr;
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
