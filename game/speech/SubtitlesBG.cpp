/*
 * Runs the portrait window from its creation to its removal. It starts invisible, fades in while
 * the characters enter, and then reacts to events: tokens in a line change expressions, and the
 * menu with the options moves the window's contents aside. EndSpeech is the gentle way out and
 * reports back when done, whereas a restart, a load or a new scene destroys the window at once.
 */
#include "game/speech/SubtitlesBG.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/glasses/IntractIconManager.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/speech/SpeechModes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;
using Vek::EventManager;

namespace {

// Shared by the fade and the entrance of the characters, so that both begin together.
constexpr float openingDelay = 0.1f;

}

// Doesn't ask whether the menu is on, so a window that is being closed may still be returned.
SubtitlesBG* SubtitlesBG::Present() {
    const Vek::Menu* menu = IntractIconManager::SpeechWindow();
    return menu ? menu->runtimeCanvas->get<SubtitlesBG>() : nullptr;
}

// ---- Opening and closing

void SubtitlesBG::onCreated() {
    EventManager::OnBeforeLoading.add(this, [this](Vek::SaveFile*) { OnRestartGame(); });
    Speakers::Begin();
    besideOptions.Remember();
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
    // The window is fully visible after 0.1 + 0.5 = 0.6 seconds.
    Fade(1, 0.5f).delay(openingDelay);
    if (Vek::Dialog* dialog = Vek::KickStarter::dialog()) dialog->setSpeechEventTokenKeys({"face"});
    buttons.Connect(*this, [this] { ShowCursors(); });
}

void SubtitlesBG::onStart() {
    startRoutine(Open());
    buttons.Show();
    SpeechModes::ApplyAuto(_isAuto());
}

Routine SubtitlesBG::Open() {
    co_await seconds(openingDelay);
    Speakers::Enter();
}

Tween SubtitlesBG::Fade(float alpha, float seconds) {
    auto* group = get<CanvasGroup>();
    // Only one fade may own alpha; otherwise closing during the opening would leave two tweens
    // pulling in opposite directions.
    fading.kill();
    return fading = group ? fadeTo(*group, alpha, seconds) : Tween();
}

void SubtitlesBG::EndSpeech(std::function<void()> callback) {
    stopAllRoutines();  // it may not have opened yet
    Fade(0, slideTime);
    const Sequence closing = Speakers::Leave();
    besideOptions.FadeWith(closing);
    // The caller learns here that the characters have left; the window doesn't destroy itself.
    closing.onEnd(std::move(callback));
}

// ---- Meanwhile

void SubtitlesBG::SetSpeech(Vek::Char* speechChar) {
    if (Speakers::SetSpeech(speechChar)) besideOptions.End();
}

void SubtitlesBG::onFrame() {
    // Without automatic speech or skipping, the window makes no request of its own.
    if (!_isAuto() && !SpeechModes::IsSkipping()) return;
    if (auto* sleep = Qarn::ScreenSleepTimeoutManager::s_Instance()) sleep->RequestAntiSleep("SubtitlesBG_1");
}

void SubtitlesBG::onEnabled() {
    hear(EventManager::OnSpeechToken, &SubtitlesBG::OnSpeechToken);
    hear(EventManager::OnRequestSpeechTokenReplacement, &SubtitlesBG::OnRequestSpeechTokenReplacement);
    hear(EventManager::OnRestartGame, &SubtitlesBG::OnRestartGame);
    hear(EventManager::OnInitialiseScene, &SubtitlesBG::OnRestartGame);  // everybody stays in the old scene
    hear(EventManager::OnSkipSwitch, [this] { buttons.Show(); });
    hear(EventManager::OnMenuTurnOn, &SubtitlesBG::OnMenuTurnOn);
}

void SubtitlesBG::OnSpeechToken(Vek::Char* speaker, int /*lineID*/, const std::string& /*tokenKey*/,
                                const std::string& tokenValue) {
    // The key is not checked because onCreated registers only "face"; a second key would also be
    // taken for an expression.
    SetAnimation(speaker, tokenValue);
}

/// Removes tokens that only affect how a line is spoken.
std::string SubtitlesBG::OnRequestSpeechTokenReplacement(Vek::Speech* /*speech*/, const std::string& /*tokenKey*/,
                                                         const std::string& /*tokenValue*/) {
    return {};
}

void SubtitlesBG::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    // The menu is recognised by its title alone, so renaming it would break this link without an
    // error.
    if (menu->title != "Conversation") return;
    besideOptions.Begin();
    if (menu->runtimeCanvas) besideOptions.GoBehind(*menu->runtimeCanvas);
}

void SubtitlesBG::OnRestartGame() {
    // Skips the closing animation and never calls the callback of EndSpeech.
    destroy(&object());
}
