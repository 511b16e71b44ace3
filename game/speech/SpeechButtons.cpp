// The portrait window's buttons: skip, log and auto.
#include "engine/frame/Stream.h"
#include "game/input/MenuState.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/speech/SpeechModes.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"

using namespace Engine;

namespace {

enum Look : uint8_t { SkipOff, On, AutoOff };

bool isLogOn() {
    return IsMenuSeen(SubtitlesBG::SpeechLogMenuName());
}

bool isOnSpeech() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return dialog && dialog->IsAnySpeechPlaying();
}

/// The log menu is optional.
bool hasLog() {
    bool isFound = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isFound |= menu.title == SubtitlesBG::SpeechLogMenuName(); });
    return isFound;
}

void show(Image* image, const std::vector<Ref<Sprite>>& sprites, Look look) {
    if (image && size_t(look) < sprites.size()) image->sprite = sprites[look];
}

void allow(bool isAllowed, Button* button, CanvasGroup* group) {
    if (group) group->alpha = isAllowed ? 1 : 0.3f;
    if (button) button->setEnabled(isAllowed);
}

}

void SubtitlesBG::ConnectButtons() {
    if (Vek::Dialog* dialog = Vek::KickStarter::dialog()) dialog->setSpeechEventTokenKeys({"face"});
    if (btnSkip)
        Stream(btnSkip->onClick)
            .filter([] { return isOnSpeech() && !_isAuto(); })
            .throttle(1, &Time::real)  // real time, since the first click speeds up game time
            .listen(this, [this] { ClickSkip(); });
    if (logButton)
        Stream(logButton->onClick)
            .filter([] { return isOnSpeech() && !_isAuto() && !SpeechModes::IsSkipping() && !isLogOn(); })
            .listen(this, [this] {
                if (_logActionList) _logActionList->Interact();
            });
    if (autoButton)
        Stream(autoButton->onClick)
            .filter([this] { return isOnSpeech() && !SpeechModes::IsSkipping(); })
            .throttle(0.5)
            .listen(this, [this] { ClickAuto(); });
}

bool SubtitlesBG::_isAuto() {
    return SpeechModes::IsAuto();
}

void SubtitlesBG::onStart() {
    startRoutine(Open());
    if (logButton && !hasLog()) logButton->object().setActive(false);
    ShowAuto();
    SpeechModes::ApplyAuto(_isAuto());
}

void SubtitlesBG::onFrame() {
    static const std::string reason = "SubtitlesBG_1";
    if (!_isAuto() && !SpeechModes::IsSkipping()) return;
    if (auto* sleep = Qarn::ScreenSleepTimeoutManager::s_Instance()) sleep->RequestAntiSleep(reason);
}

void SubtitlesBG::ClickSkip() {
    Vek::Dialog* dialog = Vek::KickStarter::dialog();
    if (!dialog || Vek::Present::state() == Vek::GameState::Paused)
        return;  // time would go on behind the open screen
    dialog->SwitchSkip();
    ShowSkip(dialog->isSkip);
}

void SubtitlesBG::OnSkipSwitch() {
    if (!SpeechModes::IsSkipping()) ShowSkip(false);
}

void SubtitlesBG::ClickAuto() {
    if (isLogOn()) return;
    SpeechModes::SetAuto(!_isAuto());
    ShowAuto();
    ShowCursors(last);
}

void SubtitlesBG::ShowSkip(bool isOn) const {
    show(skipIcon, iconImages, isOn ? On : SkipOff);
    show(skipText, textImages, isOn ? On : SkipOff);
    allow(!isOn, logButton, logCanvasGroup);
    allow(!isOn, autoButton, autoCanvasGroup);
}

void SubtitlesBG::ShowAuto() const {
    show(autoIcon, iconImages, _isAuto() ? On : AutoOff);
    show(autoText, textImages, _isAuto() ? On : AutoOff);
    allow(!_isAuto(), logButton, logCanvasGroup);
    allow(!_isAuto(), btnSkip, skipCanvasGroup);
}
