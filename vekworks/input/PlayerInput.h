#pragma once
#include <string_view>

#include "engine/frame/Event.h"
#include "engine/input/Input.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/LerpUtils.h"
#include "vekworks/moveable/HeldObjectData.h"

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

/// Turns what the player's hands do into one pointer, its clicks and its drags, whatever device they use. Whoever
/// wants to know of a button or an axis by its name asks here, too.
///
/// Positions are pixels of the screen from the lower left; where a drag starts and ends, and its way, count from
/// the upper left.
class PlayerInput : public Engine::Component {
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

    float timeScale = 1;  // of the game while it isn't paused
    Engine::Vector2 mousePosition{0, 0};
    DragState dragState = DragState::None;
    Engine::Vector2 moveKeys{0, 0};
    bool cursorIsLocked = false;
    ForceGameplayCursor forceGameplayCursor = ForceGameplayCursor::None;
    std::string skipMovieKey;  // a button that ends the film that plays
    Engine::Ref<Conversation> activeConversation, pendingOptionConversation;
    Engine::Ref<Container> activeContainer;  // the open one
    Engine::Ref<ArrowPrompt> activeArrows;
    std::vector<HeldObjectData> heldObjectDatas;

    // ---- Steps of the frame

    void OnInitGameEngine();
    void DetectConversationInputs();
    void UpdateInput();
    void UpdateDirectInput(bool isInGameplay);
    void DetectConversationNumerics();
    void DrawDragLine();
    void _FixedUpdate();
    void DrawStatus() const;

    // ---- Buttons and axes by name (PlayerInputReads.cpp). An unknown name is never pressed.

    bool InputGetButtonDown(std::string_view axis, bool showError = false) const;
    bool InputGetButtonUp(std::string_view axis) const;
    bool InputGetButton(std::string_view axis) const;
    float InputGetAxis(std::string_view axis) const;
    float InputGetAxisRaw(std::string_view axis) const;
    bool InputGetMouseButtonDown(int button) const;
    bool InputGetMouseButton(int button) const;
    Engine::Vector2 InputMousePosition(bool cursorIsLocked) const;
    Engine::Vector2 InputGetFreeAim(bool cursorIsLocked, float scaleFactor = 1) const;
    int InputTouchCount() const;
    Engine::Touch::Phase InputTouchPhase(int index) const;
    Engine::Vector2 InputTouchPosition(int index) const;
    Engine::Vector2 InputTouchDeltaPosition(int index) const;
    bool InputAnyKey() const;

    /// Whoever listens answers in place of the devices, and his answer is final.
    using InputButtonDelegate = Engine::Signal<bool(std::string_view buttonName)>;
    using InputAxisDelegate = Engine::Signal<float(std::string_view axisName)>;
    using InputMouseButtonDelegate = Engine::Signal<bool(int button)>;
    using InputMouseDelegate = Engine::Signal<Engine::Vector2(bool cursorIsLocked)>;
    using InputTouchDelegate = Engine::Signal<Engine::Vector2(int index)>;
    using InputTouchPhaseDelegate = Engine::Signal<Engine::Touch::Phase(int index)>;
    using _InputTouchCountDelegate = Engine::Signal<int()>;
    mutable InputButtonDelegate InputGetButtonDownDelegate, InputGetButtonUpDelegate, InputGetButtonDelegate;
    mutable InputAxisDelegate InputGetAxisDelegate;
    mutable InputMouseButtonDelegate InputGetMouseButtonDelegate, InputGetMouseButtonDownDelegate;
    mutable InputMouseDelegate InputMousePositionDelegate, InputGetFreeAimDelegate;
    mutable InputTouchDelegate InputTouchPositionDelegate, InputTouchDeltaPositionDelegate;
    mutable InputTouchPhaseDelegate InputGetTouchPhaseDelegate;
    mutable _InputTouchCountDelegate InputTouchCountDelegate;

    /// As if the player used it, for a moment.
    void SimulateInputButton(std::string_view button) { SimulateInput(SimulateInputType::Button, button, 1); }
    void SimulateInputAxis(std::string_view axis, float value) {
        SimulateInput(SimulateInputType::Axis, axis, value);
    }
    void SimulateInput(SimulateInputType input, std::string_view axis, float value);
    void StopSimulatingInput() const { menuButtonInput.clear(); }

    // ---- Clicks

    /// The scene may hear of a click later than the menus do: when the finger is lifted.
    MouseState GetMouseState(bool forScene = true) const;
    void ResetMouseClick() { mouseState = MouseState::Normal; }
    void ResetClick();
    void ResetDoubleClick() { doubleClickTime = doubleClickDelay; }
    bool CanClick() const { return clickTime <= 0; }
    bool CanDoubleClick() const { return doubleClickTime > 0 && clickTime <= 0; }
    bool ClickedRecently(bool checkForDouble = false) const {
        return lastclickTime > 0 && lastClickWasDouble == checkForDouble;
    }
    bool LastClickWasDouble() const { return lastClickWasDouble; }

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
    Engine::Vector2 LockedCursorPosition() const;
    void OverrideLockedCursorPosition(Engine::Vector2 position);
    void ReleaseLockedCursorPositionOverride();

    // ---- Drags (PlayerInputDrags.cpp)

    DragState GetDragState() const { return dragState; }
    Engine::Vector2 GetDragVector() const;
    void EnforcePreInventoryDragState();
    void SetActiveDragElement(MenuElement* element);  // until the pointer lets it go
    void ResetDragMovement() { dragSpeed = 0; }
    bool IsDragMoveSpeedOverWalkThreshold() const;

    /// That would be grabbed here.
    DragBase* DraggableAtPointer() const;
    bool IsDragObjectHeld() const { return !heldObjectDatas.empty(); }
    bool IsDragObjectHeld(const DragBase* dragBase) const { return GetHeldObjectData(dragBase); }
    const HeldObjectData* GetHeldObjectData(const DragBase* dragBase) const;
    Engine::Vector3 GetDragForce(const DragBase* dragBase) const;
    float GetDragMovementSlowDown() const;
    void LetGo();

    // ---- Moving the player (PlayerInputMoves.cpp)

    Engine::Vector2 CreateMoveKeys(float h, float v);
    Engine::Vector2 GetMoveKeys() const { return moveKeys; }
    bool IsPlayerControlledRunning() const { return playerIsControlledRunning; }
    bool CanDirectControlPlayer() const;
    /// The camera turned at once: what is pushed now goes on meaning the way it meant before.
    void BeginCameraLockSnap();
    bool IsCameraLockSnapped() const { return cameraLockSnap; }
    virtual void FlashHotspots();

    // ---- Conversations, arrows and menus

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

    // ---- Time

    void SetTimeScale(float newTimeScale);  // above 0. Ends a curve
    void SetTimeCurve(const Engine::Curve& curve);
    bool HasTimeCurve() const { return !timeCurve.isEmpty(); }
    void EndTimeCurve();
    float GetDeltaTime() const;

    // ---- Saves

    MainData& SaveMainData(MainData& mainData);
    void LoadMainData(const MainData& mainData);
    void OnLoad();

    void onEnabled() override;

protected:
    virtual Engine::Vector2 GetSmoothFreeAim(Engine::Vector2 targetFreeAim);

private:
    static bool isInGameplay();
    bool ReadButtonDown(std::string_view axis, bool showError = false) const;
    bool IsSimulating() const;
    bool TakeSimulatedButton(std::string_view button) const;
    float SimulatedAxis(std::string_view axis) const;

    void UpdateTimeCurve();
    void ApplyTimeScale(float newTimeScale);
    bool UpdateMovieSkip();
    void UpdateTouchScreen(const SettingsManager& settings);
    void UpdateMouse(const SettingsManager& settings);
    void UpdateController(const SettingsManager& settings);
    bool WantsCursorLock(const SettingsManager& settings) const;
    void SteerPointer(const SettingsManager& settings);
    void Press();
    void Release();
    void SetDoubleClickState();
    void DetectCursorInputs(const SettingsManager& settings);
    bool UseDefaultInventoryInteraction(const SettingsManager& settings);
    void CycleInteractions(const SettingsManager& settings);
    void UpdateActiveInputs(SettingsManager& settings);
    void UpdateDeviceSwitch();
    template <class IsAsked>
    void RunOption(const IsAsked& isAsked);

    void SetDragState(const SettingsManager& settings, bool isWithTwoFingers = false);
    void UpdateDrag();
    void AttemptGrab();
    void UpdateDragLine(const SettingsManager& settings);
    void OnGrabMoveable(DragBase* dragBase);
    void OnDropMoveable(DragBase* dragBase);
    void UpdateHeldKinds();

    void PressArrows(const SettingsManager& settings);
    void UpdateMoveKeys(const SettingsManager& settings);
    bool IsRunWanted(const SettingsManager& settings, Player* player) const;

    MouseState mouseState = MouseState::Normal;
    float clickTime = 0, doubleClickTime = 0;  // until the next click counts; in which it counts as a double one
    float lastclickTime = 0;
    bool lastClickWasDouble = false;
    bool resetMouseClickThisFrame = false;  // a finger was lifted soon after it came
    float touchTime = 0;                    // seconds; -1 for a short tap that has just ended
    float earlyTouch = 0;       // seconds in which a finger still taps the scene, though it came before control did
    bool touchIsSpent = false;  // it has closed a line or a screen, and points at nothing behind that

    Engine::Vector2 xboxCursor{0, 0};  // moved by keys or a pad
    Engine::Vector2 unconstrainedMousePosition{0, 0}, lastMousePosition{0, 0}, lastSwitchMousePosition{0, 0};
    bool mouseIsOnScreen = true;
    InputSwitchType lastInput = InputSwitchType::Mouse;
    Engine::Vector2 freeAim{0, 0};
    LerpUtils::Vector2Lerp freeAimLerp;
    bool toggleCursorOn = false;
    std::optional<Engine::Vector2> lockedCursorPositionOverride;

    Engine::Vector2 dragStartPosition{0, 0}, dragEndPosition{0, 0}, dragVector{0, 0}, deltaDragMouse{0, 0};
    float dragSpeed = 0;
    bool resetMouseDelta = false;
    bool canDragMoveable = false;  // once for each press
    Engine::Vector2 pressedAt{0, 0};
    bool pickUpIsHeld = false, draggableIsHeld = false;
    Engine::Vector3 lastCameraPosition{0};
    Engine::Ref<MenuElement> activeDragElement;

    LerpUtils::Vector2Lerp directMoveLerp{true};
    bool playerIsControlledRunning = false;
    bool cameraLockSnap = false;

    mutable std::string menuButtonInput;  // the one that is simulated; a button ends with its first reading
    float menuButtonValue = 0;
    SimulateInputType menuInput = SimulateInputType::Button;
    double menuInputEnd = 0;     // real time
    int64_t menuInputFrame = 0;  // in which it was asked for

    bool scrollingLocked = false;
    bool canCycleInteractionInput = true;
    Engine::Curve timeCurve;
    double changeTimeStart = 0;
};

}
