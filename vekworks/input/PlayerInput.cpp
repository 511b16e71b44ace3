#include "vekworks/input/PlayerInput.h"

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
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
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

// ---- Starts

void PlayerInput::onEnabled() {
    hear(EventManager::OnGrabMoveable, &PlayerInput::OnGrabMoveable);
    hear(EventManager::OnDropMoveable, &PlayerInput::OnDropMoveable);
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

bool PlayerInput::isInGameplay() {
    return KickStarter::stateHandler().IsInGameplay();
}

// ---- The frame

void PlayerInput::UpdateInput() {
    UpdateTimeCurve();
    const float clickTimePassed = 4 * Engine::Time::unscaledDelta();
    clickTime = std::max(clickTime - clickTimePassed, 0.0f);
    doubleClickTime = std::max(doubleClickTime - clickTimePassed, 0.0f);
    const bool isMovieSkipped = UpdateMovieSkip();
    SettingsManager& settings = KickStarter::settingsManager();

    lastMousePosition = unconstrainedMousePosition;
    if (isInGameplay() && InputGetButtonDown("ToggleCursor")) ToggleCursor();
    // Whoever answers for the other buttons, this one is always as the table says.
    if (KickStarter::stateHandler().IsInCutscene() && !isMovieSkipped && ReadButtonDown("EndCutscene") &&
        KickStarter::actionListManager())
        KickStarter::actionListManager()->EndCutscene();

    // At a desk the mouse is the finger.
    Engine::Input::setMouseActsAsTouch(settings.inputMethod == InputMethod::TouchScreen);
    switch (settings.inputMethod) {
        case InputMethod::TouchScreen:
            UpdateTouchScreen(settings);
            break;
        case InputMethod::MouseAndKeyboard:
            UpdateMouse(settings);
            break;
        case InputMethod::KeyboardOrController:
            UpdateController(settings);
            break;
    }
    SetDoubleClickState();

    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (interaction && interaction->GetHotspotMovingTo()) freeAim = {0, 0};
    if (isInGameplay()) DetectCursorInputs(settings);
    if (UseDefaultInventoryInteraction(settings)) return;
    CycleInteractions(settings);

    unconstrainedMousePosition = mousePosition;
    if (const MainCamera* camera = KickStarter::mainCamera()) mousePosition = camera->LimitToAspect(mousePosition);
    if (std::exchange(resetMouseDelta, false)) lastMousePosition = unconstrainedMousePosition;
    if (mouseState == MouseState::Normal) canDragMoveable = true;
    if (mouseState != MouseState::HeldDown || !isInGameplay()) pressedAt = mousePosition;
    UpdateDrag();
    dragVector = dragState == DragState::None ? Vector2(0) : GetInvertedMouse() - dragStartPosition;
    dragSpeed = glm::length(dragVector);
    UpdateActiveInputs(settings);
    mouseIsOnScreen = mousePosition.x >= 0 && mousePosition.x <= screenSize().x && mousePosition.y >= 0 &&
                      mousePosition.y <= screenSize().y;
    UpdateDragLine(settings);
    UpdateDeviceSwitch();
}

bool PlayerInput::UpdateMovieSkip() {
    const StateHandler& states = KickStarter::stateHandler();
    if (skipMovieKey.empty() || !InputGetButtonDown(skipMovieKey) || (states.IsPaused())) return false;
    skipMovieKey.clear();
    return true;
}

/// The first that is used hides the others.
void PlayerInput::UpdateActiveInputs(SettingsManager& settings) {
    for (ActiveInput& input : settings.activeInputs)
        if (input.TestForInput()) return;
}

/// Whoever touches a stick has put the mouse aside, until it moves again.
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

// ---- A finger

namespace {

/// No line, screen or quick-time event answers it.
bool isOnlyForScene() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    const Dialog* dialog = KickStarter::dialog();
    const PlayerQTE* quickTime = KickStarter::playerQTE();
    return !(events && events->isPointerOver()) && !(dialog && dialog->IsAnySpeechPlaying()) &&
           !(quickTime && quickTime->QTEIsActive());
}

}

void PlayerInput::UpdateTouchScreen(const SettingsManager& settings) {
    const int count = InputTouchCount();
    const auto isMoving = [&](int index) {
        const Touch::Phase phase = InputTouchPhase(index);
        return phase == Touch::Phase::Moved || phase == Touch::Phase::Stationary;
    };
    const bool draggingCursor = settings.CanDragCursor();
    cursorIsLocked = forceGameplayCursor == ForceGameplayCursor::KeepLocked ||
                     (forceGameplayCursor == ForceGameplayCursor::None && toggleCursorOn);
    if (cursorIsLocked) {
        mousePosition = LockedCursorPosition();
    } else if (count > 0 && !draggingCursor) {
        mousePosition = InputTouchPosition(0);
    } else if (count == 1 && touchTime > touchThreshold && InputTouchPhase(0) == Touch::Phase::Moved) {
        mousePosition = glm::clamp(mousePosition + InputTouchDeltaPosition(0), Vector2(0), screenSize());
    }

    if (mouseState == MouseState::Normal) {
        dragState = DragState::None;
        if (count == 0) touchIsSpent = false;
    }
    if (touchTime > 0 && touchTime < touchThreshold) dragStartPosition = GetInvertedMouse();
    resetMouseClickThisFrame = false;

    const StateHandler& states = KickStarter::stateHandler();
    const bool isTouched = count == 1 && InputTouchPhase(0) == Touch::Phase::Began;
    if (isTouched) {
        touchIsSpent = !isInGameplay();
        earlyTouch = states.IsInCutscene() && isOnlyForScene() ? 0.3f : 0;
    } else {
        earlyTouch = std::max(earlyTouch - Engine::Time::unscaledDelta(), 0.0f);
    }
    const bool isComplex = settings.IsFirstPersonDragComplex();
    if ((isTouched && (!draggingCursor || states.IsInCutscene())) || touchTime == -1) {
        if (mouseState == MouseState::Normal) {
            dragStartPosition = GetInvertedMouse();
            Press();
        }
    } else if ((count == 2 && InputTouchPhase(1) == Touch::Phase::Began) || InputGetMouseButtonDown(1)) {
        mouseState = MouseState::RightClick;
        if (isComplex) dragStartPosition = GetInvertedMouse();
    } else if (count == 1 && isMoving(0) && earlyTouch > 0 && isInGameplay()) {
        earlyTouch = 0;
        touchIsSpent = !isOnlyForScene();
        mouseState = touchIsSpent ? MouseState::HeldDown : MouseState::SingleClick;
    } else if (count == 1 && isMoving(0)) {
        mouseState = MouseState::HeldDown;
        SetDragState(settings);
    } else if (count == 2 && isComplex && isMoving(0)) {
        mouseState = MouseState::HeldDown;
        SetDragState(settings, true);
    } else {
        Release();
    }

    if (draggingCursor) {
        if (count > 0)
            touchTime += Engine::Time::unscaledDelta();
        else
            touchTime = touchTime > 0 && touchTime < touchThreshold ? -1.0f : 0.0f;
    }

    if (!InputGetFreeAimDelegate.isEmpty()) {
        freeAim =
            GetSmoothFreeAim(InputGetFreeAimDelegate.raise(dragState == DragState::Player).value_or(Vector2(0)));
    } else if (dragState == DragState::Player) {
        const Vector2 way = dragVector * settings.freeAimTouchSpeed;
        freeAim = GetSmoothFreeAim({way.x, settings.IsFirstPersonDragMovement() ? 0 : -way.y});
    } else {
        freeAim = GetSmoothFreeAim({0, 0});
    }
}

// ---- Mouse, keys and pads

/// Locked, it stays in the middle of the screen, and the hand turns the player's head.
bool PlayerInput::WantsCursorLock(const SettingsManager& settings) const {
    const StateHandler& states = KickStarter::stateHandler();
    const bool mayLockInCutscenes = settings.inputMethod == InputMethod::MouseAndKeyboard;
    if (!states.IsInGameplay() && !(mayLockInCutscenes && states.IsInCutscene())) return false;
    const bool isInFirstPerson = settings.IsInFirstPerson();
    if (isInFirstPerson && ((settings.disableFreeAimWhenDragging && draggableIsHeld) ||
                            (settings.disableFreeAimWhenDraggingPickUp && pickUpIsHeld)))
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
    if (mouseState == MouseState::Normal) dragState = DragState::None;
    resetMouseClickThisFrame = false;

    if (InputGetMouseButtonDown(0) || InputGetButtonDown("InteractionA")) {
        if (mouseState == MouseState::Normal) Press();
    } else if (InputGetButtonDown(dragOverrideInput)) {
        if (isInGameplay() && mouseState == MouseState::Normal && CanClick())
            dragStartPosition = GetInvertedMouse();
    } else if (InputGetMouseButtonDown(1) || InputGetButtonDown("InteractionB")) {
        mouseState = MouseState::RightClick;
    } else if (dragOverrideInput.empty() ? InputGetMouseButton(0) || InputGetButton("InteractionA")
                                         : InputGetButton(dragOverrideInput)) {
        mouseState = MouseState::HeldDown;
        SetDragState(settings);
    } else {
        Release();
    }
}

void PlayerInput::UpdateController(const SettingsManager& settings) {
    cursorIsLocked = WantsCursorLock(settings);
    if (cursorIsLocked)
        mousePosition = LockedCursorPosition();
    else
        SteerPointer(settings);
    freeAim = GetSmoothFreeAim(InputGetFreeAim(cursorIsLocked, 50));
    if (mouseState == MouseState::Normal) dragState = DragState::None;

    if (InputGetButtonDown("InteractionA")) {
        if (mouseState == MouseState::Normal) Press();
    } else if (InputGetButtonDown(dragOverrideInput)) {
        dragStartPosition = GetInvertedMouse();
    } else if (InputGetButtonDown("InteractionB")) {
        mouseState = MouseState::RightClick;
    } else if (InputGetButton(dragOverrideInput.empty() ? "InteractionA" : dragOverrideInput)) {
        mouseState = MouseState::HeldDown;
        SetDragState(settings);
    } else {
        ResetMouseClick();
    }
}

void PlayerInput::SteerPointer(const SettingsManager& settings) {
    const MainCamera* camera = KickStarter::mainCamera();
    const float scale =
        settings.scaleCursorSpeedWithScreen && camera ? camera->PlayableScreenDiagonalLength() * 0.5f : 300;
    const Vector2 way{InputGetAxis("CursorHorizontal"), InputGetAxis("CursorVertical")};
    const float speed = cursorMoveSpeed * Engine::Time::unscaledDelta() * scale;
    xboxCursor = glm::clamp(xboxCursor + way * speed, Vector2(0), screenSize());
    mousePosition = xboxCursor;
    freeAim = {0, 0};
}

// ---- Clicks

/// The press that begins a click is also where a drag begins.
void PlayerInput::Press() {
    if (CanDoubleClick()) {
        mouseState = MouseState::DoubleClick;
        ResetClick();
    } else if (CanClick()) {
        dragStartPosition = GetInvertedMouse();
        mouseState = MouseState::SingleClick;
        ResetClick();
        ResetDoubleClick();
    }
}

void PlayerInput::ResetClick() {
    clickTime = clickDelay;
}

void PlayerInput::Release() {
    if (mouseState == MouseState::Normal) return;
    if (mouseState == MouseState::HeldDown && dragState == DragState::None && CanClick()) {
        mouseState = MouseState::LetGo;
    } else {
        ResetMouseClick();
        resetMouseClickThisFrame = !CanClick();
    }
}

void PlayerInput::SetDoubleClickState() {
    switch (mouseState) {
        case MouseState::SingleClick:
        case MouseState::RightClick:
        case MouseState::DoubleClick:
            lastClickWasDouble = mouseState == MouseState::DoubleClick;
            lastclickTime = clickDelay;
            return;
        case MouseState::LetGo:
            lastClickWasDouble = false;
            [[fallthrough]];
        default:
            if (lastclickTime > 0) lastclickTime -= Engine::Time::delta();
    }
}

MouseState PlayerInput::GetMouseState(bool forScene) const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!forScene || !settings.touchUpInteractScene || !settings.CanDragCursor()) return mouseState;
    if (settings.InventoryDragDrop() && (Present::atPointer() || Present::inHand())) return mouseState;
    if (mouseState == MouseState::SingleClick) return MouseState::Normal;
    return resetMouseClickThisFrame ? MouseState::SingleClick : mouseState;
}

// ---- The pointer

Vector2 PlayerInput::GetInvertedMouse() const {
    return {mousePosition.x, screenSize().y - mousePosition.y};
}

bool PlayerInput::IsCursorReadable() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.inputMethod != InputMethod::TouchScreen) return true;
    if (mouseState != MouseState::Normal && !touchIsSpent) return true;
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
    return freeAimLerp.Update(freeAim, targetFreeAim * GetDragMovementSlowDown(), settings.freeAimSmoothSpeed);
}

void PlayerInput::SetInGameCursorState(bool lockState) {
    toggleCursorOn = lockState;
    if (lockState) ClearFreeAimInput();
}

void PlayerInput::ToggleCursor() {
    for (const HeldObjectData& held : heldObjectDatas)
        if (held.DragObject && !held.DragObject->CanToggleCursor()) return;
    toggleCursorOn = !toggleCursorOn;
}

Vector2 PlayerInput::LockedCursorPosition() const {
    return lockedCursorPositionOverride.value_or(screenSize() / 2.0f);
}

void PlayerInput::OverrideLockedCursorPosition(Vector2 position) {
    lockedCursorPositionOverride = position;
}

void PlayerInput::ReleaseLockedCursorPositionOverride() {
    lockedCursorPositionOverride.reset();
    mousePosition = InputMousePosition(cursorIsLocked);
}

// ---- Time

void PlayerInput::UpdateTimeCurve() {
    if (!HasTimeCurve()) return;
    const float passed = float(Engine::Time::now() - changeTimeStart);
    if (passed > timeCurve.end()) return EndTimeCurve();
    ApplyTimeScale(timeCurve.at(passed));
}

void PlayerInput::EndTimeCurve() {
    ApplyTimeScale(timeCurve.at(timeCurve.end()));
    timeCurve = {};
}

void PlayerInput::SetTimeCurve(const Engine::Curve& curve) {
    timeCurve = curve;
    changeTimeStart = Engine::Time::now();
}

void PlayerInput::SetTimeScale(float newTimeScale) {
    if (newTimeScale > 0) timeCurve = {};
    ApplyTimeScale(newTimeScale);
}

void PlayerInput::ApplyTimeScale(float newTimeScale) {
    if (newTimeScale <= 0) return;
    timeScale = newTimeScale;
    if (!KickStarter::stateHandler().IsPaused()) Engine::Time::setScale(newTimeScale);
}

float PlayerInput::GetDeltaTime() const {
    return Engine::Time::unscaledDelta();
}

// ---- Arrows and saves

void PlayerInput::RemoveActiveArrows() {
    if (activeArrows) activeArrows->TurnOff();
}

bool PlayerInput::ActiveArrowsDisablingHotspots() const {
    return activeArrows && activeArrows->disableHotspots;
}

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
    if (mainData.toggleCursorState > 0) toggleCursorOn = mainData.toggleCursorState == 1;
}

void PlayerInput::OnLoad() {
    pendingOptionConversation = nullptr;
    ResetMouseClick();
}

}
