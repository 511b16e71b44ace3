#pragma once
#include "engine/bodies/Contacts.h"
#include "vekworks/core/Registered.h"
#include "vekworks/moveable/Moveable.h"

namespace Engine {
class AudioClip;
class RigidBody;
}

namespace Vek {

class _Camera;
class InteractiveBoundary;
class Sound;

/// When a thing that leaves the screen is dropped: as its grabbed point does, as its object does, or never.
ENUMERATION(OffScreenRelease, GrabPoint, TransformCentre, DoNotRelease)

/// A thing that the player can grab by a collider of its object that lies on the hotspots' layer.
class DragBase : public Registered<DragBase, Moveable>, public Engine::ContactListener {
public:
    COMPONENT(DragBase)

    FIELD(Engine::Ref<InteractiveBoundary>, interactiveBoundary);  // the player has to be in it
    FIELD(Engine::Ref<_Camera>, limitToCamera);                    // it can be grabbed only while this one is used
    FIELD(bool, isOn, true);
    FIELD(bool, childrenShareLayer);
    FIELD(OffScreenRelease, offScreenRelease, OffScreenRelease::GrabPoint);

    FIELD(bool, invertInput);
    FIELD(float, maxSpeed, 200);                  // that a drag gives it, in the units of drags
    FIELD(float, speedFactor, 0.16f);             // that a drag of one pixel a second gives it
    FIELD(float, rotationFactor, 1);              // how fast a drag turns it
    FIELD(float, playerMovementReductionFactor);  // how much slower the player walks with it, from 0 to 1
    FIELD(float, playerMovementInfluence, 1);     // how much it is pushed by the camera's way
    FIELD(bool, allowZooming);                    // the axis "ZoomMoveable" brings it nearer and farther away
    FIELD(float, zoomSpeed, 1);                   // a second
    FIELD(float, minZoom, 1);                     // from the camera
    FIELD(float, maxZoom, 3);
    FIELD(bool, ignorePlayerCollider);       // on a track it passes through the player
    FIELD(bool, ignoreMoveableRigidbodies);  // and through other things like it

    FIELD(bool, showIcon);  // where it is held
    FIELD(int, iconID, -1);

    FIELD(Engine::Ref<Sound>, moveSound);     // its own, if none is named
    FIELD(Engine::Ref<Sound>, collideSound);  // likewise
    FIELD(Engine::Ref<Engine::AudioClip>, moveSoundClip);
    FIELD(Engine::Ref<Engine::AudioClip>, collideSoundClip);
    FIELD(float, slideSoundThreshold, 0.03f);  // metres a second; what is slower is silent
    FIELD(float, slidePitchFactor, 1);         // how much higher it sounds the faster it slides
    FIELD(bool, onlyPlayLowerCollisionSound);  // of the ends of its track

    float distanceToCamera = 0;  // along the view, at which it is held

    // ---- On and off

    void TurnOn() { TurnOn(true); }
    void TurnOff() { TurnOff(true); }
    /// Not `manualSet`: by a camera or at the start, which never undo what `isOn` says.
    void TurnOn(bool manualSet);
    void TurnOff(bool manualSet);
    bool IsOn(bool accountForCamera = true) const;
    bool CanGrab() const { return IsOn() && PlayerIsWithinBoundary(); }
    bool PlayerIsWithinBoundary() const;

    // ---- Held

    bool IsHeld() const { return isHeld; }
    virtual void Grab(Engine::Vector3 grabPosition);
    virtual void LetGo(bool ignoreInteractions = false);
    /// Once a physics step: a force as wide as the drag on the screen, and where the pointer is.
    virtual void ApplyDragForce(Engine::Vector3 /*force*/, Engine::Vector2 /*mousePosition*/, float /*distance*/) {}
    Engine::Vector3 GetGrabPosition() const;
    bool IsOnScreen() const;
    bool IsCloseToCamera(float maxDistance) const;
    /// Whether the pointer may be locked and unlocked meanwhile.
    virtual bool CanToggleCursor() const { return false; }

    // ---- Steps of the frame

    virtual void UpdateMovement();
    virtual void _FixedUpdate() { slideSpeed = 0; }
    virtual void DrawGrabIcon();

    void onEnabled() override;
    void onDisabled() override;
    void onHit(Engine::Collider3D& other, float speed) override;
    void onRub(Engine::Collider3D& other, float speed) override;

protected:
    static constexpr float heldDrag = 20;  // so that it stands still as soon as the pointer does

    Engine::RigidBody* Rigidbody() const;
    /// Metres a second, as soon as a drag of this force has got it going.
    float SpeedOf(float force) const { return force * speedFactor / heldDrag; }
    float MaxSpeed() const { return maxSpeed / heldDrag; }
    void PlayCollideSound(float speed);
    void Slide(float speed) { slideSpeed = std::max(slideSpeed, speed); }
    void DrawIconAt(Engine::Vector3 place) const;

private:
    static constexpr float softestHit = 0.2f;  // metres a second; what is slower is silent
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    void Place(bool canBeGrabbed);
    void UpdateZoom();
    void UpdateSlideSound();

    bool isHeld = false;
    Engine::Vector3 grabPoint{0};  // in its object's own space
    float originalDrag = 0, originalAngularDrag = 0;
    bool canPlayCollideSound = true;  // once a frame, however many corners hit something
    float slideSpeed = 0;             // in the present physics step
};

}
