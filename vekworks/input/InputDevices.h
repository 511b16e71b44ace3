#pragma once
#include <optional>
#include <string_view>

#include "engine/frame/Event.h"
#include "engine/input/Input.h"
#include "vekworks/input/SimulatedInput.h"

namespace Vek {

/// Reads buttons, axes, the mouse and touches. An undefined name counts as not pressed.
class InputDevices {
public:
    bool InputGetButtonDown(std::string_view axis, bool showError = false) const;
    bool InputGetButtonUp(std::string_view axis) const;
    bool InputGetButton(std::string_view axis) const;
    float InputGetAxis(std::string_view axis) const;     // keys move it gradually
    float InputGetAxisRaw(std::string_view axis) const;  // keys move it at once
    bool InputAnyKey() const;

    bool InputGetMouseButtonDown(int button) const;
    bool InputGetMouseButton(int button) const;
    /// A locked cursor keeps its position.
    Engine::Vector2 InputMousePosition(bool cursorIsLocked) const;
    /// How far the view turns while the cursor is locked; otherwise zero.
    Engine::Vector2 InputGetFreeAim(bool cursorIsLocked, float scaleFactor = 1) const;
    Engine::Vector2 LockedCursorPosition() const;
    void OverrideLockedCursorPosition(Engine::Vector2 position) { lockedCursorPositionOverride = position; }
    void ReleaseLockedCursorPositionOverride() { lockedCursorPositionOverride.reset(); }

    int InputTouchCount() const;
    Engine::Touch::Phase InputTouchPhase(int index) const;
    Engine::Vector2 InputTouchPosition(int index) const;
    /// The movement in this frame, scaled with the game's speed.
    Engine::Vector2 InputTouchDeltaPosition(int index) const;

    /// Briefly acts as if the player used the button or axis.
    void SimulateInputButton(std::string_view button) { SimulateInput(SimulateInputType::Button, button, 1); }
    void SimulateInputAxis(std::string_view axis, float value) {
        SimulateInput(SimulateInputType::Axis, axis, value);
    }
    void SimulateInput(SimulateInputType input, std::string_view axis, float value) {
        simulated.Start(input, axis, value);
    }
    void StopSimulatingInput() { simulated.Stop(); }

    /// A listener can replace the devices; its answer is final.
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

protected:
    /// Reads the device itself, ignoring those listeners.
    bool ReadButtonDown(std::string_view axis, bool showError = false) const;

private:
    std::optional<Engine::Vector2> lockedCursorPositionOverride;
    mutable SimulatedInput simulated;  // mutable because reading a button ends it
};

}
