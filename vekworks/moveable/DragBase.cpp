/*
 * Implements what grabbable objects share: being switched on and off, being held, and sounding
 * when they hit or slide. Whether one can be grabbed is kept in two places: isOn holds the lasting
 * choice, and the layer holds the present state, which a camera switch changes without touching
 * isOn. Grab and LetGo bracket a hold and swap the body's drag values. Contacts raise slideSpeed,
 * _FixedUpdate clears it, and UpdateMovement turns it into volume and pitch.
 */
#include "vekworks/moveable/DragBase.h"

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/InteractiveBoundary.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/screen/VekScreen.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

Engine::RigidBody* DragBase::Rigidbody() const {
    return get<Engine::RigidBody>();
}

// ---- On and off

void DragBase::onEnabled() {
    Registered::onEnabled();
    hear(EventManager::OnSwitchCamera, &DragBase::OnSwitchCamera);
    // The event only reports later switches, so the camera that is already active is applied by
    // hand.
    if (const MainCamera* camera = KickStarter::mainCamera()) OnSwitchCamera(nullptr, camera->attachedCamera, 0);
}

void DragBase::onDisabled() {
    // A hold must not outlast the component, or the body would keep heldDrag.
    if (isHeld) LetGo(true);
    heardSpeed = 0;
    if (Sound* sound = SlideSound(); sound && sound->IsPlaying(moveSoundClip)) sound->FadeOut(0.1f);
    Registered::onDisabled();
}

void DragBase::OnSwitchCamera(_Camera* /*fromCamera*/, _Camera* toCamera, float /*transitionTime*/) {
    if (!limitToCamera) return;
    // An object that was turned off by hand stays off when its camera becomes active, because isOn
    // is tested too.
    if (isOn && limitToCamera == toCamera)
        Place(true);
    else
        TurnOff(false);
}

void DragBase::Place(bool canBeGrabbed) {
    const auto layer = canBeGrabbed ? &SettingsManager::hotspotLayer : &SettingsManager::deactivatedLayer;
    placeOnLayer(object(), layer);
    if (!childrenShareLayer) return;
    for (Engine::Transform* below : object().getAllBelow<Engine::Transform>(true))
        placeOnLayer(below->object(), layer);
}

void DragBase::TurnOn(bool manualSet) {
    if (manualSet) isOn = true;
    Place(true);
    // Place(true) above is provisional: if limitToCamera names a camera other than the active one,
    // this call puts the object back on the deactivated layer.
    if (const MainCamera* camera = KickStarter::mainCamera()) OnSwitchCamera(nullptr, camera->attachedCamera, 0);
}

void DragBase::TurnOff(bool manualSet) {
    if (isHeld) LetGo(true);
    Place(false);
    if (manualSet) isOn = false;
}

bool DragBase::IsOn(bool accountForCamera) const {
    if (!isOn) return false;
    if (limitToCamera) {
        const MainCamera* camera = KickStarter::mainCamera();
        // Another camera may have moved the object to the deactivated layer, so the layer says
        // nothing useful here and isn't looked at.
        if (!accountForCamera) return true;
        if (camera && camera->attachedCamera != limitToCamera) return false;
    }
    return isOnLayer(object(), &SettingsManager::hotspotLayer);
}

bool DragBase::PlayerIsWithinBoundary() const {
    return !interactiveBoundary || interactiveBoundary->PlayerIsPresent();
}

// ---- Holding

void DragBase::Grab(Vector3 grabPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Kept in local space, so that GetGrabPosition follows the object as it moves and turns.
    grabPoint = transform().toLocal(grabPosition);
    distanceToCamera = camera ? camera->worldToScreen(grabPosition).z : 0;
    Engine::RigidBody* body = Rigidbody();
    // A second Grab during a hold must not save the values again, or heldDrag would be stored as
    // the original and LetGo would restore the wrong drag.
    if (body && !isHeld) {
        originalDrag = std::exchange(body->drag, heldDrag);
        originalAngularDrag = std::exchange(body->angularDrag, heldDrag);
    }
    isHeld = true;
    EventManager::Call_OnGrabMoveable(this);
}

void DragBase::LetGo(bool /*ignoreInteractions*/) {
    // A call without a hold ends here, so the drag is restored and the drop is announced once per
    // hold.
    if (!std::exchange(isHeld, false)) return;
    if (Engine::RigidBody* body = Rigidbody()) {
        body->drag = originalDrag;
        body->angularDrag = originalAngularDrag;
    }
    EventManager::Call_OnDropMoveable(this);
}

Vector3 DragBase::GetGrabPosition() const {
    return transform().toWorld(grabPoint);
}

bool DragBase::IsOnScreen() const {
    const Engine::Camera* view = KickStarter::CameraMain();
    MainCamera* camera = KickStarter::mainCamera();
    // Without a camera there is nothing to judge by, so the object counts as on screen.
    if (offScreenRelease == OffScreenRelease::DoNotRelease || !view || !camera) return true;
    const Vector3 place = view->worldToScreen(
        offScreenRelease == OffScreenRelease::GrabPoint ? GetGrabPosition() : transform().position());
    // A point behind the camera can still have x and y inside the area, so the depth is tested
    // first.
    return place.z > 0 && camera->GetPlayableScreenArea(false, false).contains(Vector2(place));
}

bool DragBase::IsCloseToCamera(float maxDistance) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    return !camera || glm::distance(GetGrabPosition(), camera->transform().position()) < maxDistance;
}

void DragBase::DrawGrabIcon() {
    if (isHeld && showIcon) DrawIconAt(GetGrabPosition());
}

void DragBase::DrawIconAt(Vector3 place) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    CursorIcon* icon = KickStarter::cursorManager().GetCursorIconFromID(iconID);
    if (!icon || !camera) return;
    const Vector3 onScreen = camera->worldToScreen(place);
    // Flips y, because the icon is placed from the top: on a screen 1080 high, a point at 1000 is
    // drawn at 80.
    if (onScreen.z > 0) icon->Draw({onScreen.x, float(VekScreen::height()) - onScreen.y});
}

void DragBase::UpdateZoom() {
    const PlayerInput* input = KickStarter::playerInput();
    if (!isHeld || !allowZooming || !input) return;
    // If it was grabbed beyond these limits, it can only move back towards them.
    const float least = std::min(minZoom, distanceToCamera), most = std::max({minZoom, maxZoom, distanceToCamera});
    // With limits 1 and 3 and a grab at 5, the range is 1 to 5. Once the object has come in to 4,
    // the next call allows 1 to 4.
    distanceToCamera += input->InputGetAxis("ZoomMoveable") * zoomSpeed * Engine::Time::delta();
    distanceToCamera = std::clamp(distanceToCamera, least, most);
}

// ---- Sounds

void DragBase::onHit(Engine::Collider3D& /*other*/, float speed) {
    PlayCollideSound(speed);
}

void DragBase::onRub(Engine::Collider3D& /*other*/, float speed) {
    Slide(speed);
}

void DragBase::PlayCollideSound(float speed) {
    Sound* sound = collideSound ? collideSound.get() : get<Sound>();
    // The exchange comes last, so a hit that is too soft or has no clip doesn't use up the one
    // sound that UpdateMovement allows.
    if (!sound || !collideSoundClip || speed < softestHit || !std::exchange(canPlayCollideSound, false)) return;
    if (Engine::AudioSource* source = sound->audioSource())
        source->playOnce(collideSoundClip, std::min(speed, 1.0f));
}

void DragBase::UpdateMovement() {
    canPlayCollideSound = true;
    UpdateZoom();
    UpdateSlideSound();
}

Sound* DragBase::SlideSound() const {
    return moveSound ? moveSound.get() : get<Sound>();
}

// At 0.02 seconds per frame, each call closes 24 percent of the gap to slideSpeed. From rest and
// with slideSpeed at 0.1, heardSpeed becomes 0.024, which is below the default threshold, and then
// about 0.042, which starts the sound.
void DragBase::UpdateSlideSound() {
    Sound* sound = SlideSound();
    if (!sound || !moveSoundClip) return;
    // The pointer moves farther in some physics steps than in others.
    heardSpeed = Engine::lerp(heardSpeed, slideSpeed, std::min(Engine::Time::delta() * 12, 1.0f));
    if (heardSpeed > slideSoundThreshold) {
        if (!sound->IsPlaying(moveSoundClip) || sound->IsFadingOut()) sound->Play(moveSoundClip, true);
        // Full volume is reached at 0.5 metres per second.
        sound->ChangeRelativeVolume(std::min(heardSpeed * 2, 1.0f));
        if (Engine::AudioSource* source = sound->audioSource())
            source->pitch = 1 + heardSpeed * slidePitchFactor / 10;
    } else if (sound->IsPlaying(moveSoundClip) && !sound->IsFadingOut()) {
        // The test for a running fade keeps this from starting a new one in each frame.
        sound->FadeOut(0.1f);
    }
}

}
