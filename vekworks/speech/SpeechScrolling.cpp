// How a line appears and ends. Its text is typed up to each pause, letter by letter or at once, and then stays until it has
// been read.
#include <algorithm>
#include <limits>

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Utf.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/speech/SpeechProgress.h"

namespace Vek {

// ---- What it waits for

namespace {
constexpr float never = std::numeric_limits<float>::infinity();
}

bool Speech::CanScroll() const {
    return isNarration ? Settings().scrollNarration : Settings().scrollSubtitles;
}

bool Speech::WaitsForPlayer() const {
    const SpeechManager& settings = Settings();
    return settings.displayForever || (settings.displayNarrationForever && isNarration);
}

bool Speech::IsTimedByVoice() const {
    return hasAudio && Settings().syncSubtitlesToAudio && !WaitsForPlayer();
}

/// On a panel, a press counts from the first letter.
float Speech::minSkipTime() const {
    const float threshold = Settings().skipThresholdTime;
    if (!speechDialogSupport || threshold <= 0) return threshold;
    return speechDialogSupport->preProgress > 0 ? 0 : never;
}

float Speech::minDisplayTime() const {
    return IsTimedByVoice() ? 0 : Settings().minimumDisplayTime;
}

/// Where the player can't lead it on, or doesn't have to, a pause that waits for them ends by itself.
float Speech::pauseEndTime() const {
    if (!pauseGap()->pauseIsIndefinite) return pauseGap()->waitTime;
    const SpeechManager& settings = Settings();
    const bool isAutomatic = !settings.displayForever && !settings.canSkipWithMouseClicks;
    return !isAutomatic && isSkippable() && IsShown() ? never : settings.minimumDisplayTime;
}

/// Only for lines that don't scroll. Others continue at the letter itself.
float Speech::continueTime() const {
    return DisplayDuration() * float(text.continueIndex) / float(length());
}

// ---- Display time

float Speech::DisplayDuration() const {
    const SpeechManager& settings = Settings();
    const bool countsLetters = !hasAudio && !(CanScroll() && !settings.scrollingTextFactorsLength);
    constexpr float shortest = 0.1f;
    float letters = 5;  // a line that isn't read letter by letter gets a fixed time
    if (countsLetters) {
        letters = float(LettersToRead());
        // On purpose, each second of waiting counts as one letter less.
        for (const SpeechGap& gap : text.gaps) letters -= std::max(gap.waitTime, 0.0f);
        if (letters < 0) letters = shortest;
    }
    return std::max(letters * settings.screenTimeFactor, shortest);
}

/// The number of characters for calculating the display time. For tokens that are replaced elsewhere, only their
/// values count.
int Speech::LettersToRead() const {
    std::string shown = log.fullText;
    for (const char* opening :
         {"[var:", "[localvar:", "[wait:", "[continue:", "[expression:", "[paramlabel:", "[param:"})
        Engine::replaceAll(shown, opening, "");
    return Engine::Utf::length(shown);
}

void Speech::ExtendTime() {
    const SpeechManager& settings = Settings();
    if (!CanScroll() || settings.scrollingTextFactorsLength || hasAudio) return;
    endTime = std::max(endTime, (1 - scrollAmount) * settings.screenTimeFactor * float(LettersToRead()));
}

// ---- Frame updates

void Speech::Enter(Phase next) {
    phase = next;
    phaseTime = 0;
}

/// True if background speech has replaced this line in the menus.
bool Speech::IsInterrupted() const {
    const Speech* latest = Present::speech();
    return latest && latest != this && latest->isBackground && !latest->text.isHeld && !isBackground &&
           continueState != ContinueState::Continued && !IsShown();
}

void Speech::UpdateDisplay() {
    if (IsInterrupted()) return Enter(Phase::Hidden);
    if (phase == Phase::Hidden) BeginAgain();
    age += Engine::Time::delta();
    phaseTime += Engine::Time::delta();
    if (speechDialogSupport) speechDialogSupport->waitsAt = NextPause();

    if (log.fullText.empty()) return FinishEmpty();
    // The list has continued and the next line has replaced this one. If both stayed, it would be unclear which one
    // a tap ends.
    if (continueState == ContinueState::Continued && !text.isHeld && !IsShown()) return EndMessage(true);
    if (phase == Phase::Pausing && phaseTime >= pauseEndTime()) EndPause();
    if (phase == Phase::Pausing) return;
    if (hasAudio && !IsPlayingAudio() && Engine::Time::scale() > 0) RestSpeaker();
    if (phase == Phase::Typing) Type();
    if (phase == Phase::Complete && isAlive) CheckEnd();
}

/// A line without text only raises its token events and waits for its audio to end.
void Speech::FinishEmpty() {
    ReachGaps();
    if (IsScrolling()) StopScrolling();
    if (!IsPlayingAudio()) EndMessage(true);
}

// ---- Typing

int Speech::length() const {
    return Engine::Utf::length(log.fullText);
}

int Speech::currentCharIndex() const {
    constexpr float tolerance = 1e-3f;  // for rounding errors in the position of a gap
    return int(std::clamp(scrollAmount, 0.0f, 1.0f) * float(length()) + tolerance);
}

void Speech::Type() {
    if (!CanScroll())
        scrollAmount = 1;
    else if (!speechDialogSupport)
        ScrollOn();
    while (HasGap() && text.gaps[size_t(gapIndex)].characterIndex <= currentCharIndex()) {
        ReachGap();
        if (!isAlive || phase != Phase::Typing) return;
    }
    if (!CanScroll()) return ShowAll();
    if (text.continueIndex >= 0 && currentCharIndex() >= text.continueIndex) ReachContinuePoint();
    if (scrollAmount < 1) return;
    OnLastLetter();
    StopScrolling();
}

void Speech::ScrollOn() {
    const float lettersPerSecond = Settings().textScrollSpeed * 0.5f;  // the setting is twice as high on purpose
    const float next = scrollAmount + lettersPerSecond * Engine::Time::delta() / float(length());
    ScrollTo(lettersPerSecond > 0 ? next : 1);
}

void Speech::ScrollTo(float amount) {
    const int before = currentCharIndex(), shown = Engine::Utf::length(displayText);
    scrollAmount = amount;
    const int index = currentCharIndex();
    if (index == before || hasAudio) return;
    const bool isLonger = index > shown || Engine::Utf::length(GetTextPortion(index)) > shown;
    if (Dialog* dialog = KickStarter::dialog(); dialog && isLonger) dialog->PlayScrollAudio(speaker);
}

void Speech::ShowAll() {
    Enter(Phase::Complete);
    displayText = log.textWithRichTextTags;
    scrollAmount = 1;
}

/// What it hasn't told yet, it tells now.
void Speech::StopScrolling() {
    ShowAll();
    if (text.continueIndex >= 0) ReachContinuePoint();
    Tell(&EventManager::Call_OnEndSpeechScroll);
    Tell(&EventManager::Call_OnCompleteSpeechScroll);
    ReachGaps();
    if (const Dialog* dialog = KickStarter::dialog(); dialog && dialog->isSkip) EndMessage(true);
}

void Speech::setSpeechDialogSupport(SpeechProgress* support) {
    speechDialogSupport = support;
    typing.stop();
    if (!support) return;
    typing = support->progress.stream().listen(this, [this](float progress) { OnProgress(progress); });
    support->preProgress.stream()
        .filter([](float progress) { return progress >= 1; })
        .first()
        .listen(this, [this](float) { OnLastLetter(); });
}

/// A text that a press has completed is typed again if its panel reports that it still types.
void Speech::OnProgress(float progress) {
    if (!isAlive) return;
    if (progress >= 1) {
        typing.stop();  // later reports are old ones
        StopScrolling();
    } else if (CanScroll()) {
        if (phase == Phase::Complete) Enter(Phase::Typing);
        ScrollTo(progress);
    }
}

/// Who has completed the text with a press may end the line with the next one. Nobody can answer the last letter sooner
/// than this, so who does press meant to hurry it.
void Speech::OnLastLetter() {
    if (phase == Phase::Typing) hurryTime = age + 0.2f;
}

bool Speech::IsRead() const {
    return !IsScrolling() && age >= hurryTime;
}

// ---- Gaps

int Speech::NextPause() const {
    for (size_t i = size_t(gapIndex); i < text.gaps.size(); ++i)
        if (text.gaps[i].IsPause()) return text.gaps[i].characterIndex;
    return -1;
}

/// Pauses at the next gap, or passes it.
void Speech::ReachGap() {
    const SpeechGap gap = text.gaps[size_t(gapIndex)];
    if (gap.IsPause()) return SetPauseGap();
    ++gapIndex;
    scrollAmount = std::max(scrollAmount, PlaceOf(gap));
    gap.CallEvent(this);
    if (gap.expressionID >= 0 && speaker) speaker->SetExpression(gap.expressionID);
}

/// Raises the events of all remaining gaps, or of those before the next pause that waits for the player, and applies the
/// last expression. Timed pauses are skipped.
void Speech::ReachGaps(bool untilAsked) {
    int expressionID = -1;
    while (HasGap() && !(untilAsked && text.gaps[size_t(gapIndex)].pauseIsIndefinite)) {
        const SpeechGap gap = text.gaps[size_t(gapIndex++)];
        gap.CallEvent(this);
        if (gap.expressionID >= 0) expressionID = gap.expressionID;
    }
    if (expressionID >= 0 && speaker) speaker->SetExpression(expressionID);
}

float Speech::PlaceOf(const SpeechGap& gap) const {
    return float(gap.characterIndex) / float(std::max(length(), 1));
}

void Speech::SetPauseGap() {
    Enter(Phase::Pausing);
    scrollAmount = PlaceOf(*pauseGap());
    if (CanScroll())
        Tell(&EventManager::Call_OnEndSpeechScroll);
    else
        displayText = Engine::Utf::part(log.fullText, 0, pauseGap()->characterIndex);
}

void Speech::EndPause() {
    ++gapIndex;
    Enter(Phase::Typing);
    if (CanScroll()) Tell(&EventManager::Call_OnStartSpeechScroll);
}

void Speech::ReachContinuePoint() {
    if (continueState == ContinueState::None) continueState = ContinueState::Pending;
}

// ---- The end

void Speech::CheckEnd() {
    if (text.continueIndex >= 0 && phaseTime >= continueTime()) ReachContinuePoint();
    if (!IsPlayingAudio() && !IsCovered()) endTime -= Engine::Time::delta();
    if (hasAudio && !audioSource)
        VekDebug::LogWarning("No AudioSource found to play speech for " +
                             (speaker ? speaker->object().name() : log.speakerName) +
                             " - has their Speech AudioSource been assigned?");
    if (endTime > 0 || age < minDisplayTime()) return;
    if (!StaysForPlayer()) return EndMessage();
    if (!IsPlayingAudio() && !Settings().playAnimationForever) RestSpeaker();
}

/// Only if the player can see it and end it. In the background only narration stays, if it alone is written to.
bool Speech::StaysForPlayer() const {
    const Dialog* dialog = KickStarter::dialog();
    if (preventSkipping || (dialog && dialog->isSkip) || !IsShown()) return false;
    return WaitsForPlayer() && !(isBackground && Settings().displayForever);
}

void Speech::EndMessage(bool forceOff) {
    if (text.isHeld) return ReachContinuePoint();
    endTime = 0;
    if (speaker) speaker->StopSpeaking();
    EndSpeechAudio();
    if (!forceOff && HasGap()) return EndPause();
    isAlive = false;
    KickStarter::stateHandler().UpdateAllMaxVolumes();
}

}
