#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/speech/LipSyncShape.h"

namespace Engine {
class Asset;
class AudioClip;
class AudioSource;
}

namespace Vek {

class ActionList;
class ActionListAsset;
class Char;
class Sound;
class Speech;
enum class LipSyncMode : int;

/// Holds the lines that are spoken now, the newest last.
class Dialog : public Engine::Component {
public:
    COMPONENT(Dialog)

    using Call = std::function<void()>;

    FIELD(Engine::Ref<Sound>, narratorSound);
    FIELD(float, conversationDelay, 0.3f);
    /// Tags that a line which scrolls may contain; one that ends in "=" takes a value.
    FIELD(std::vector<std::string>, richTextTags, "s", "u", "sub", "sup", "link=", "b", "i", "size=", "color=",
          // and what else is no letter where the line is typed
          "ruby=", "align=", "waitfor=", "word1", "word2", "word3");
    /// For each of these, "[key:value]" in a line tells OnSpeechToken when the line comes to it.
    FIELD(std::vector<std::string>, speechEventTokenKeys);

    const std::vector<std::string>& SpeechEventTokenKeys() const { return speechEventTokenKeys; }
    void setSpeechEventTokenKeys(std::vector<std::string> keys) { speechEventTokenKeys = std::move(keys); }

    // ---- Speaking. None when the line must not be spoken again.

    /// Nobody speaks a narration. While the game is played, every line is one in the background.
    Speech* StartDialog(Char* speaker, const std::string& text, bool isBackground = false, int lineID = -1,
                        bool noAnimation = false, bool preventSkipping = false,
                        Engine::AudioClip* audioOverride = nullptr, Engine::Asset* lipsyncOverride = nullptr,
                        bool isAfterHide = false);
    /// A line of the speech manager.
    Speech* StartDialog(Char* speaker, int lineID, bool isBackground = false, bool noAnimation = false);

    // ---- Ending

    /// The character's first line. With `isWait` it fades away: `callback` runs now, `lastcallback` once it has
    /// gone.
    void EndSpeechByCharacter(Char* character, bool isWait = false, Call callback = {}, Call lastcallback = {});
    bool FadeOutSpeechByCharacter(Char* character);
    /// All that match.
    void KillDialog(bool stopCharacter, bool forceMenusOff, SpeechMenuLimit speechMenuLimit = SpeechMenuLimit::All,
                    SpeechMenuType speechMenuType = SpeechMenuType::All, const std::string& limitToCharacters = "");
    void KillDialog(Speech* speech);
    void EndBackgroundSpeechAudio(const Speech* speech);

    // ---- Who speaks

    Speech* GetLatestSpeech() const;
    Speech* GetLiveSpeechWithID(int lineID) const;
    bool LineIsPlaying(int lineID) const { return GetLiveSpeechWithID(lineID); }
    bool CharacterIsSpeaking(const Char* character) const;
    bool NarrationIsPlaying() const { return CharacterIsSpeaking(nullptr); }
    Char* GetSpeakingCharacter() const;
    std::string GetSpeaker(int languageNumber = 0) const;
    bool FoundAudio() const;
    bool AudioIsPlaying() const;  // and can be heard
    bool IsAnySpeechPlaying(bool ignoreBackgroundSpeech = false) const;

    // ---- Skip mode: the lines run by, five times as fast, until their list ends

    bool isSkip = false;
    void SwitchSkip();
    void SkipChange(bool skip) { isSkip = skip; }
    /// The lists by this name are sounds, which end all the time: they don't end skip mode.
    static inline std::function<bool(const std::string&)> IsSoundCue;

    // ---- Sound

    Engine::AudioSource* GetNarratorAudioSource();
    virtual void PlayScrollAudio(Char* speaker);
    virtual std::vector<LipSyncShape> GenerateLipSyncShapes(LipSyncMode lipSyncMode, int lineID, Char* speaker,
                                                            const std::string& language, const std::string& message,
                                                            Engine::Asset* lipsyncOverride);

    void _Update();
    void _LateUpdate();
    void onEnabled() override;
    void onDisabled() override;

private:
    using Line = std::shared_ptr<Speech>;

    Speech* Begin(const Line& line);
    Line FirstLineOf(const Char* character) const;
    void EndLinesOf(const Char* speaker);
    void EndSpeech(const Line& line, bool stopCharacter);
    void OnInitialiseScene();
    void OnChangeVolume(SoundType soundType, float volume);
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void EndSkip();

    std::vector<Line> speechList;
    std::vector<Line> endedLines;  // kept until the next frame, since they may be at work when they end
    Engine::Ref<Engine::AudioSource> defaultAudioSource, narratorAudioSource;
};

}
