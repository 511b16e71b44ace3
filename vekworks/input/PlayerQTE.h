#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Animator;
}

namespace Vek {

class Menu;
class PlayerInput;

ENUMERATION(QTEState, None, Win, Lose, Running)

/// Asks the player for a quick reaction: one challenge at a time, against a deadline. On a touch screen an empty
/// name stands for touching the screen anywhere. The animator, if there is one, shows how it goes.
class PlayerQTE : public Engine::Component {
public:
    COMPONENT(PlayerQTE)

    static constexpr const char* touchScreenTap = "TOUCHSCREENTAP";

    void StartSinglePressQTE(const std::string& inputName, float duration, Engine::Animator* animator = nullptr,
                             bool wrongKeyFails = false);
    void StartHoldKeyQTE(const std::string& inputName, float duration, float holdDuration,
                         Engine::Animator* animator = nullptr, bool wrongKeyFails = false);
    void StartButtonMashQTE(const std::string& inputName, float duration, int targetPresses, bool doCooldown,
                            float cooldownTime, Engine::Animator* animator = nullptr, bool wrongKeyFails = false);
    void StartSingleAxisQTE(const std::string& inputName, float duration, float axisThreshold,
                            Engine::Animator* animator = nullptr, bool wrongKeyFails = false);
    void StartThumbstickRotationQTE(const std::string& horizontalInputName, const std::string& verticalInputName,
                                    float duration, float targetRotations, bool rotationIsClockwise,
                                    Engine::Animator* animator = nullptr, bool wrongDirectionFails = false);

    QTEState GetState() const { return qteState; }
    bool QTEIsActive() const { return endTime > 0; }
    /// From 0 to 1.
    float GetProgress();
    float GetRemainingTimeFactor() const;

    void SkipQTE();  // as if it were won
    void KillQTE();
    void UpdateQTE();

    Engine::Ref<Menu> menu;  // shows it, and goes with it when the room is left

    void onDisabled() override;

protected:
    virtual void Win();
    virtual void Lose();

private:
    void Setup(QTEType type, const std::string& name, float duration, Engine::Animator* newAnimator,
               bool newWrongKeyFails);
    void UpdateSinglePress(PlayerInput& input);
    void UpdateHold(PlayerInput& input);
    void UpdateMash(PlayerInput& input);
    void UpdateAxis(PlayerInput& input);
    void UpdateRotation(PlayerInput& input);
    bool IsForTouch() const { return inputName == touchScreenTap; }

    QTEState qteState = QTEState::None;
    QTEType qteType = QTEType::SingleKeypress;
    std::string inputName, verticalInputName;
    Engine::Ref<Engine::Animator> animator;
    bool wrongKeyFails = false;
    double startTime = 0, endTime = 0, lastPressTime = 0;  // in the game's time; 0 for none
    float progress = 0;

    float holdDuration = 0;  // seconds
    int targetPresses = 0, numPresses = 0;
    bool doCooldown = false, canMash = false;
    float cooldownTime = 0;  // seconds until a press is lost again
    float axisThreshold = 0;
    bool rotationIsClockwise = false;
    float targetRotations = 0, currentRotations = 0, maxRotation = 0;  // turns, in the direction asked for
    Engine::Vector2 lastFrameRotationInput{0, 0};
};

}
