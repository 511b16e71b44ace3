#pragma once
#include <string>
#include <vector>

#include "engine/frame/Stream.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/speech/SpeechText.h"
#include "vekworks/variables/SpeechLog.h"

namespace Engine {
class Asset;
class AudioClip;
class AudioSource;
class Sprite;
}

namespace Vek {

class Char;
class CursorIconBase;
class EventManager;
class Menu;
class SpeechLine;
class SpeechManager;
class SpeechProgress;
enum class SpeechProximityLimit : int;

/// A line that is being spoken. Keeps track of its text, its progress and when it ends. Character positions don't
/// include tokens or, in scrolling lines, tags. It belongs to Dialog; others only refer to it.
class Speech : public Engine::Object {
public:
    OBJECT_CLASS(Speech)

    /// Whether the action list can continue while the line stays visible.
    INNER_ENUMERATION(ContinueState, None, Pending, Continued)

    using RichTextTag = SpeechText::RichTextTag;
    using RichTextTagInstance = SpeechText::RichTextTagInstance;

    /// Starts the line and raises the events for that.
    Speech(Char* speaker, const std::string& message, int lineID, bool isBackground, bool noAnimation,
           bool preventSkipping = false, Engine::AudioClip* audioOverride = nullptr,
           Engine::Asset* lipsyncOverride = nullptr);
    /// For finding out the speaker's name and the displayed text, without speaking.
    explicit Speech(Char* speaker = nullptr, const std::string& message = "");

    SpeechLog log;
    std::string displayText;  // for plain labels; in scrolling lines blank until completely shown
    std::string realName;     // the speaker's name to show, in the language in which the line began
    Engine::Ref<Char> speaker;
    ContinueState continueState = ContinueState::None;
    bool isBackground = false;
    bool isAlive = false;
    bool hasAudio = false;
    bool noAnimation = false;
    bool IsAfterHide = false;  // the window is hidden after this line

    // ---- Text

    const std::string& FullText() const { return log.fullText; }  // without tokens and tags
    /// For the log, where it can be "Player". To show a name, use realName.
    const std::string& SpeakerName() const { return log.speakerName; }
    const std::string& OriginalText() const { return originalText; }  // as it was passed in
    int LineID() const { return log.lineID; }
    int CurrentCharIndex() const { return currentCharIndex(); }
    bool usingRichText() const { return !text.tags.empty(); }
    Vek::SpeechLine* SpeechLine() const;
    const std::vector<SpeechGap>& SpeechGaps() const { return text.gaps; }
    /// The text that is visible at this position of a scrolling line, with its tags.
    std::string GetTextPortion(int characterIndex) const { return text.Portion(characterIndex); }
    void ReplaceDisplayText(const std::string& newText, bool resetScrollAmount = true);
    /// Says it in another language: from the beginning, but without what it has told already.
    void Translate(const std::string& message, Engine::AudioClip* audioOverride, Engine::Asset* lipsyncOverride);

    // ---- Speaker

    Char* GetSpeakingCharacter() const { return speaker; }
    /// Null asks for the narrator, and not for somebody who has been destroyed.
    bool IsSpokenBy(const Char* character) const { return isNarration == !character && speaker == character; }
    std::string GetSpeaker(int languageNumber) const;  // the name in any language; "" for narration
    Engine::Colour GetColour() const;
    const CursorIconBase* GetPortrait() const;
    Engine::Sprite* GetPortraitSprite() const;

    // ---- Progress

    bool getHoldForever() const { return text.isHeld; }
    bool IsBackgroundSpeech() const { return isBackground; }
    bool IsPaused() const { return pauseGap(); }
    bool IsCovered() const;  // by another screen, which then gets the input, and for which it waits
    bool IsScrolling() const { return CanScroll() && scrollAmount < 1; }
    /// Whether the text is complete and the next press ends the line.
    bool IsRead() const;
    bool IsPlayingAudio() const;
    bool IsAnimating() const;  // the speaker's mouth is moving
    /// True if the player can read it. In games without speech menus this is always true.
    bool IsShown() const;
    /// The line's progress now depends on this component.
    void setSpeechDialogSupport(SpeechProgress* support);
    void UpdateInput();
    void UpdateDisplay();
    /// Ends the line, unless it is held. If not forced, it first continues to the next gap.
    void EndMessage(bool forceOff = false);
    void UpdateVolume();
    void EndSpeechAudio();
    void EndBackgroundSpeechAudio(const Char* newSpeaker);

    // ---- Menus

    bool MenuCanShow(const Menu* menu) const;
    bool HasConditions(SpeechMenuLimit speechMenuLimit, SpeechMenuType speechMenuType,
                       const std::string& limitToCharacters, SpeechProximityLimit speechProximityLimit,
                       float speechProximityDistance) const;

private:
    enum class Phase {
        Typing,    // at first, and after each pause. A line that doesn't scroll is typed at once
        Pausing,   // at its next gap
        Complete,  // until it has been read, or until a press ends it
        Hidden     // another line has taken its menu. Then it begins again
    };

    // Text
    void Begin(const std::string& message, Engine::AudioClip* audioOverride, Engine::Asset* lipsyncOverride);
    void NameSpeaker(std::string name);
    void InitSpeech(std::string message, bool resetScrollAmount);
    void BeginText(bool resetScrollAmount);
    void BeginAgain();
    int length() const;
    float DisplayDuration() const;
    int LettersToRead() const;
    static const SpeechManager& Settings();

    // Audio
    void AssignAudioClip(Engine::AudioClip* clip);
    void StartLipSync(Engine::Asset* lipsyncOverride);
    void RestSpeaker();

    // Progress, in SpeechScrolling.cpp
    bool CanScroll() const;
    bool WaitsForPlayer() const;  // as the settings say for lines of its kind
    bool StaysForPlayer() const;  // when it is complete
    bool IsTimedByVoice() const;
    bool IsInterrupted() const;
    void Enter(Phase next);
    void Type();
    void ScrollOn();
    void ScrollTo(float amount);
    int currentCharIndex() const;
    void ShowAll();
    void StopScrolling();
    void FinishEmpty();
    void OnProgress(float progress);
    void OnLastLetter();
    void CheckEnd();
    void Tell(void (*event)(Speech*, Char*, const std::string&, int));

    // Gaps
    bool HasGap() const { return gapIndex < int(text.gaps.size()); }
    int NextPause() const;                      // the position of the next pause, or -1
    float PlaceOf(const SpeechGap& gap) const;  // as a scrollAmount
    void ReachGap();
    void ReachGaps(bool untilAsked = false);
    void SetPauseGap();  // pauses at the next one
    const SpeechGap* pauseGap() const { return phase == Phase::Pausing ? &text.gaps[size_t(gapIndex)] : nullptr; }
    void EndPause();
    void ReachContinuePoint();

    // Waits, in seconds. The first two are ages, the others are compared with phaseTime.
    float minSkipTime() const;
    float minDisplayTime() const;
    float pauseEndTime() const;
    float continueTime() const;

    // Player input
    enum class Press { DoesNothing, EndsPause, SkipsWaiting, SkipsTimed };
    Press WhatPressDoes() const;
    bool isSkippable() const { return WhatPressDoes() != Press::DoesNothing; }
    bool SkipSpeechInput() const;
    void SkipWaiting();
    void SkipTimed();
    void SkipToGap();
    void ExtendTime();

    std::string originalText;
    SpeechText text;
    int gapIndex = 0;  // the next gap
    float scrollAmount = 0;
    bool isNarration;  // a speaker can be destroyed
    bool preventSkipping = false;
    Phase phase = Phase::Typing;
    // In seconds
    float age = 0;        // since its text began
    float phaseTime = 0;  // since the phase began
    float hurryTime = 0;  // until this age, a press can have been meant to hurry the letters
    float endTime = 0;    // left to read it
    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Ref<SpeechProgress> speechDialogSupport;
    Engine::Listening typing;  // to its progress
};

}
