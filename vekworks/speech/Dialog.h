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

/// Manages the lines of speech that are currently active, newest last.
class Dialog : public Engine::Component {
public:
    COMPONENT(Dialog)

    using Call = std::function<void()>;

    FIELD(Engine::Ref<Sound>, narratorSound);
    FIELD(float, conversationDelay, 0.3f);
    /// Tags that don't count as characters when a line is typed out. If a tag ends in "=", it takes a value.
    FIELD(std::vector<std::string>, richTextTags, "s", "u", "sub", "sup", "link=", "b", "i",
          "size=", "color=", "ruby=", "align=", "waitfor=", "word1", "word2", "word3");
    /// For each of these keys, "[key:value]" in a line raises OnSpeechToken when that point is reached.
    FIELD(std::vector<std::string>, speechEventTokenKeys);

    const std::vector<std::string>& SpeechEventTokenKeys() const { return speechEventTokenKeys; }
    void setSpeechEventTokenKeys(std::vector<std::string> keys) { speechEventTokenKeys = std::move(keys); }

    // ---- Starting speech. These return null if the line may only be spoken once and already has been.

    /// The speaker is null for the narrator. During gameplay, every line counts as background speech. `isAfterHide`
    /// hides the window after the line.
    Speech* StartDialog(Char* speaker, const std::string& text, bool isBackground = false, int lineID = -1,
                        bool noAnimation = false, bool preventSkipping = false,
                        Engine::AudioClip* audioOverride = nullptr, Engine::Asset* lipsyncOverride = nullptr,
                        bool isAfterHide = false);
    /// Speaks a line from the speech manager. Also null if it has no such line.
    Speech* StartDialog(Char* speaker, int lineID, bool isBackground = false, bool noAnimation = false);

    // ---- Ending

    /// Ends the character's first line. With `isWait` it fades out: `callback` is called immediately,
    /// `lastcallback` when it has disappeared. If the character isn't speaking, neither is called.
    void EndSpeechByCharacter(Char* character, bool isWait = false, Call callback = {}, Call lastcallback = {});
    bool FadeOutSpeechByCharacter(Char* character);  // only its menu fades; the line goes on
    /// Ends all matching lines.
    void KillDialog(bool stopCharacter, bool forceMenusOff, SpeechMenuLimit speechMenuLimit = SpeechMenuLimit::All,
                    SpeechMenuType speechMenuType = SpeechMenuType::All, const std::string& limitToCharacters = "");
    void KillDialog(Speech* speech);
    /// Lets the line fade out first. `lastcallback` is called when it has disappeared.
    void FadeOutAndEnd(Speech* speech, Call lastcallback = {});
    void EndBackgroundSpeechAudio(const Speech* speech);

    // ---- Current speech

    Speech* GetLatestSpeech() const;
    Speech* GetLiveSpeechWithID(int lineID) const;
    bool LineIsPlaying(int lineID) const { return GetLiveSpeechWithID(lineID); }
    bool CharacterIsSpeaking(const Char* character) const;
    bool NarrationIsPlaying() const { return CharacterIsSpeaking(nullptr); }
    Char* GetSpeakingCharacter() const;
    std::string GetSpeaker(int languageNumber = 0) const;
    bool FoundAudio() const;      // any active line has a recording
    bool AudioIsPlaying() const;  // false if speech is muted
    bool IsAnySpeechPlaying(bool ignoreBackgroundSpeech = false) const;

    // ---- Skip mode: the game runs at five times its speed until the current list ends

    bool isSkip = false;
    void SwitchSkip();
    void SkipChange(bool skip) { isSkip = skip; }  // without changing the speed
    /// Returns true for lists that only play sounds. Their ending doesn't end skip mode.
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
    Line LineOf(const Speech* speech) const;
    Line FirstLineOf(const Char* character) const;
    void EndLinesOf(const Char* speaker);
    void EndSpeech(const Line& line, bool stopCharacter);
    void OnInitialiseScene();
    void OnChangeVolume(SoundType soundType, float volume);
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void EndSkip();

    std::vector<Line> speechList;
    std::vector<Line> endedLines;  // kept until the next frame, because their functions may still be running
    Engine::Ref<Engine::AudioSource> defaultAudioSource, narratorAudioSource;
};

}
