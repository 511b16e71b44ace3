#include "game/finds/DocGetUIManager.h"

#include "game/finds/SNSCountUpManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

namespace {

void turnOff() {
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("DocGet")) menu->TurnOff(true);
}

}

void DocGetUIManager::SetText(const std::string& details) {
    if (Label* label = LabelOfLanguage(text, textAR)) label->text = details;
}

void DocGetUIManager::SetCanvas(Vek::InvItem* /*item*/, ItemGetUIManage::UIType /*type*/) {
    VekSoundSupporter::PlayCue("EvidenceGetSiryo");
    if (moveSequence.isAlive()) return moveSequence.restart();
    if (!_panel) return turnOff();
    constexpr float inView = -13.5f;
    const float home = _panel->anchoredPosition().y;
    moveSequence = Sequence()
                       .append(anchorTo<1>(*_panel, inView, 0.5f).ease(Ease::OutSine).snapped())
                       .wait(2)
                       .append(anchorTo<1>(*_panel, home, 0.5f).ease(Ease::InSine).snapped())
                       .call([] {
                           turnOff();
                           SNSCountUpManager::Tell();
                       })
                       .keep()
                       .boundTo(_panel);
}
