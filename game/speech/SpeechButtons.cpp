/*
 * Wires the skip and log buttons to the dialog and keeps the look of all three buttons in step
 * with the current mode. Connect() sets up the clicks and a listener that redraws through Show();
 * ClickSkip() also redraws, so that a change is seen at once.
 */
#include "game/speech/SpeechButtons.h"

#include "engine/frame/Stream.h"
#include "engine/frame/Time.h"
#include "game/common/Show.h"
#include "game/input/MenuState.h"
#include "game/speech/SpeechModes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;

namespace {

bool isLogOn() {
    return IsMenuSeen(SpeechButtons::logMenu);
}

bool isOnSpeech() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return dialog && dialog->IsAnySpeechPlaying();
}

bool hasLog() {
    bool isFound = false;
    // Visits the menus and gathers the result, so one match is enough and later menus can't undo
    // it.
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isFound |= menu.title == SpeechButtons::logMenu; });
    return isFound;
}

// Dims and disables separately, so either reference may be missing.
void allow(bool isAllowed, Button* button, CanvasGroup* group) {
    if (group) group->alpha = isAllowed ? 1 : 0.3f;
    if (button) button->setEnabled(isAllowed);
}

}

void SpeechButtons::Connect(Component& window, std::function<void()> onAutoChange) {
    // The global function, which the member of the same name would otherwise hide.
    if (!hasLog()) ::Show(logButton, false);
    if (btnSkip)
        Stream(btnSkip->onClick)
            .filter([] { return isOnSpeech() && !IsOn(); })
            .throttle(1, &Time::real)  // real time, since the first click speeds up game time
            .listen(&window, [this] { ClickSkip(); });
    if (logButton)
        Stream(logButton->onClick)
            .filter([] { return isOnSpeech() && !IsOn() && !SpeechModes::IsSkipping() && !isLogOn(); })
            .listen(&window, [this] {
                if (_logActionList) _logActionList->Interact();
            });
    Listen(
        window, [] { return isOnSpeech() && !isLogOn(); },
        [this, onAutoChange = std::move(onAutoChange)] {
            Show();
            onAutoChange();
        });
}

void SpeechButtons::Show() const {
    const bool isSkipping = SpeechModes::IsSkipping();
    ShowAuto();
    ShowSprites(skipIcon, skipText, isSkipping);
    // Auto and skip exclude each other, but each leaves its own button usable to end it. While
    // skipping, log and auto are at 0.3 and skip stays at 1.
    allow(!IsOn() && !isSkipping, logButton, logCanvasGroup);
    allow(!IsOn(), btnSkip, skipCanvasGroup);
    allow(!isSkipping, autoButton, autoCanvasGroup);
}

void SpeechButtons::ClickSkip() const {
    Vek::Dialog* dialog = Vek::KickStarter::dialog();
    if (!dialog || Vek::Present::state() == Vek::GameState::Paused)
        return;  // time would go on behind the open screen
    // Switch first, since Show() reads the mode that results.
    dialog->SwitchSkip();
    Show();
}
