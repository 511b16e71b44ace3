#pragma once
#include "engine/input/InputMaps.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Container;
class Conversation;
class Menu;

/// Turns what the player's hands do into one pointer, its clicks and its drags.
class PlayerInput : public Engine::Component {
public:
    COMPONENT(PlayerInput)

    float timeScale = 1;
    Engine::Vector2 mousePosition{0, 0};
    DragState dragState = DragState::None;
    Engine::Ref<Conversation> activeConversation, pendingOptionConversation;
    Engine::Ref<Container> activeContainer;  // the open one

    void OnInitGameEngine() {}
    void OnLoad() {}
    void UpdateInput() {}
    void UpdateDirectInput(bool /*isInGameplay*/) {}
    void DetectConversationInputs() {}
    void DetectConversationNumerics() {}
    void DrawDragLine() {}
    void _FixedUpdate() {}
    void LetGo() {}
    void ResetMouseClick() {}
    void ResetClick() {}
    void SimulateInput(SimulateInputType /*type*/, const std::string& /*axis*/, float /*value*/) {}
    bool CanKeyboardControlMenusDuringGameplay() const { return false; }
    void InputControlMenu(Menu* /*menu*/) {}
    void EnforcePreInventoryDragState() {}
    bool InputGetButtonDown(const std::string& axis, bool /*showError*/ = false) const {
        return Engine::InputMaps::buttons().isPressed(axis);
    }
    bool InputGetButtonUp(const std::string& axis) const { return Engine::InputMaps::buttons().isReleased(axis); }
    float InputGetAxis(const std::string& axis) const { return Engine::InputMaps::buttons().axis(axis); }
    void SetSimulatedCursorPosition(Engine::Vector2 position) { mousePosition = position; }
    void BeginCameraLockSnap() {}
    Engine::Vector2 GetDragVector() const { return {0, 0}; }
    MouseState GetMouseState(bool /*forScene*/ = true) const { return MouseState::Normal; }
    void EndConversation() {}
    bool IsInConversation(bool alsoPendingOption = false) const {
        return activeConversation || (alsoPendingOption && pendingOptionConversation);
    }
};

}
