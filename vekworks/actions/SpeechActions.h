#pragma once
#include "engine/files/Assets.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/core/ITranslatable.h"

namespace Engine {
class AnimationClip;
class AudioClip;
}

// Actions that play, await and stop speech.
namespace Vek {

class AnimEngine;
class Char;
class Speech;

ENUMERATION(SpeechWaitMethod, Speaker, LineID, AnySpeech)

/// Two ways to create a speaking action in code: with the id of its only line, or with an id for each line.
#define SPEAKING_FACTORIES(Name)                                                                                  \
    static std::shared_ptr<Name> CreateNew(Char* character, const std::string& subtitleText,                      \
                                           const std::vector<int>& translationIDs, bool waitUntilFinish = true) { \
        auto made = std::make_shared<Name>();                                                                     \
        made->Write(character, subtitleText, translationIDs, waitUntilFinish);                                    \
        return made;                                                                                              \
    }                                                                                                             \
    static std::shared_ptr<Name> CreateNew(Char* character, const std::string& subtitleText,                      \
                                           int translationID = -1, bool waitUntilFinish = true) {                 \
        return CreateNew(character, subtitleText, std::vector{translationID}, waitUntilFinish);                   \
    }

/// Speaks one or more lines. The list waits until they are over, unless isBackground is set.
class SpeakingAction : public Action, public ITranslatable {
public:
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);  // null for the narrator
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    /// If the speech manager has separateLines set, "\n" separates the lines. Otherwise this is one line.
    INPUT(std::string, messageText, messageParameterID);
    FIELD(int, lineID, -1);
    FIELD(std::vector<int>, multiLineIDs);  // for the second line and the following ones
    FIELD(bool, isBackground);              // the list doesn't wait, and only the first line is spoken
    FIELD(float, waitTimeOffset);           // seconds to wait after the line, added to the speech manager's own

    inline static bool useDebugLoop_ = false;  // for debugging: repeats every line endlessly

    Char* Speaker() const { return runtimeSpeaker ? runtimeSpeaker : speaker; }
    /// The text split into lines.
    std::vector<std::string> GetSpeechArray() const;
    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    void CutOff() override;
    void BringBack() override;
    Ongoing GoesOn() const override;
    bool IsOnlyWaiting() const override;
    bool BeginsAgain() const override { return true; }

protected:
    // On purpose, two blanks are missing.
    static constexpr const char* aboutSpeaking =
        "Makes a Character talk, or – if no Character is specified – displays a message.Subtitles only appear if "
        "they are enabled from the Options menu.A 'thinking' effect can be produced by opting to not play any "
        "animation.";
    void Write(Char* character, const std::string& text, const std::vector<int>& translationIDs, bool waits);
    virtual Speech* Say(const std::string& text, int line, bool inBackground, Engine::AudioClip* audio,
                        Engine::Asset* lipSync);

private:
    float Begin();
    float Speak();
    float Listen();
    float Rest();
    float GoOn();
    void LoadVoice(int index);
    bool IsVoiceLoaded() const { return audioLoad.isDone() && lipSyncLoad.isDone(); }
    std::string Translated(const std::string& text, int line);  // with its tokens
    std::string PresentText();                                  // as it is said
    float End();
    void NoteExpressions();  // only what is shown, such as the window of a talk, can keep them
    bool ReRunIfNeeded(float& wait);
    int LineCount() const;  // that are spoken one after the other
    bool IsLastLine() const { return splitIndex + 1 >= LineCount(); }

    ActionParameters ownParameters;
    Engine::Ref<Speech> speech;
    Engine::AssetLoad audioLoad, lipSyncLoad;  // the voice of the line, or already that of the next one
    int language_ = 0;                         // of that voice
    int splitIndex = 0;                        // of the line
    enum class Phase { Loading, Speaking, Translating, Resting } phase = Phase::Loading;  // of that line
    int reRunDepth_ = 0;
};

class ActionSpeech final : public SpeakingAction {
public:
    ACTION(ActionSpeech, Dialogue, "Play speech", aboutSpeaking)
    FIELD(bool, noAnimation);                             // the character speaks without moving
    FIELD(bool, isHideFukidashi);                         // hides the speech bubble when the line ends
    FIELD(Engine::Ref<Engine::AnimationClip>, headClip);  // not used, like the next one
    FIELD(Engine::Ref<Engine::AnimationClip>, mouthClip);
    // ---- Animations by name, for a speaker with a head and a mouth of their own
    FIELD(bool, play2DHeadAnim);
    FIELD(std::string, headClip2D);
    FIELD(int, headLayer);
    FIELD(bool, play2DMouthAnim);
    FIELD(std::string, mouthClip2D);
    FIELD(int, mouthLayer);
    SPEAKING_FACTORIES(ActionSpeech)

    void Skip() override;

protected:
    Speech* Say(const std::string& text, int line, bool inBackground, Engine::AudioClip* audio,
                Engine::Asset* lipSync) override;

private:
    AnimEngine* SpeakersAnimation() const;
};

class ActionSpeechWait final : public Action {
public:
    ACTION(ActionSpeechWait, Dialogue, "Wait for speech",
           "Waits until a particular character has stopped speaking.")
    FIELD(SpeechWaitMethod, speechWaitMethod, SpeechWaitMethod::Speaker);
    INPUT(int, lineID, lineIDParameterID);
    FIELD(int, playerParameterID, -1);
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, playerParameterID);

    bool LineIsPlaying() const;
    float Run() override;
    void Skip() override {}
};

class ActionSpeechStop final : public Action {
public:
    ACTION(ActionSpeechStop, Dialogue, "Stop speech", "Ends any currently-playing speech instantly.")
    FIELD(bool, forceMenus);  // the speech menus disappear without fading
    FIELD(SpeechMenuLimit, speechMenuLimit, SpeechMenuLimit::All);
    FIELD(SpeechMenuType, speechMenuType, SpeechMenuType::All);
    FIELD(std::string, limitToCharacters);  // names, separated by ";", if speechMenuType asks for them
    FACTORY(CreateNew, speechMenuLimit, speechMenuType, limitToCharacters, forceMenus)

    float Run() override;
};

}
