#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/motion/LimbGoal.h"

namespace Vek {

/// A target that a limb reaches for, and how far the reach has faded in or out.
class IKCommand {
public:
    IKCommand(Engine::Transform* target, const Engine::Curve& curve, bool onInstantly);

    void Update(float deltaTime);
    void OnAnimatorIK(Engine::LimbGoal& goal, const IKCommand* previousCommand = nullptr) const;
    /// Starts to fade out, along the new curve if there is one. It continues from the current weight.
    void Deactivate(const Engine::Curve& newCurve = {});
    void Finish();  // completes the transition

    bool HasTarget(const Engine::Transform* transform) const { return targetTransform == transform; }
    // Of the target, or its last known value
    Engine::Vector3 Position() const { return targetTransform ? targetTransform->position() : lastPosition; }
    Engine::Quaternion Rotation() const { return targetTransform ? targetTransform->rotation() : lastRotation; }
    float Weight() const { return actualWeight; }
    float ProportionAlong() const;  // the transition's progress, from 0 to 1
    bool IsReadyToDestroy() const { return !isActive && actualWeight <= 0; }
    bool IsActive() const { return isActive; }
    bool IsInTransition() const { return actualWeight < 1; }
    bool IsMoving() const { return isActive ? ProportionAlong() < 1 : ProportionAlong() > 0; }

    /// "12:0,0#0.5,1": the target's constant ID, then the keys of the curve.
    std::string GetSaveData() const;
    /// Empty if the target isn't in an open scene. Begins with the full weight.
    static std::optional<IKCommand> LoadData(const std::string& data);
    static std::string CurveToString(const Engine::Curve& curve);
    static std::optional<Engine::Curve> StringToCurve(const std::string& text);
    static float GetCurveDuration(const Engine::Curve& curve);

private:
    Engine::Ref<Engine::Transform> targetTransform;
    Engine::Vector3 lastPosition{0};
    Engine::Quaternion lastRotation{1, 0, 0, 0};
    float transitionDuration;  // seconds
    Engine::Curve transitionCurve;
    float transitionTime = 0;
    float actualWeight = 0;
    bool isActive = true;
};

/// Controls what a hand reaches for. A new target fades in while the previous one fades out.
class IKLimbController {
public:
    void Update();
    void OnAnimatorIK(Engine::LimbGoal& goal);  // after the animation has moved the limb
    void AddTarget(Engine::Transform* target, const Engine::Curve& curve, bool isInstant);
    void Clear(bool isInstant);
    bool IsInTransition() const;  // for a list that waits for it
    void EndTransition();

    const IKCommand* GetLastActiveCommand() const;
    /// "" if the limb has no target.
    std::string CreateSaveData() const;
    void LoadData(const std::string& data);

private:
    bool isControlling = false;
    std::vector<IKCommand> ikCommands;  // oldest first
};

}
