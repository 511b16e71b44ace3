#pragma once
#include "engine/frame/Event.h"
#include "engine/frame/Time.h"
#include "engine/input/InputController.h"
#include "engine/scene/Component.h"

/// All after Keybord are pads.
ENUMERATION(InputSourceType, MouseOrTap, Keybord, NintndoSwitchController, SonyPS4Controller, SonyPS5Controller,
            XInput, UnknownController)

/// Knows which device the player used last, and reports changes.
class InputSourceSeeker : public Engine::Component {
public:
    COMPONENT(InputSourceSeeker)
    using Delegate_OnChangeInputSource = Engine::Event<InputSourceType, InputSourceType>;

    // The model ids of these pads.
    static constexpr std::string_view XInputGUID = "19002688-7406-4f4a-8340-8d25335406c8";
    static constexpr std::string_view DualShock4GUID = "cd9718bf-a87a-44bc-8716-60a0def28a9f";
    static constexpr std::string_view DuslSenseGUID = "5286706d-19b4-4a45-b635-207ce78d8394";
    static constexpr std::string_view switchModel = "switch";

    inline static Engine::Ref<InputSourceSeeker> instance;
    /// Raised with the new and the previous source. When changing to another pad of the same kind, the two are
    /// equal.
    inline static Delegate_OnChangeInputSource OnInputSourceChanged;

    // Without a seeker, touch is assumed.
    static InputSourceType CurrentInputSource();
    static InputSourceType PreviousInputSource();
    static bool DuringPointerInput() { return CurrentInputSource() == InputSourceType::MouseOrTap; }
    /// The present press of a key or button has done this, so until now the player has seen no sign for it.
    static bool HasJustChanged() { return instance && instance->changedIn == Engine::Time::frame(); }
    static bool DuringControllerInput() { return CurrentInputSource() > InputSourceType::Keybord; }

    void onCreated() override;
    void onFrame() override;

private:
    bool IsPointerUsed() const;
    void Change(InputSourceType to, Engine::InputController* pad);
    InputSourceType TypeOf(const Engine::InputController& pad) const;

    InputSourceType currentInputSource = InputSourceType::MouseOrTap;
    InputSourceType previousInputSource = InputSourceType::MouseOrTap;
    int64_t changedIn = -1;                                 // frame
    Engine::Ref<Engine::InputController> activeController;  // the pad in use
};
