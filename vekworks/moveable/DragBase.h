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

/// When an object that is dragged off the screen is released: when the grabbed point leaves it, when the object's
/// centre does, or never.
ENUMERATION(OffScreenRelease, GrabPoint, TransformCentre, DoNotRelease)

/// An object that the player can grab. It needs a collider on the hotspot layer.
class DragBase : public Registered<DragBase, Moveable>, public Engine::ContactListener {
public:
    COMPONENT(DragBase)

    FIELD(Engine::Ref<InteractiveBoundary>, interactiveBoundary);  // the player must be inside it
    FIELD(Engine::Ref<_Camera>, limitToCamera);  // it can only be grabbed while this camera is active
    FIELD(bool, isOn, true);
    FIELD(bool, childrenShareLayer);
    FIELD(OffScreenRelease, offScreenRelease, OffScreenRelease::GrabPoint);

    FIELD(bool, invertInput);
    FIELD(float, maxSpeed, 200);                  // limits the drag force; 20 allows one metre per second
    FIELD(float, speedFactor, 0.16f);             // drag force for one pixel per second
    FIELD(float, rotationFactor, 1);              // how fast dragging turns it
    FIELD(float, playerMovementReductionFactor);  // how much it slows the player down, from 0 to 1
    FIELD(float, playerMovementInfluence, 1);     // how much it moves with the camera
    FIELD(bool, allowZooming);                    // the axis "ZoomMoveable" moves it closer or farther away
    FIELD(float, zoomSpeed, 1);                   // per second
    FIELD(float, minZoom, 1);                     // distance from the camera
    FIELD(float, maxZoom, 3);
    FIELD(bool, ignorePlayerCollider);       // on a track it passes through the player
    FIELD(bool, ignoreMoveableRigidbodies);  // and through other draggable objects

    FIELD(bool, showIcon);  // where it is held
    FIELD(int, iconID, -1);

    FIELD(Engine::Ref<Sound>, moveSound);     // if null, the one on its object
    FIELD(Engine::Ref<Sound>, collideSound);  // the same
    FIELD(Engine::Ref<Engine::AudioClip>, moveSoundClip);
    FIELD(Engine::Ref<Engine::AudioClip>, collideSoundClip);
    FIELD(float, slideSoundThreshold, 0.03f);  // in metres per second; silent if slower
    FIELD(float, slidePitchFactor, 1);         // how much the pitch rises with the speed
    FIELD(bool, onlyPlayLowerCollisionSound);  // for the ends of its track

    float distanceToCamera = 0;  // at which it is held, along the view direction

    // ---- On and off

    void TurnOn() { TurnOn(true); }
    void TurnOff() { TurnOff(true); }
    /// `manualSet` is false if a camera turns it on or off, or at the start. That never overrides `isOn`.
    void TurnOn(bool manualSet);
    void TurnOff(bool manualSet);
    bool IsOn(bool accountForCamera = true) const;
    bool CanGrab() const { return IsOn() && PlayerIsWithinBoundary(); }
    bool PlayerIsWithinBoundary() const;

    // ---- Holding

    bool IsHeld() const { return isHeld; }
    virtual void Grab(Engine::Vector3 grabPosition);
    virtual void LetGo(bool ignoreInteractions = false);
    /// Called in every physics step while held, with a force proportional to the drag and the pointer's position.
    virtual void ApplyDragForce(Engine::Vector3 /*force*/, Engine::Vector2 /*mousePosition*/, float /*distance*/) {}
    Engine::Vector3 GetGrabPosition() const;
    bool IsOnScreen() const;
    bool IsCloseToCamera(float maxDistance) const;
    /// Whether the player can lock and unlock the cursor while holding it.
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
    static constexpr float heldDrag = 20;  // high enough to stop it as soon as the pointer stops

    Engine::RigidBody* Rigidbody() const;
    /// The speed in metres per second that a drag of this force leads to.
    float SpeedOf(float force) const { return force * speedFactor / heldDrag; }
    float MaxSpeed() const { return maxSpeed / heldDrag; }
    void PlayCollideSound(float speed);
    void Slide(float speed) { slideSpeed = std::max(slideSpeed, speed); }
    void DrawIconAt(Engine::Vector3 place) const;

private:
    static constexpr float softestHit = 0.2f;  // in metres per second; silent if slower
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    void Place(bool canBeGrabbed);
    void UpdateZoom();
    Sound* SlideSound() const;
    void UpdateSlideSound();

    bool isHeld = false;
    Engine::Vector3 grabPoint{0};  // in local space
    float originalDrag = 0, originalAngularDrag = 0;
    bool canPlayCollideSound = true;  // only once a frame, even if several points collide
    float slideSpeed = 0;             // in the current physics step
    float heardSpeed = 0;             // the same, smoothed
};

}
