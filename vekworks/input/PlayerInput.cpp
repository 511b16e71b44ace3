#include "vekworks/input/PlayerInput.h"

#include "engine/frame/Time.h"
#include "engine/input/InputMaps.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekScreen.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::Vector2;

// ---- Buttons and axes by name

bool PlayerInput::InputGetButtonDown(std::string_view axis, bool /*showError*/) const {
    if (axis.empty()) return false;
    if (!InputGetButtonDownDelegate.isEmpty()) return InputGetButtonDownDelegate.raise(axis).value_or(false);
    return Engine::InputMaps::buttons().isPressed(axis);
}
bool PlayerInput::InputGetButtonUp(std::string_view axis) const {
    if (axis.empty()) return false;
    if (!InputGetButtonUpDelegate.isEmpty()) return InputGetButtonUpDelegate.raise(axis).value_or(false);
    return Engine::InputMaps::buttons().isReleased(axis);
}
bool PlayerInput::InputGetButton(std::string_view axis) const {
    if (axis.empty()) return false;
    if (!InputGetButtonDelegate.isEmpty()) return InputGetButtonDelegate.raise(axis).value_or(false);
    return Engine::InputMaps::buttons().isHeld(axis);
}
float PlayerInput::InputGetAxis(std::string_view axis) const {
    if (axis.empty()) return 0;
    if (!InputGetAxisDelegate.isEmpty()) return InputGetAxisDelegate.raise(axis).value_or(0);
    return Engine::InputMaps::buttons().axis(axis);
}

void PlayerInput::OnInitGameEngine() {}
void PlayerInput::DetectConversationInputs() {}
void PlayerInput::UpdateInput() {}
void PlayerInput::UpdateDirectInput(bool /*isInGameplay*/) {}
void PlayerInput::DetectConversationNumerics() {}
void PlayerInput::DrawDragLine() {}
void PlayerInput::_FixedUpdate() {}
MouseState PlayerInput::GetMouseState(bool /*forScene*/) const {
    return mouseState;
}
void PlayerInput::SetSimulatedCursorPosition(Vector2 position) {
    xboxCursor = position;
    if (!cursorIsLocked) mousePosition = position;
}
Vector2 PlayerInput::GetDragVector() const {
    return dragState == DragState::_Camera ? deltaDragMouse : dragVector;
}
void PlayerInput::EnforcePreInventoryDragState() {}
void PlayerInput::LetGo() {}
void PlayerInput::ResetClick() {}
MainData& PlayerInput::SaveMainData(MainData& mainData) {
    return mainData;
}
void PlayerInput::LoadMainData(const MainData& /*mainData*/) {}
void PlayerInput::SimulateInput(SimulateInputType /*input*/, std::string_view /*axis*/, float /*value*/) {}
void PlayerInput::BeginCameraLockSnap() {}
void PlayerInput::FlashHotspots() {}
void PlayerInput::InputControlMenu(Menu* /*menu*/) {}
void PlayerInput::EndConversation() {
    activeConversation = nullptr;
}
void PlayerInput::OnLoad() {}
void PlayerInput::onEnabled() {}
void PlayerInput::onDisabled() {}
Vector2 PlayerInput::GetSmoothFreeAim(Vector2 targetFreeAim) {
    return targetFreeAim;
}

}
