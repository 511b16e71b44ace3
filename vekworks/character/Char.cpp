#include "vekworks/character/Char.h"

#include "engine/core/ClassOf.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/shapes/Body.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

Char::Char() = default;
Char::~Char() = default;

void Char::onCreated() {
    Speaker::onCreated();
    if (turn2DCharactersIn3DSpace && SceneSettings::CameraPerspective() == CameraPerspective::TwoD)
        ReplaceChildren();
    actualRotation = newRotation = transform().rotation();
    originalScale = transform().localScale();
    prevHeight = transform().position().y;
    spriteDirectionData_.CalcDirections();
    ownPath = get<Paths>();
    if (!ownPath) ownPath = &object().add<Paths>();
    followSortingMap = object().getBelow<FollowSortingMap>(true);
    body.Find(*this);
    if (!soundChild) soundChild = object().getBelow<Sound>(true);

    const std::string& name = object().name();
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
    hear(EventManager::OnManuallyTurnVekOff, &Char::OnManuallyTurnVekOff);
}

void Char::onStart() {
    KickStarter::stateHandler().Register(this);  // for one that was there before the state handler
}

void Char::onDisabled() {
    Registered::onDisabled();
}

void Char::OnInitialiseScene() {
    headFacing = HeadFacing::None;
    lockDirection = lockScale = false;
    StartLipSync({});
    ReleaseSorting();
}

// ---- The frame

void Char::_Update() {
    headTurn.Update(*this);
    if (wall.doWallReduction) wall.Update(object(), TransformForward());
    const float height = transform().position().y;
    heightChange = height - std::exchange(prevHeight, height);
    if (spriteChild) PrepareSpriteChild();
    UpdateAnimation();
    UpdateSpeed();
    UpdatePath();
    // Who waits for it would wait for ever.
    const bool wantsToGo = body.IsInSpace() && IsMovingAlongPath() && charState == CharState::Move;
    if (body.IsBlocked(transform().position(), wantsToGo ? glm::length(Velocity()) : 0)) EndPath();
    body.SetWeight(activePath && activePath->affectY, ignoreGravity);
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
    body.Leap();  // one that was held in its place is free by now
}

// ---- Timelines

void Char::OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    if (std::exchange(isUnderTimelineControl, true)) return;
    EventManager::Call_OnCharacterTimeline(this, director, trackIndex, true);
}

void Char::OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex) {
    if (!std::exchange(isUnderTimelineControl, false)) return;
    EventManager::Call_OnCharacterTimeline(this, director, trackIndex, false);
}

}
