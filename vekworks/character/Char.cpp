/*
 * Sets a character up and runs it through each frame. _Update refreshes head, sprite, animation,
 * speed and path in that order, and _LateUpdate places the sprite child once movement is done.
 * Move is called from _Update, or from _LateUpdate in antiGlideMode, while movement by the body
 * belongs to _FixedUpdate. The timeline calls keep a flag and raise an event when it changes.
 */
#include "vekworks/character/Char.h"

#include "engine/core/ClassOf.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Vector3;

namespace {

/// A flat character turns around its vertical axis. Its child objects would otherwise be seen from the edge.
void replaceChildren(const Engine::SceneObject& figure) {
    const auto replace = [](Engine::SceneObject& child) {
        // The sideways offset becomes depth and the height is dropped: a child at x = 2 goes to z
        // = -2, y = 0.
        child.transform().setLocalPosition({0, 0, -child.transform().localPosition().x});
        child.transform().setLocalEuler({0, 90, 0});
    };
    // Markers and hotspots are looked for among the direct children, the name below at any depth.
    for (Engine::SceneObject* child : figure.children())
        if (child->get<Marker>() || child->get<Hotspot>()) replace(*child);
    for (Engine::Transform* below : figure.getAllBelow<Engine::Transform>(true))
        if (below->object().name() == "Unknow") replace(below->object());  // on purpose: figures use this name
}

}

// Defined here, where AnimEngine is complete, since unique_ptr can't delete a type that is only
// declared.
Char::Char() = default;
Char::~Char() = default;

void Char::onCreated() {
    Speaker::onCreated();
    if (turn2DCharactersIn3DSpace && SceneSettings::CameraPerspective() == CameraPerspective::TwoD)
        replaceChildren(object());
    // Taken before the object's rotation may be reset below, so the facing it was placed with is
    // kept.
    actualRotation = newRotation = transform().rotation();
    prevHeight = transform().position().y;
    BeginSprite(object());
    ownPath = get<Paths>();
    if (!ownPath) ownPath = &object().add<Paths>();
    body.Connect(*this);
    if (!soundChild) soundChild = object().getBelow<Sound>(true);

    const std::string& name = object().name();
    if (spriteChild && glm::length(spriteChild->localPosition()) > 1e-5f)
        VekDebug::LogWarning("The sprite child of '" + name + "' is not positioned at (0,0,0) - is this correct?",
                             this);

    ResetAnimationEngine();
    if (!CanPhysicallyRotate()) transform().setRotation({1, 0, 0, 0});  // otherwise its collider would be edge-on
    PrepareSprite();
    UpdateScale(transform());
    if (animEngine) {
        animEngine->TurnHead({0, 0});
        animEngine->PlayIdle();
    }
}

void Char::onEnabled() {
    Registered::onEnabled();
    hear(EventManager::OnManuallyTurnVekOff, &Char::OnManuallyTurnVekOff);
}

void Char::onStart() {
    KickStarter::stateHandler().Register(this);  // the state handler may not have existed before
}

void Char::OnInitialiseScene() {
    headFacing = HeadFacing::None;
    lockDirection = lockScale = false;
    StartLipSync({});
}

// ---- The frame

void Char::_Update() {
    UpdateHead(transform().position(), TransformForward());
    if (wall.doWallReduction) wall.Update(object(), TransformForward());
    const float height = transform().position().y;
    // The exchange stores the new height and returns the old one: going from 1 to 1.5 gives 0.5.
    heightChange = height - std::exchange(prevHeight, height);
    PrepareSprite();
    UpdateAnimation();
    UpdateSpeed();
    UpdatePath();
    // Otherwise a list that waits for the character would wait forever.
    const bool wantsToGo = body.CanBeBlocked() && IsMovingAlongPath() && charState == CharState::Move;
    // A character that isn't trying to move along its path passes a speed of 0.
    if (body.IsBlocked(transform().position(), wantsToGo ? glm::length(Velocity()) : 0)) EndPath();
    body.SetWeight(activePath && activePath->affectY, ignoreGravity);
    if (!antiGlideMode) Move();
}

void Char::_LateUpdate() {
    if (antiGlideMode) {
        Move();
        // Repeated because Move may have turned the character since _Update prepared the sprite.
        PrepareSprite();
    }
    UpdateSpriteChild(transform().position(), TransformRotation(), !animEngine || animEngine->isSpriteBased);
    UpdateScale(transform());
    OnAnimatorIK();
}

void Char::_FixedUpdate() {
    if (IsMovedByBody()) MoveBody();
    body.Leap();  // a character that was frozen can move again by now
}

// ---- Timelines

void Char::OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    // A flag, not a count: a second entry raises no event, and the first exit ends the control.
    if (std::exchange(isUnderTimelineControl, true)) return;
    EventManager::Call_OnCharacterTimeline(this, director, trackIndex, true);
}

void Char::OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    if (!std::exchange(isUnderTimelineControl, false)) return;
    EventManager::Call_OnCharacterTimeline(this, director, trackIndex, false);
}

}
