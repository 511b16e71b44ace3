#pragma once
#include "engine/ui/Button.h"
#include "game/input/BaseInput.h"

namespace Vek {
class Menu;
}

/// Lets keys and pads use a menu: one of its elements gets the focus when it opens, and two actions press two of
/// its buttons. Once the menu is on, the input category "Menu" is active.
class MenuInput : public BaseInput {
public:
    COMPONENT(MenuInput)
    FIELD(std::vector<Engine::Ref<Engine::Selectable>>, firstSelectableObjects);  // the first active one is used
    FIELD(Engine::Ref<Engine::Button>, closeButton);                              // pressed by "UICancel"
    FIELD(Engine::Ref<Engine::Button>, submitButton);                             // pressed by "UISubmit"
    FIELD(bool, inputEnableAfterTransition, true);  // waits until the menu's transition is over
    FIELD(std::string, menuName);                   // the framework's menu; by default the one on this canvas

    void onEnabled() override;
    void onFrame() override;

    virtual void FocusRecover();  // called when a stick is pushed while nothing has the focus
    virtual void OnUICancel() { closeButton->click(); }
    virtual void OnUISubmit() { submitButton->click(); }
    void SelectFirstObject();

protected:
    Engine::Vector2 axisInput{0, 0};  // in this frame

private:
    void OnMenuTurnOn(Vek::Menu* turnedOn, bool isInstant);
    Engine::Routine BeginAfterTransition();
    void Begin();

    Engine::Ref<Vek::Menu> menu;
    bool firstSelected = false;  // since the menu was turned on
};
