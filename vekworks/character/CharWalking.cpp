/*
 * Turns what a character is doing into speed, and speed into a step for its body. UpdateSpeed
 * raises or lowers moveSpeed by charState, Velocity combines it with moveDirection and the factors
 * of the scene, and Step cuts the result off at the next goal. Move carries out that step itself
 * unless IsMovedByBody holds; then it leaves that to MoveBody, which does not check this itself.
 * Braking shares the state in stop: a place, the strength of the brakes and the last stretch, over
 * which the position is set directly.
 */
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

/// True for paths that also control the height, such as on a ladder. On other paths the ground determines it.
bool leadsUp(const Paths* path) {
    return path && path->affectY && !SceneSettings::IsEngine2D();
}

/// Distances into the depth look shorter than sideways ones, so the character is slower.
float verticalReduction(Vector3 direction) {
    const float length = glm::length(direction);
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (length <= 0 || !scene) return 1;
    // Blends by the share of y in the direction: for (3, 4, 0) and a factor of 0.5, the share is 4
    // / 5 = 0.8 and the result 0.6. A zero direction has returned 1 above, which avoids dividing
    // by zero.
    return Engine::lerp(1, scene->GetVerticalReductionFactor(), std::abs(direction.y) / length);
}

}

// ---- Speed

float Char::TargetSpeed() const {
    // On purpose not relative to the walking speed if the animator is on the character itself.
    const Engine::Animator* own = GetAnimator();
    if (own && &own->object() == &object()) return isRunning ? runSpeedScale : walkSpeedScale;
    return (activeCharacterAnimation2DShot ? 1 : glm::length(moveDirection)) * RunFactor();
}

// A negative result means walking backwards, and then the factors for facing and walls are left
// out. On the pulled last stretch it is 0 even if moveSpeed is still positive.
float Char::GetMoveSpeed(bool reduceNonFacing) const {
    if (stop.lastStretch.IsPulled() && charState == CharState::Decelerate) return 0;
    if (isReversing) return -moveSpeed * reverseSpeedFactor;
    return moveSpeed * (reduceNonFacing ? nonFacingFactor : 1) * wall.ShownSpeed();
}

void Char::UpdateSpeed() {
    // In a 2D scene it always faces sideways, so there is nothing to slow down for.
    if (!SceneSettings::IsEngine2D())
        UpdateFacing(TransformForward(),
                     activePath ? GetSmartPosition(GetTargetPosition()) - transform().position() : Vector3(0));
    // While a timeline shot is active, charState has no say in the speed.
    if (activeCharacterAnimation2DShot) return ApproachSpeed(TargetSpeed(), acceleration);
    switch (charState) {
        case CharState::Idle:
            Stand();
            stop = {};
            break;
        case CharState::Move:
            stop = {};
            Accelerate();
            break;
        // Custom loses speed in the same way, but Decelerate() keeps that state at the end instead
        // of changing it to Idle.
        case CharState::Custom:
        case CharState::Decelerate:
            Decelerate();
            break;
    }
}

void Char::Accelerate() {
    if (!exactDestination())
        ApproachSpeed(TargetSpeed(), acceleration);
    else if (!IsTurningBeforeWalking())
        ApproachExactly(TargetSpeed(), acceleration);
}

/// The closer it is, the slower.
void Char::ApproachExactly(float speed, float rate) {
    // With 0.5 left and a stopping length of 2, the share is 0.25, so it aims for a quarter of the
    // speed. WayToNext has a value here because this is reached only after exactDestination has
    // given a place.
    const float share = std::min(glm::length(*WayToNext()) / LengthOfStop(rate), 1.0f);
    if (share < 1) isRunning = isWalking = false;
    ApproachSpeed(speed * share, rate);
}

void Char::Decelerate() {
    if (charState == CharState::Decelerate && !CanBeDirectControlled() && exactDestination()) return StopExactly();
    ApproachSpeed(0, StoppingRate() * stop.brakes);
    // Without a stop.place, only the speed running out ends the braking; with one, coming within
    // 1e-4 of the goal does so too.
    const bool hasArrived = stop.place && glm::length(*WayToNext()) < 1e-4f;
    if (moveSpeed > 0 && !hasArrived) return;
    moveSpeed = 0;
    if (charState != CharState::Custom) charState = CharState::Idle;
}

/// Ends at the destination, not when the speed has run out.
void Char::StopExactly() {
    if (IsTurningBeforeWalking()) return;
    const float rate = DecelerationRate();
    const Vector3 here = transform().position(), destination = here + *WayToNext();
    // The current speed is the one to be scaled, and the share is at most 1, so the target is
    // never above the present speed.
    if (stop.lastStretch.Approach(glm::distance(here, destination), LengthOfStop(rate)))
        ApproachExactly(moveSpeed, rate);
    // Velocity is zero while it is pulled; otherwise this stretch would be covered twice.
    if (stop.lastStretch.IsPulled()) transform().setPosition(stop.lastStretch.Pull(here, destination, rate));
    const Vector3 rest = destination - transform().position();
    // Until the rest is at most 1e-4, it stays in Decelerate and heads for the destination again,
    // so the next call goes on from here.
    if (glm::length(rest) > 1e-4f) return SetMoveDirection(rest, false);
    moveSpeed = 0;
    charState = CharState::Idle;
    stop = {};
}

// StopExactly uses DecelerationRate directly, so the tripling for linear turning applies only to
// stops without an exact destination.
float Char::StoppingRate() const {
    const bool isLinear = animEngine && animEngine->turningStyle == TurningStyle::Linear;
    return DecelerationRate() * (isLinear ? 3 : 1);
}

void Char::StopAfter(float way) {
    constexpr float softest = 0.4f, hardest = 2.5f;
    if (way <= 0 || moveSpeed <= 0) return;
    // The brakes are a multiple of the usual stopping rate. If that rate is 2 and 6 is needed, 3
    // is cut to 2.5 and it stops farther on than asked; if 0.5 is needed, 0.25 becomes 0.4 and it
    // stops sooner.
    stop.brakes = std::clamp(RateToStopAfter(way / SpeedInPicture()) / StoppingRate(), softest, hardest);
}

// An empty result means that the end is not known, unlike 0, which means that it stands.
std::optional<float> Char::WayLeft() const {
    if (activeCharacterAnimation2DShot) return std::nullopt;  // a timeline moves it
    if (IsArriving() && HasTargetNode() && !pause.IsOn()) {
        float way = 0;
        Vector3 place = transform().position();
        const int step = activePath->pathType == Vek_PathType::ReverseOnly ? -1 : 1;
        for (int node = targetNode; node >= 0 && node < int(activePath->nodes.size()); node += step) {
            const Vector3 next = GetSmartPosition(activePath->nodes[size_t(node)]);
            // The exchange returns the previous place, so the legs add up: from 0 over nodes at 3
            // and 7, the way is 3 + 4 = 7.
            way += glm::distance(next, std::exchange(place, next));
        }
        return way;
    }
    if (charState == CharState::Idle) return 0;
    if (charState != CharState::Decelerate) return std::nullopt;
    if (stop.place) return glm::length(*WayToNext());
    return StoppingWay(StoppingRate() * stop.brakes) * SpeedInPicture();
}

std::optional<Vector3> Char::exactDestination() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (retroPathfinding || motionControl != MotionControl::Automatic || !settings.experimentalAccuracy ||
        settings.destinationAccuracy < 1 ||
        (IsPlayer() && settings.movementMethod == MovementMethod::StraightToCursor))
        return std::nullopt;
    // Once it brakes, only the place kept in stop counts, even if there is still a target node.
    if (charState == CharState::Decelerate) return stop.place;
    return HasTargetNode() && WillStopAtNextNode() ? std::optional(GetTargetPosition()) : std::nullopt;
}

// Keeps the character's own coordinate on one axis, z in 2D and y in 3D, so that distances to the
// result ignore it.
Vector3 Char::GetSmartPosition(Vector3 place) const {
    const Vector3 here = transform().position();
    return SceneSettings::IsEngine2D() ? Vector3(place.x, place.y, here.z) : Vector3(place.x, here.y, place.z);
}

// ---- Movement

Vector3 Char::Velocity() const {
    const RootMotionType rootMotion = GetRootMotionType();
    if (Engine::isNear(moveSpeed, 0) || stop.lastStretch.IsPulled() || activeCharacterAnimation2DShot ||
        rootMotion == RootMotionType::ThreeD)
        return Vector3(0);
    Vector3 velocity =
        moveDirection * (moveSpeed * walkSpeedScale * SpeedInPicture() * (isReversing ? reverseSpeedFactor : 1));
    if (SceneSettings::IsEngine2D()) {
        // Must come before the reduction, which would otherwise count z in the length.
        velocity.z = 0;
        velocity *= verticalReduction(velocity);
    } else if (!SceneSettings::IsTopDown()) {
        velocity *= nonFacingFactor * wall.Speed();
    }
    if (const PlayerInput* input = KickStarter::playerInput()) velocity *= input->GetDragMovementSlowDown();
    if (rootMotion == RootMotionType::TwoD) {  // the animation itself moves it that way
        const std::string suffix = GetSpriteDirectionSuffix();
        if (suffix == "L" || suffix == "R") velocity.x = 0;
        if (suffix == "U" || suffix == "D") velocity.y = 0;
    }
    return velocity;
}

/// Straight to the next node at full speed.
Vector3 Char::RetroVelocity() const {
    const float speed = (isRunning ? runSpeedScale : walkSpeedScale) * SpeedInPicture();
    const Vector3 velocity = Engine::unitOf(WayToNext().value_or(Vector3(0))) * speed;
    return SceneSettings::IsEngine2D() ? velocity * verticalReduction(velocity) : velocity;
}

RootMotionType Char::GetRootMotionType() const {
    const Engine::Animator* own = GetAnimator();
    if (!own || !own->rootMotion) return RootMotionType::None;
    // Without an animEngine, root motion counts as 2D.
    return animEngine && !animEngine->isSpriteBased ? RootMotionType::ThreeD : RootMotionType::TwoD;
}

std::optional<Vector3> Char::WayToNext() const {
    if (!HasTargetNode() && !stop.place) return std::nullopt;
    const Vector3 there = HasTargetNode() ? GetTargetPosition() : *stop.place;
    return (leadsUp(activePath) ? there : GetSmartPosition(there)) - transform().position();
}

Vector3 Char::Step(Vector3 way) const {
    const std::optional<Vector3> rest = WayToNext();
    // Compares squared lengths. A step of 0.3 with 0.2 left becomes exactly the rest, so a long
    // frame does not carry it past the node.
    return !rest || glm::dot(way, way) < glm::dot(*rest, *rest) ? way : *rest;
}

bool Char::IsMovedByBody() const {
    return body.MovesInSteps() && motionControl == MotionControl::Automatic && !(activePath && retroPathfinding);
}

void Char::MoveBody() {
    const float seconds = Engine::Time::delta();
    if (seconds <= 0) return;
    body.Step(transform().position(), Step(Velocity() * seconds), seconds);
    const bool isAtRest = charState == CharState::Idle || charState == CharState::Custom;
    // Custom counts as rest too, but a jump keeps the body from being frozen.
    if (freezeRigidbodyWhenIdle) body.SetFrozen(isAtRest && !isJumping);
    if (lookDirection != Vector3(0)) body.TurnTo(newRotation);
}

void Char::Move() {
    Turn(false);
    // A body that moves in space gets its rotation in MoveBody instead.
    if (!IsMovedByBody() || !body.MovesInSpace()) DoTurn();
    if (!animEngine || motionControl != MotionControl::Automatic || IsMovedByBody()) return;
    // In anti-glide mode it moves only when the sprite changes, so the step is for a fixed time:
    // the length of this frame does not tell how long the last sprite was shown.
    const float seconds = antiGlideMode ? Engine::Time::physicsStep : Engine::Time::delta();
    if (seconds <= 0 || activeCharacterAnimation2DShot) return;
    if (antiGlideMode) {
        const auto* picture =
            (spriteChild ? *spriteChild : transform()).object().getBelow<Engine::SpriteRenderer>();
        // The exchange stores the new sprite while comparing, so a change of sprite gives one step
        // and not one per frame.
        if (!picture || std::exchange(shownSprite, picture->sprite.get()) == picture->sprite.get()) return;
    }
    const bool isRetro = retroPathfinding && IsMovingAlongPath() && charState == CharState::Move;
    body.Go(*this, Step((isRetro ? RetroVelocity() : Velocity()) * seconds), seconds);
    const MainCamera* camera = antiGlideMode ? KickStarter::mainCamera() : nullptr;
    // Comes after the step, so that the camera is updated with the character already in its new
    // place.
    if (camera && camera->attachedCamera) camera->attachedCamera->_Update();
}

}
