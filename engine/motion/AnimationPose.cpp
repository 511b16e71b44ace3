#include "engine/motion/AnimationPose.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine {

using Time::tolerance;

// ---- Binding clips to values

int AnimationPose::channelOf(Component& component, Classes::Value value, Ref<Sprite>* sprite) {
    for (size_t i = 0; i < channels.size(); ++i) {
        const Channel& channel = channels[i];
        if (channel.component == &component && channel.sprite == sprite && channel.value.self == value.self &&
            channel.value.accessor.set == value.accessor.set && channel.value.part == value.part &&
            channel.value.parts == value.parts)
            return int(i);
    }
    Channel& channel = channels.emplace_back();
    channel.component = &component;
    channel.value = value;
    channel.sprite = sprite;
    if (!sprite) {
        float parts[4];
        value.accessor.get(value.self, parts);
        channel.first = parts[value.part];
    }
    return int(channels.size()) - 1;
}

int AnimationPose::bindSprites(SceneObject& object, const AnimationClip::Sprites& sprites) {
    const SceneObject* target = sprites.object.empty() ? &object : object.find(sprites.object);
    if (!target) return -1;
    for (const auto& component : target->components()) {
        const Class& type = component->type();
        const Field* field = type.fields ? type.fields().find("sprite") : nullptr;
        if (field && field->type() == typeOf<Ref<Sprite>>())
            return channelOf(*component, {}, static_cast<Ref<Sprite>*>(field->in(type.cast(component.get()))));
    }
    return -1;
}

int AnimationPose::bindChange(SceneObject& object, const AnimationClip::Change& change) {
    const std::string_view property = change.property;
    const size_t dot = std::min(property.find('.'), property.size());
    const Class* type = Classes::all().find(property.substr(0, dot));
    const SceneObject* target = change.object.empty() ? &object : object.find(change.object);
    if (!target || !type || dot == property.size()) return -1;
    for (const auto& component : target->components()) {
        if (!type->cast(component.get())) continue;
        const Classes::Value value = Classes::all().value(*component, property.substr(dot + 1));
        if (!value.self) return -1;
        const int channel = channelOf(*component, value, nullptr);
        channels[channel].isAngle = property.starts_with("Transform.rotation.");
        if (target != &object) return channel;
        if (channels[channel].isAngle) channels[channel].motion = 3 + value.part;
        if (property.starts_with("Transform.position.")) channels[channel].motion = value.part;
        return channel;
    }
    return -1;
}

const AnimationPose::Binding& AnimationPose::bind(SceneObject& object, AnimationClip& clip) {
    for (const Binding& binding : bindings)
        if (binding.clip == &clip && binding.channels.size() == clip.sprites.size() + clip.curves.size())
            return binding;
    Binding binding{&clip, {}};
    const auto add = [&](int channel, const std::string& below, const std::string& what) {
        if (channel < 0)
            Log::warning(clip.address() + ": \"" + object.path() + (below.empty() ? "" : "/" + below) +
                         "\" has no " + what);
        binding.channels.push_back(channel);
    };
    for (const auto& sprites : clip.sprites) add(bindSprites(object, sprites), sprites.object, "sprite");
    for (const auto& change : clip.curves) add(bindChange(object, change), change.object, change.property);
    return bindings.emplace_back(std::move(binding));
}

void AnimationPose::forget() {
    channels.clear();
    bindings.clear();
}

// ---- Blending

namespace {

/// The same angle, on the side from which the other one is nearer.
float turnedTowards(float angle, float other) {
    return angle + 360 * std::round((other - angle) / 360);
}

}

void AnimationPose::add(SceneObject& object, const Moment& moment, float weight, float cover) {
    if (!moment.clip || (weight <= 0 && !startsFromPresent)) return;
    const AnimationClip& clip = *moment.clip;
    const Binding& binding = bind(object, *moment.clip);
    const float length = clip.seconds();
    const auto secondsAt = [&](double time) {
        const double part =
            moment.loops ? std::max(0.0, time - std::floor(time + tolerance)) : std::clamp(time, 0.0, 1.0);
        return float(part) * length;
    };
    const float now = secondsAt(moment.time), before = secondsAt(moment.before);
    // A clip that has ended keeps its last sprite. At the very end, another one would begin.
    const float spriteTime = moment.loops ? now : std::min(now, length - 0.001f);
    const double rounds =
        moment.loops ? std::floor(moment.time + tolerance) - std::floor(moment.before + tolerance) : 0;

    for (size_t i = 0; i < binding.channels.size(); ++i) {
        if (binding.channels[i] < 0) continue;
        Channel& channel = channels[binding.channels[i]];
        const Component* component = channel.component;
        if (moment.part && !(component && component->object().isPartOf(*moment.part))) continue;
        if (i < clip.sprites.size()) {
            const AnimationClip::Sprites& sprites = clip.sprites[i];
            if (weight * cover >= 0.5f && !sprites.frames.empty())  // sprites can't blend
                channel.frame = sprites.frames[sprites.frameAt(spriteTime)];
            continue;
        }
        const Curve& keys = clip.curves[i - clip.sprites.size()].keys;
        const float value = keys.at(now);
        const bool turns = channel.isAngle && channel.weight > 0;
        channel.sum += weight * (turns ? turnedTowards(value, channel.sum / channel.weight) : value);
        channel.weight += weight;
        channel.isTouched = true;
        if (channel.motion >= 0)
            channel.steps += weight * (value - keys.at(before) + float(rounds) * (keys.at(length) - keys.at(0)));
    }
}

void AnimationPose::endLayer(float cover) {
    for (Channel& channel : channels) {
        if (!std::exchange(channel.isTouched, false)) continue;
        if (!channel.isSet && startsFromPresent) channel.result = channel.first;
        const float share = channel.isSet || startsFromPresent ? cover * std::min(1.0f, channel.weight) : 1;
        if (channel.weight > 0) {
            const float value = channel.sum / channel.weight;
            if (channel.isAngle) channel.result = turnedTowards(channel.result, value);
            channel.result = lerp(channel.result, value, share);
            channel.motionResult = lerp(channel.motionResult, channel.steps / channel.weight, share);
        }
        channel.sum = channel.steps = channel.weight = 0;
        channel.isSet = true;
    }
}

void AnimationPose::show(SceneObject& object, bool rootMotion) {
    Vector3 way(0), turn(0);
    for (Channel& channel : channels) {
        Sprite* frame = std::exchange(channel.frame, nullptr);
        const float motion = std::exchange(channel.motionResult, 0.0f);
        if (!channel.component) continue;
        if (channel.sprite && frame) *channel.sprite = frame;
        if (!std::exchange(channel.isSet, false)) continue;
        if (rootMotion && channel.motion >= 0) {
            (channel.motion < 3 ? way : turn)[channel.motion % 3] = motion;
            continue;
        }
        float parts[4];
        const Classes::Value& value = channel.value;
        value.accessor.get(value.self, parts);
        std::fill_n(parts + value.part, value.parts, channel.result);
        value.accessor.set(value.self, parts);
    }
    Transform& place = object.transform();
    if (way != Vector3(0)) place.setLocalPosition(place.localPosition() + place.localRotation() * way);
    if (turn != Vector3(0)) place.setLocalRotation(place.localRotation() * rotationOf(turn));
}

}
