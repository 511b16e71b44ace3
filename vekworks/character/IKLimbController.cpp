/*
 * Fades a limb's reach for a target in and out, and saves it as text. A command holds one target
 * and a timer that runs forwards while it is active and backwards afterwards; Update turns the
 * timer into a weight, and OnAnimatorIK writes pose and weight to the limb's goal. The controller
 * keeps at most two commands, the older fading out while the newer fades in, and removes one once
 * it is inactive and its weight is zero.
 */
#include "vekworks/character/IKLimbController.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/Serializer.h"

namespace Vek {

using Engine::Curve;

// ---- IKCommand

IKCommand::IKCommand(Engine::Transform* target, const Curve& curve, bool onInstantly)
    : targetTransform(target), transitionDuration(GetCurveDuration(curve)), transitionCurve(curve) {
    if (onInstantly) Finish();
}

// Sets the full weight whatever the curve's last value is; the next Update reads the curve again
// if the duration isn't zero.
void IKCommand::Finish() {
    transitionTime = transitionDuration;
    actualWeight = 1;
}

float IKCommand::GetCurveDuration(const Curve& curve) {
    // Never negative, because std::clamp in Update needs an upper bound that isn't below 0.
    return std::max(curve.end(), 0.0f);
}

float IKCommand::ProportionAlong() const {
    if (transitionDuration > 0) return transitionTime / transitionDuration;
    // Without a duration there is nothing to divide by: an active command counts as complete, an
    // inactive one as faded out.
    return isActive ? 1 : 0;
}

void IKCommand::Update(float deltaTime) {
    if (targetTransform) {
        // Remembered in each update, so that Position and Rotation still have a pose to fade out
        // from when the target is gone.
        lastPosition = targetTransform->position();
        lastRotation = targetTransform->rotation();
    } else {
        isActive = false;  // the target has been destroyed
    }
    transitionTime = std::clamp(transitionTime + (isActive ? deltaTime : -deltaTime), 0.0f, transitionDuration);
    // A curve is read at the progress from 0 to 1. A longer one wouldn't reach its end, so it is read by time.
    const float moment = transitionDuration > 1 ? transitionTime : ProportionAlong();
    // With a duration of 2 and a time of 0.5 the curve is read at 0.5, not at the progress of
    // 0.25. Curves may overshoot, so the weight is clamped.
    actualWeight = transitionDuration > 0 ? Engine::clamp01(transitionCurve.at(moment)) : ProportionAlong();
}

void IKCommand::Deactivate(const Curve& newCurve) {
    if (!newCurve.isEmpty()) {
        const float proportion = ProportionAlong();
        transitionCurve = newCurve;
        transitionDuration = GetCurveDuration(newCurve);
        // The progress carries over, not the seconds: 0.3 of 0.6 seconds is half, which becomes 1
        // of 2 seconds. Update(0) then reads the weight from the new curve without moving the
        // timer.
        transitionTime = proportion * transitionDuration;
        Update(0);
    }
    isActive = false;
}

void IKCommand::OnAnimatorIK(Engine::LimbGoal& goal, const IKCommand* previousCommand) const {
    goal.position = Position();
    goal.rotation = Rotation();
    goal.positionWeight = actualWeight;
    if (previousCommand) {
        // The goal slides from the old pose to the new one while the weights add up. A quarter of
        // the way along linear curves, 0.25 + 0.75 gives 1, so the limb stays held during the
        // change.
        const float along = Engine::clamp01(ProportionAlong());
        goal.position = Engine::lerp(previousCommand->Position(), goal.position, along);
        goal.rotation = glm::slerp(previousCommand->Rotation(), goal.rotation, along);
        goal.positionWeight += previousCommand->actualWeight;
    }
    goal.rotationWeight = goal.positionWeight;
}

// ---- Saving

std::string IKCommand::CurveToString(const Curve& curve) {
    // Only the time and value of each key are kept.
    return Engine::joined(curve.keys(), "#", [](const Curve::Key& key) {
        return Engine::textOfNumber(key.time) + "," + Engine::textOfNumber(key.value);
    });
}

// Skips keys that it can't read and fails only if none is left: "0,0#x#0.5,1" gives two keys.
std::optional<Curve> IKCommand::StringToCurve(const std::string& text) {
    std::vector<Curve::Key> keys;
    for (const std::string_view key : Engine::split(text, '#')) {
        const auto parts = Engine::split(key, ',');
        if (parts.size() != 2) continue;
        const auto time = Engine::numberOfText<float>(parts[0]), value = Engine::numberOfText<float>(parts[1]);
        if (time && value) keys.push_back({*time, *value});
    }
    if (keys.empty()) return std::nullopt;
    return Curve(std::move(keys));
}

std::string IKCommand::GetSaveData() const {
    const int number = targetTransform ? Serializer::GetConstantID(&targetTransform->object(), false) : 0;
    // The text is written even with the number 0. LoadData rejects that number, so the limb is
    // then restored without a target.
    if (!number)
        VekDebug::LogWarning("Cannot save IK target " +
                                 (targetTransform ? targetTransform->object().name() : "null") +
                                 " because it has no Constant ID component.",
                             targetTransform);
    return std::to_string(number) + ":" + CurveToString(transitionCurve);
}

std::optional<IKCommand> IKCommand::LoadData(const std::string& data) {
    const auto parts = Engine::split(data, ':');
    const int number = parts.size() == 2 ? Engine::numberOfText<int>(parts[0]).value_or(0) : 0;
    if (!number) return std::nullopt;
    const ConstantID* found = ConstantID::GetComponent(number);
    if (!found) {
        VekDebug::LogWarning("Could not find IK target with Constant ID = " + std::to_string(number));
        return std::nullopt;
    }
    const std::optional<Curve> curve = StringToCurve(std::string(parts[1]));
    if (!curve) return std::nullopt;
    return IKCommand(&found->transform(), *curve, true);
}

// ---- IKLimbController

void IKLimbController::Update() {
    if (!isControlling) return;
    for (IKCommand& command : ikCommands) command.Update(Engine::Time::delta());
}

void IKLimbController::OnAnimatorIK(Engine::LimbGoal& goal) {
    if (!isControlling) return;
    if (ikCommands.empty()) {
        // Sets the weights to zero once and then gives up control, so that later calls leave the
        // goal alone.
        goal.positionWeight = goal.rotationWeight = 0;
        isControlling = false;
    } else if (ikCommands.size() == 1) {
        ikCommands[0].OnAnimatorIK(goal);
        if (ikCommands[0].IsReadyToDestroy()) ikCommands.clear();
    } else if (ikCommands[0].IsReadyToDestroy()) {
        // This call leaves the goal as it is; the next one finds a single command and applies it
        // alone.
        ikCommands.erase(ikCommands.begin());
    } else {
        ikCommands[1].OnAnimatorIK(goal, &ikCommands[0]);
    }
}

void IKLimbController::AddTarget(Engine::Transform* target, const Curve& curve, bool isInstant) {
    if (!target || curve.isEmpty()) return;
    while (ikCommands.size() >= 2) ikCommands.erase(ikCommands.begin());
    // At most one command is left here, so the new one makes two, which is what OnAnimatorIK
    // blends.
    if (!ikCommands.empty()) {
        IKCommand& present = ikCommands[0];
        // The limb already holds this target with full weight, so starting again would only make
        // it fade in anew.
        if (present.HasTarget(target) && present.IsActive() && !present.IsInTransition()) return;
        // A command below full weight is dropped instead of blended. Otherwise the old one fades
        // out along the new curve, in step with the new one.
        if (isInstant || present.IsInTransition())
            ikCommands.clear();
        else
            present.Deactivate(curve);
    }
    ikCommands.emplace_back(target, curve, isInstant);
    isControlling = true;
}

void IKLimbController::Clear(bool isInstant) {
    // Control isn't given up here: OnAnimatorIK must still see the empty list to set the weights
    // to zero.
    if (isInstant) ikCommands.clear();
    for (IKCommand& command : ikCommands) command.Deactivate();
}

bool IKLimbController::IsInTransition() const {
    return std::ranges::any_of(ikCommands, &IKCommand::IsMoving);
}

void IKLimbController::EndTransition() {
    // Must come first, since Finish would give the commands that are fading out their full weight
    // again.
    std::erase_if(ikCommands, [](const IKCommand& command) { return !command.IsActive(); });
    for (IKCommand& command : ikCommands) command.Finish();
}

const IKCommand* IKLimbController::GetLastActiveCommand() const {
    return !ikCommands.empty() && ikCommands.back().IsActive() ? &ikCommands.back() : nullptr;
}

std::string IKLimbController::CreateSaveData() const {
    const IKCommand* command = isControlling ? GetLastActiveCommand() : nullptr;
    return command ? command->GetSaveData() : "";
}

void IKLimbController::LoadData(const std::string& data) {
    Clear(true);
    if (data.empty()) return;
    if (std::optional<IKCommand> command = IKCommand::LoadData(data)) {
        ikCommands.push_back(std::move(*command));
        isControlling = true;
    }
}

}
