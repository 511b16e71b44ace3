#pragma once
#include "engine/scene/SceneObject.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

/// Hides the button guide at the bottom of the screen while somebody speaks or a found item is shown. Only the
/// latest of these events counts. A FooterIndicate also adapts its guide to the device in use.
class FooterControl : public Engine::Component {
public:
    COMPONENT(FooterControl)
    FIELD(Engine::Ref<Engine::SceneObject>, _footerBand);

    void onEnabled() override {
        hear(Vek::EventManager::OnMenuTurnOn, &FooterControl::OnMenuTurnOn);
        hear(Vek::EventManager::OnMenuTurnOff, &FooterControl::OnMenuTurnOff);
    }

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) { Show(*menu, false); }
    void OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) { Show(*menu, true); }
    void Show(const Vek::Menu& menu, bool isShown) const {
        const bool coversIt =
            menu.title == "SubtitlesBG" || menu.title == "ItemGet" || menu.title == "Conversation";
        if (_footerBand && coversIt) _footerBand->setActive(isShown);
    }
};
