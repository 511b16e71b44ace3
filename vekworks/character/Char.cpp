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
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

Char::Char() = default;
Char::~Char() = default;

void Char::onCreated() {
    if (turn2DCharactersIn3DSpace && SceneSettings::CameraPerspective() == CameraPerspective::TwoD)
        ReplaceChildren();
    actualRotation = newRotation = transform().rotation();
    originalScale = transform().localScale();
    prevHeight = transform().position().y;
    displayLineID = lineID;
    spriteDirectionData_.CalcDirections();
    FindBody();
    ownPath = get<Paths>();
    if (!ownPath) ownPath = &object().add<Paths>();
    followSortingMap = object().getBelow<FollowSortingMap>(true);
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
    hear(EventManager::OnStartSpeech_Alt, &Char::OnStartSpeech);
    hear(EventManager::OnStopSpeech_Alt, &Char::OnStopSpeech);
}

void Char::onStart() {
    Registered::onEnabled();  // for one that was there before the state handler
}

void Char::onDisabled() {
    Registered::onDisabled();
}

void Char::OnInitialiseScene() {
    headFacing = HeadFacing::None;
    lockDirection = lockScale = false;
    isLipSyncing = false;
    ReleaseSorting();
}

// ---- The frame

void Char::_Update() {
    headTurn.Update(*this);
    UpdateWallReduction();
    const float height = transform().position().y;
    heightChange = height - std::exchange(prevHeight, height);
    if (spriteChild) PrepareSpriteChild();
    UpdateAnimation();
    UpdateSpeed();
    UpdatePath();
    NoticeBlockedWay();
    UpdateWeight();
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
