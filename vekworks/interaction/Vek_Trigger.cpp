/*
 * Detects objects in a trigger's area and runs the trigger's action list. Touch callbacks go
 * through OnTouch, while _Update compares the positions of watched objects with the area; both end
 * in Detect, which checks the game state and the object before Interact passes it to the list and
 * starts it. The watch list is derived data that InitTrigger rebuilds from the fields on enabling
 * and on each switch, so lasting changes belong in obsToDetect. Code called from Detect may change
 * that list in the middle of a pass.
 */
#include "vekworks/interaction/Vek_Trigger.h"

#include <algorithm>

#include "engine/bodies/Collider3D.h"
#include "engine/core/Log.h"
#include "engine/core/Reader.h"
#include "engine/core/Split.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/SetParametersBase.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

using Engine::SceneObject;

namespace {

/// Classes or tags.
std::vector<std::string_view> namesIn(std::string_view detectComponent) {
    // Blanks around names and empty entries are dropped, so "Door; Lamp;" gives two names. The
    // views point into the given text and must not outlive it.
    std::vector<std::string_view> names = Engine::split(detectComponent, ';');
    for (std::string_view& name : names) name = Engine::trimmed(name);
    std::erase(names, "");
    return names;
}

void warnOfMissingClasses(const Vek_Trigger& trigger) {
    for (const std::string_view name : namesIn(trigger.detectComponent))
        if (!Engine::Classes::all().find(name))
            Engine::Log::warnOnce(VekDebug::PlaceOf(&trigger) +
                                  "/Vek_Trigger: " + Engine::Reader::noClass(std::string(name)));
}

}

void Vek_Trigger::onEnabled() {
    Registered::onEnabled();
    InitTrigger();
    hear(EventManager::OnPlayerSpawn, &Vek_Trigger::OnPlayerSpawn);
    hear(EventManager::OnPlayerRemove, &Vek_Trigger::OnPlayerRemove);
}

void Vek_Trigger::onDisabled() {
    ForgetInside();
    Registered::onDisabled();
}

// ---- Watched positions

bool Vek_Trigger::WatchesAllPlayers() const {
    // With a single possible player, the entry that follows the active one is enough.
    return detectsPlayer && detectsAllPlayers && SettingsManager::CanSwitchPlayers();
}

void Vek_Trigger::InitTrigger() {
    if (detects == TriggerDetects::AnyObjectWithComponent) warnOfMissingClasses(*this);
    if (!Colliders::exist(*this))
        VekDebug::LogWarning(
            "Trigger '" + object().name() + " cannot detect collisions because it has no Collider!", this);
    // Starting afresh also forgets who was within. Something already inside therefore counts as
    // entering at the next check, and turning the trigger off causes no exit.
    positionDetectObjects.clear();
    if (detectionMethod != TriggerDetectionMethod::TransformPosition) return;
    for (SceneObject* one : obsToDetect)
        if (one) Watch(*one);
    if (WatchesAllPlayers()) {
        for (Player* player : Engine::Scenes::findAll<Player>()) Watch(player->object());
    } else if (detectsPlayer) {
        // No object is stored: _Update looks up the current player each time, so a change of
        // player needs no rebuild.
        positionDetectObjects.push_back({.isActivePlayer = true});
    }
}

void Vek_Trigger::Watch(SceneObject& object) {
    // Adding the same object twice would make it fire twice per check. The entry for the active
    // player is left out of the comparison, as it holds no object.
    const bool isKnown = std::ranges::any_of(
        positionDetectObjects, [&](const Watched& one) { return !one.isActivePlayer && one.object == &object; });
    if (!isKnown) positionDetectObjects.push_back({.object = &object});
}

void Vek_Trigger::Unwatch(const SceneObject* object) {
    // Entries whose object no longer exists go too. The active player's entry has a null object by
    // design, so it must be exempt.
    std::erase_if(positionDetectObjects,
                  [&](const Watched& one) { return !one.isActivePlayer && (!one.object || one.object == object); });
}

void Vek_Trigger::AddObjectToDetect(SceneObject* newObject) {
    if (!newObject) return;
    // Kept in the field as well as in the watch list, since InitTrigger rebuilds the latter from
    // the former.
    if (!std::ranges::count(obsToDetect, newObject, &Engine::Ref<SceneObject>::get))
        obsToDetect.emplace_back(newObject);
    if (detectionMethod == TriggerDetectionMethod::TransformPosition) Watch(*newObject);
}

void Vek_Trigger::RemoveObjectToDetect(SceneObject* oldObject) {
    std::erase_if(obsToDetect, [&](const auto& one) { return !one || one == oldObject; });
    Unwatch(oldObject);
}

void Vek_Trigger::OnPlayerSpawn(Player* player) {
    // Players that spawn later would otherwise be missed, because InitTrigger only finds those
    // present when it runs.
    if (detectionMethod == TriggerDetectionMethod::TransformPosition && WatchesAllPlayers())
        Watch(player->object());
}
void Vek_Trigger::OnPlayerRemove(Player* player) {
    if (WatchesAllPlayers()) Unwatch(&player->object());
}

// ---- On and off

void Vek_Trigger::SwitchShape(bool on) {
    // Resets the watch list before the collider changes, so both switching on and switching off
    // start with nobody inside.
    InitTrigger();
    if (Colliders::exist(*this)) return Colliders::turn(*this, on);
    VekDebug::LogWarning(
        "Cannot turn " + object().name() + (on ? " on" : " off") + " because it has no Collider component.", this);
}

void Vek_Trigger::TurnOn() {
    SwitchShape(true);
}

void Vek_Trigger::TurnOff() {
    SwitchShape(false);  // whatever was inside no longer counts
}

bool Vek_Trigger::IsOn() const {
    return Colliders::areOn(*this);
}

// ---- Detection

bool Vek_Trigger::CheckForPoint(Engine::Vector3 position) const {
    // A touch shape takes precedence over a collider. Either one, when disabled, contains nothing.
    if (const auto* shape = get<Engine::TouchShape>()) return shape->isEnabled() && shape->contains(position);
    const auto* collider = get<Engine::Collider3D>();
    if (!collider || !collider->isEnabled()) return false;
    const Engine::Bounds bounds = collider->bounds();
    // Clamping leaves a point unchanged exactly when it lies in the box, edges included. With
    // bounds from 0 to 2 on each axis, (1, 3, 1) becomes (1, 2, 1) and is outside, while (2, 2, 2)
    // is inside. It is the bounding box that counts, not the collider's exact form.
    return glm::clamp(position, bounds.lowest, bounds.highest) == position;
}

void Vek_Trigger::_Update() {
    for (size_t i = 0; i < positionDetectObjects.size(); ++i) {
        // A copy and an index, not a reference or iterator: Detect can run code that adds or
        // removes entries, which would invalidate them.
        Watched watched = positionDetectObjects[i];
        if (watched.isActivePlayer)
            watched.object = KickStarter::player() ? &KickStarter::player()->object() : nullptr;
        if (!watched.object) continue;
        const bool isWithin = CheckForPoint(watched.object->transform().position());
        // The new state is stored before Detect, so it is already up to date for whatever that
        // sets off. For an object outside, inside, inside, outside, OnEnter fires at the second
        // check, OnExit at the fourth and Continuous at the second and third.
        const bool wasWithin = std::exchange(positionDetectObjects[i].lastFrameWithin, isWithin);
        bool fires = isWithin;
        if (triggerType == TriggerType::OnEnter) fires = isWithin && !wasWithin;
        if (triggerType == TriggerType::OnExit) fires = !isWithin && wasWithin;
        if (fires) Detect(watched.object);
    }
}

/// The object to which the touched part belongs, if that is detected.
SceneObject* Vek_Trigger::ThingOf(SceneObject& part) const {
    SceneObject* thing = Colliders::thingOf(part);
    // Falling back to the part lets a trigger detect a child object in its own right when its
    // owner doesn't match.
    return thing && IsDetected(*thing) ? thing : &part;
}

/// An object enters with its first collider and exits with its last. Nothing exits from a trigger that is turned off.
void Vek_Trigger::OnTouch(TriggerType type, SceneObject& other) {
    if (type != triggerType || detectionMethod != TriggerDetectionMethod::RigidbodyCollision || !IsOn()) return;
    SceneObject* thing = ThingOf(other);
    std::vector<SceneObject*> parts;  // of the same thing
    for (Engine::Component* collider : Inside())
        if (collider && ThingOf(collider->object()) == thing) parts.push_back(&collider->object());
    // For a thing with two colliders, the first to enter makes the count 1 and fires, the second
    // makes it 2 and doesn't. On leaving, the count falls to 1, then 0, and only the last fires.
    // While staying, each collider reports, so only the first listed one counts. This relies on
    // Inside() being updated before the callback.
    const bool fires = type == TriggerType::OnEnter  ? parts.size() == 1
                       : type == TriggerType::OnExit ? parts.empty()
                                                     : parts.front() == &other;
    if (fires) Detect(thing);
}

void Vek_Trigger::Detect(SceneObject* found) {
    // If the list restarted at every step, it would never get past its first wait.
    if (triggerType == TriggerType::Continuous && (IsRunning() || IsDelayed())) return;
    if (IsObjectCorrect(found)) Interact(found);
}

bool Vek_Trigger::IsObjectCorrect(SceneObject* found) const {
    const StateHandler& states = KickStarter::stateHandler();
    if (!found || states.AreTriggersDisabled()) return false;
    // Objects put in place while a saved game loads must not set off triggers.
    if (KickStarter::saveSystem().loadingGame() != LoadingGame::No) return false;
    const GameState state = states.gameState();
    if (state == GameState::Paused) return false;
    if (triggerReacts == TriggerReacts::OnlyDuringGameplay && state != GameState::Normal) return false;
    if (triggerReacts == TriggerReacts::OnlyDuringCutscenes && states.IsInGameplay()) return false;
    // Watched positions were already chosen through the fields for that method, so `detects` is
    // not consulted.
    return detectionMethod == TriggerDetectionMethod::TransformPosition || IsDetected(*found);
}

bool Vek_Trigger::IsDetected(const SceneObject& found) const {
    const auto isNamed = [&](const auto& matches) {
        return std::ranges::any_of(namesIn(detectComponent), matches);
    };
    switch (detects) {
        case TriggerDetects::Player: {
            const auto* player = found.get<Player>();
            return player && (detectsAllPlayers || player == KickStarter::player());
        }
        case TriggerDetects::AnyObject:
            return true;
        case TriggerDetects::SetObject:
            return obToDetect == &found;
        case TriggerDetects::AnyObjectWithTag:
            return isNamed([&](std::string_view name) { return found.tag() == name; });
        case TriggerDetects::AnyObjectWithComponent:
            return isNamed([&](std::string_view name) {
                const Engine::Class* type = Engine::Classes::all().find(name);
                // A name without a class matches nothing; InitTrigger has warned about it.
                return type && found.get(*type);
            });
    }
    return false;
}

// ---- Running

void Vek_Trigger::Interact(SceneObject* collidingObject) {
    // Walking and selection are ended before the event, so listeners find them settled. The event
    // is raised even if Take then refuses the object. A null object skips Take, and the list runs
    // with its parameters as they are.
    if (!isActive()) return;
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (interaction && cancelInteractions && interaction->GetHotspotMovingTo()) interaction->StopMovingToHotspot();
    if (interaction && actionListType == ActionListType::PauseGameplay) interaction->DeselectHotspot(false);
    EventManager::Call_OnRunTrigger(this, collidingObject);
    if (!collidingObject || Take(collidingObject)) Interact();
}

/// Passes the object to the list. If that isn't possible, returns false and the list doesn't run.
bool Vek_Trigger::Take(SceneObject* collidingObject) {
    std::vector<ActionParameter>* own = RunParameters();
    // A list without parameters has nothing to receive the object and runs anyway.
    if (!own || own->empty()) return true;
    // In the scene, a first parameter that can't hold the object keeps the list from running. For
    // an asset the result is ignored, and a negative objectParameterID means that nothing is
    // passed.
    if (source == ActionListSource::InScene) return SetParametersBase::AssignObject(&own->front(), collidingObject);
    if (objectParameterID >= 0) SetParametersBase::AssignObject(GetParameter(objectParameterID), collidingObject);
    return true;
}

}
