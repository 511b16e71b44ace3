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

/// Runs quick-time events, one at a time, each with a time limit in seconds. On a touch screen, an empty input name
/// means touching anywhere. An optional animator shows the progress. An event that can't be won doesn't start, and the
/// state is then None.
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
    /// Won beyond the threshold; with `wrongKeyFails`, lost as far on the other side. It can be negative.
    void StartSingleAxisQTE(const std::string& inputName, float duration, float axisThreshold,
                            Engine::Animator* animator = nullptr, bool wrongKeyFails = false);
    void StartThumbstickRotationQTE(const std::string& horizontalInputName, const std::string& verticalInputName,
                                    float duration, float targetRotations, bool rotationIsClockwise,
                                    Engine::Animator* animator = nullptr, bool wrongDirectionFails = false);

    QTEState GetState() const { return qteState; }
    bool QTEIsActive() const { return endTime > 0; }
    /// 0 to 1.
    float GetProgress();
    float GetRemainingTimeFactor() const;

    void SkipQTE();  // counts as won
    void KillQTE();  // neither won nor lost
    void UpdateQTE();

    Engine::Ref<Menu> menu;  // visible during the event; turned off if the scene changes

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
    double startTime = 0, endTime = 0, lastPressTime = 0;  // in game time; 0 if not set
    float progress = 0;

    float holdDuration = 0;  // seconds
    int targetPresses = 0, numPresses = 0;
    bool doCooldown = false, canMash = false;
    float cooldownTime = 0;  // seconds until a press is lost again
    float axisThreshold = 0;
    bool rotationIsClockwise = false;
    float targetRotations = 0, currentRotations = 0, maxRotation = 0;  // turns in the required direction
    Engine::Vector2 lastFrameRotationInput{0, 0};
};

}
