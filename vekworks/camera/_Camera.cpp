/*
 * Lets a camera object describe a view: it finds its own Camera component, stores the target
 * together with that target's character, and answers questions about directions and limits.
 * onCreated turns the component off when there is a main camera; SetSplitScreen and
 * RemoveSplitScreen then enable and disable it.
 */
#include "vekworks/camera/_Camera.h"

#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void _Camera::onCreated() {
    if (Engine::Camera* own = object().getBelow<Engine::Camera>(true); own && KickStarter::mainCamera())
        own->setEnabled(false);
    SwitchTarget(target);
}

Engine::Camera* _Camera::Camera() const {
    if (!camera) camera = object().getBelow<Engine::Camera>(true);
    // The flag is set by the first failed search, so the warning appears once, while the search
    // itself is repeated with each call.
    if (!camera && !std::exchange(hasComplained, true))  // called several times a frame
        VekDebug::LogWarning(object().name() + " has no Camera component!", const_cast<_Camera*>(this));
    return camera;
}

Engine::Transform& _Camera::CameraTransform() const {
    const Engine::Camera* own = Camera();
    return own ? own->transform() : transform();
}

// ---- The target

Engine::Transform* _Camera::Target() const {
    if (!targetIsPlayer) return target;
    return KickStarter::player() ? &KickStarter::player()->transform() : nullptr;
}

Vector3 _Camera::TargetForward() const {
    // Uses the stored target, while Target looks up the player anew; with targetIsPlayer set, the
    // two agree once ResetTarget has run for the current player.
    if (targetChar) return targetChar->TransformForward();
    return target ? target->forward() : Vector3(0);
}

void _Camera::SwitchTarget(Engine::Transform* newTarget) {
    target = newTarget;
    targetChar = newTarget ? newTarget->get<Char>() : nullptr;
}

void _Camera::ResetTarget() {
    if (targetIsPlayer && KickStarter::player()) SwitchTarget(&KickStarter::player()->transform());
}

// ---- The view

bool _Camera::IsActive() const {
    return KickStarter::mainCamera() && KickStarter::mainCamera()->attachedCamera == this;
}

Engine::Camera::Sorting _Camera::TransparencySortMode() const {
    const Engine::Camera* own = Camera();
    return own && own->orthographic ? Engine::Camera::Sorting::Orthographic : Engine::Camera::Sorting::Perspective;
}

Vector3 _Camera::ForwardVector() const {
    const Vector3 forward = transform().forward();
    // Not normalised: a camera that looks 60 degrees down gives a vector of length 0.5.
    return {forward.x, 0, forward.z};
}

float _Camera::ConstrainAxis(float desired, Vector2 range, bool isAngle) {
    const float low = std::min(range.x, range.y), high = std::max(range.x, range.y);
    // With a range of -30 to 30, an angle of 350 exceeds 210 and becomes -10, instead of being
    // clamped to 30.
    if (isAngle && desired > high + 180)
        desired -= 360;
    else if (isAngle && desired < low - 180)
        desired += 360;
    return std::clamp(desired, low, high);
}

void _Camera::SetSplitScreen() {
    Engine::Camera* own = Camera();
    if (!own || !KickStarter::mainCamera()) return;
    own->setEnabled(true);
    own->viewport = KickStarter::mainCamera()->GetSplitScreenRect(false);
}

void _Camera::RemoveSplitScreen() {
    Engine::Camera* own = Camera();
    if (!own || !own->isEnabled()) return;
    own->viewport = {0, 0, 1, 1};
    own->setEnabled(false);
}

}
