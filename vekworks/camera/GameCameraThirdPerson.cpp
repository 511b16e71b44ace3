/*
 * Keeps a camera in orbit around a point above its target, at a spin, a pitch and a distance. Each
 * of these has a goal, which input and the target's movement change, and a current value, which
 * steps towards it and places the camera. An automatic move sets the goals and the current values
 * of both angles together, while a look-at object takes over from input according to its
 * influence. Walls shorten the distance at once, and a target that ends up around the view is
 * hidden until there is room again.
 */
#include "vekworks/camera/GameCameraThirdPerson.h"

#include "engine/bodies/Bodies.h"
#include "engine/frame/Time.h"
#include "engine/input/InputMaps.h"
#include "engine/picture/Renderer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// Slows down input towards a limit over the last tenth of the range.
float slowedNearLimit(float input, float angle, float limit) {
    if (input * limit <= 0) return input;
    // With a limit of 80, input counts in full up to 72, by half at 76 and not at all at 80. Input
    // away from the limit has returned above, as has a limit of 0, which would divide by zero.
    return input * (1 - Engine::clamp01(angle / limit * 10 - 9));
}

}

// ---- Setup

void GameCameraThirdPerson::onEnabled() {
    _Camera::onEnabled();
    hear(EventManager::OnSetPlayer, &GameCameraThirdPerson::OnSetPlayer);
    hear(EventManager::OnSwitchCamera, &GameCameraThirdPerson::OnSwitchCamera);
    hear(EventManager::OnOccupyPlayerStart, &GameCameraThirdPerson::OnOccupyPlayerStart);
    hear(EventManager::OnFinishLoading, &GameCameraThirdPerson::OnFinishLoading);
    hear(EventManager::OnCharacterTeleport, &GameCameraThirdPerson::OnCharacterTeleport);
}

void GameCameraThirdPerson::onDisabled() {
    // The renderers would otherwise stay hidden, because only this camera knows which ones it has
    // passed over.
    ShowTarget();
    if (IsAutoMoving()) EndAutoMove();  // a list may be waiting for it
    _Camera::onDisabled();
}

void GameCameraThirdPerson::onStart() {
    const Engine::Camera* lens = object().getBelow<Engine::Camera>(true);
    // A value that is already set stays. UpdateZoom measures from it, since the lens's own field
    // of view changes during a zoom.
    if (lens && originalFOV == 0) originalFOV = lens->fieldOfView;
    if (!lens)
        VekDebug::LogWarning("Camera '" + object().name() + "' has no camera component!", this);
    else if (&lens->object() == &object() && horizontalOffset != 0)
        VekDebug::LogWarning("The camera component of '" + object().name() +
                                 "' must be on a child object, otherwise the horizontal offset has no effect.",
                             this);
    if (KickStarter::player())
        OnSetPlayer(KickStarter::player());
    else
        SetInitialDirection();
}

void GameCameraThirdPerson::OnSetPlayer(Vek::Player* newPlayer) {
    player = newPlayer;
    // Without a new player, the old target stays.
    if (targetIsPlayer && newPlayer) SwitchTarget(&newPlayer->transform());
    SetInitialDirection();
}

void GameCameraThirdPerson::OnSwitchCamera(_Camera* /*fromCamera*/, _Camera* toCamera, float /*transitionTime*/) {
    if (toCamera == this && initialOnSwitch) SetInitialDirection();
}

void GameCameraThirdPerson::OnOccupyPlayerStart(Vek::Player* /*player*/, PlayerStart* /*playerStart*/) {
    SnapAngle();
}

/// The camera jumps along, because teleporting isn't visible either.
void GameCameraThirdPerson::OnCharacterTeleport(Char* character, Vector3 /*position*/,
                                                Engine::Quaternion /*rotation*/) {
    if (&character->transform() == target) SnapAngle();
}

// The order matters. The velocity comes before the steps that react to it, and the goals are
// complete before the current angles step towards them. The position needs those angles, and the
// rotation needs the new position to aim at a look-at object.
void GameCameraThirdPerson::onAfterFrame() {
    if (!target) {
        if (IsAutoMoving()) EndAutoMove();  // a list may be waiting for it
        return;
    }
    lookAt.Update(lookAtCurve);
    Vector2 input(0);
    // While another camera is active, this one ignores input but keeps following its target, so
    // its view is up to date when it takes over.
    if (!KickStarter::mainCamera() || IsActive()) {
        UpdateZoom();
        input = FrameInput() * (1 - lookAt.Influence());
    }
    if (lookAt.Object()) LookAtOverrideAngles();
    UpdateTargetVelocity();
    FollowTarget(input.x);
    UpdateDistance();
    Turn(input);
    UpdatePitchInfluence(false);
    UpdateActualAngles();
    UpdatePosition();
    UpdateRotation();
    HideTargetIfInside();
}

// ---- Target

Vek::Player* GameCameraThirdPerson::Player() const {
    return player ? player.get() : KickStarter::player();
}

void GameCameraThirdPerson::SetTarget(Engine::Transform* newTarget) {
    SwitchTarget(newTarget);
}

void GameCameraThirdPerson::SwitchTarget(Engine::Transform* newTarget) {
    // Must come before the switch: the list holds the old target's renderers, and as long as it is
    // filled, HideTargetIfInside wouldn't hide those of the new one.
    ShowTarget();
    _Camera::SwitchTarget(newTarget);
}

Vector3 GameCameraThirdPerson::TargetPoint() const {
    // If the target is gone, the camera keeps circling the last point that UpdateTargetVelocity
    // recorded.
    return target ? target->position() : lastTargetPoint;
}

Vector3 GameCameraThirdPerson::FocalPosition() const {
    return TargetPoint() + up * (pivotHeightOffset + heightOffset);
}

float GameCameraThirdPerson::DeltaTime() {
    // The frame's length in units of 0.02 seconds: a frame of 0.04 seconds gives 2.
    return Engine::Time::delta() / 0.02f;
}

void GameCameraThirdPerson::UpdateTargetVelocity() {
    const float time = Engine::Time::delta();
    // During a pause, the last point stays too, so the first frame afterwards has something to
    // compare with.
    if (time <= 0) return;
    const Vector3 velocity = (TargetPoint() - lastTargetPoint) / time;
    lastTargetPoint = TargetPoint();
    smoothVelocity = smoothVelocityLerp.Update(smoothVelocity, velocity / velocityUnit, targetSpinAcceleration);
}

void GameCameraThirdPerson::FollowTarget(float spinInput) {
    if (lookAt.Object() || Present::state() == GameState::Cutscene) return;
    const float time = Engine::Time::delta();
    // Spinning by hand restarts the delay. Only when it has run out does the target's movement
    // turn the camera again.
    if (spinInput != 0) {
        targetSpinTimer = targetSpinDelay;
    } else if (targetSpinTimer > 0) {
        targetSpinTimer -= time;
    } else if (time > 0) {
        // The height is taken out, so this is how fast the target moves to the right of the view,
        // or to the left if negative. At 2, with an influence of 1 and a frame of 0.02 seconds,
        // the goal turns by 0.8 degrees.
        const float aside = glm::dot(transform().right(), TargetVelocity() * Vector3(1, 0, 1));
        // On purpose divided by the time: the shorter the frames, the faster it turns.
        constexpr float turn = 0.008f;
        if (targetMovementInfluencesSpin) spinAngle.goal += turn * aside * targetSpinInfluence / time;
        if (targetMovementInfluencesPitch)
            pitchAngle.goal =
                Engine::lerp(pitchAngle.goal, targetPitchRestAngle, Engine::clamp01(targetPitchInfluence * time));
    }
}

// ---- Input

bool GameCameraThirdPerson::AcceptsInput() const {
    const GameState state = KickStarter::stateHandler().gameState();
    return state == GameState::Normal || (state == GameState::Cutscene && allowCutsceneControl) ||
           (state == GameState::DialogOptions && allowConversationControl);
}

Vector2 GameCameraThirdPerson::FrameInput() {
    const float frames = DeltaTime();
    const PlayerInput* from = KickStarter::playerInput();
    // Clears the last input as well, so that smoothing starts from nothing when input is accepted
    // again.
    if (frames <= 0 || !from || !AcceptsInput() || (requireLockedCursor && !from->IsCursorLocked()))
        return lastFrameInput = {0, 0};
    Vector2 input(0);
    if (!isDragControlled)
        input = {from->InputGetAxis(spinAxis), from->InputGetAxis(pitchAxis)};
    else if (from->GetDragState() == DragState::_Camera)
        input = from->IsCursorLocked() ? from->GetFreeAim() : from->GetDragVector() / 500.0f;
    for (int axis = 0; axis < 2; ++axis) {
        // The limit grows with the frame's length, so a slow frame may turn further. The inner
        // std::max keeps the bounds in order for a negative maximum, because std::clamp requires
        // that.
        const float most = maxInput[axis] * frames;
        input[axis] = std::clamp(input[axis], -most, std::max(most, -most));
        if (inputSmoothing[axis] > 0)
            input[axis] =
                Engine::lerp(lastFrameInput[axis], input[axis], Engine::clamp01(frames * inputSmoothing[axis]));
        if (std::abs(input[axis]) < 1e-3f) input[axis] = 0;  // otherwise smoothed input would take seconds to end
    }
    // Stored before the influence is applied; otherwise smoothing would apply it again in each
    // frame.
    lastFrameInput = input;
    return input * inputInfluence;
}

void GameCameraThirdPerson::UpdateZoom() {
    const Engine::InputMaps& buttons = Engine::InputMaps::buttons();
    if (zoomMethod == ZoomMethod::AxisControlsDistance && AcceptsInput()) {
        zoomAmount -= buttons.axis(zoomAxis) * zoomSpeed * Engine::Time::delta();
        // A factor for the distance, which UpdateDistance multiplies in: 1 is the full distance,
        // and zoomLimit the closest.
        zoomAmount = std::clamp(zoomAmount, std::min(zoomLimit, 1.0f), 1.0f);
    }
    Engine::Camera* lens = zoomMethod == ZoomMethod::ButtonControlsFOV ? Camera() : nullptr;
    if (!lens) return;
    const bool isZooming = AcceptsInput() && buttons.isHeld(zoomAxis);
    // With a limit of 0.5 and an original field of view of 60, holding the button leads to 30.
    // Releasing it, or a state that takes no input, leads back to 60.
    lens->fieldOfView =
        zoomLerp.Update(lens->fieldOfView, isZooming ? zoomLimit * originalFOV : originalFOV, zoomSpeed);
}

void GameCameraThirdPerson::Turn(Vector2 input) {
    const Vector2 limits = OffsetSpinLimits();
    spinAngle.goal +=
        doLimitSpin ? slowedNearLimit(input.x, spinAngle.goal, input.x < 0 ? limits.x : limits.y) : input.x;
    // Input upwards lowers the pitch, which brings the camera down and makes it look up. That is
    // why a positive input slows down towards minPitch.
    pitchAngle.goal += slowedNearLimit(-input.y, pitchAngle.goal, input.y > 0 ? minPitch : maxPitch);
    ClampAngles(pitchAngle.goal, spinAngle.goal);
}

// ---- Limits

/// Adds or subtracts a full turn if that brings the angle within the limits, otherwise clamps it.
float GameCameraThirdPerson::WithinSpinLimits(float spin) const {
    if (!doLimitSpin) return spin;
    const Vector2 limits = OffsetSpinLimits();
    // The unchanged angle is tried first. With limits of -60 and 60, 350 becomes -10, while 200
    // fits with no turn and is clamped to 60.
    for (const float turn : {0, 360, -360})
        if (spin + turn >= limits.x && spin + turn <= limits.y) return spin + turn;
    return std::clamp(spin, limits.x, std::max(limits.x, limits.y));
}

void GameCameraThirdPerson::ClampAngles(float& pitch, float& spin) const {
    const float highest = std::max(minPitch, maxPitch);
    pitch = std::clamp(pitch, minPitch, highest);
    if (!doLimitSpin) return;
    const Vector2 limits = OffsetSpinLimits();
    spin = std::clamp(spin, limits.x, std::max(limits.x, limits.y));

    // Rounds off the corners: near a spin limit, the range of the pitch gets smaller and the spin is pushed back.
    const float middle = (limits.x + limits.y) / 2;
    // The width of the zone beside each spin limit where corners are rounded. Limits of -60 and 60
    // with a curvature of 0.5 give 30 degrees; without a range or a curvature, there is nothing to
    // round.
    const float band = (limits.y - limits.x) / 2 * std::min(edgeCurvature, 1.0f);
    if (band <= 0) return;
    const float side = spin < middle ? -1 : 1;
    // Rises from 0 where the zone begins to 1 at the limit. In the example above, a spin of 45
    // gives 0.5.
    const float inBand = 1 - ((limits.y - limits.x) / 2 - std::abs(spin - middle)) / band;
    if (inBand <= 0) return;
    const float middlePitch = (minPitch + highest) / 2;
    // The curve says what share of the pitch range is lost. If it gives 0.5 and the pitch may go
    // 40 degrees either way, 20 remain. A pitch of 30 from the middle is then 10 too far: it
    // becomes 20, and the spin moves back by 10.
    const float room = (highest - minPitch) / 2 * (1 - Engine::clamp01(edgeCurve.at(inBand)));
    const float overflow = std::abs(pitch - middlePitch) - room;
    if (overflow <= 0) return;
    pitch = std::clamp(pitch, middlePitch - room, middlePitch + room);
    // The push ends at the middle, so it can't throw the camera over to the other side.
    spin = side < 0 ? std::min(spin + overflow, middle) : std::max(spin - overflow, middle);
}

float GameCameraThirdPerson::GetSpinAngle(Vector3 direction, Vector3 right) const {
    const Vector2 along(direction.x, direction.z);
    if (glm::length(along) < 1e-5f) return WithinSpinLimits(0);
    // The arc cosine only gives 0 to 180 degrees from the z axis, without a side. The right vector
    // tells them apart: facing along negative x, its z is positive, and 90 becomes 270, then -90
    // below.
    float angle = glm::degrees(std::acos(std::clamp(along.y / glm::length(along), -1.0f, 1.0f)));
    if (right.z > 0) angle = 360 - angle;
    return WithinSpinLimits(angle > 180 ? angle - 360 : angle);
}

float GameCameraThirdPerson::GetPitchAngle(Vector3 direction) const {
    const float length = glm::length(direction);
    // A direction without length would divide by zero, so it counts as straight down until it is
    // clamped.
    const float pitch =
        length < 1e-5f ? -90 : glm::degrees(std::asin(std::clamp(direction.y / length, -1.0f, 1.0f)));
    return std::clamp(pitch, minPitch, std::max(minPitch, maxPitch));
}

float GameCameraThirdPerson::GetPitchAngle(const Engine::Transform& direction) const {
    // Reversed, because the pitch is that of the way from the target back to the camera. Looking
    // down by 30 degrees gives a forward y of -0.5 and so a pitch of 30.
    return GetPitchAngle(-direction.forward());
}

Vector2 GameCameraThirdPerson::GenerateTargetAngles(const Engine::Transform& direction) const {
    // Spin in x and pitch in y, the same order as in autoMoveTargetAngles.
    return {GetSpinAngle(direction.forward(), direction.right()), GetPitchAngle(direction)};
}

float GameCameraThirdPerson::SpinOfTarget() const {
    return target ? target->euler().y : 0;
}

// ---- Distance and height

void GameCameraThirdPerson::UpdateDistance() {
    constexpr float fastSquared = 15;  // almost 4 units a second
    // Grows with the square of the speed: 2 units a second give 4 / 15, or about 0.27, and from
    // almost 4 on, it stays at 1.
    retreat.goal = std::min(glm::dot(TargetVelocity(), TargetVelocity()) / fastSquared, 1.0f);
    retreat.Step(distanceInfluenceAcceleration);
    // For a normal distance of 5, a zoom of 0.8 gives 4. If the fast factor is 1.5, a full retreat
    // leads to 7.5 whatever the zoom, and half of one to 5.75.
    distance.goal = normalDistance * zoomAmount;
    if (fastDistanceFactor > 0)
        distance.goal = Engine::lerp(distance.goal, normalDistance * fastDistanceFactor, retreat.now);
    distance.Step(distanceAcceleration);
    if (focalPointIsTarget) focalDistance = distance.now;
}

void GameCameraThirdPerson::UpdatePitchInfluence(bool isInstant) {
    float height = 0;  // from -1 for the lowest region to 1 for the highest
    // The curve gets -1 at minPitch, 0 in the middle and 1 at maxPitch. With limits of -20 and 60,
    // a pitch of 40 gives 0.5. Equal limits would divide by zero, so they leave the middle region
    // in charge.
    if (minPitch != maxPitch)
        height = heightOffsetCurve.at(((maxPitch - pitchAngle.goal) / (minPitch - maxPitch) + 0.5f) * 2);
    const RegionInfluence& region = height > 0 ? topRegion : bottomRegion;
    const float share = std::min(std::abs(height), 1.0f);
    // A frame of 0.02 seconds covers a fifth of the way; an instant update covers all of it.
    const float speed = isInstant ? 1 : Engine::clamp01(Engine::Time::delta() * 10);
    pivotHeightOffset = Engine::lerp(pivotHeightOffset,
                                     Engine::lerp(midRegion.HeightOffset(), region.HeightOffset(), share), speed);
    normalDistance =
        Engine::lerp(normalDistance, Engine::lerp(midRegion.Distance(), region.Distance(), share), speed);
}

// ---- Angles

void GameCameraThirdPerson::UpdateActualAngles() {
    if (IsAutoMoving()) return AutoMove();
    if (lookAt.Object()) return;
    UpdateHeightChange();
    spinAngle.Step(spinAcceleration);
    pitchAngle.Step(pitchAcceleration, heightChangeInfluence);
    // Turn has only clamped the goals, and the current angles need it as well.
    ClampAngles(pitchAngle.now, spinAngle.now);
}

void GameCameraThirdPerson::AutoMove() {
    const float spin = NearestTurn(autoMoveTargetAngles.x, spinAngle.now), pitch = autoMoveTargetAngles.y;
    // The goals go along, which discards what input or the target's movement added in this frame.
    // Otherwise the camera would drift off once the move is over.
    spinAngle.goal = spinAngle.now = spinAngle.lerp.Update(spinAngle.now, spin, autoMoveSpeed);
    pitchAngle.goal = pitchAngle.now = pitchAngle.lerp.Update(pitchAngle.now, pitch, autoMoveSpeed);
    if (!Engine::isNear(spinAngle.now, spin) || !Engine::isNear(pitchAngle.now, pitch)) return;
    autoMoveSpeed = 0;
    spinAngle.Set(spin);
    pitchAngle.Set(pitch);
}

/// It looks up where its target climbs, and down where that descends.
void GameCameraThirdPerson::UpdateHeightChange() {
    constexpr float degrees = 8;  // for each unit a second
    const float most = std::max(heightChangeInfluenceLimit, 0.0f);
    // A climb of 1 unit a second leads to -8 degrees, and a negative pitch looks up.
    heightChangeInfluence = Engine::lerp(heightChangeInfluence, -degrees * TargetVelocity().y,
                                         Engine::clamp01(Engine::Time::delta() * 5));
    heightChangeInfluence = std::clamp(heightChangeInfluence, -most, most);
}

void GameCameraThirdPerson::BeginAutoMove(float speed, Vector2 targetAngles, bool relativeToTarget) {
    if (speed <= 0) return SnapToRotation(targetAngles.x, targetAngles.y, relativeToTarget);
    // A look-at object would go on bending the view in UpdateRotation during the move.
    ClearLookAtOverride(0);
    autoMoveSpeed = speed;
    autoMoveTargetAngles = targetAngles;
    // Comes before the limits, which apply to the final spin: 30 degrees relative to a target that
    // faces 90 become 120.
    if (relativeToTarget) autoMoveTargetAngles.x += SpinOfTarget();
    autoMoveTargetAngles.x = WithinSpinLimits(autoMoveTargetAngles.x);
    ClampAngles(autoMoveTargetAngles.y, autoMoveTargetAngles.x);
    spinAngle.lerp.Reset();
    pitchAngle.lerp.Reset();
}

void GameCameraThirdPerson::EndAutoMove() {
    // Not relative, because BeginAutoMove has already added the target's spin.
    SnapToRotation(autoMoveTargetAngles.x, autoMoveTargetAngles.y, false);
}

// ---- Position

void GameCameraThirdPerson::UpdatePosition() {
    const Vector3 back = Engine::rotationOf({pitchAngle.now, spinAngle.now, 0}) * Vector3(0, 0, -1);
    // A wall pulls the camera in within the same frame, so it doesn't show the other side. Only
    // the way back out is gradual.
    if (const float free = FreeWay(FocalPosition(), back, distance.now); free < distance.now) {
        distance.now = free;
        distance.lerp.Reset();  // moves back out from there
    }
    transform().setPosition(FocalPosition() + back * distance.now);

    Engine::Transform& inner = CameraTransform();
    if (horizontalOffset == 0 || &inner == &transform()) return;
    // FreeWay takes a positive length, so the sign goes into the direction and returns in the
    // result. It starts from the position set above, which has to be in place by then.
    const float side = horizontalOffset < 0 ? -1 : 1;
    inner.setLocalPosition(
        {side * FreeWay(transform().position(), transform().right() * side, std::abs(horizontalOffset)), 0, 0});
}

/// The distance to the next wall, minus a small margin.
float GameCameraThirdPerson::FreeWay(Vector3 start, Vector3 direction, float length) const {
    if (!detectCollisions || length <= 0) return length;
    uint32_t layers = 0;
    for (const std::string& layer : collisionLayerMask) layers |= Engine::Layers::mask({layer});
    const float longest = std::max(maxRaycastDistance, length);
    // The sphere ignores anything that it already touches; the ray doesn't.
    const auto ball = Engine::Bodies::sphere(start, 0.2f, direction, longest, layers);
    const auto ray = Engine::Bodies::ray(start, direction, longest, layers, Engine::Bodies::Triggers::Pass);
    // Measured along the direction, because the sphere can touch a wall beside the line. For a
    // length of 5, a hit at 3 with a separator of 0.2 leaves 2.8. The minimum distance holds even
    // if the wall is closer, and the closer of the two hits decides.
    for (const auto& hit : {ball, ray})
        if (hit)
            length =
                std::min(length, std::max(glm::dot(hit.point - start, direction) - wallSeparator, minimumDistance));
    return length;
}

/// If there is no room, the camera ends up inside the character. It is hidden then, because it would fill the view.
void GameCameraThirdPerson::HideTargetIfInside() {
    const Engine::Transform* view = IsActive() ? KickStarter::CameraMainTransform() : nullptr;
    constexpr float reachOfBody = 0.6f;
    if (!view || glm::distance(view->position(), FocalPosition()) > reachOfBody) return ShowTarget();
    // Already hidden; going on would add each renderer to the list again in every frame.
    if (!hidden.empty()) return;
    for (auto* renderer : target->object().getAllBelow<Engine::Renderer>()) {
        renderer->passedOver = true;
        hidden.push_back(renderer);
    }
}

void GameCameraThirdPerson::ShowTarget() {
    // A renderer may have been destroyed since it was hidden, so each one is checked.
    for (const auto& renderer : hidden)
        if (renderer) renderer->passedOver = false;
    hidden.clear();
}

void GameCameraThirdPerson::UpdateRotation() {
    Engine::Quaternion rotation = Engine::rotationOf({pitchAngle.now, spinAngle.now, 0});
    if (const Engine::Transform* object = lookAt.Object(); object && lookAt.Influence() > 0) {
        const Vector3 own = rotation * Vector3(0, 0, 1), way = object->position() - transform().position();
        // At an influence of 0.5, this is the middle between the camera's own direction and the
        // one to the object. The lower bound avoids dividing by zero if the object is right at the
        // camera.
        const Vector3 forward = Engine::lerp(own, way / std::max(glm::length(way), 1e-5f), lookAt.Influence());
        // Looking straight up or down, or if both directions cancel out, there is no way to tell
        // where the right side is. The rotation from the angles stays then.
        if (glm::length(glm::cross(forward, up)) > 1e-3f) rotation = glm::quatLookAtLH(glm::normalize(forward), up);
    }
    transform().setRotation(rotation);
}

}
