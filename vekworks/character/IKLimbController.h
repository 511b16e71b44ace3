#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/motion/LimbGoal.h"

namespace Vek {

/// One thing that a limb reaches for, and how far it has come on its way there or back.
class IKCommand {
public:
    IKCommand(Engine::Transform* target, const Engine::Curve& curve, bool onInstantly);

    void Update(float deltaTime);
    void OnAnimatorIK(Engine::LimbGoal& goal, const IKCommand* previousCommand = nullptr) const;
    /// It fades out, over another curve if one is given: from where that is as far along.
    void Deactivate(const Engine::Curve& newCurve = {});
    void Finish();  // it is there

    bool HasTarget(const Engine::Transform* transform) const { return targetTransform == transform; }
    // Of the target, or where it was last
    Engine::Vector3 Position() const { return targetTransform ? targetTransform->position() : lastPosition; }
    Engine::Quaternion Rotation() const { return targetTransform ? targetTransform->rotation() : lastRotation; }
    float Weight() const { return actualWeight; }
    float ProportionAlong() const;
    bool IsReadyToDestroy() const { return !isActive && actualWeight <= 0; }
    bool IsActive() const { return isActive; }
    bool IsInTransition() const { return actualWeight < 1; }

    /// "12:0,0#0.5,1": the target's number, then the keys of its curve.
    std::string GetSaveData() const;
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

/// The bones of a figure that move by themselves, on top of what its animator shows.
class MovedBones : public Engine::Component {
public:
    COMPONENT(MovedBones)
    static constexpr int order = -10001;  // right before the animators, which must find them as they left them

    Engine::LimbGoal leftHand, rightHand;
    Engine::TurnedBone upperBody, neck, eyes;

    void onAfterFrame() override;
};

/// What a hand reaches for. A new target fades in while the one before fades out.
class IKLimbController {
public:
    void Update();
    void OnAnimatorIK(Engine::LimbGoal& goal);  // whenever the animations have moved the limb
    void AddTarget(Engine::Transform* target, const Engine::Curve& curve, bool isInstant);
    void Clear(bool isInstant);
    bool IsInTransition() const;
    void EndTransition();

    const IKCommand* GetLastActiveCommand() const;
    /// "" for a limb that holds nothing.
    std::string CreateSaveData() const;
    void LoadData(const std::string& data);

private:
    bool isControlling = false;
    std::vector<IKCommand> ikCommands;  // the oldest first
};

}
