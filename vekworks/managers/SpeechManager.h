#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/speech/Language.h"
#include "vekworks/speech/SpeechLine.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

class Char;

ENUMERATION(IfSkipWhileScrolling, DisplayFullText, SkipToNextWaitToken, EndLine, DoNothing)
ENUMERATION(ReferenceSpeechFiles, ByDirectReference, ByNamingConvention, ByAssetBundle, ByAddress)
ENUMERATION(LipSyncMode, Off, FromSpeechText, ReadPamelaFile, ReadSapiFile, ReadPapagayoFile, FaceFX, Salsa2D,
            RogoLipSync)
ENUMERATION(LipSyncOutput, Portrait, PortraitAndCharacter, CharacterTexture)
ENUMERATION(SpeechScrollAudioSource, SFX, Speech)

/// All texts and languages of the game, and how speech is shown and played. The game can change some of it while it
/// runs.
class SpeechManager : public Engine::Asset {
public:
    OBJECT_CLASS(SpeechManager)

    FIELD(std::vector<SpeechLine>, lines);
    FIELD(std::vector<Language>, languages);  // the first is the original language
    /// One bit per Vek_TextType.
    FIELD(int, translatableTextTypes, -1);
    FIELD(bool, separateVoiceAndTextLanguages);

    // ---- Display
    FIELD(bool, forceSubtitles, true);
    FIELD(bool, scrollSubtitles, true);
    FIELD(bool, scrollNarration);
    FIELD(float, textScrollSpeed, 50);  // twice the number of characters per second
    FIELD(bool, displayForever);
    FIELD(bool, displayNarrationForever);
    FIELD(bool, playAnimationForever, true);
    FIELD(float, minimumDisplayTime, 0.5f);
    FIELD(float, screenTimeFactor, 0.1f);  // seconds per character
    FIELD(bool, scrollingTextFactorsLength);
    FIELD(bool, keepTextInBuffer);
    FIELD(bool, resetExpressionsEachLine, true);
    FIELD(bool, usePlayerRealName);
    FIELD(bool, separateLines);
    FIELD(float, separateLinePause, 1);  // seconds
    FIELD(float, waitTimeOffset);        // seconds added after each line

    // ---- Skipping
    FIELD(bool, allowSpeechSkipping);
    FIELD(bool, allowGameplaySpeechSkipping);
    FIELD(bool, canSkipWithMouseClicks, true);
    FIELD(float, skipThresholdTime);  // seconds before a line can be skipped
    FIELD(IfSkipWhileScrolling, ifSkipWhileScrolling, IfSkipWhileScrolling::DisplayFullText);

    // ---- Audio
    FIELD(bool, searchAudioFiles, true);
    FIELD(bool, syncSubtitlesToAudio);
    FIELD(ReferenceSpeechFiles, referenceSpeechFiles, ReferenceSpeechFiles::ByDirectReference);
    FIELD(bool, translateAudio);
    FIELD(bool, fallbackAudio);
    FIELD(bool, relegateBackgroundSpeechAudio);
    FIELD(bool, separateSharedPlayerAudio);
    FIELD(float, musicDucking);  // how much quieter it is during speech, from 0 to 1
    FIELD(float, sfxDucking);    // the same
    FIELD(Engine::Ref<Engine::AudioClip>, textScrollCLip);
    FIELD(Engine::Ref<Engine::AudioClip>, narrationTextScrollCLip);
    FIELD(SpeechScrollAudioSource, speechScrollAudioSource, SpeechScrollAudioSource::SFX);
    FIELD(bool, playScrollAudioEveryCharacter, true);
    FIELD(LipSyncMode, lipSyncMode, LipSyncMode::FromSpeechText);
    FIELD(LipSyncOutput, lipSyncOutput, LipSyncOutput::Portrait);

    const std::vector<Language>& Languages() const { return languages; }
    SpeechLine* GetLine(int lineID);
    /// The file of a line's audio by naming convention: "speech/Mara12", or "speech/Deutsch/Mara12" if audio is
    /// translated; "lipsync/Mara12" for lip sync data. Just the name in a bundle or as an address.
    std::string GetAutoAssetPathAndName(const SpeechLine& line, const Char* speaker, const std::string& language,
                                        bool isLipsync = false) const;
    bool IsTextTypeTranslatable(Vek_TextType textType) const;
    bool UseFileBasedLipSyncing() const;
    bool LipSyncingIsAudioBased() const;
    /// True if lines refer to their audio directly or by address instead of by name. By address, the direct
    /// reference is the fallback.
    bool LinesNameVoices() const {
        return referenceSpeechFiles == ReferenceSpeechFiles::ByDirectReference ||
               referenceSpeechFiles == ReferenceSpeechFiles::ByAddress;
    }
    void Upgrade() {}

    /// Fills up missing translations, for which the original text is shown.
    void finish() override;

private:
    std::unordered_map<int, size_t> places;  // in the list, by number; the list may have changed since
};

}
