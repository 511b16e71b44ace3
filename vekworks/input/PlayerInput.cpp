/*
 * Turns what the devices report into one pointer position, one click state and one drag.
 * UpdateInput drives the frame: the method for the current input device moves the pointer and sets
 * the click state, and the interaction keys, the drag, held objects and active inputs then work
 * from that result. All of them share mousePosition, clicks, drag and finger, which queries such
 * as GetMouseState and IsCursorReadable also read, so their answers depend on how far the frame
 * has got. OnInitGameEngine sets the starting state, and LoadMainData replaces part of it from a
 * save.
 */
#include "vekworks/input/PlayerInput.h"

#include <imgui.h>

#include "engine/input/Input.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::Touch;
using Engine::Vector2;

// ---- Setup

void PlayerInput::onEnabled() {
    // Grabs and drops arrive as events, which keeps grip's list of held objects current for
    // ToggleCursor and DrawStatus.
    hear(EventManager::OnGrabMoveable, [this](DragBase* thing) { grip.Add(thing); });
    hear(EventManager::OnDropMoveable, [this](DragBase* thing) { grip.Remove(thing); });
}

void PlayerInput::OnInitGameEngine() {
    const SettingsManager& settings = KickStarter::settingsManager();
    InitialiseCursorLock(settings.movementMethod);
    ResetMouseClick();
    ResetClick();
    xboxCursor = LockedCursorPosition();
    // A dragged cursor moves by the finger's steps and never jumps to the finger, so it needs a
    // place to start from.
    if (settings.CanDragCursor()) mousePosition = xboxCursor;
}

void PlayerInput::InitialiseCursorLock(MovementMethod movementMethod) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isInFirstPerson = settings.IsInFirstPerson();
    // While the settings are in first person, passing any other movement method releases the lock.
    // In all other cases lockCursorOnStart decides.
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
    finger.NoticePress(extraClickTime);
    // Remembered so that one press cannot skip the movie and also end the cutscene, should both
    // use the same button.
    const bool isMovieSkipped = UpdateMovieSkip();
    SettingsManager& settings = KickStarter::settingsManager();
    if (KickStarter::stateHandler().IsInGameplay() && InputGetButtonDown("ToggleCursor")) ToggleCursor();
    // This button always uses the actual device, even if listeners replace the input.
    if (KickStarter::stateHandler().IsInCutscene() && !isMovieSkipped && ReadButtonDown("EndCutscene") &&
        KickStarter::actionListManager())
        KickStarter::actionListManager()->EndCutscene();

    // Sets clicks.state for the frame, so it has to run between BeginFrame and EndFrame and before
    // everything below that reacts to a click.
    UpdatePointer(settings);
    clicks.EndFrame(clickDelay);

    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    // Stops the view from turning while the player walks to a hotspot. It has to follow
    // UpdatePointer, which sets freeAim anew.
    if (interaction && interaction->GetHotspotMovingTo()) freeAim = {0, 0};
    if (KickStarter::stateHandler().IsInGameplay()) InteractionKeys::ChooseIcon(*this);
    // The press that used the item is consumed: the click state is cleared and new presses are
    // ignored for clickDelay. The return also skips the drag, the held objects and the active
    // inputs for this frame.
    if (InteractionKeys::UseItem(*this)) {
        ResetMouseClick();
        ResetClick();
        return;
    }
    interactionKeys.Cycle(*this);

    // Kept from before the limit to the camera's aspect, because the drag is given both this
    // position and the limited one.
    const Vector2 place = mousePosition;
    if (const MainCamera* camera = KickStarter::mainCamera()) mousePosition = camera->LimitToAspect(mousePosition);
    drag.Update(GetInvertedMouse(), place, freeAim);
    UpdateGrip();
    for (ActiveInput& input : settings.activeInputs)
        if (input.TestForInput()) break;  // only the first active input is handled
    // Both edges count as inside: on a screen 1920 wide, an x of 0 and an x of 1920 are on screen.
    mouseIsOnScreen = mousePosition.x >= 0 && mousePosition.x <= VekScreen::size().x && mousePosition.y >= 0 &&
                      mousePosition.y <= VekScreen::size().y;
    const bool hasLine = IsDragLineShown();
    // Listeners are called in every frame that gets this far; two zero points mean that there is
    // no line.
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
    // Clearing the name makes the skip happen once. No button skips a movie until a new name is
    // set.
    skipMovieKey.clear();
    return true;
}

bool PlayerInput::CanDirectControlPlayer() const {
    const Player* player = KickStarter::player();
    // Without a player nothing is locked, so the answer is true.
    return !player || !player->AllDirectionsLocked();
}

void PlayerInput::UpdateDirectInput(bool isInGameplay) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // Stops the keys, so that a direction held when gameplay ends does not go on moving the
    // player.
    if (!isInGameplay) return moveKeys.Stop();
    // Shown arrows take over the direction input, and moveKeys is not updated while they do.
    if (ShownArrows())
        PressArrows(settings);
    else if (settings.movementMethod != MovementMethod::PointAndClick)
        moveKeys.Update(*this, drag, directMovementResponsiveness);
    if (InputGetButtonDown("FlashHotspots")) FlashHotspots();
}

void PlayerInput::FlashHotspots() {
    for (Hotspot* hotspot : KickStarter::stateHandler().hotspots)
        if (hotspot->highlight && hotspot->CanBeFound() && hotspot != Present::hotspot()) hotspot->Flash();
}

/// Switches to the controller when a stick is used, and back when the mouse moves.
void PlayerInput::UpdateDeviceSwitch() {
    // Compares squared lengths, so 1e-10 stands for a length of 0.00001. This ignores rounding
    // noise but lets the slightest real movement count.
    const auto isLong = [](Vector2 way) { return glm::dot(way, way) >= 1e-10f; };
    // Just the device that is not in use is tested. If stick and mouse both move while the mouse
    // is in use, the controller wins for that frame.
    if (lastInput == InputSwitchType::Mouse) {
        if (isLong({InputGetAxisRaw("Horizontal"), InputGetAxisRaw("Vertical")}))
            lastInput = InputSwitchType::Controller;
    } else if (isLong(mousePosition - lastSwitchMousePosition)) {
        lastInput = InputSwitchType::Mouse;
    }
    // Stored whichever device is in use, so the next comparison covers the movement since the last
    // call and not since the last switch.
    lastSwitchMousePosition = mousePosition;
}

// ---- Clicks

/// A press that starts a click can also start a drag.
void PlayerInput::Press() {
    // Surplus presses are dropped in gameplay alone; menus and cutscenes still get them.
    if (finger.IsTooMany() && KickStarter::stateHandler().IsInGameplay()) return;
    // A press that clicks refuses, for instance during clickDelay, leaves the start of the drag
    // where it was.
    if (clicks.Press(clickDelay, doubleClickDelay)) drag.SetStart(GetInvertedMouse());
}

void PlayerInput::Hold(const SettingsManager& settings, bool isWithTwoFingers) {
    clicks.state = MouseState::HeldDown;
    Drag(settings, isWithTwoFingers);
}

MouseState PlayerInput::GetMouseState(bool forScene) const {
    const SettingsManager& settings = KickStarter::settingsManager();
    // From here on the scene's click is moved to the end of the tap. Menus, which pass false, and
    // games without a dragged cursor get the state as it is.
    if (!forScene || !settings.touchUpInteractScene || !settings.CanDragCursor()) return clicks.state;
    if (settings.InventoryDragDrop() && (Present::atPointer() || Present::inHand())) return clicks.state;
    // The press itself is hidden from the scene, which would otherwise react twice: now, and when
    // IsTapOver reports the click below.
    if (clicks.state == MouseState::SingleClick) return MouseState::Normal;
    return clicks.IsTapOver() ? MouseState::SingleClick : clicks.state;
}

// ---- The pointer

Vector2 PlayerInput::GetInvertedMouse() const {
    // Flips y between the lower and the upper left: on a screen 1080 high, 100 becomes 980.
    // Flipping again gives 100 back.
    return {mousePosition.x, VekScreen::size().y - mousePosition.y};
}

/// Not while keys or a pad are used, when the pointer is hidden.
bool PlayerInput::IsHovering() const {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    return isMouseUsed && InputTouchCount() == 0 && !KickStarter::settingsManager().CanDragCursor() &&
           !(cursor && cursor->forceOffCursor);
}

bool PlayerInput::IsCursorReadable() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.inputMethod != InputMethod::TouchScreen || IsHovering()) return true;
    // Without hovering, the position is just what the last touch left behind, so it counts while a
    // press is going on that is not spent.
    if (clicks.state != MouseState::Normal && !finger.IsSpent()) return true;
    // A dragged item or cursor stays visible between touches, so its position remains valid
    // without a finger.
    return (settings.InventoryDragDrop() && Present::inHand()) || settings.CanDragCursor();
}

void PlayerInput::SetSimulatedCursorPosition(Vector2 position) {
    xboxCursor = position;
    // A locked cursor stays where it is, but xboxCursor remembers the position, and a controller's
    // pointer continues from there once it is unlocked.
    if (!cursorIsLocked) mousePosition = position;
}

Vector2 PlayerInput::GetFreeAim() const {
    const Player* player = KickStarter::player();
    // Hides the aim without clearing it, so the stored value is still there for smoothing.
    return player && player->freeAimLocked ? Vector2(0) : freeAim;
}

void PlayerInput::ClearFreeAimInput() {
    freeAim = {0, 0};
    freeAimLerp.Reset();
}

Vector2 PlayerInput::GetSmoothFreeAim(Vector2 targetFreeAim) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // A speed of 0 or less turns smoothing off. Otherwise the result moves from the previous
    // freeAim towards the target, which held objects can scale down.
    if (settings.freeAimSmoothSpeed <= 0) return targetFreeAim;
    return freeAimLerp.Update(freeAim, targetFreeAim * grip.SpeedFactor(), settings.freeAimSmoothSpeed);
}

void PlayerInput::SetInGameCursorState(bool lockState) {
    toggleCursorOn = lockState;
    // Drops the aim and its smoothing, so that earlier movement does not turn the view at the
    // moment of locking.
    if (lockState) ClearFreeAimInput();
}

void PlayerInput::ToggleCursor() {
    // A single held object that does not allow it is enough to block the toggle.
    for (const HeldObjectData& held : grip.Held())
        if (held.DragObject && !held.DragObject->CanToggleCursor()) return;
    toggleCursorOn = !toggleCursorOn;
}

// ---- Saves

MainData& PlayerInput::SaveMainData(MainData& mainData) {
    mainData.timeScale = LastingTimeScale();
    mainData.activeArrows = activeArrows ? Serializer::GetConstantID(&activeArrows->object()) : 0;
    mainData.activeConversation =
        activeConversation ? Serializer::GetConstantID(&activeConversation->object(), false) : 0;  // never restored
    mainData.canKeyboardControlMenusDuringGameplay = canKeyboardControlMenusDuringGameplay;
    return mainData;
}

void PlayerInput::LoadMainData(const MainData& mainData) {
    // Held objects and old arrows go first. If the save names the arrows that are active now,
    // removing them later would undo TurnOn.
    LetGo();
    RemoveActiveArrows();
    if (ArrowPrompt* arrows = ConstantID::GetComponent<ArrowPrompt>(mainData.activeArrows)) arrows->TurnOn();
    activeConversation = ConstantID::GetComponent<Conversation>(mainData.activeConversation);
    pendingOptionConversation = nullptr;
    SetTimeScale(mainData.timeScale);
    canKeyboardControlMenusDuringGameplay = mainData.canKeyboardControlMenusDuringGameplay;
    // A value of 1 locks the cursor, and any larger one unlocks it.
    if (mainData.toggleCursorState > 0) toggleCursorOn = mainData.toggleCursorState == 1;  // 0 changes nothing
}

void PlayerInput::OnLoad() {
    pendingOptionConversation = nullptr;
    // A click made before loading must not act on what has just been loaded.
    ResetMouseClick();
}

// ---- Status box

void PlayerInput::DrawStatus() const {
    if (activeConversation) ImGui::Text("Conversation: %s", activeConversation->object().name().c_str());
    for (const HeldObjectData& held : grip.Held())
        if (held.DragObject) ImGui::Text("Dragging: %s", held.DragObject->object().name().c_str());
}

}
