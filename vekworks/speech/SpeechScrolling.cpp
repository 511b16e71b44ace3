// How a line appears: letter by letter or at once, with its pauses, until it ends.
#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Utf.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/speech/SpeechProgress.h"

namespace Vek {

// ---- Frame updates

bool Speech::CanScroll() const {
    return speaker ? Settings().scrollSubtitles : Settings().scrollNarration;
}

/// True if background speech has replaced this line in the menus.
bool Speech::IsInterrupted() const {
    const Speech* latest = Present::speech();
    return latest && latest != this && latest->isBackground && !latest->holdForever && !isBackground &&
           continueState != ContinueState::Continued && !IsShown();
}

void Speech::ComeBack() {
    wasInterrupted = false;
    InitSpeech(originalText, true);
    KickStarter::playerMenus().AssignSpeechToMenu(this);
}

void Speech::UpdateDisplay() {
    if (IsInterrupted()) {
        wasInterrupted = true;
        return;
    }
    if (wasInterrupted) ComeBack();
    const float seconds = Engine::Time::delta();
    const auto countDown = [seconds](float& left) {
        if (left > 0) left -= seconds;
    };
    countDown(minDisplayTime);
    countDown(pauseEndTime);
    countDown(hurryTime);
    if (speechDialogSupport)
        speechDialogSupport->waitsAt = NextPause();
    else
        countDown(minSkipTime);  // otherwise minSkipTime ends when the text is typed

    if (length == 0) return FinishEmpty();
    // The list has continued and the next line has replaced this one. If both stayed, it would be unclear which one
    // a tap ends.
    if (continueState == ContinueState::Continued && !holdForever && !IsShown()) return EndMessage(true);
    if (pauseGap) {
        if (!IsPauseOver()) return;
        EndPause();
    } else if (!IsPlayingAudio() && !IsScrolling()) {
        if (!IsCovered()) endTime -= seconds;
        if (hasAudio && !audioSource)
            VekDebug::LogWarning("No AudioSource found to play speech for " +
                                 (speaker ? speaker->object().name() : log.speakerName) +
                                 " - has their Speech AudioSource been assigned?");
    }
    if (hasAudio && !IsPlayingAudio() && Engine::Time::scale() > 0) RestSpeaker();
    if (IsScrolling()) return Scroll();
    if (!CanScroll() && !ShowUpToGap()) return;
    CheckEnd();
}

/// A line without text only raises its token events and waits for its audio to end.
void Speech::FinishEmpty() {
    pauseGap = false;
    ReachGapsLeft();
    if (IsScrolling()) StopScrolling();
    if (!IsPlayingAudio()) EndMessage(true);
}

void Speech::Scroll() {
    constexpr float tolerance = 1e-3f;  // for rounding errors in the position of a gap
    const float lettersPerSecond = Settings().textScrollSpeed * 0.5f;  // the setting is twice as high on purpose
    if (!speechDialogSupport) scrollAmount += lettersPerSecond * Engine::Time::delta() / length;
    const float done = std::clamp(scrollAmount, 0.0f, 1.0f);
    const int index = int(done * length + tolerance);
    // A gap must not be missed if a frame takes long.
    const bool isGapInside =
        HasGap() && index >= speechGaps[gapIndex].characterIndex && speechGaps[gapIndex].characterIndex != length;
    if (scrollAmount >= 1 && !isGapInside) {
        OnLastLetter();
        StopScrolling();
    }
    if (!isAlive) return;
    if (index == 0 || index != currentCharIndex) {
        currentCharIndex = index;
        Dialog* dialog = KickStarter::dialog();
        const int before = Engine::Utf::length(displayText);
        const bool isLonger = index > before || Engine::Utf::length(GetTextPortion(index)) > before;
        if (dialog && !hasAudio && isLonger) dialog->PlayScrollAudio(speaker);
    }
    if (HasGap() && index >= speechGaps[gapIndex].characterIndex)
        SetPauseGap();
    else if (continueIndex >= 0 && index >= continueIndex)
        ReachContinuePoint();
}

int Speech::NextPause() const {
    for (int i = std::max(gapIndex, 0); HasGap() && i < int(speechGaps.size()); ++i)
        if (speechGaps[i].pauseIsIndefinite || speechGaps[i].waitTime > 0) return speechGaps[i].characterIndex;
    return -1;
}

/// For lines that don't scroll: shows the text up to the next gap. False while waiting there.
bool Speech::ShowUpToGap() {
    while (HasGap()) {
        const SpeechGap gap = speechGaps[gapIndex];
        if (gap.IsTimed() || gap.pauseIsIndefinite) {
            BeginPause(gap);
            return false;
        }
        if (gap.expressionID >= 0 && speaker) speaker->SetExpression(gap.expressionID);
        ++gapIndex;
    }
    displayText = log.fullText;
    currentCharIndex = length;
    if (continueIndex >= 0 && continueTime > 0 && (continueTime -= Engine::Time::delta()) <= 0)
        ReachContinuePoint();
    return true;
}

void Speech::CheckEnd() {
    if (endTime > 0 || minDisplayTime > 0) return;
    const SpeechManager& settings = Settings();
    const Dialog* dialog = KickStarter::dialog();
    const bool waitsForPlayer = settings.displayForever && !isBackground && !(dialog && dialog->isSkip);
    if (waitsForPlayer && !preventSkipping && IsShown()) {
        if (!IsPlayingAudio() && !settings.playAnimationForever) RestSpeaker();
    } else if (settings.displayForever || !settings.displayNarrationForever || speaker) {
        EndMessage();
    }
}

// ---- Gaps

/// Raises the events of all remaining gaps and applies the last expression.
void Speech::ReachGapsLeft() {
    int expressionID = -1;
    while (HasGap()) {
        const SpeechGap gap = speechGaps[gapIndex++];
        gap.CallEvent(this);
        if (gap.expressionID >= 0) expressionID = gap.expressionID;
    }
    if (expressionID >= 0 && speaker) speaker->SetExpression(expressionID);
}

void Speech::BeginPause(const SpeechGap& gap) {
    currentCharIndex = gap.characterIndex;
    pauseGap = true;
    pauseIsIndefinite = gap.pauseIsIndefinite;
    pauseEndTime = std::max(gap.waitTime, 0.0f);
    pausedFor = 0;
    if (gap.IsTimed()) gap.CallEvent(this);
}

void Speech::SetPauseGap() {
    const SpeechGap gap = speechGaps[gapIndex];
    scrollAmount = length > 0 ? float(gap.characterIndex) / length : 1;
    BeginPause(gap);
    if (!gap.IsTimed() && gap.expressionID >= 0 && speaker) speaker->SetExpression(gap.expressionID);
    if (pauseEndTime > 0 || pauseIsIndefinite) Tell(&EventManager::Call_OnEndSpeechScroll);
}

/// If a tap can't end the pause, it ends after the minimum display time.
bool Speech::IsPauseOver() {
    if (!pauseIsIndefinite) return pauseEndTime <= 0;
    const SpeechManager& settings = Settings();
    if (!preventSkipping && (settings.displayForever || settings.canSkipWithMouseClicks) && IsShown()) return false;
    pausedFor += Engine::Time::delta();
    return pausedFor >= settings.minimumDisplayTime;
}

void Speech::EndPause() {
    pauseEndTime = 0;
    pauseGap = pauseIsIndefinite = false;
    ++gapIndex;
    if (CanScroll()) Tell(&EventManager::Call_OnStartSpeechScroll);
}

void Speech::ReachContinuePoint() {
    continueIndex = -1;
    if (continueState == ContinueState::None) continueState = ContinueState::Pending;
}

}
