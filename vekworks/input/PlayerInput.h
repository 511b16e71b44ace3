#pragma once
#include <optional>

#include "engine/scene/Component.h"
#include "vekworks/input/FingerTap.h"
#include "vekworks/input/GameSpeed.h"
#include "vekworks/input/Grip.h"
#include "vekworks/input/InputDevices.h"
#include "vekworks/input/InteractionKeys.h"
#include "vekworks/input/MoveKeys.h"
#include "vekworks/input/PointerClicks.h"
#include "vekworks/input/PointerDrag.h"

namespace Vek {

class ArrowPrompt;
class Container;
class Conversation;
class MainData;
class Menu;
class MenuElement;
class Player;
class SettingsManager;
enum class MovementMethod : int;

ENUMERATION(ForceGameplayCursor, None, KeepLocked, KeepUnlocked)

/// Combines all input devices into one pointer with clicks and drags. Buttons and axes can also be read by name
/// here.
///
/// Positions are screen pixels from the lower left, but the start and movement of a drag are measured from the
/// upper left.
class PlayerInput : public Engine::Component, public InputDevices, public GameSpeed {
public:
    COMPONENT(PlayerInput)
    INNER_ENUMERATION(InputSwitchType, Mouse, Controller)

    FIELD(float, directMovementResponsiveness, 50);
    FIELD(bool, canKeyboardControlMenusDuringGameplay);
    FIELD(float, clickDelay, 0.3f);  // in quarters of a second, like the next one
    FIELD(float, doubleClickDelay, 1);
    FIELD(float, extraClickTime);           // seconds, see FingerTap::IsTooMany
    FIELD(std::string, dragOverrideInput);  // a button that replaces the primary one for dragging
    FIELD(float, directMenuThreshold, 0.05f);
    FIELD(float, cursorMoveSpeed, 4);
    FIELD(float, touchThreshold, 0.2f);  // seconds; with a dragged cursor, a shorter touch is a tap

    Engine::Vector2 mousePosition{0, 0};
    ForceGameplayCursor forceGameplayCursor = ForceGameplayCursor::None;
    std::string skipMovieKey;  // button that skips the current video
    Engine::Ref<Conversation> activeConversation, pendingOptionConversation;
    Engine::Ref<Container> activeContainer;  // the open one
    Engine::Ref<ArrowPrompt> activeArrows;

    // ---- Steps of the frame

    void OnInitGameEngine();
    void DetectConversationInputs();
    void UpdateInput();
    void UpdateDirectInput(bool isInGameplay);
    void DetectConversationNumerics();
    void DrawDragLine() const;
    void _FixedUpdate() { grip.Drag(drag.Speed(), drag.Place()); }
    void DrawStatus() const;

    // ---- Clicks

    /// The scene may get a click later than menus do, when the finger is lifted.
    MouseState GetMouseState(bool forScene = true) const;
    void ResetMouseClick() { clicks.state = MouseState::Normal; }  // nobody else gets the click of this frame
    void ResetClick() { clicks.Delay(clickDelay); }                // ignores presses for `clickDelay`
    bool CanClick() const { return clicks.CanClick(); }
    /// Another click within `doubleClickDelay` will be a double click.
    void ResetDoubleClick() { clicks.AwaitSecond(doubleClickDelay); }
    bool CanDoubleClick() const { return clicks.CanDoubleClick(); }
    bool LastClickWasDouble() const { return clicks.WasDouble(); }
    bool ClickedRecently(bool checkForDouble = false) const { return clicks.HasClicked(checkForDouble); }
    bool IsPressTooMany() const { return finger.IsTooMany(); }
    bool IsTapLate() const { return finger.IsLate(); }

    // ---- The pointer

    Engine::Vector2 GetMousePosition() const { return mousePosition; }
    Engine::Vector2 GetInvertedMouse() const;  // the same from the upper left
    bool IsMouseOnScreen() const { return mouseIsOnScreen; }
    /// True if the pointer's position counts: on a touch screen, usually only during a touch.
    bool IsCursorReadable() const;
    /// True if a touch-screen game is played with a mouse, which points without touching.
    bool IsHovering() const;
    InputSwitchType LastInput() const { return lastInput; }
    void SetSimulatedCursorPosition(Engine::Vector2 position);
    /// How far the view turns in this frame, with a locked cursor or by touch.
    Engine::Vector2 GetFreeAim() const;
    void ClearFreeAimInput();

    bool IsCursorLocked() const { return cursorIsLocked; }
    void InitialiseCursorLock(MovementMethod movementMethod);
    // The player's choice to lock the cursor, which only counts in some situations.
    void SetInGameCursorState(bool lockState);
    bool GetInGameCursorState() const { return toggleCursorOn; }
    void ToggleCursor();

    // ---- Drags (PlayerInputDrags.cpp)

    DragState GetDragState() const { return drag.State(); }
    /// The way since the drag began; for the camera, the pointer's speed instead.
    Engine::Vector2 GetDragVector() const;
    void EnforcePreInventoryDragState();  // the selected item is dragged from here, and has to be moved again
    void SetActiveDragElement(MenuElement* element);  // until the pointer is released
    void ResetDragMovement() { drag.ForgetLength(); }
    bool IsDragMoveSpeedOverWalkThreshold() const;

    /// The object that would be grabbed here.
    DragBase* DraggableAtPointer() const { return Grip::ThingAt(mousePosition); }
    bool IsDragObjectHeld() const { return !grip.Held().empty(); }
    bool IsDragObjectHeld(const DragBase* dragBase) const { return grip.Held(dragBase); }
    const HeldObjectData* GetHeldObjectData(const DragBase* dragBase) const { return grip.Held(dragBase); }
    Engine::Vector3 GetDragForce(const DragBase* dragBase) const;
    float GetDragMovementSlowDown() const { return grip.SpeedFactor(); }
    void LetGo() { grip.LetGo(); }

    // ---- Moving the player

    /// Turns raw axis values into a movement direction, using the settings and previous input.
    Engine::Vector2 CreateMoveKeys(float h, float v) { return moveKeys.Next({h, v}, directMovementResponsiveness); }
    bool CanDirectControlPlayer() const;
    Engine::Vector2 GetMoveKeys() const { return moveKeys.Way(); }
    bool IsPlayerControlledRunning() const { return moveKeys.IsRunning(); }
    void BeginCameraLockSnap() { moveKeys.BeginCameraLockSnap(); }
    bool IsCameraLockSnapped() const { return moveKeys.IsCameraLockSnapped(); }
    virtual void FlashHotspots();

    // ---- Conversations, arrows and menus (PlayerInputMenus.cpp)

    bool IsInConversation(bool alsoPendingOption = false) const {
        return activeConversation || (alsoPendingOption && pendingOptionConversation);
    }
    void EndConversation();
    void RemoveActiveArrows();
    ArrowPrompt* ShownArrows() const;  // the active ones, unless their object is switched off
    bool ActiveArrowsDisablingHotspots() const;
    bool CanKeyboardControlMenusDuringGameplay() const { return canKeyboardControlMenusDuringGameplay; }
    void setCanKeyboardControlMenusDuringGameplay(bool value);
    /// Moves a menu's selection by keyboard or pad.
    virtual void InputControlMenu(Menu* menu);

    // ---- Saves

    MainData& SaveMainData(MainData& mainData);
    void LoadMainData(const MainData& mainData);
    void OnLoad();

    void onEnabled() override;

protected:
    virtual Engine::Vector2 GetSmoothFreeAim(Engine::Vector2 targetFreeAim);

private:
    bool UpdateMovieSkip();
    void UpdatePointer(const SettingsManager& settings);
    void UpdateTouchScreen(const SettingsManager& settings);
    void MovePointerByTouch(bool isDragged);
    void NoticeMouse();
    void FollowTouches(const SettingsManager& settings);
    Engine::Vector2 AimByTouch(const SettingsManager& settings) const;
    void UpdateMouse(const SettingsManager& settings);
    void UpdateController(const SettingsManager& settings);
    bool WantsCursorLock(const SettingsManager& settings) const;
    void SteerPointer(const SettingsManager& settings);
    void Press();
    void Hold(const SettingsManager& settings, bool isWithTwoFingers = false);
    void UpdateDeviceSwitch();
    void PressArrows(const SettingsManager& settings);

    void Drag(const SettingsManager& settings, bool isWithTwoFingers = false);
    std::optional<DragState> DragOfThing(const SettingsManager& settings) const;
    void UpdateGrip();
    void UpdateDraggedElement();
    bool IsDragLineShown() const;

    PointerClicks clicks;
    PointerDrag drag;
    FingerTap finger;
    Grip grip;
    MoveKeys moveKeys;
    InteractionKeys interactionKeys;

    bool mouseIsOnScreen = true;
    bool isMouseUsed = false;                             // rather than a finger
    bool cursorIsLocked = false, toggleCursorOn = false;  // the current state, and the player's choice
    Engine::Vector2 xboxCursor{0, 0};                     // moved by keyboard or pad
    Engine::Vector2 freeAim{0, 0};
    LerpUtils::Vector2Lerp freeAimLerp;
    InputSwitchType lastInput = InputSwitchType::Mouse;
    Engine::Vector2 lastSwitchMousePosition{0, 0};

    Engine::Ref<MenuElement> activeDragElement;
    bool isSelectionPushed = false;
};

}
