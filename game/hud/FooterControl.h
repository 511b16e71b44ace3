#pragma once
#include "engine/scene/SceneObject.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

/// Hides the band of keys at the foot of the screen while somebody speaks or something was found. Only the last that
/// came or went counts.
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
