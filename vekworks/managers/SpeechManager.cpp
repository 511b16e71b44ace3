/*
 * Prepares the list of texts for lookup by number and answers questions about translation, audio
 * file names and lip sync. Finishing the asset indexes the lines and evens out their translations,
 * and later lookups use that index but check it against the list, which may have changed since.
 */
#include "vekworks/managers/SpeechManager.h"

#include "engine/core/Log.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

void SpeechManager::finish() {
    // The original language takes no translation slot: with three languages, a line that has one
    // translation gets its own text as the second.
    const size_t translations = languages.empty() ? 0 : languages.size() - 1;
    places.reserve(lines.size());
    for (SpeechLine& line : lines) {
        const std::string number = std::to_string(line.lineID);
        // The first line with a number keeps its place; negative numbers may repeat without a
        // warning.
        if (!places.emplace(line.lineID, &line - lines.data()).second && line.lineID >= 0)
            Engine::Log::warning(VekDebug::PlaceOf(this) + ": two texts have the number " + number);
        // Must come before the resize, which would hide how many translations the line really had.
        line.given = line.translationText.size();
        if (line.translationText.size() > translations)
            Engine::Log::warning(VekDebug::PlaceOf(this) + ": the text " + number +
                                 " has more translations than there are languages");
        else
            line.translationText.resize(translations, line.text);
    }
}

SpeechLine* SpeechManager::GetLine(int lineID) {
    const auto known = places.find(lineID);
    const bool isThere =
        known != places.end() && known->second < lines.size() && lines[known->second].lineID == lineID;
    // A stale or missing place costs a search through the list. The pointer is into the vector, so
    // it dies when that reallocates.
    return isThere ? &lines[known->second] : firstWith(lines, lineID, &SpeechLine::lineID);
}

std::string SpeechManager::GetAutoAssetPathAndName(const SpeechLine& line, const Char* speaker,
                                                   const std::string& language, bool isLipsync) const {
    const std::string name =
        line.GetFilename(speaker && line.SeparatePlayerAudio() ? speaker->object().name() : "");
    if (referenceSpeechFiles != ReferenceSpeechFiles::ByNamingConvention) return name;
    const bool isTranslated = translateAudio && !languages.empty() && language != languages[0].name;
    return (isLipsync ? "lipsync/" : "speech/") + (isTranslated ? language + "/" : "") + name;
}

bool SpeechManager::IsTextTypeTranslatable(Vek_TextType textType) const {
    // The shift binds first: a mask of 5 allows types 0 and 2, but not 1.
    return translatableTextTypes >> int(textType) & 1;
}

bool SpeechManager::UseFileBasedLipSyncing() const {
    return lipSyncMode == LipSyncMode::ReadPamelaFile || lipSyncMode == LipSyncMode::ReadSapiFile ||
           lipSyncMode == LipSyncMode::ReadPapagayoFile || lipSyncMode == LipSyncMode::RogoLipSync;
}

bool SpeechManager::LipSyncingIsAudioBased() const {
    return lipSyncMode != LipSyncMode::Off && lipSyncMode != LipSyncMode::FromSpeechText;
}

}
