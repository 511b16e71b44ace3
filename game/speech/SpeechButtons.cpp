// The portrait window's buttons: skip, log and auto.
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/speech/SubtitlesBG.h"
#include "engine/frame/Stream.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

namespace {

enum Look : uint8_t { SkipOff, On, AutoOff };

bool isSkipping() {
    const Vek::Dialog* dialog = Vek::KickStarter::dialog();
    return dialog && dialog->isSkip;
}

bool isLogOn() {
    bool isOn = false;
    if (const Vek::PlayerMenus* menus = Vek::KickStarter::playerMenus())
        menus->EachMenu([&](const Vek::Menu& menu) {
            isOn = isOn || (menu.title == SubtitlesBG::SpeechLogMenuName() && !menu.IsOff());
        });
    return isOn;
}

void show(Image* image, const std::vector<Ref<Sprite>>& sprites, Look look) {
    if (image && size_t(look) < sprites.size()) image->sprite = sprites[look];
}

void allow(bool isAllowed, Button* button, CanvasGroup* group) {
    if (group) group->alpha = isAllowed ? 1 : 0.3f;
    if (button) button->setEnabled(isAllowed);
}

}

void SubtitlesBG::connectButtons() {
    if (Vek::Dialog* dialog = Vek::KickStarter::dialog()) dialog->setSpeechEventTokenKeys({"face"});
    if (btnSkip)
        Stream(btnSkip->onClick)
            .filter([this] { return isOnSpeech && !_isAuto; })
            .throttle(1)
            .listen(this, [this] { clickSkip(); });
    if (logButton)
        Stream(logButton->onClick)
            .filter([this] { return isOnSpeech && !_isAuto && !isSkipping() && !isLogOn(); })
            .listen(this, [this] {
                if (_logActionList) _logActionList->Interact();
            });
    if (autoButton)
        Stream(autoButton->onClick)
            .filter([this] { return isOnSpeech && !isSkipping(); })
            .throttle(0.5)
            .listen(this, [this] { clickAuto(); });
}

void SubtitlesBG::onStart() {
    startRoutine(open());
    const Vek::GVar* isAuto = Vek::GlobalVariables::GetVariable("IsMessageAuto");
    _isAuto = isAuto && isAuto->BooleanValue();
    showAuto();
    applyAuto();
}

void SubtitlesBG::onFrame() {
    static const std::string reason = "SubtitlesBG_1";
    if (!_isAuto && !isSkipping()) return;
    if (auto* sleep = Qarn::ScreenSleepTimeoutManager::s_Instance()) sleep->RequestAntiSleep(reason);
}

void SubtitlesBG::clickSkip() {
    Vek::Dialog* dialog = Vek::KickStarter::dialog();
    if (!dialog) return;
    dialog->SwitchSkip();
    showSkip(dialog->isSkip);
}

void SubtitlesBG::OnSkipSwitch() {
    if (!isSkipping()) showSkip(false);
}

void SubtitlesBG::clickAuto() {
    if (isLogOn()) return;
    _isAuto = !_isAuto;
    showAuto();
    applyAuto();
    if (Vek::GVar* isAuto = Vek::GlobalVariables::GetVariable("IsMessageAuto")) isAuto->setBooleanValue(_isAuto);
    showCursors(last);
}

void SubtitlesBG::showSkip(bool isOn) const {
    show(skipIcon, iconImages, isOn ? On : SkipOff);
    show(skipText, textImages, isOn ? On : SkipOff);
    allow(!isOn, logButton, logCanvasGroup);
    allow(!isOn, autoButton, autoCanvasGroup);
}

void SubtitlesBG::showAuto() const {
    show(autoIcon, iconImages, _isAuto ? On : AutoOff);
    show(autoText, textImages, _isAuto ? On : AutoOff);
    allow(!_isAuto, logButton, logCanvasGroup);
    allow(!_isAuto, btnSkip, skipCanvasGroup);
}

/// Lines go on by themselves, or wait for the player.
void SubtitlesBG::applyAuto() const {
    Vek::SpeechManager* settings = Vek::KickStarter::speechManager();
    if (!settings) return;
    settings->displayForever = settings->canSkipWithMouseClicks = settings->allowSpeechSkipping = !_isAuto;
    if (const Vek::GVar* time = Vek::GlobalVariables::GetVariable("MessageDisplayTime"))
        settings->minimumDisplayTime = time->FloatValue();
}
