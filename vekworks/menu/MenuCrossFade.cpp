#include "vekworks/menu/MenuCrossFade.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void MenuCrossFade::CrossFade(Menu* menuTo) {
    if (!menuTo) return;
    if (menuTo->isLocked) {
        VekDebug::Log("Cannot crossfade to menu " + menuTo->title + " as it is locked.");
        return;
    }
    if (menuTo->IsEnabled()) return;
    const Engine::Ref<Menu> target = menuTo;
    const PlayerInput* input = KickStarter::playerInput();
    crossFade = {};
    KickStarter::playerMenus().EachWrittenMenu([&](Menu& menu) {
        if (!menu.IsVisible() || menu.appearType == AppearType::OnHotspot || !menu.HasTransition()) {
            const bool wasOn = menu.IsEnabled();
            menu.ForceOff(false);
            if (wasOn) menu.CloseContent();
        } else if (menu.appearType == AppearType::DuringConversation && input && input->IsInConversation()) {
            VekDebug::LogWarning("Cannot turn off Menu '" + menu.title +
                                 "' as a Conversation is currently active.");
        } else {
            menu.TurnOff(true);
            if (menu.IsFadingOut()) crossFade.from = &menu;  // one that is locked doesn't
        }
    });
    crossFade.isFromGameplay = KickStarter::stateHandler().IsInGameplay();
    if (crossFade.from)
        crossFade.to = target;
    else if (target)
        target->TurnOn(true);
}

void MenuCrossFade::CheckCrossfade(const Menu* menu) {
    if (!menu || menu != crossFade.from || !crossFade.to) return;
    crossFade.from->ForceOff(false);
    const auto over = std::exchange(crossFade, {});
    // A cutscene may have begun meanwhile. Behind the menu it would stand still, and keep the player's input.
    const bool isTooLate = over.isFromGameplay && KickStarter::stateHandler().IsInCutscene();
    if (over.to && !(over.to->pauseWhenEnabled && isTooLate)) over.to->TurnOn(true);
}

}
