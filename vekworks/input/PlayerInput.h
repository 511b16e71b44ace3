#pragma once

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

/// Turns what the player's hands do into one pointer, its clicks and its drags, whatever device they use. Whoever wants
/// to know of a button or an axis by its name asks here, too.
///
/// Positions are pixels of the screen from the lower left; where a drag starts, and its way, count from the upper left.
class PlayerInput : public Engine::Component, public InputDevices, public GameSpeed {
public:
    COMPONENT(PlayerInput)
    INNER_ENUMERATION(InputSwitchType, Mouse, Controller)

    FIELD(float, directMovementResponsiveness, 50);
    FIELD(bool, canKeyboardControlMenusDuringGameplay);
    FIELD(float, clickDelay, 0.3f);  // quarters of a second, like the next one
    FIELD(float, doubleClickDelay, 1);
    FIELD(std::string, dragOverrideInput);  // a button that drags in place of the primary one
    FIELD(float, directMenuThreshold, 0.05f);
    FIELD(float, cursorMoveSpeed, 4);
    FIELD(float, touchThreshold, 0.2f);  // seconds; a shorter touch of a dragged cursor is a tap

    Engine::Vector2 mousePosition{0, 0};
    ForceGameplayCursor forceGameplayCursor = ForceGameplayCursor::None;
    std::string skipMovieKey;  // a button that ends the film that plays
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

    /// The scene may hear of a click later than the menus do: when the finger is lifted.
    MouseState GetMouseState(bool forScene = true) const;
    void ResetMouseClick() { clicks.state = MouseState::Normal; }
    void ResetClick() { clicks.Delay(clickDelay); }
    bool CanClick() const { return clicks.CanClick(); }
    void ResetDoubleClick() { clicks.AwaitSecond(doubleClickDelay); }
    bool CanDoubleClick() const { return clicks.CanDoubleClick(); }
    bool LastClickWasDouble() const { return clicks.WasDouble(); }
    bool ClickedRecently(bool checkForDouble = false) const { return clicks.HasClicked(checkForDouble); }

    // ---- The pointer

    Engine::Vector2 GetMousePosition() const { return mousePosition; }
    Engine::Vector2 GetInvertedMouse() const;
    bool IsMouseOnScreen() const { return mouseIsOnScreen; }
    bool IsCursorReadable() const;
    InputSwitchType LastInput() const { return lastInput; }
    void SetSimulatedCursorPosition(Engine::Vector2 position);
    Engine::Vector2 GetFreeAim() const;
    void ClearFreeAimInput();

    bool IsCursorLocked() const { return cursorIsLocked; }
    void InitialiseCursorLock(MovementMethod movementMethod);
    void SetInGameCursorState(bool lockState);
    bool GetInGameCursorState() const { return toggleCursorOn; }
    void ToggleCursor();

    // ---- Drags (PlayerInputDrags.cpp)

    DragState GetDragState() const { return drag.State(); }
    Engine::Vector2 GetDragVector() const;
    void EnforcePreInventoryDragState();
    void SetActiveDragElement(MenuElement* element);  // until the pointer lets it go
    void ResetDragMovement() { drag.ForgetLength(); }
    bool IsDragMoveSpeedOverWalkThreshold() const;

    /// That would be grabbed here.
    DragBase* DraggableAtPointer() const { return Grip::ThingAt(mousePosition); }
    bool IsDragObjectHeld() const { return !grip.Held().empty(); }
    bool IsDragObjectHeld(const DragBase* dragBase) const { return grip.Held(dragBase); }
    const HeldObjectData* GetHeldObjectData(const DragBase* dragBase) const { return grip.Held(dragBase); }
    Engine::Vector3 GetDragForce(const DragBase* dragBase) const;
    float GetDragMovementSlowDown() const { return grip.SpeedFactor(); }
    void LetGo() { grip.LetGo(); }

    // ---- Moving the player

    /// Where so much of the two axes leads, as the settings and what was pushed before have it.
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
    bool ActiveArrowsDisablingHotspots() const;
    bool CanKeyboardControlMenusDuringGameplay() const { return canKeyboardControlMenusDuringGameplay; }
    void setCanKeyboardControlMenusDuringGameplay(bool value);
    /// Keys and pads move the selection of a menu.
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
    void UpdateTouchScreen(const SettingsManager& settings);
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
    bool cursorIsLocked = false, toggleCursorOn = false;  // as it is, and as the player wants it
    Engine::Vector2 xboxCursor{0, 0};                     // moved by keys or a pad
    Engine::Vector2 freeAim{0, 0};
    LerpUtils::Vector2Lerp freeAimLerp;
    InputSwitchType lastInput = InputSwitchType::Mouse;
    Engine::Vector2 lastSwitchMousePosition{0, 0};

    Engine::Ref<MenuElement> activeDragElement;
    bool isSelectionPushed = false;
};

}
