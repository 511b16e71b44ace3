// How each input method moves the pointer, clicks and drags.

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Touch;
using Engine::Vector2;

// ---- Touch

void PlayerInput::UpdateTouchScreen(const SettingsManager& settings) {
    const bool draggingCursor = settings.CanDragCursor();
    // Has to come first, because IsHovering relies on isMouseUsed when the pointer is moved in the
    // next step.
    NoticeMouse();
    MovePointerByTouch(draggingCursor);
    // Looks at the state from before this frame's touches, which FollowTouches handles below. A
    // drag therefore ends here once its press is over.
    if (clicks.state == MouseState::Normal) {
        drag.SetState(DragState::None);
        if (InputTouchCount() == 0) finger.Lift();
    }
    // While the touch is still short, the start follows the pointer, so the way of a drag is
    // counted from where the touch stopped being short.
    if (finger.IsShort(touchThreshold)) drag.SetStart(GetInvertedMouse());
    FollowTouches(settings);
    if (draggingCursor) finger.DragCursor(InputTouchCount() > 0, touchThreshold);
    // Comes last because AimByTouch needs the drag state, which holding a finger in FollowTouches
    // can change.
    freeAim = GetSmoothFreeAim(AimByTouch(settings));
}

void PlayerInput::NoticeMouse() {
    const std::vector<Touch>& touches = Engine::Input::touches();
    if (!touches.empty())
        isMouseUsed = touches.front().isMouse;
    else if (Engine::Input::mouseMovement() != Vector2(0))  // a finger moves it only while it touches
        isMouseUsed = true;
}

/// A pointer that is dragged moves along with the finger; any other is where the finger or the mouse is.
void PlayerInput::MovePointerByTouch(bool isDragged) {
    const int count = InputTouchCount();
    // KeepLocked and KeepUnlocked overrule the player's choice; toggleCursorOn counts when neither
    // is set.
    cursorIsLocked = forceGameplayCursor == ForceGameplayCursor::KeepLocked ||
                     (forceGameplayCursor == ForceGameplayCursor::None && toggleCursorOn);
    if (cursorIsLocked) {
        mousePosition = LockedCursorPosition();
    } else if (count > 0 && !isDragged) {
        mousePosition = InputTouchPosition(0);
    } else if (IsHovering()) {
        mousePosition = InputMousePosition(false);
    } else if (count == 1 && finger.IsLong(touchThreshold) && InputTouchPhase(0) == Touch::Phase::Moved) {
        // Waits until the touch is long, so a tap does not shift the pointer. The clamp keeps it
        // on screen: from 1900, a step of 40 on a width of 1920 ends at 1920.
        mousePosition = glm::clamp(mousePosition + InputTouchDeltaPosition(0), Vector2(0), VekScreen::size());
    }
}

/// Turns touches into clicks and drags. A second finger is the right button.
void PlayerInput::FollowTouches(const SettingsManager& settings) {
    const int count = InputTouchCount();
    // Requires a single finger, so a second one that lands later does not begin a new tap.
    const bool isTouched = count == 1 && InputTouchPhase(0) == Touch::Phase::Began;
    const bool isHeld =
        count > 0 && (InputTouchPhase(0) == Touch::Phase::Moved || InputTouchPhase(0) == Touch::Phase::Stationary);
    if (isTouched)
        finger.Begin();
    else
        finger.Wait();
    const bool isComplex = settings.IsFirstPersonDragComplex();
    // A touch is normally a press at once. With a dragged cursor it might be the beginning of a
    // movement, so the press waits until finger reports a tap, except in cutscenes. The first
    // matching branch wins, so a press comes before a right click and a hold.
    if ((isTouched && (!settings.CanDragCursor() || KickStarter::stateHandler().IsInCutscene())) ||
        finger.IsTap()) {
        if (clicks.state == MouseState::Normal) drag.SetStart(GetInvertedMouse());
        Press();
    } else if ((count == 2 && InputTouchPhase(1) == Touch::Phase::Began) || InputGetMouseButtonDown(1)) {
        clicks.state = MouseState::RightClick;
        // The two-finger drag is measured from where the pointer was when the second finger
        // landed.
        if (isComplex) drag.SetStart(GetInvertedMouse());
    } else if (finger.IsLate() || (count == 1 && isHeld && finger.MayStillTap())) {
        // Decide has to run before IsSpent is read: a spent touch continues as a hold, any other
        // becomes the click.
        finger.Decide();
        clicks.state = finger.IsSpent() ? MouseState::HeldDown : MouseState::SingleClick;
    } else if (count == 1 && isHeld) {
        Hold(settings);
    } else if (count == 2 && isHeld && isComplex) {
        Hold(settings, true);
    } else {
        // Release is told whether a drag was going on, since lifting the finger then ends a drag
        // and not a plain press.
        clicks.Release(drag.State() != DragState::None);
    }
}

Vector2 PlayerInput::AimByTouch(const SettingsManager& settings) const {
    const bool isDragged = drag.State() == DragState::Player;
    // A delegate replaces the touch aim completely, and returning no value means no turning.
    if (!InputGetFreeAimDelegate.isEmpty()) return InputGetFreeAimDelegate.raise(isDragged).value_or(Vector2(0));
    if (!isDragged) return {0, 0};
    // Drags are measured from the upper left, so y is negated to make an upward drag turn the view
    // up: a way of (10, -4) at a speed of 0.1 gives (1, 0.4). If dragging also moves the player, y
    // is left out here.
    return drag.Way() * settings.freeAimTouchSpeed * Vector2(1, settings.IsFirstPersonDragMovement() ? 0 : -1);
}

// ---- Mouse, keyboard and pads

/// A locked cursor stays in the middle of the screen, and mouse movements turn the view.
bool PlayerInput::WantsCursorLock(const SettingsManager& settings) const {
    const StateHandler& states = KickStarter::stateHandler();
    const bool mayLockInCutscenes = settings.inputMethod == InputMethod::MouseAndKeyboard;
    // Outside gameplay the cursor is free, except in cutscenes with mouse and keyboard, where the
    // checks below still apply.
    if (!states.IsInGameplay() && !(mayLockInCutscenes && states.IsInCutscene())) return false;
    const bool isInFirstPerson = settings.IsInFirstPerson();
    // Dragging with free aim disabled needs a movable pointer, so this comes before even a forced
    // lock.
    if (isInFirstPerson && ((settings.disableFreeAimWhenDragging && grip.HoldsDraggable()) ||
                            (settings.disableFreeAimWhenDraggingPickUp && grip.HoldsPickUp())))
        return false;
    if (forceGameplayCursor != ForceGameplayCursor::None)
        return forceGameplayCursor == ForceGameplayCursor::KeepLocked;
    const Player* player = KickStarter::player();
    // If the player's free aim is locked in first person, mouse movements could not turn the view,
    // so the pointer is released.
    return toggleCursorOn && !(isInFirstPerson && player && player->freeAimLocked);
}

void PlayerInput::UpdateMouse(const SettingsManager& settings) {
    cursorIsLocked = WantsCursorLock(settings);
    // The lock is applied before the position is read, and the same flag then goes to both the
    // position and the aim, so all three agree within the frame.
    EngineVersionHandler::setCursorLock(cursorIsLocked);
    mousePosition = InputMousePosition(cursorIsLocked);
    freeAim = GetSmoothFreeAim(InputGetFreeAim(cursorIsLocked));
    if (clicks.state == MouseState::Normal) drag.SetState(DragState::None);

    if (InputGetMouseButtonDown(0) || InputGetButtonDown("InteractionA") || finger.IsLate()) {
        Press();
    } else if (InputGetButtonDown(dragOverrideInput)) {
        // The override button marks where a drag starts without causing a click, and does so just
        // when a click would be possible.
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
    // xboxCursor is not touched while locked, so on unlocking the pointer returns to its earlier
    // place.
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
    // Half the diagonal makes the pointer cross screens of any size in about the same time: a
    // diagonal of 2000 gives 1000 pixels per second. Without scaling or a camera it is 300.
    const float scale =  // pixels per second at a speed of 1
        settings.scaleCursorSpeedWithScreen && camera ? camera->PlayableScreenDiagonalLength() * 0.5f : 300;
    const Vector2 way{InputGetAxis("CursorHorizontal"), InputGetAxis("CursorVertical")};
    // Unscaled time keeps the pointer moving when the game is slowed or paused. A speed of 4, a
    // frame of 0.02 seconds and a scale of 300 give 24 pixels at full tilt.
    const float speed = cursorMoveSpeed * Engine::Time::unscaledDelta() * scale;
    xboxCursor = glm::clamp(xboxCursor + way * speed, Vector2(0), VekScreen::size());
    mousePosition = xboxCursor;
    // UpdateController smooths the aim right after this, so with a free pointer the smoothing
    // starts from zero in each frame.
    freeAim = {0, 0};
}

}
