/*
 * Shared helpers that keep no state of their own: they start list assets, escape save data, ease
 * values, drive animators and route sound to mixer groups. The variants that set a parameter do so
 * on the asset first, then go through the overload that makes a new object and loads the actions
 * into it. Null assets, animators, clips and sources are tolerated, and the sound helpers do
 * nothing unless the settings use mixer groups.
 */
#include "vekworks/core/AdvGame.h"

#include <numbers>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

References* AdvGame::GetReferences() {
    return Resource::References();
}

// ---- Running list assets

RuntimeActionList& AdvGame::MakeRuntimeList(const ActionListAsset& asset) {
    // The number of running instances tells the objects apart: with two running, "Intro" becomes
    // "Intro 2", while the first one keeps the plain name.
    const int running = KickStarter::actionListAssetManager().GetNumInstances(&asset);
    return Engine::SceneObject::make(running ? asset.name() + " " + Engine::textOfNumber(running) : asset.name())
        .add<RuntimeActionList>();
}

RuntimeActionList* AdvGame::RunActionListAsset(ActionListAsset* asset, Conversation* endConversation, int i,
                                               bool doSkip, bool addToSkipQueue) {
    // Has to come first, because naming the new object already asks the manager for its count.
    if (!KickStarter::hasActionListAssetManager()) {
        VekDebug::LogWarning(
            "Cannot run an ActionList asset file without the presence of the Action List Asset Manager component - "
            "is this an Vek scene?",
            asset);
        return nullptr;
    }
    // An index past the last action gives null, and so does 0 for an asset without actions. A
    // negative index passes and is raised to 0 below.
    if (!asset || i >= int(asset->actions.size())) return nullptr;
    RuntimeActionList& runtime = MakeRuntimeList(*asset);
    runtime.DownloadActions(asset, endConversation, std::max(i, 0), doSkip, addToSkipQueue);
    return &runtime;
}

RuntimeActionList* AdvGame::RunActionListAsset(ActionListAsset* asset, int parameterID, int parameterValue) {
    // A parameter of the wrong kind only causes a warning, and an unknown ID not even that; the
    // list runs in both cases. A null asset falls through to the other overload, which returns
    // null.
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
    // "a|b:c" becomes "a*PIPE*b*COLON*c", which leaves no separator in the text. Loading has to
    // replace the same two markers, so change both methods together.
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
    // A quaternion and its negative are the same rotation, so the flip changes only the path, not
    // where it ends.
    if (glm::dot(from, to) < 0) to = -to;  // turns the shorter way
    // A straight blend passes inside the unit sphere: halfway between two quaternions whose dot
    // product is 0, the length is only about 0.71. Without normalising, the result would be no
    // pure rotation.
    return glm::normalize(from + (to - from) * t);
}

float AdvGame::Interpolate(float startT, float deltaT, MoveMethod moveMethod, const Engine::Curve& curve) {
    // A transition of 2 seconds that started at 10 has a weight of 0.5 at 11. After 12 the weight
    // exceeds 1, so callers must notice the end themselves.
    return Interpolate((float(Engine::Time::now()) - startT) / deltaT, moveMethod, curve);
}

float AdvGame::Interpolate(float weight, MoveMethod moveMethod, const Engine::Curve& curve) {
    constexpr float pi = std::numbers::pi_v<float>;
    switch (moveMethod) {
        case MoveMethod::Linear:
            return weight;
        case MoveMethod::Smooth:
        case MoveMethod::Curved:
            // Half a cosine wave, slow at both ends: 0.25 gives about 0.15, 0.5 gives 0.5 and 0.75
            // gives about 0.85.
            return (1 - std::cos(pi * weight)) / 2;
        case MoveMethod::EaseIn:
            // A quarter wave that starts slowly: 0.5 gives about 0.29. EaseOut mirrors it and
            // gives about 0.71 there.
            return 1 - std::cos(weight * pi / 2);
        case MoveMethod::EaseOut:
            return std::sin(weight * pi / 2);
        case MoveMethod::CustomCurve:
            // The weight is mapped to the curve's own span: if its keys run from 2 to 4, a weight
            // of 0.5 reads it at 3. An empty curve gives 1, the end value, whatever the weight.
            return curve.isEmpty() ? 1 : curve.at(Lerp(curve.start(), curve.end(), weight));
    }
    return weight;
}

// ---- Clips

void AdvGame::AddAnimClip(Engine::Animator* animator, Engine::AnimationClip* clip) {
    if (animator && clip) animator->prepare(*clip);
}

void AdvGame::PlayAnimClip(Engine::Animator* animator, int layer, Engine::AnimationClip* clip,
                           AnimPlayMode playMode, float fadeTime) {
    // The play mode is converted by its number, so the values of both enumerations have to stay in
    // step.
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
    // The comparison adds 1 to layers above Neck. If Neck were 3, it would stay 3 and the next
    // layer would become 5, which leaves 4 free.
    return int(animLayer) + (animLayer > AnimLayer::Neck);  // the layer after Neck is also used for the neck
}

std::string AdvGame::UniqueName(const std::string& name) {
    std::string unique = name;
    // Each try starts from the original name, so "Door" leads to "Door2" and then "Door3", not
    // "Door23". The limit keeps the search short.
    for (int number = 2; Engine::Scenes::findObject(unique) && number < 20; ++number)
        unique = name + std::to_string(number);
    return unique;
}

void AdvGame::SetMixerVolume(Engine::MixerGroup* audioMixerGroup, const std::string& parameterName, float volume) {
    if (!audioMixerGroup || !audioMixerGroup->mixer) return;
    if (KickStarter::settingsManager().volumeControl != VolumeControl::AudioMixerGroups) return;
    constexpr float silence = -80;  // decibels
    // Converts a linear volume to decibels: 1 gives 0, 0.5 about -6 and 0.1 gives -20. Zero has no
    // finite logarithm, so it gets the fixed floor, which the formula itself reaches at 0.0001.
    audioMixerGroup->mixer->setParameter(parameterName, volume > 0 ? 20 * std::log10(volume) : silence);
}

void AdvGame::AssignMixerGroup(Engine::AudioSource* audioSource, SoundType soundType) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // A source that already has a group keeps it, so a group chosen elsewhere isn't overridden.
    if (!audioSource || audioSource->group) return;
    if (settings.volumeControl != VolumeControl::AudioMixerGroups) return;
    // If the settings lack the group, the source's stays null after the warning, and a later call
    // tries again.
    const auto assign = [&](Engine::MixerGroup* group, const std::string& kind) {
        if (!group)
            VekDebug::LogWarning("Cannot assign " + audioSource->object().name() +
                                     " a mixer group, because the settings have none for " + kind + ".",
                                 audioSource);
        audioSource->group = group;
    };
    // Any type other than these three leaves the source without a group, and without a warning.
    if (soundType == SoundType::SFX) assign(settings.sfxMixerGroup, "sfx");
    if (soundType == SoundType::Music) assign(settings.musicMixerGroup, "music");
    if (soundType == SoundType::Speech) assign(settings.speechMixerGroup, "speech");
}

}
