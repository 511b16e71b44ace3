/*
 * Shows or hides renderers depending on the camera in use. A hidden renderer that should come back
 * is kept in the waiting list of a component that hides it, while one that is disabled and in no
 * list is simply off. Several of these components can sit above one renderer, so changes go
 * through Show, which asks them all. A camera switch leads to SetVisibility, at once or after the
 * transition.
 */
#include "vekworks/scenery/LimitVisibility.h"

#include "engine/video/VideoPlayer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/scenery/Invisible.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

using Engine::Renderer;
using Engine::SceneObject;

/// Whatever an author has switched off is shown with the first camera that may see it.
void LimitVisibility::onCreated() {
    for (Renderer* one : Parts())
        if (!one->isEnabled() && !one->get<Invisible>()) waiting.emplace_back(one);
}

void LimitVisibility::onEnabled() {
    // The single camera is merged into the list and then cleared, so enabling the component again
    // doesn't add it twice.
    if (limitToCamera && !IsLimitedTo(limitToCamera)) limitToCameras.push_back(limitToCamera);
    limitToCamera = nullptr;
    hear(EventManager::OnSwitchCamera, &LimitVisibility::OnSwitchCamera);
    FollowPresentCamera();
}

bool LimitVisibility::IsLimitedTo(const _Camera* camera) const {
    return std::ranges::find(limitToCameras, camera) != limitToCameras.end();
}

void LimitVisibility::OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime) {
    // When leaving a listed camera for an unlisted one, the change waits until the transition is
    // over, as the old view can still be seen. The state passed equals negateEffect, because the
    // new camera is not in the list.
    if (!IsLimitedTo(toCamera) && fromCamera && IsLimitedTo(fromCamera) && transitionTime > 0)
        startRoutine(SetVisibilityLater(negateEffect, transitionTime), "later");
    else
        SetVisibility(IsLimitedTo(toCamera) != negateEffect);
}

Engine::Routine LimitVisibility::SetVisibilityLater(bool state, float delay) {
    co_await Engine::seconds(delay);
    SetVisibility(state);
}

void LimitVisibility::FollowPresentCamera() {
    const MainCamera* camera = KickStarter::mainCamera();
    if (camera && camera->attachedCamera) SetVisibility(IsLimitedTo(camera->attachedCamera) != negateEffect);
}

// ---- What is shown

namespace {

/// Calls the function with each one that may hide it.
template <class Use>
void eachAbove(const Renderer& one, const Use& use) {
    for (const SceneObject* object = &one.object(); object; object = object->parent())
        if (auto* limit = object->get<LimitVisibility>()) use(*limit);
}

}

/// Markers are only for authors.
std::vector<Renderer*> LimitVisibility::Parts() const {
    std::vector<Renderer*> parts;
    if (affectChildren)
        parts = object().getAllBelow<Renderer>(true);
    else if (auto* own = get<Renderer>())
        parts = {own};
    std::erase_if(parts, [](const Renderer* one) { return one->get<Marker>(); });
    return parts;
}

bool LimitVisibility::Limits(const Renderer& one) const {
    return affectChildren || &one.object() == &object();
}

void LimitVisibility::SetVisibility(bool state) {
    // Set first, because Show reads it to decide whether this component is hiding a renderer.
    isVisible = state;
    // A delayed change from an earlier switch must not override this one.
    stopRoutines("later");
    ShowVideo();
    if (state) {
        // The list is emptied before the loop, since Show erases from the waiting lists above the
        // renderer and may add to them, this one included.
        for (const auto& one : std::exchange(waiting, {}))
            if (one) Show(*one, true);
    } else {
        for (Renderer* one : Parts())
            if (one->isEnabled()) Show(*one, true);  // it waits
    }
}

void LimitVisibility::setIsLockedOff(bool value) {
    if (isLockedOff == value) return;
    isLockedOff = value;
    ShowVideo();
    // Locking also takes the renderers out of the waiting lists, so a later camera switch doesn't
    // bring them back.
    for (Renderer* one : Parts()) Show(*one, !value);
}

void LimitVisibility::ShowVideo() {
    if (auto* player = get<Engine::VideoPlayer>()) player->alpha = IsVisible() ? 1 : 0;
}

void LimitVisibility::Show(Renderer& one, bool state) {
    LimitVisibility* hiding = nullptr;
    eachAbove(one, [&](LimitVisibility& limit) {
        std::erase(limit.waiting, &one);
        // The walk goes upwards, so the outermost hiding component gets the renderer. If both A
        // and its parent B hide it, it waits in B. When B shows it, A still hides it and it moves
        // to A's list.
        if (limit.Limits(one) && !limit.isVisible) hiding = &limit;
    });
    one.setEnabled(state && !hiding);
    if (state && hiding) hiding->waiting.emplace_back(&one);
}

void LimitVisibility::Show(SceneObject& object, bool affectChildren, bool state) {
    auto* limit = object.get<LimitVisibility>();
    if (limit)
        limit->setIsLockedOff(!state);
    else if (auto* own = object.get<Renderer>())
        Show(*own, state);
    if (!affectChildren) return;
    for (Renderer* one : object.getAllBelow<Renderer>()) {
        if (one->get<Marker>()) continue;
        Show(*one, state);
        // Reached with a child that Show has enabled because the limit doesn't cover children.
        if (!state || !limit || limit->isVisible || !one->isEnabled()) continue;
        one->setEnabled(false);  // it belongs to the object, although only that is limited
        limit->waiting.emplace_back(one);
    }
}

// A renderer that merely waits for its camera counts as shown.
bool LimitVisibility::IsShown(const Renderer& one) {
    bool isShown = one.isEnabled();
    eachAbove(one, [&](const LimitVisibility& limit) {
        isShown |= std::ranges::find(limit.waiting, &one) != limit.waiting.end();
    });
    return isShown;
}

// Leaves the renderer's present state alone. It is enabled when a component that lists it becomes
// visible and no other one hides it.
void LimitVisibility::ShowLater(Renderer& one) {
    eachAbove(one, [&](LimitVisibility& limit) {
        if (limit.Limits(one)) limit.waiting.emplace_back(&one);
    });
}

}
