#include "vekworks/camera/CameraRig.h"

#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void CameraRig::onCreated() {
    position = transform().position();
}

void CameraRig::onEnabled() {
    hear(EventManager::OnAfterChangeScene, &CameraRig::OnAfterChangeScene);
}

/// Jumps to the player's new position instead of moving there visibly.
void CameraRig::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    snapsNext = true;
}

void CameraRig::AddTarget(Engine::Transform* target, Vector2 influence) {
    Target& added = targets.emplace_back();
    added.transform = target;
    added.influence = influence;
}

// ---- Following

Vector2 CameraRig::ScreenSize() const {
    float aspect = contentFitter.targetAspectRatio;
    if (aspect <= 0) {
        MainCamera* camera = KickStarter::mainCamera();
        const Engine::Rect area = camera ? camera->GetPlayableScreenArea(false) : Engine::Rect{0, 0, 16, 9};
        aspect = area.width / area.height;
    }
    return {contentFitter.targetHeight * aspect, contentFitter.targetHeight};
}

/// The weighted average of the targets' positions. Stays in place on an axis that no target influences.
Vector2 CameraRig::Goal() const {
    Vector2 sum(0), influences(0);
    for (const Target& target : targets) {
        const Player* player = target.isPlayer ? KickStarter::player() : nullptr;
        const Engine::Transform* place = player ? &player->transform() : target.transform.get();
        if (!place) continue;
        sum += Vector2(place->position()) * target.influence;
        influences += target.influence;
    }
    return {influences.x > 0 ? sum.x / influences.x : position.x,
            influences.y > 0 ? sum.y / influences.y : position.y};
}

namespace {

/// Moves like a critically damped spring. The result doesn't depend on the frame rate.
float follow(float from, float to, float& velocity, float smoothness, float time) {
    if (smoothness <= 0) {
        velocity = 0;
        return to;
    }
    const float stiffness = 2 / smoothness, left = std::exp(-stiffness * time);
    const float distance = from - to, impulse = velocity + stiffness * distance;
    velocity = (velocity - stiffness * impulse * time) * left;
    return to + (distance + impulse * time) * left;
}

}

void CameraRig::Step(float time) {
    Vector2 goal = Goal();
    const Vector2 size = ScreenSize();
    const float middle = (leftBoundary + rightBoundary) / 2;  // used if the view is wider than the boundaries
    const float lowest = std::min(leftBoundary + size.x / 2, middle);
    const float highest = std::max(rightBoundary - size.x / 2, middle);
    isBounded = useBoundaries && (goal.x <= lowest || goal.x >= highest);
    if (useBoundaries) goal.x = std::clamp(goal.x, lowest, highest);

    position.x = follow(position.x, goal.x, velocity.x, horizontalFollowSmoothness, time);
    position.y = follow(position.y, goal.y, velocity.y, verticalFollowSmoothness, time);
    if (useBoundaries) position.x = std::clamp(position.x, lowest, highest);
    transform().setPosition(position + Vector3(shakeOffset, 0));
    if (const auto* camera = get<_Camera>(); camera && camera->Camera())
        camera->Camera()->orthographicSize = size.y / 2;
}

void CameraRig::Snap() {
    const float horizontal = std::exchange(horizontalFollowSmoothness, 0.0f);
    const float vertical = std::exchange(verticalFollowSmoothness, 0.0f);
    Step(1);
    horizontalFollowSmoothness = horizontal;
    verticalFollowSmoothness = vertical;
}

void CameraRig::onAfterFrame() {
    if (std::exchange(snapsNext, false)) Snap();
    const float time = Engine::Time::delta();
    if (shake && time > 0) UpdateShake(time);
    Step(time);
}

// ---- Shaking

void CameraRig::Shake(int preset) {
    if (preset < 0 || preset >= int(shakePresets.size())) return;
    shake = shakePresets[size_t(preset)];
    shakeTime = 0;
}

void CameraRig::UpdateShake(float time) {
    shakeTime += time;
    const float left = 1 - shakeTime / std::max(shake->duration, 1e-6f);
    if (left > 0) {
        const Vector2 way(Engine::Random::range(-1.0f, 1.0f), Engine::Random::range(-1.0f, 1.0f));
        shakeOffset = way * shake->strength * left;
    } else {
        shake.reset();
        shakeOffset = {0, 0};
    }
}

}
