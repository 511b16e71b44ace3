#include "vekworks/save/remember/RememberAssets.h"

#include <cmath>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/picture/Material.h"
#include "engine/sound/AudioClip.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/sound/FootstepSounds.h"
#include "vekworks/sound/Soundtrack.h"

namespace Vek {

using Engine::AnimationController;
using Engine::numberOfText;
using Engine::textOfNumber;

namespace {

using Found = std::vector<Engine::Ref<Engine::Asset>>;  // null for unknown names

bool byAddress() {
    return KickStarter::settingsManager().saveAssetReferencesByAddress;
}

Engine::Routine load(std::vector<std::string> names, std::function<void(const Found&)> then) {
    Found found;
    std::vector<Engine::AssetLoad> loads;  // keeps the assets loaded until they are used
    for (const std::string& name : names) {
        auto& one = loads.emplace_back(name.empty() ? Engine::AssetLoad() : Engine::Assets::loadAsync(name));
        if (!one.isDone()) co_await finished(one);
        found.emplace_back(one.result());
    }
    then(found);
    for (auto& one : loads) one.release();
}

/// Calls `then` with the assets, either immediately or when they have been loaded.
template <class T>
void find(Remember& remember, std::vector<std::string> names, std::function<void(const Found&)> then) {
    if (byAddress()) {
        remember.startRoutine(load(std::move(names), std::move(then)));
        return;
    }
    Found found;
    for (const std::string& name : names)
        found.emplace_back(name.empty() ? nullptr : AssetLoader::RetrieveAsset<T>(nullptr, name));
    then(found);
}

template <class T>
T* as(const Engine::Ref<Engine::Asset>& asset) {
    return dynamic_cast<T*>(asset.get());
}

}

// ---- Animators

void RememberAnimator::onEnabled() {
    Remember::onEnabled();
    auto* animator = get<Engine::Animator>();
    const AnimationController* controller = animator ? animator->controller() : nullptr;
    if (!controller || LoadedData() || !setDefaultParameterValues) return;
    for (size_t i = 0; i < std::min(controller->parameters.size(), defaultAnimParameters.size()); ++i) {
        const auto& [name, kind, value] = controller->parameters[i];
        const DefaultAnimParameter& wanted = defaultAnimParameters[i];
        if (kind == AnimationController::Kind::Float) animator->setFloat(name, wanted.floatValue);
        if (kind == AnimationController::Kind::Int) animator->setInt(name, wanted.intValue);
        if (kind == AnimationController::Kind::Bool) animator->setBool(name, wanted.intValue == 1);
    }
}

namespace {

std::string valueOf(const Engine::Animator& animator, const AnimationController::Parameter& parameter) {
    switch (parameter.kind) {
        case AnimationController::Kind::Float:
            return textOfNumber(animator.floatOf(parameter.name));
        case AnimationController::Kind::Int:
            return textOfNumber(animator.intOf(parameter.name));
        case AnimationController::Kind::Bool:
            return animator.boolOf(parameter.name) ? "1" : "0";
        default:
            return "0";
    }
}

void setValue(Engine::Animator& animator, const AnimationController::Parameter& parameter, std::string_view text) {
    if (text.empty()) return;
    if (parameter.kind == AnimationController::Kind::Bool) animator.setBool(parameter.name, text == "1");
    if (parameter.kind == AnimationController::Kind::Float)
        if (const auto value = numberOfText<float>(text)) animator.setFloat(parameter.name, *value);
    if (parameter.kind == AnimationController::Kind::Int)
        if (const auto value = numberOfText<int>(text)) animator.setInt(parameter.name, *value);
}

void show(Engine::Animator& animator, const AnimatorData& data) {
    if (!animator.controller()) return;
    const auto& parameters = animator.controller()->parameters;
    const auto values = Engine::split(data.parameterData.text(), '|');
    for (size_t i = 0; i < std::min(parameters.size(), values.size()); ++i)
        setValue(animator, parameters[i], values[i]);

    const auto weights = Engine::split(data.layerWeightData.text(), '|');
    for (size_t i = 0; i < weights.size() && int(i) + 1 < animator.layerCount(); ++i)
        if (const auto weight = numberOfText<float>(weights[i])) animator.setLayerWeight(int(i) + 1, *weight);

    const auto states = Engine::split(data.stateData.text(), '|');
    for (size_t i = 0; i < states.size() && int(i) < animator.layerCount(); ++i) {
        const auto parts = Engine::split(states[i], ',');
        if (parts.size() != 2) continue;
        const auto hash = numberOfText<int>(parts[0]);
        const auto time = numberOfText<float>(parts[1]);
        if (hash && time) animator.play(*hash, int(i), *time);
    }
}

}

void RememberAnimator::Save(AnimatorData& data) {
    const auto* animator = get<Engine::Animator>();
    const AnimationController* controller = animator ? animator->controller() : nullptr;
    if (!controller) return;
    if (saveController) data.controllerID = AssetLoader::GetAssetInstanceID(controller);
    std::string values, weights, states;
    for (const auto& parameter : controller->parameters) values += valueOf(*animator, parameter) + "|";
    for (int layer = 0; layer < animator->layerCount(); ++layer) {
        if (layer) weights += textOfNumber(animator->layerWeight(layer)) + "|";
        const Engine::Animator::State next = animator->next(layer);
        const Engine::Animator::State state = next.name.empty() ? animator->present(layer) : next;
        double time = state.time;
        if (time > 1) time = state.loops ? time - std::floor(time) : 1;
        states += textOfNumber(state.hash) + "," + textOfNumber(float(time)) + "|";
    }
    data.parameterData = values;
    data.layerWeightData = weights;
    data.stateData = states;
}

void RememberAnimator::Load(const AnimatorData& data) {
    auto* animator = get<Engine::Animator>();
    if (!animator) return;
    if (!saveController || data.controllerID.empty()) return show(*animator, data);
    find<AnimationController>(*this, {data.controllerID}, [this, data](const Found& found) {
        auto* own = get<Engine::Animator>();
        if (!own) return;
        if (auto* controller = as<AnimationController>(found[0])) own->setController(controller);
        show(*own, data);
    });
}

// ---- Footsteps and materials

namespace {

std::string textOf(const std::vector<Engine::Ref<Engine::AudioClip>>& clips) {
    std::string text;
    for (size_t i = 0; i < clips.size(); ++i)
        if (clips[i]) text += AssetLoader::GetAssetInstanceID(clips[i]) + (i + 1 < clips.size() ? "|" : "");
    return text;
}

std::vector<std::string> namesIn(const std::string& text) {
    const auto parts = Engine::split(text, '|');
    return {parts.begin(), parts.end()};
}

}

void RememberFootstepSounds::Save(FootstepSoundData& data) {
    const auto* steps = get<FootstepSounds>();
    if (!steps) return;
    data.walkSounds = textOf(steps->footstepSounds);
    data.runSounds = textOf(steps->runSounds);
}

void RememberFootstepSounds::Load(const FootstepSoundData& data) {
    std::vector<std::string> names = namesIn(data.walkSounds);
    const size_t walking = names.size();
    for (const std::string& name : namesIn(data.runSounds)) names.push_back(name);
    find<Engine::AudioClip>(*this, names, [this, walking](const Found& found) {
        auto* steps = get<FootstepSounds>();
        if (!steps) return;
        std::vector<Engine::Ref<Engine::AudioClip>> walk, run;
        for (size_t i = 0; i < found.size(); ++i)
            if (auto* clip = as<Engine::AudioClip>(found[i])) (i < walking ? walk : run).emplace_back(clip);
        if (!walk.empty()) steps->footstepSounds = walk;
        if (!run.empty()) steps->runSounds = run;
    });
}

void RememberMaterial::Save(MaterialData& data) {
    const auto* shown = get<Engine::UsesMaterial>();
    if (!shown) return;
    data._materialIDs = ConstantID::ArrayToString(
        std::vector<std::string>{shown->material ? AssetLoader::GetAssetInstanceID(shown->material) : ""});
}

void RememberMaterial::Load(const MaterialData& data) {
    const auto names = ConstantID::StringToStringArray(data._materialIDs);
    if (!names) return;
    find<Engine::Material>(*this, {names->front()}, [this](const Found& found) {
        auto* shown = get<Engine::UsesMaterial>();
        if (auto* material = as<Engine::Material>(found[0]); material && shown) shown->material = material;
    });
}

// ---- Sounds

void RememberSound::Save(SoundData& data) {
    if (auto* sound = get<Sound>()) sound->GetSaveData(data);
}

void RememberSound::Load(const SoundData& data) {
    auto* sound = get<Sound>();
    const bool playsOn = sound && sound->surviveSceneChange && !KickStarter::saveSystem().isLoadingSave;
    if (!sound || playsOn || dynamic_cast<Music*>(sound)) return;
    if (!data.isPlaying || data.clipID.empty()) return sound->LoadData(data);
    find<Engine::AudioClip>(*this, {data.clipID}, [this, data](const Found& found) {
        auto* own = get<Sound>();
        if (!own) return;
        if (auto* clip = as<Engine::AudioClip>(found[0]); clip && own->audioSource())
            own->audioSource()->clip = clip;
        own->LoadData(data);
    });
}

// ---- Timelines

void RememberTimeline::Save(TimelineData& data) {
    data.trackObjectData = data.timelineAssetID = "";
    const auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentTime = player->time();
    const Engine::Timeline* timeline = player->timeline();
    if (!timeline) return;
    if (saveTimelineAsset) data.timelineAssetID = AssetLoader::GetAssetInstanceID(timeline);
    if (!saveBindings) return;
    data.trackObjectData = Engine::joined(timeline->tracks, ",", [&](const auto& track) {
        const auto* bound = dynamic_cast<Engine::SceneObject*>(player->boundTo(*track));
        return textOfNumber(Serializer::GetConstantID(bound, false));
    });
}

void RememberTimeline::Load(const TimelineData& data) {
    if (!saveTimelineAsset || data.timelineAssetID.empty()) return LoadRemainingData(data);
    find<Engine::Timeline>(*this, {data.timelineAssetID}, [this, data](const Found& found) {
        auto* player = get<Engine::TimelinePlayer>();
        if (auto* timeline = as<Engine::Timeline>(found[0]); timeline && player) player->setTimeline(timeline);
        LoadRemainingData(data);
    });
}

void RememberTimeline::LoadRemainingData(const TimelineData& data) {
    auto* player = get<Engine::TimelinePlayer>();
    if (!player) return;
    if (const Engine::Timeline* timeline = player->timeline(); timeline && saveBindings) {
        const auto ids = Engine::split(data.trackObjectData.text(), ',');
        for (size_t i = 0; i < std::min(ids.size(), timeline->tracks.size()); ++i)
            if (const ConstantID* one =
                    ConstantID::GetComponent(numberOfText<int>(ids[i]).value_or(0), object().scene(), true))
                player->bind(*timeline->tracks[i], &one->object());
    }
    player->stop();
    player->setTime(data.currentTime);
    if (data.isPlaying)
        player->play();
    else if (evaluateWhenStopped)
        player->evaluate();
}

// ---- Videos

void RememberVideoPlayer::Save(VideoPlayerData& data) {
    const auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    data.isPlaying = player->isPlaying();
    data.currentFrame = player->frame();
    data.currentTime = player->time();
    if (saveClipAsset && player->clip) data.clipAssetID = AssetLoader::GetAssetInstanceID(player->clip);
}

void RememberVideoPlayer::Load(const VideoPlayerData& data) {
    if (!saveClipAsset || data.clipAssetID.empty()) return LoadRemainingData(data);
    find<Engine::VideoClip>(*this, {data.clipAssetID}, [this, data](const Found& found) {
        auto* player = get<Engine::VideoPlayer>();
        if (auto* clip = as<Engine::VideoClip>(found[0]); clip && player) player->clip = clip;
        LoadRemainingData(data);
    });
}

/// The player remembers the time and whether to play until the video is ready.
void RememberVideoPlayer::LoadRemainingData(const VideoPlayerData& data) {
    auto* player = get<Engine::VideoPlayer>();
    if (!player) return;
    if (!data.isPlaying && data.currentTime <= 0) return player->stop();
    player->setTime(data.currentTime);
    if (data.isPlaying) return player->play();
    player->pause();
    player->prepare();
}

}
