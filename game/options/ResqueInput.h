#pragma once
#include "engine/ui/Button.h"
#include "game/options/ResqueManager.h"

namespace Vek {
class Menu;
}

/// The menu "Resque", which offers the saves that the game makes at the start of each episode. The list on the
/// scene's object "Resque" loads them; it reads the slot from a variable.
class ResqueInput : public Engine::Component {
public:
    COMPONENT(ResqueInput)
    FIELD(Engine::Ref<ResqueManager>, resqueManager);
    FIELD(Engine::Ref<Engine::Button>, closeButton);

    void OnCloseButtonClick();

    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void ShowName(const Engine::Button& button, int slot) const;
    static void ListenTo(Engine::Button* button, int slot);
};
