/*
 * Carries one spoken line across the screen, from the moment the menu hands it over until its copy
 * of the panel is destroyed. OnStartSpeech must come before onStart, which reads the menu and
 * flags stored there and then speaks either in the portrait window or on a panel of its own.
 * Frames afterwards drive the button for automatic speech and keep the screen on. Turning off the
 * menu and disabling the component both lead to Leave, which takes effect once. The static latest
 * and lastAlone outlive the copy and let one line know about its neighbour.
 */
#include "game/speech/Subtitles.h"

#include <utility>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Typewriter.h"
#include "engine/text/TypewriterSound.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/VekInputBridge.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/speech/SpeechModes.h"
#include "game/speech/SpeechPlace.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

namespace {

SubtitlesBG* portraits() {
    // A window whose menu is not on counts as absent, so a line that starts then is spoken without
    // portraits.
    const Vek::Menu* menu = IntractIconManager::SpeechWindow();
    return menu && menu->IsOn() ? SubtitlesBG::Present() : nullptr;
}

bool waitsForTap() {
    return Vek::KickStarter::speechManager().canSkipWithMouseClicks;
}

}

// ---- The start of a line

void Subtitles::OnStartSpeech(Vek::Menu* line, Vek::Char* speakingCharacter, bool isAfterHide, bool holdForever) {
    menu = line;
    IsAfterHide = isAfterHide;
    IsHoldForever = holdForever;
    if (const Vek::GVar* speed = Vek::GlobalVariables::GetVariable("MessageSpeed"))
        for (Typewriter* typewriter : object().getAllBelow<Typewriter>(true))
            typewriter->secondsPerCharacter = speed->FloatValue();
    if (speakingCharacter) {
        // Narration doesn't register here, so it cannot stop the previous speaker's bubble from
        // being hidden by the delayed call in Leave.
        latest = this;
        SubtitlesBG* window = portraits();
        // Without a window the left text is used.
        const bool isLeft = !window || window->IsLeft(speakingCharacter);
        Show(sp_l, isLeft);
        Show(sp_r, !isLeft);
        if (window) window->SetSpeech(speakingCharacter);
    }
    ShowCursor();
}

void Subtitles::ShowCursor() const {
    // The cursor promises that a tap leads on, so a line that is held forever never shows it.
    Show(nextCursor, !IsHoldForever && waitsForTap());
}

void Subtitles::onStart() {
    // Hidden first because only SetUpAuto shows it again; lines in the window, held lines and
    // automatic events stay without it.
    Show(automatic.autoCanvasGroup, false);
    if (portraits())
        SpeakInWindow();
    else
        SpeakAlone();
}

void Subtitles::ShowAtOnce() const {
    if (!menu || !menu->IsFadingIn()) return;
    menu->EndTransitionOn();
    menu->UpdateTransition();
}

void Subtitles::SpeakInWindow() const {
    ShowAtOnce();
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    const Vek::Speech* line = dialog ? dialog->GetLatestSpeech() : nullptr;
    const Vek::Char* speaker = line ? line->GetSpeakingCharacter() : nullptr;
    Show(panel_subtitles, speaker);
    Show(panel_movie, false);
    if (!speaker) return;  // narration keeps its own panel
    Show(panel_narration, false);
    // From here on dialog and line cannot be null, since the speaker was found through them.
    const SpeakerSounds::Sounds* sounds = voices.SoundsOf(speaker->speechLabel);
    for (SceneObject* text : {sp_l.get(), sp_r.get()}) {
        if (!text) continue;
        for (TypewriterSound* sound : text->getAllBelow<TypewriterSound>(true)) {
            // A speaker without an entry keeps the clips that the panel already has.
            if (sounds) sound->clips = *sounds;
            sound->silent = dialog->isSkip;
        }
        // Checked after the sounds are set, so a line without animation still gets the voice of
        // its speaker.
        if (line->noAnimation) continue;
        for (Typewriter* typewriter : text->getAllBelow<Typewriter>(true)) portraits()->Speak(speaker, *typewriter);
    }
}

void Subtitles::SpeakAlone() {
    const bool isFilm = panel_movie && IsSet("SubtitlesMovieNarration");
    Show(panel_subtitles, false);
    Show(panel_narration, !isFilm);
    Show(panel_movie, isFilm);
    if (isFilm) fadeTo(*panel_movie, 1, 0.3f);
    // The film panel never takes a place on a screen; isPlaced then stays false.
    isPlaced = !isFilm && menu && menu->rectTransform && SpeechPlace::Take(*menu->rectTransform);
    // It uses the box of the previous line, or lies over other words, which would shine through.
    if (isPlaced || Time::real() - lastAlone < 0.1) ShowAtOnce();
    if (IsSet("IsAutoEvent") || IsHoldForever)
        staysAwake = "Subtitles_1";
    else
        SetUpAuto();
}

// ---- The button

void Subtitles::SetUpAuto() {
    Show(automatic.autoCanvasGroup, true);
    // Taking the current position as the start keeps the first frame from mistaking it for a
    // movement and showing the button.
    lastPointer = Input::mousePosition();
    SpeechModes::ApplyAuto(_isAuto());
    automatic.ShowAuto();
    ShowCursor();
    if (_isAuto() && MayShowAuto()) automatic.autoCanvasGroup->alpha = 1;
    automatic.Listen(
        *this, [] { return true; }, [this] { OnAutoChange(); });
}

void Subtitles::OnAutoChange() {
    automatic.ShowAuto();
    ShowCursor();
    if (!automatic.autoCanvasGroup) return;
    // A running fade would go on changing alpha and undo the value set next.
    autoButtonTween.kill();
    automatic.autoCanvasGroup->alpha = 1;
    if (!_isAuto()) autoButtonTween = fadeTo(*automatic.autoCanvasGroup, 0, 1);
}

// Also guards against a missing canvas group, so callers may use it without a check of their own
// once this is true.
bool Subtitles::MayShowAuto() const {
    return autoButtonAutoDisplay && automatic.autoCanvasGroup && !isPlaced && !portraits();
}

/// While it is on it stays, so that it can be turned off at any time.
void Subtitles::displayAutoButton() {
    if (_isAuto() || !MayShowAuto()) return;
    autoButtonTween.kill();
    // Takes 0.3 + 2 + 0.3 = 2.6 seconds; each further tap or movement kills it and starts again,
    // so the button stays while the player is active.
    autoButtonTween = Sequence()
                          .append(fadeTo(*automatic.autoCanvasGroup, 1, 0.3f))
                          .append(fadeTo(*automatic.autoCanvasGroup, 0, 0.3f).delay(2));
}

// Follows the fade frame by frame: at alpha 0 the button lets taps through to the speech, and at
// 0.01 it already takes them.
void Subtitles::refreshAutoButtonCollisionByAlpha() const {
    automatic.autoCanvasGroup->blocksPointer = automatic.autoCanvasGroup->interactable =
        automatic.autoCanvasGroup->alpha > 0;
}

void Subtitles::onFrame() {
    if (automatic.autoCanvasGroup && automatic.autoCanvasGroup->object().isActive()) {
        refreshAutoButtonCollisionByAlpha();
        const Vector2 pointer = Input::mousePosition();
        const bool isMoved = std::exchange(lastPointer, pointer) != pointer;
        if (isMoved || Input::isMousePressed(0) || VekInputBridge::GetButtonDown("InteractionA"))
            displayAutoButton();
    }
    // The reason chosen at the start of the line wins over the one for automatic speech. Unlike
    // the button, this also applies to lines in the window.
    const char* reason = staysAwake;
    if (!reason && _isAuto()) reason = "Subtitles_2";
    if (auto* sleep = Qarn::ScreenSleepTimeoutManager::s_Instance(); sleep && reason)
        sleep->RequestAntiSleep(reason);
}

// ---- Events

void Subtitles::OnSkipSpeech(Vek::Speech* /*speech*/, bool justCompletingScroll) {
    // A tap that merely completes the text makes no sound.
    if (!justCompletingScroll) VekSoundSupporter::PlayCue("SpeechSkip");
}

// Ends whichever copy hears it, so the event for a copy's own line must be raised before that copy
// starts listening.
void Subtitles::Event_OnStartSpeech(Vek::Char* /*speaker*/, const std::string& /*text*/, int /*lineID*/) {
    End();
}

void Subtitles::Event_OnEndSpeechScroll(Vek::Speech* /*speech*/) {
    if (waitsForTap() && !IsHoldForever) displayAutoButton();
}

/// The new scene's first list may have started a line already.
void Subtitles::OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) {
    if (!menu || !menu->speech) End();
}

/// While the panel fades out, taps already belong to the scene.
void Subtitles::OnMenuTurnOff(Vek::Menu* which, bool /*isInstant*/) {
    if (which != menu) return;
    if (auto* group = get<CanvasGroup>()) group->blocksPointer = group->interactable = false;
    Leave();
}

void Subtitles::End() {
    destroy(&object());
}

void Subtitles::onEnabled() {
    using Vek::EventManager;
    hear(EventManager::OnSkipSpeech, &Subtitles::OnSkipSpeech);
    hear(EventManager::OnRestartGame, &Subtitles::End);
    hear(EventManager::OnAfterChangeScene, &Subtitles::OnAfterChangeScene);
    hear(EventManager::OnStartSpeech, &Subtitles::Event_OnStartSpeech);
    hear(EventManager::OnMenuTurnOff, &Subtitles::OnMenuTurnOff);
    hear(EventManager::OnEndSpeechScroll_Alt, &Subtitles::Event_OnEndSpeechScroll);
}

void Subtitles::onDisabled() {
    Leave();
    autoButtonTween.kill();
}

void Subtitles::onDestroyed() {
    // The menu may outlive this copy and must not keep the finished line.
    if (menu && menu->speech) menu->SetSpeech(nullptr);
}

/// The line is over. Its box or bubble stays for a moment, in case the next speaker starts directly.
void Subtitles::Leave() {
    // Usually reached twice, from OnMenuTurnOff and then from onDisabled; the flag lets only the
    // first call through.
    if (!menu || std::exchange(hasLeft, true)) return;
    // If narration ends at 12.00 and the next line starts at 12.05, SpeakAlone sees 0.05 < 0.1 and
    // skips the fade; at 12.30 it fades in normally.
    if (panel_narration && panel_narration->isActive()) lastAlone = Time::real();
    // The next speaker may have registered already, and that entry must survive.
    if (latest == this) latest = nullptr;
    if (SubtitlesBG* window = IsAfterHide ? portraits() : nullptr)
        callAfter(0.05f, window, [window] {
            // Uses only the static latest and the window, since this copy may be gone by now. If
            // another speaker began 0.03 seconds after the end, latest is set and the bubble
            // stays.
            if (!latest) window->HideFukidashi();
        });
}
