#include "vekworks/input/PlayerInput.h"

#include <imgui.h>
#include "engine/frame/Time.h"
#include "engine/ui/EventSystem.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

using Engine::Touch;
using Engine::Vector2;

namespace {

Vector2 screenSize() {
    return {VekScreen::width(), VekScreen::height()};
}

}

// ---- Setup

void PlayerInput::onEnabled() {
    hear(EventManager::OnGrabMoveable, [this](DragBase* thing) { grip.Add(thing); });
    hear(EventManager::OnDropMoveable, [this](DragBase* thing) { grip.Remove(thing); });
}

void PlayerInput::OnInitGameEngine() {
    const SettingsManager& settings = KickStarter::settingsManager();
    InitialiseCursorLock(settings.movementMethod);
    ResetMouseClick();
    ResetClick();
    xboxCursor = LockedCursorPosition();
    if (settings.CanDragCursor()) mousePosition = xboxCursor;
}

void PlayerInput::InitialiseCursorLock(MovementMethod movementMethod) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isInFirstPerson = settings.IsInFirstPerson();
    if (movementMethod != MovementMethod::FirstPerson && isInFirstPerson) {
        toggleCursorOn = false;
        return;
    }
    toggleCursorOn = settings.lockCursorOnStart;
    if (toggleCursorOn && !isInFirstPerson && settings.inputMethod == InputMethod::MouseAndKeyboard &&
        settings.hotspotDetection == HotspotDetection::MouseOver)
        VekDebug::Log("Starting a non-First Person game with a locked cursor - is this correct?", this);
}

// ---- The frame

void PlayerInput::UpdateInput() {
    UpdateTimeCurve();
    clicks.BeginFrame();
    const bool isMovieSkipped = UpdateMovieSkip();
    SettingsManager& settings = KickStarter::settingsManager();
    if (KickStarter::stateHandler().IsInGameplay() && InputGetButtonDown("ToggleCursor")) ToggleCursor();
    // This button always uses the actual device, even if listeners replace the input.
    if (KickStarter::stateHandler().IsInCutscene() && !isMovieSkipped && ReadButtonDown("EndCutscene") &&
        KickStarter::actionListManager())
        KickStarter::actionListManager()->EndCutscene();

    UpdatePointer(settings);
    clicks.EndFrame(clickDelay);

    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (interaction && interaction->GetHotspotMovingTo()) freeAim = {0, 0};
    if (KickStarter::stateHandler().IsInGameplay()) InteractionKeys::ChooseIcon(*this);
    if (InteractionKeys::UseItem(*this)) {
        ResetMouseClick();
        ResetClick();
        return;
    }
    interactionKeys.Cycle(*this);

    const Vector2 place = mousePosition;
    if (const MainCamera* camera = KickStarter::mainCamera()) mousePosition = camera->LimitToAspect(mousePosition);
    drag.Update(GetInvertedMouse(), place, freeAim);
    UpdateGrip();
    for (ActiveInput& input : settings.activeInputs)
        if (input.TestForInput()) break;  // only the first active input is handled
    mouseIsOnScreen = mousePosition.x >= 0 && mousePosition.x <= screenSize().x && mousePosition.y >= 0 &&
                      mousePosition.y <= screenSize().y;
    const bool hasLine = IsDragLineShown();
    EventManager::Call_OnUpdateDragLine(hasLine ? drag.Start() : Vector2(0),
                                        hasLine ? GetInvertedMouse() : Vector2(0));
    UpdateDraggedElement();
    UpdateDeviceSwitch();
}

void PlayerInput::UpdatePointer(const SettingsManager& settings) {
    // With a mouse, simulate touches.
    Engine::Input::setMouseActsAsTouch(settings.inputMethod == InputMethod::TouchScreen);
    switch (settings.inputMethod) {
        case InputMethod::TouchScreen:
            return UpdateTouchScreen(settings);
        case InputMethod::MouseAndKeyboard:
            return UpdateMouse(settings);
        case InputMethod::KeyboardOrController:
            return UpdateController(settings);
    }
}

bool PlayerInput::UpdateMovieSkip() {
    if (skipMovieKey.empty() || !InputGetButtonDown(skipMovieKey) || KickStarter::stateHandler().IsPaused())
        return false;
    skipMovieKey.clear();
    return true;
}

bool PlayerInput::CanDirectControlPlayer() const {
    const Player* player = KickStarter::player();
    return !player || !player->AllDirectionsLocked();
}

void PlayerInput::UpdateDirectInput(bool isInGameplay) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!isInGameplay) return moveKeys.Stop();
    if (activeArrows)
        PressArrows(settings);
    else if (settings.movementMethod != MovementMethod::PointAndClick)
        moveKeys.Update(*this, drag, directMovementResponsiveness);
    if (InputGetButtonDown("FlashHotspots")) FlashHotspots();
}

void PlayerInput::FlashHotspots() {
    for (Hotspot* hotspot : KickStarter::stateHandler().hotspots)
        if (hotspot->highlight && hotspot->IsOn() && hotspot->PlayerIsWithinBoundary() &&
            hotspot != Present::hotspot())
            hotspot->Flash();
}

/// Switches to the controller when a stick is used, and back when the mouse moves.
void PlayerInput::UpdateDeviceSwitch() {
    const auto isLong = [](Vector2 way) { return glm::dot(way, way) >= 1e-10f; };
    if (lastInput == InputSwitchType::Mouse) {
        if (isLong({InputGetAxisRaw("Horizontal"), InputGetAxisRaw("Vertical")}))
            lastInput = InputSwitchType::Controller;
    } else if (isLong(mousePosition - lastSwitchMousePosition)) {
        lastInput = InputSwitchType::Mouse;
    }
    lastSwitchMousePosition = mousePosition;
}

// ---- Touch

namespace {

/// True if no speech, screen or quick-time event uses the touch.
bool isOnlyForScene() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    const Dialog* dialog = KickStarter::dialog();
    const PlayerQTE* quickTime = KickStarter::playerQTE();
    return !(events && events->isPointerOver()) && !(dialog && dialog->IsAnySpeechPlaying()) &&
           !(quickTime && quickTime->QTEIsActive());
}

}

void PlayerInput::UpdateTouchScreen(const SettingsManager& settings) {
    const bool draggingCursor = settings.CanDragCursor();
    MovePointerByTouch(draggingCursor);
    if (clicks.state == MouseState::Normal) {
        drag.SetState(DragState::None);
        if (InputTouchCount() == 0) finger.Lift();
    }
    if (finger.IsShort(touchThreshold)) drag.SetStart(GetInvertedMouse());
    FollowTouches(settings);
    if (draggingCursor) finger.DragCursor(InputTouchCount() > 0, touchThreshold);
    freeAim = GetSmoothFreeAim(AimByTouch(settings));
}

/// A pointer that is dragged moves along with the finger; any other is where the finger is.
void PlayerInput::MovePointerByTouch(bool isDragged) {
    const int count = InputTouchCount();
    cursorIsLocked = forceGameplayCursor == ForceGameplayCursor::KeepLocked ||
                     (forceGameplayCursor == ForceGameplayCursor::None && toggleCursorOn);
    if (cursorIsLocked) {
        mousePosition = LockedCursorPosition();
    } else if (count > 0 && !isDragged) {
        mousePosition = InputTouchPosition(0);
    } else if (count == 1 && finger.IsLong(touchThreshold) && InputTouchPhase(0) == Touch::Phase::Moved) {
        mousePosition = glm::clamp(mousePosition + InputTouchDeltaPosition(0), Vector2(0), screenSize());
    }
}

/// Turns touches into clicks and drags. A second finger is the right button.
void PlayerInput::FollowTouches(const SettingsManager& settings) {
    const StateHandler& states = KickStarter::stateHandler();
    const int count = InputTouchCount();
    const bool isTouched = count == 1 && InputTouchPhase(0) == Touch::Phase::Began;
    const bool isHeld =
        count > 0 && (InputTouchPhase(0) == Touch::Phase::Moved || InputTouchPhase(0) == Touch::Phase::Stationary);
    if (isTouched)
        finger.Begin(states.IsInGameplay(), states.IsInCutscene() && isOnlyForScene());
    else
        finger.Wait();
    const bool isComplex = settings.IsFirstPersonDragComplex();
    if ((isTouched && (!settings.CanDragCursor() || states.IsInCutscene())) || finger.IsTap()) {
        if (clicks.state == MouseState::Normal) drag.SetStart(GetInvertedMouse());
        Press();
    } else if ((count == 2 && InputTouchPhase(1) == Touch::Phase::Began) || InputGetMouseButtonDown(1)) {
        clicks.state = MouseState::RightClick;
        if (isComplex) drag.SetStart(GetInvertedMouse());
    } else if (count == 1 && isHeld && finger.MayStillTap() && states.IsInGameplay()) {
        finger.Decide(isOnlyForScene());
        clicks.state = finger.IsSpent() ? MouseState::HeldDown : MouseState::SingleClick;
    } else if (count == 1 && isHeld) {
        Hold(settings);
    } else if (count == 2 && isHeld && isComplex) {
        Hold(settings, true);
    } else {
        clicks.Release(drag.State() != DragState::None);
    }
}

Vector2 PlayerInput::AimByTouch(const SettingsManager& settings) const {
    const bool isDragged = drag.State() == DragState::Player;
    if (!InputGetFreeAimDelegate.isEmpty()) return InputGetFreeAimDelegate.raise(isDragged).value_or(Vector2(0));
    if (!isDragged) return {0, 0};
    return drag.Way() * settings.freeAimTouchSpeed * Vector2(1, settings.IsFirstPersonDragMovement() ? 0 : -1);
}

// ---- Mouse, keyboard and pads

/// A locked cursor stays in the middle of the screen, and mouse movements turn the view.
bool PlayerInput::WantsCursorLock(const SettingsManager& settings) const {
    const StateHandler& states = KickStarter::stateHandler();
    const bool mayLockInCutscenes = settings.inputMethod == InputMethod::MouseAndKeyboard;
    if (!states.IsInGameplay() && !(mayLockInCutscenes && states.IsInCutscene())) return false;
    const bool isInFirstPerson = settings.IsInFirstPerson();
    if (isInFirstPerson && ((settings.disableFreeAimWhenDragging && grip.HoldsDraggable()) ||
                            (settings.disableFreeAimWhenDraggingPickUp && grip.HoldsPickUp())))
        return false;
    if (forceGameplayCursor != ForceGameplayCursor::None)
        return forceGameplayCursor == ForceGameplayCursor::KeepLocked;
    const Player* player = KickStarter::player();
    return toggleCursorOn && !(isInFirstPerson && player && player->freeAimLocked);
}

void PlayerInput::UpdateMouse(const SettingsManager& settings) {
    cursorIsLocked = WantsCursorLock(settings);
    EngineVersionHandler::setCursorLock(cursorIsLocked);
    mousePosition = InputMousePosition(cursorIsLocked);
    freeAim = GetSmoothFreeAim(InputGetFreeAim(cursorIsLocked));
    if (clicks.state == MouseState::Normal) drag.SetState(DragState::None);

    if (InputGetMouseButtonDown(0) || InputGetButtonDown("InteractionA")) {
        Press();
    } else if (InputGetButtonDown(dragOverrideInput)) {
        if (KickStarter::stateHandler().IsInGameplay() && clicks.state == MouseState::Normal && CanClick())
            drag.SetStart(GetInvertedMouse());
    } else if (InputGetMouseButtonDown(1) || InputGetButtonDown("InteractionB")) {
        clicks.state = MouseState::RightClick;
    } else if (dragOverrideInput.empty() ? InputGetMouseButton(0) || InputGetButton("InteractionA")
                                         : InputGetButton(dragOverrideInput)) {
        Hold(settings);
    } else {
        clicks.Release(drag.State() != DragState::None);
    }
}

void PlayerInput::UpdateController(const SettingsManager& settings) {
    cursorIsLocked = WantsCursorLock(settings);
    if (cursorIsLocked)
        mousePosition = LockedCursorPosition();
    else
        SteerPointer(settings);
    constexpr float stickToMouse = 50;  // a stick gives 0 to 1, a mouse pixels
    freeAim = GetSmoothFreeAim(InputGetFreeAim(cursorIsLocked, stickToMouse));
    if (clicks.state == MouseState::Normal) drag.SetState(DragState::None);

    if (InputGetButtonDown("InteractionA")) {
        Press();
    } else if (InputGetButtonDown(dragOverrideInput)) {
        drag.SetStart(GetInvertedMouse());
    } else if (InputGetButtonDown("InteractionB")) {
        clicks.state = MouseState::RightClick;
    } else if (InputGetButton(dragOverrideInput.empty() ? "InteractionA" : dragOverrideInput)) {
        Hold(settings);
    } else {
        ResetMouseClick();
    }
}

void PlayerInput::SteerPointer(const SettingsManager& settings) {
    const MainCamera* camera = KickStarter::mainCamera();
    const float scale =  // pixels per second at a speed of 1
        settings.scaleCursorSpeedWithScreen && camera ? camera->PlayableScreenDiagonalLength() * 0.5f : 300;
    const Vector2 way{InputGetAxis("CursorHorizontal"), InputGetAxis("CursorVertical")};
    const float speed = cursorMoveSpeed * Engine::Time::unscaledDelta() * scale;
    xboxCursor = glm::clamp(xboxCursor + way * speed, Vector2(0), screenSize());
    mousePosition = xboxCursor;
    freeAim = {0, 0};
}

// ---- Clicks

/// A press that starts a click can also start a drag.
void PlayerInput::Press() {
    if (clicks.Press(clickDelay, doubleClickDelay)) drag.SetStart(GetInvertedMouse());
}

void PlayerInput::Hold(const SettingsManager& settings, bool isWithTwoFingers) {
    clicks.state = MouseState::HeldDown;
    Drag(settings, isWithTwoFingers);
}

MouseState PlayerInput::GetMouseState(bool forScene) const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!forScene || !settings.touchUpInteractScene || !settings.CanDragCursor()) return clicks.state;
    if (settings.InventoryDragDrop() && (Present::atPointer() || Present::inHand())) return clicks.state;
    if (clicks.state == MouseState::SingleClick) return MouseState::Normal;
    return clicks.IsTapOver() ? MouseState::SingleClick : clicks.state;
}

// ---- The pointer

Vector2 PlayerInput::GetInvertedMouse() const {
    return {mousePosition.x, screenSize().y - mousePosition.y};
}

bool PlayerInput::IsCursorReadable() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.inputMethod != InputMethod::TouchScreen) return true;
    if (clicks.state != MouseState::Normal && !finger.IsSpent()) return true;
    return (settings.InventoryDragDrop() && Present::inHand()) || settings.CanDragCursor();
}

void PlayerInput::SetSimulatedCursorPosition(Vector2 position) {
    xboxCursor = position;
    if (!cursorIsLocked) mousePosition = position;
}

Vector2 PlayerInput::GetFreeAim() const {
    const Player* player = KickStarter::player();
    return player && player->freeAimLocked ? Vector2(0) : freeAim;
}

void PlayerInput::ClearFreeAimInput() {
    freeAim = {0, 0};
    freeAimLerp.Reset();
}

Vector2 PlayerInput::GetSmoothFreeAim(Vector2 targetFreeAim) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.freeAimSmoothSpeed <= 0) return targetFreeAim;
    return freeAimLerp.Update(freeAim, targetFreeAim * grip.SpeedFactor(), settings.freeAimSmoothSpeed);
}

void PlayerInput::SetInGameCursorState(bool lockState) {
    toggleCursorOn = lockState;
    if (lockState) ClearFreeAimInput();
}

void PlayerInput::ToggleCursor() {
    for (const HeldObjectData& held : grip.Held())
        if (held.DragObject && !held.DragObject->CanToggleCursor()) return;
    toggleCursorOn = !toggleCursorOn;
}

// ---- Saves

MainData& PlayerInput::SaveMainData(MainData& mainData) {
    mainData.timeScale = timeScale;
    mainData.activeArrows = activeArrows ? Serializer::GetConstantID(&activeArrows->object()) : 0;
    mainData.activeConversation = activeConversation ? Serializer::GetConstantID(&activeConversation->object()) : 0;
    mainData.canKeyboardControlMenusDuringGameplay = canKeyboardControlMenusDuringGameplay;
    return mainData;
}

void PlayerInput::LoadMainData(const MainData& mainData) {
    LetGo();
    RemoveActiveArrows();
    if (ArrowPrompt* arrows = ConstantID::GetComponent<ArrowPrompt>(mainData.activeArrows)) arrows->TurnOn();
    activeConversation = ConstantID::GetComponent<Conversation>(mainData.activeConversation);
    pendingOptionConversation = nullptr;
    SetTimeScale(mainData.timeScale);
    canKeyboardControlMenusDuringGameplay = mainData.canKeyboardControlMenusDuringGameplay;
    if (mainData.toggleCursorState > 0) toggleCursorOn = mainData.toggleCursorState == 1;  // 0 changes nothing
}

void PlayerInput::OnLoad() {
    pendingOptionConversation = nullptr;
    ResetMouseClick();
}

// ---- Status box

void PlayerInput::DrawStatus() const {
    if (activeConversation) ImGui::Text("Conversation: %s", activeConversation->object().name().c_str());
    for (const HeldObjectData& held : grip.Held())
        if (held.DragObject) ImGui::Text("Dragging: %s", held.DragObject->object().name().c_str());
}

}
