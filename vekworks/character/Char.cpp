#include "vekworks/character/Char.h"

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/Shapes.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/character/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/Marker.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

Char::Char() = default;
Char::~Char() = default;

void Char::onCreated() {
    if (turn2DCharactersIn3DSpace) ReplaceChildren();
    actualRotation = newRotation = transform().rotation();
    originalScale = transform().localScale();
    prevHeight = transform().position().y;
    displayLineID = lineID;
    spriteDirectionData_.CalcDirections();
    body = get<Engine::Body>();
    ownPath = get<Paths>();
    if (!ownPath) ownPath = &object().add<Paths>();
    followSortingMap = object().getBelow<FollowSortingMap>(true);
    if (!soundChild) soundChild = object().getBelow<Sound>(true);

    const std::string& name = object().name();
    if (body && SceneSettings::CameraPerspective() != CameraPerspective::TwoD)
        VekDebug::LogWarning("In order to move a sprite-based character (" + name +
                                 ") in 3D, there must not be a Rigidbody2D component on the base.",
                             this);
    if (body && antiGlideMode) {
        VekDebug::LogWarning("The use of character " + name +
                                 "'s Rigidbody2D component is disabled as it conflicts with the 'Only move when "
                                 "sprite changes feature.",
                             this);
        body->kinematic = true;
        body = nullptr;
    }
    if (spriteChild && glm::length(spriteChild->localPosition()) > 1e-5f)
        VekDebug::LogWarning("The sprite child of '" + name + "' is not positioned at (0,0,0) - is this correct?",
                             this);

    ResetAnimationEngine();
    if (!CanPhysicallyRotate()) transform().setRotation({1, 0, 0, 0});  // or what can be touched would lie edgewise
    if (spriteChild) PrepareSpriteChild();
    UpdateScale();
    if (animEngine) {
        animEngine->TurnHead({0, 0});
        animEngine->PlayIdle();
    }
}

/// What lies beside a figure that turns in a flat scene would be seen from its edge.
void Char::ReplaceChildren() {
    const auto replace = [](Engine::SceneObject& child) {
        child.transform().setLocalPosition({0, 0, -child.transform().localPosition().x});
        child.transform().setLocalEuler({0, 90, 0});
    };
    for (Engine::SceneObject* child : object().children())
        if (child->get<Marker>() || child->get<Hotspot>()) replace(*child);
    for (Engine::Transform* below : object().getAllBelow<Engine::Transform>(true))
        if (below->object().name() == "Unknow") replace(below->object());
}

void Char::onEnabled() {
    Registered::onEnabled();
    EventManager::OnManuallyTurnVekOff.add(this, &Char::OnManuallyTurnVekOff);
    EventManager::OnStartSpeech_Alt.add(this, &Char::OnStartSpeech);
    EventManager::OnStopSpeech_Alt.add(this, &Char::OnStopSpeech);
}

void Char::onStart() {
    Registered::onEnabled();  // for one that was there before the state handler
}

void Char::onDisabled() {
    Registered::onDisabled();
    EventManager::OnManuallyTurnVekOff.remove(this, &Char::OnManuallyTurnVekOff);
    EventManager::OnStartSpeech_Alt.remove(this, &Char::OnStartSpeech);
    EventManager::OnStopSpeech_Alt.remove(this, &Char::OnStopSpeech);
}

void Char::OnInitialiseScene() {
    headFacing = HeadFacing::None;
    lockDirection = lockScale = false;
    isLipSyncing = false;
    ReleaseSorting();
}

// ---- The frame

void Char::_Update() {
    UpdateHead();
    UpdateWallReduction();
    const float height = transform().position().y;
    heightChange = height - std::exchange(prevHeight, height);
    if (spriteChild) PrepareSpriteChild();
    UpdateAnimation();
    UpdateSpeed();
    UpdatePath();
    if (!antiGlideMode) Move();
}

void Char::_LateUpdate() {
    if (antiGlideMode) {
        Move();
        if (spriteChild) PrepareSpriteChild();
    }
    if (spriteChild) UpdateSpriteChild();
    UpdateScale();
    OnAnimatorIK();
}

void Char::_FixedUpdate() {
    if (IsMovedByBody()) MoveBody();
}

// ---- Bodies and walls

bool Char::IsMovedByBody() const {
    return body && useRigidbody2DForMovement && motionControl == MotionControl::Automatic &&
           !(activePath && retroPathfinding);
}

void Char::MoveBody() {
    const Vector3 velocity = Velocity();
    const float seconds = Engine::Time::delta();
    if (seconds <= 0) return;
    const Vector3 step = Step(velocity * seconds);
    if (body->kinematic)
        body->moveTo(Vector2(transform().position() + step));
    else
        body->push((Vector2(step) / seconds - body->velocity) * body->mass / Engine::Time::physicsStep);
    if (freezeRigidbodyWhenIdle)
        body->frozen = !isJumping && (charState == CharState::Idle || charState == CharState::Custom);
}

bool Char::IsGrounded(bool reportError) const {
    const auto* shape = get<Engine::TouchShape>();
    if (!shape || !shape->isEnabled()) {
        if (reportError)
            VekDebug::LogWarning("Cannot determine if character '" + object().name() +
                                     "' is grounded - consider adding a Capsule Collider component to them.",
                                 const_cast<Char*>(this));
        return false;
    }
    const auto bounds = shape->bounds();
    const Vector2 below{(bounds.min.x + bounds.max.x) / 2, bounds.min.y - 0.01f};
    for (const auto& hit : Engine::Shapes::allAt(below, Engine::Layers::mask({groundCheckLayer})))
        if (hit.shape != shape) return true;
    return false;
}

void Char::UpdateWallReduction() {
    if (!doWallReduction) return;
    const Vector3 forward = TransformForward();
    const Vector2 direction =
        SceneSettings::IsEngine2D() ? Vector2(forward.x, forward.z) : Vector2(forward.x, forward.y);
    const auto* shape = get<Engine::TouchShape>();
    const Vector2 start =
        shape ? (shape->bounds().min + shape->bounds().max) * 0.5f : Vector2(transform().position());
    float free = 1;
    for (const auto& hit :
         Engine::Shapes::allOnRay(start, direction, wallDistance, Engine::Layers::mask({wallLayer}))) {
        if (hit.shape == shape) continue;
        free = hit.distance / wallDistance;
        break;
    }
    wallReductionFactor = wallReductionLerp.Update(wallReductionFactor, free, 10);
}

// ---- Timelines

void Char::OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    if (std::exchange(isUnderTimelineControl, true)) return;
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnCharacterTimeline(this, director, trackIndex, true);
}

void Char::OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    if (!std::exchange(isUnderTimelineControl, false)) return;
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnCharacterTimeline(this, director, trackIndex, false);
}

}
