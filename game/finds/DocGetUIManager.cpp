#include "game/finds/DocGetUIManager.h"

#include <cmath>

#include "game/finds/SNSCountUpManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

namespace {

constexpr float inView = -13.5f;

void turnOff() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("DocGet")) menu->TurnOff(true);
}

/// The strip goes back to this height, and the menu ends.
Sequence leave(const Sequence& before, RectTransform& strip, float home, float seconds = 0.5f) {
    return before.append(anchorTo<1>(strip, home, seconds).ease(Ease::InSine).snapped()).call([] {
        turnOff();
        SNSCountUpManager::Tell();
    });
}

}

void DocGetUIManager::onEnabled() {
    hear(Vek::EventManager::OnStartSpeech, &DocGetUIManager::OnStartSpeech);
    hear(Vek::EventManager::OnMenuTurnOn, &DocGetUIManager::OnMenuTurnOn);
    hear(Vek::EventManager::OnFinishLoading, &DocGetUIManager::OnFinishLoading);
}

/// If the game was saved while the strip was in view, the menu is on after loading but has nothing to show.
void DocGetUIManager::OnFinishLoading() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("DocGet")) menu->ForceOff();
}

void DocGetUIManager::OnStartSpeech(Vek::Char* /*speaker*/, const std::string& /*text*/, int /*lineID*/) {
    MakeWay();
}

void DocGetUIManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "SubtitlesBG") MakeWay();
}

/// Two texts can't be read at once. Who lets somebody speak has read the strip, unless it is only coming in.
void DocGetUIManager::MakeWay() {
    if (!moveSequence.isPlaying() || std::abs(_panel->anchoredPosition().y - inView) > 1) return;
    moveSequence.pause();
    leaving = leave(Sequence(), *_panel, home, 0.2f).boundTo(_panel);
}

void DocGetUIManager::SetText(const std::string& details) {
    if (Label* label = LabelOfLanguage(text, textAR)) label->text = details;
}

void DocGetUIManager::SetCanvas(Vek::InvItem* /*item*/, ItemGetUIManage::UIType /*type*/) {
    VekSoundSupporter::PlayCue("EvidenceGetSiryo");
    leaving.kill();
    if (moveSequence.isAlive()) return moveSequence.restart();
    if (!_panel) return turnOff();
    home = _panel->anchoredPosition().y;
    const Sequence stay =
        Sequence().append(anchorTo<1>(*_panel, inView, 0.5f).ease(Ease::OutSine).snapped()).wait(2);
    moveSequence = leave(stay, *_panel, home).keep().boundTo(_panel);
}
