#include "vekworks/core/AdvGame.h"

#include <numbers>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/picture/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/ScreenRay.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

References* AdvGame::GetReferences() {
    return Resource::References();
}

// ---- Running list assets

RuntimeActionList& AdvGame::MakeRuntimeList(const ActionListAsset& asset) {
    const int running = KickStarter::actionListAssetManager().GetNumInstances(&asset);
    return Engine::SceneObject::make(running ? asset.name() + " " + Engine::textOfNumber(running) : asset.name())
        .add<RuntimeActionList>();
}

RuntimeActionList* AdvGame::RunActionListAsset(ActionListAsset* asset, Conversation* endConversation, int i,
                                               bool doSkip, bool addToSkipQueue) {
    if (!KickStarter::hasActionListAssetManager()) {
        VekDebug::LogWarning(
            "Cannot run an ActionList asset file without the presence of the Action List Asset Manager component - "
            "is this an Vek scene?",
            asset);
        return nullptr;
    }
    if (!asset || i >= int(asset->actions.size())) return nullptr;
    RuntimeActionList& runtime = MakeRuntimeList(*asset);
    runtime.DownloadActions(asset, endConversation, std::max(i, 0), doSkip, addToSkipQueue);
    return &runtime;
}

RuntimeActionList* AdvGame::RunActionListAsset(ActionListAsset* asset, int parameterID, int parameterValue) {
    if (ActionParameter* parameter = asset ? asset->GetParameter(parameterID) : nullptr) {
        if (parameter->IsIntegerBased())
            parameter->intValue = parameterValue;
        else
            VekDebug::LogWarning("Cannot update " + asset->name() + "'s parameter '" + parameter->label +
                                     "' because it's value is not integer-based.",
                                 asset);
    }
    return RunActionListAsset(asset, nullptr, 0, false, true);
}

RuntimeActionList* AdvGame::RunActionListAsset(ActionListAsset* asset, Engine::SceneObject* parameterValue) {
    if (std::vector<ActionParameter>* parameters = asset ? asset->GetParameters() : nullptr) {
        ActionParameter& first = parameters->front();
        if (first.parameterType == ParameterType::SceneObject)
            first.SetValue(parameterValue);
        else
            VekDebug::LogWarning("Cannot update " + asset->name() + "'s parameter '" + first.label +
                                     "' because it is not a scene-object parameter.",
                                 asset);
    }
    return RunActionListAsset(asset, nullptr, 0, false, true);
}

// ---- Save data

std::string AdvGame::PrepareStringForSaving(std::string text) {
    Engine::replaceAll(text, "|", "*PIPE*");
    Engine::replaceAll(text, ":", "*COLON*");
    return text;
}

std::string AdvGame::PrepareStringForLoading(std::string text) {
    Engine::replaceAll(text, "*PIPE*", "|");
    Engine::replaceAll(text, "*COLON*", ":");
    return text;
}

// ---- Interpolation

Engine::Quaternion AdvGame::Lerp(Engine::Quaternion from, Engine::Quaternion to, float t) {
    if (glm::dot(from, to) < 0) to = -to;  // turns the shorter way
    return glm::normalize(from + (to - from) * t);
}

float AdvGame::Interpolate(float startT, float deltaT, MoveMethod moveMethod, const Engine::Curve& curve) {
    return Interpolate((float(Engine::Time::now()) - startT) / deltaT, moveMethod, curve);
}

float AdvGame::Interpolate(float weight, MoveMethod moveMethod, const Engine::Curve& curve) {
    constexpr float pi = std::numbers::pi_v<float>;
    switch (moveMethod) {
        case MoveMethod::Linear:
            return weight;
        case MoveMethod::Smooth:
        case MoveMethod::Curved:
            return (1 - std::cos(pi * weight)) / 2;
        case MoveMethod::EaseIn:
            return 1 - std::cos(weight * pi / 2);
        case MoveMethod::EaseOut:
            return std::sin(weight * pi / 2);
        case MoveMethod::CustomCurve:
            return curve.isEmpty() ? 1 : curve.at(Lerp(curve.start(), curve.end(), weight));
    }
    return weight;
}

// ---- Directions

float AdvGame::SignedAngle(Vector2 from, Vector2 to) {
    const float lengths = std::sqrt(glm::dot(from, from) * glm::dot(to, to));
    if (lengths < 1e-15f) return 0;
    const float angle = glm::degrees(std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)));
    return from.x * to.y - from.y * to.x < 0 ? -angle : angle;
}

Vector3 AdvGame::GetScreenDirection(Vector3 originWorldPosition, Vector3 targetWorldPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return {0, 0, 0};
    const Vector3 way = camera->worldToScreen(targetWorldPosition) - camera->worldToScreen(originWorldPosition);
    return {way.x, 0, way.y};
}

namespace {

Vector3 directionOf(Vector3 vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vector3(0, 0, 0);
}

Vector3 level(Vector3 vector) {
    return directionOf({vector.x, 0, vector.z});
}

/// Directions in the scene that count as up and right on the screen.
struct Axes {
    Vector3 forward{0, 0, 1}, right{1, 0, 0};
};

Axes axesOfCamera(bool isTopDown, bool is2D) {
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    if (!camera) return {};
    Axes axes{.right = level(camera->right())};
    if (isTopDown)
        axes.forward = -camera->forward();
    else
        axes.forward = is2D ? camera->up() : level(camera->forward());
    if (KickStarter::settingsManager().IsInFirstPerson()) return axes;
    // Avoids an angle exactly between two sprite directions.
    if (is2D)
        axes.right.z -= 0.01f;
    else
        axes.right -= axes.forward * 0.01f;
    return axes;
}

}

Vector3 AdvGame::GetScreenNavMesh(Vector3 worldPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!camera) return worldPosition;
    const Engine::Bodies::Hit hit =
        ScreenRay::nearest(camera->worldToScreen(worldPosition), settings.navMeshRaycastLength,
                           Engine::Layers::mask({settings.navMeshLayer}));
    return hit ? hit.point : worldPosition;
}

Vector3 AdvGame::GetCharLookVector(CharDirection direction, const Char* character) {
    const bool isTopDown = SceneSettings::IsTopDown();
    const bool is2D = SceneSettings::CameraPerspective() == CameraPerspective::TwoD;
    const auto [forward, right] = character ? Axes{character->TransformForward(), character->TransformRight()}
                                            : axesOfCamera(isTopDown, is2D);
    Vector3 result = forward;
    switch (direction) {
        case CharDirection::Up:
            break;
        case CharDirection::Down:
            result = -forward;
            break;
        case CharDirection::Left:
            result = -right;
            break;
        case CharDirection::Right:
            result = right;
            break;
        case CharDirection::UpLeft:
            result = directionOf(forward - right);
            break;
        case CharDirection::DownLeft:
            result = directionOf(-forward - right);
            break;
        case CharDirection::UpRight:
            result = directionOf(right + forward);
            break;
        case CharDirection::DownRight:
            result = directionOf(right - forward);
            break;
    }
    if (is2D && !isTopDown && !character) return directionOf({result.x, 0, result.y});
    return result;
}

Engine::Matrix AdvGame::SetVanishingPoint(const Engine::Camera& camera, Vector2 perspectiveOffset,
                                          bool accountForFOV) {
    const Engine::Matrix present = camera.projection();
    float m00 = present[0][0], m11 = present[1][1];
    if (accountForFOV) {
        m11 = 1 / std::tan(glm::radians(camera.fieldOfView) / 2);
        m00 = m11 / camera.aspect();
    }
    const float width = 2 * camera.nearPlane / m00, height = 2 * camera.nearPlane / m11;
    const float left = perspectiveOffset.x - width / 2, bottom = perspectiveOffset.y - height / 2;
    return glm::frustum(left, left + width, bottom, bottom + height, camera.nearPlane, camera.farPlane);
}

// ---- Clips

void AdvGame::AddAnimClip(Engine::Animator* animator, Engine::AnimationClip* clip) {
    if (animator && clip) animator->prepare(*clip);
}

void AdvGame::PlayAnimClip(Engine::Animator* animator, int layer, Engine::AnimationClip* clip,
                           AnimPlayMode playMode, float fadeTime) {
    if (animator && clip) animator->play(*clip, Engine::Animator::Wrap(playMode), fadeTime, layer);
}

void AdvGame::PlayAnimClipFrame(Engine::Animator* animator, int layer, Engine::AnimationClip* clip, float part) {
    if (animator && clip) animator->show(*clip, part, layer);
}

void AdvGame::CleanUnusedClips(Engine::Animator* animator) {
    if (animator) animator->forgetClips();
}

// ---- Names and sound

int AdvGame::GetAnimLayerInt(AnimLayer animLayer) {
    return int(animLayer) + (animLayer > AnimLayer::Neck);  // the layer after Neck is also used for the neck
}

std::string AdvGame::UniqueName(const std::string& name) {
    std::string unique = name;
    for (int number = 2; Engine::Scenes::findObject(unique) && number < 20; ++number)
        unique = name + std::to_string(number);
    return unique;
}

void AdvGame::SetMixerVolume(Engine::MixerGroup* audioMixerGroup, const std::string& parameterName, float volume) {
    if (!audioMixerGroup || !audioMixerGroup->mixer) return;
    if (KickStarter::settingsManager().volumeControl != VolumeControl::AudioMixerGroups) return;
    constexpr float silence = -80;  // decibels
    audioMixerGroup->mixer->setParameter(parameterName, volume > 0 ? 20 * std::log10(volume) : silence);
}

void AdvGame::AssignMixerGroup(Engine::AudioSource* audioSource, SoundType soundType) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!audioSource || audioSource->group) return;
    if (settings.volumeControl != VolumeControl::AudioMixerGroups) return;
    const auto assign = [&](Engine::MixerGroup* group, const std::string& kind) {
        if (!group)
            VekDebug::LogWarning("Cannot assign " + audioSource->object().name() +
                                     " a mixer group, because the settings have none for " + kind + ".",
                                 audioSource);
        audioSource->group = group;
    };
    if (soundType == SoundType::SFX) assign(settings.sfxMixerGroup, "sfx");
    if (soundType == SoundType::Music) assign(settings.musicMixerGroup, "music");
    if (soundType == SoundType::Speech) assign(settings.speechMixerGroup, "speech");
}

}
