#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Stream.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/speech/SpeechGap.h"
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

/// One line while it is spoken: what stands where in its text, how far it has come, and when it is over. Positions
/// count the characters without tokens and, in a line that scrolls, without tags. Its dialog owns it; others refer
/// to it.
class Speech : public Engine::Object {
public:
    OBJECT_CLASS(Speech)

    /// Whether the list that speaks the line may go on although the line stays.
    INNER_ENUMERATION(ContinueState, None, Pending, Continued)

    /// A tag that the text was written with, and what it encloses.
    struct RichTextTagInstance {
        int startIndex = 0, endIndex = 0;
        std::string openText, closeText;
        bool IsValid() const { return !openText.empty() && !closeText.empty() && endIndex > startIndex; }
    };
    struct RichTextTag {
        explicit RichTextTag(std::string_view tagName);
        std::string openTag, closeTag;
        bool usesParameters;
    };

    /// Tells everybody that it starts.
    Speech(Char* speaker, const std::string& message, int lineID, bool isBackground, bool noAnimation,
           bool preventSkipping = false, Engine::AudioClip* audioOverride = nullptr,
           Engine::Asset* lipsyncOverride = nullptr);
    /// One that nobody hears: who would say it, and what of the text would be shown.
    explicit Speech(Char* speaker = nullptr, const std::string& message = "");

    SpeechLog log;
    std::string displayText;  // for plain labels; a blank until all of a line that scrolls is shown
    std::string realName;     // of the speaker, also where the log says "Player"
    Engine::Ref<Char> speaker;
    ContinueState continueState = ContinueState::None;
    bool isBackground = false;
    bool isAlive = false;
    bool hasAudio = false;
    bool noAnimation = false;
    bool IsAfterHide = false;

    // ---- What it says

    const std::string& FullText() const { return log.fullText; }
    const std::string& SpeakerName() const { return log.speakerName; }
    const std::string& OriginalText() const { return originalText; }
    int LineID() const { return log.lineID; }
    int CurrentCharIndex() const { return currentCharIndex; }
    Vek::SpeechLine* SpeechLine() const;
    const std::vector<SpeechGap>& SpeechGaps() const { return speechGaps; }
    /// What is read at that character of a line that scrolls, with its tags.
    std::string GetTextPortion(int characterIndex) const;
    void ReplaceDisplayText(const std::string& text, bool resetScrollAmount = true);

    // ---- Who says it

    Char* GetSpeakingCharacter() const { return speaker; }
    std::string GetSpeaker(int languageNumber) const;
    Engine::Colour GetColour() const;
    const CursorIconBase* GetPortrait() const;
    Engine::Sprite* GetPortraitSprite() const;

    // ---- How it goes on

    bool getHoldForever() const { return holdForever; }
    bool IsBackgroundSpeech() const { return isBackground; }
    bool IsPaused() const { return pauseGap; }
    bool IsScrolling() const { return CanScroll() && scrollAmount < 1; }
    bool IsPlayingAudio() const;
    bool IsAnimating() const;  // its speaker moves the mouth
    /// The player can read it somewhere. A game without menus for speech shows its lines itself.
    bool IsShown() const;
    /// From now on it is shown as far as that has typed it.
    void setSpeechDialogSupport(SpeechProgress* support);
    void UpdateInput();
    void UpdateDisplay();
    /// Over, unless it is held or, when not forced, has still a gap to reach.
    void EndMessage(bool forceOff = false);
    void UpdateVolume();
    void EndSpeechAudio();
    void EndBackgroundSpeechAudio(const Char* newSpeaker);

    // ---- Where it may be shown

    bool MenuCanShow(const Menu* menu) const;
    bool HasConditions(SpeechMenuLimit speechMenuLimit, SpeechMenuType speechMenuType,
                       const std::string& limitToCharacters, SpeechProximityLimit speechProximityLimit,
                       float speechProximityDistance) const;

private:
    // Its text
    void NameSpeaker(std::string name);
    void InitSpeech(std::string message, bool resetScrollAmount);
    class Tokens;
    std::string DetermineGaps(const std::string& message);
    std::string DetermineRichTextTags(const std::string& message, const std::vector<std::string>& tagNames);
    void MovePlaces(int at, int removed);
    float DisplayDuration(const std::string& text) const;
    static int LettersToRead(std::string text);
    static const SpeechManager& Settings();

    // Its voice
    void AssignAudioClip(Engine::AudioClip* clip);
    void StartLipSync(Engine::Asset* lipsyncOverride);
    void RestSpeaker();

    // Its way
    bool CanScroll() const;
    bool HasGap() const { return gapIndex >= 0 && gapIndex < int(speechGaps.size()); }
    int NextPause() const;  // where the line waits next; -1 for nowhere
    void ReachContinuePoint();
    void ReachGapsLeft();
    void BeginPause(const SpeechGap& gap);
    void SetPauseGap();
    bool IsPauseOver();
    void EndPause();
    void StopScrolling();
    void FinishEmpty();
    bool IsInterrupted() const;
    void ComeBack();
    void Scroll();
    bool ShowUpToGap();
    void CheckEnd();
    void OnProgress(float progress);
    void Tell(void (*event)(Speech*, Char*, const std::string&, int));

    // What the player does to it
    bool SkipSpeechInput() const;
    void SkipWaiting();
    void SkipTimed();
    void ExtendTime();

    std::string originalText;
    int length = 0;  // of the full text
    std::vector<SpeechGap> speechGaps;
    std::vector<RichTextTagInstance> richTextTagInstances;
    int gapIndex = -1;       // the next one to reach; -1 without any
    int continueIndex = -1;  // where continueState changes; -1 for nowhere
    int currentCharIndex = 0;
    float scrollAmount = 0;
    bool usingRichText = false;
    bool holdForever = false;
    bool preventSkipping = false;
    bool isSkippable = false;
    bool pauseGap = false;
    bool pauseIsIndefinite = false;
    // Seconds left
    float endTime = 0, minDisplayTime = 0, minSkipTime = 0, pauseEndTime = 0, continueTime = 0;
    float pausedFor = 0;  // seconds, waiting for the player
    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Ref<SpeechProgress> speechDialogSupport;
    Engine::Listening typing;  // to its progress
    bool isTyped = false;
    bool wasInterrupted = false;  // nobody can read it now
};

}
