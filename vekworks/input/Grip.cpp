/*
 * Finds the movable thing at the pointer, has it grabbed, and passes drags and releases on to what
 * is held. Follow supplies the place at which Take searches, and Take stores the camera position
 * from which Drag measures. Take doesn't put the thing on the list of held objects itself; that
 * happens through Add.
 */
#include "vekworks/input/Grip.h"

#include "engine/picture/Camera.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable_PickUp.h"
#include "vekworks/screen/ScreenRay.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// Ignores objects with a hotspot that can be used.
Engine::Bodies::Hit hitAt(Vector2 pointer) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::Bodies::Hit hit =
        ScreenRay::nearest(pointer, settings.moveableRaycastLength, Engine::Layers::mask({settings.hotspotLayer}));
    const Hotspot* hotspot = hit ? hit.shape->object().get<Hotspot>() : nullptr;
    return hotspot && hotspot->GetFirstUseButton() ? Engine::Bodies::Hit() : hit;
}

DragBase* thingOf(const Engine::Bodies::Hit& hit) {
    DragBase* found = hit ? hit.shape->object().getAbove<DragBase>() : nullptr;
    return found && found->CanGrab() ? found : nullptr;
}

bool isPickUp(const HeldObjectData& held) {
    return dynamic_cast<const Moveable_PickUp*>(held.DragObject.get());
}

}

DragBase* Grip::ThingAt(Vector2 pointer) {
    return thingOf(hitAt(pointer));
}

void Grip::Follow(Vector2 pointer, bool isPressed) {
    // The place freezes during a press, so that Take aims at where the pointer was before it and
    // not at where it has moved since.
    if (!isPressed) place = pointer;
}

bool Grip::Take() {
    // While something is held, a call lets it go and takes nothing new.
    if (!held.empty()) {
        LetGo();
        return false;
    }
    // The permission is used up even if nothing is found, so it must be given again before the
    // next try.
    if (!std::exchange(canTake, false)) return false;
    const Engine::Bodies::Hit hit = hitAt(place);
    DragBase* thing = thingOf(hit);
    if (!thing) return false;
    // Without this, the first Drag would count all camera movement since an earlier grip.
    lastCameraPosition = KickStarter::CameraMain()->transform().position();
    thing->Grab(hit.point);
    return true;
}

// ---- Held objects

void Grip::Add(DragBase* thing) {
    if (thing && !Held(thing)) held.push_back({thing});
}

void Grip::Remove(const DragBase* thing) {
    std::erase_if(held, [&](const HeldObjectData& one) { return one.DragObject == thing; });
}

const HeldObjectData* Grip::Held(const DragBase* thing) const {
    return thing ? firstWith(held, thing, &HeldObjectData::DragObject) : nullptr;
}

bool Grip::HoldsPickUp() const {
    return std::ranges::any_of(held, isPickUp);
}

bool Grip::HoldsDraggable() const {
    // For an empty list `all_of` is true, so the answer is false, as it should be with nothing
    // held.
    return !std::ranges::all_of(held, isPickUp);
}

float Grip::SpeedFactor() const {
    const DragBase* first = held.empty() ? nullptr : held.front().DragObject;
    // Only the object held first counts: a reduction of 0.3 gives a factor of 0.7.
    return first ? 1 - first->playerMovementReductionFactor : 1;
}

void Grip::Drag(Vector2 pointerSpeed, Vector2 pointer) {
    const Engine::Camera* camera = held.empty() ? nullptr : KickStarter::CameraMain();
    if (!camera) return;
    const Vector3 cameraPosition = camera->transform().position();
    const Vector3 way = cameraPosition - std::exchange(lastCameraPosition, cameraPosition);
    // The index is compared with the present size on each pass, because an iterator wouldn't
    // survive a change of the list.
    for (size_t i = 0; i < held.size(); ++i)  // a drag can release other objects
        if (!held[i].IgnoreBuiltInDragInput) held[i].Drag(way, pointerSpeed, pointer);
}

void Grip::Release(bool force) {
    // The loop runs over a copy, so a release may change the list meanwhile.
    for (HeldObjectData one : std::vector(held)) one.AttemptRelease(force);
}

void Grip::LetGo() {
    // The list is emptied before the first call, so a Remove made during LetGo finds nothing and
    // can't disturb the loop.
    for (const HeldObjectData& one : std::exchange(held, {}))
        if (one.DragObject) one.DragObject->LetGo();
}

}
