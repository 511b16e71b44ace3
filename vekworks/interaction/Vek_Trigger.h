#pragma once
#include <vector>

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/Registered.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Player;

ENUMERATION(TriggerDetects, Player, AnyObjectWithComponent, AnyObject, SetObject, AnyObjectWithTag)
ENUMERATION(TriggerReacts, OnlyDuringGameplay, OnlyDuringCutscenes, DuringCutscenesAndGameplay)
/// Touches need a body on one of the two objects; places need none.
ENUMERATION(TriggerDetectionMethod, RigidbodyCollision, TransformPosition)
ENUMERATION(TriggerType, OnEnter, Continuous, OnExit)

/// A list that runs when something comes into its object's shape, stays there or leaves it.
class Vek_Trigger : public Registered<Vek_Trigger, ActionList>, public ZoneListener {
public:
    COMPONENT(Vek_Trigger)

    FIELD(TriggerDetects, detects, TriggerDetects::Player);
    FIELD(Engine::Ref<Engine::SceneObject>, obToDetect);
    FIELD(std::string, detectComponent);  // classes or tags, with ";" between them
    FIELD(TriggerType, triggerType, TriggerType::OnEnter);
    FIELD(bool, cancelInteractions);  // the player stops on the way to a hotspot
    FIELD(TriggerReacts, triggerReacts, TriggerReacts::OnlyDuringGameplay);
    FIELD(TriggerDetectionMethod, detectionMethod, TriggerDetectionMethod::RigidbodyCollision);
    FIELD(bool, detectsPlayer, true);  // by its place, like the next ones
    FIELD(bool, detectsAllPlayers);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, obsToDetect);
    FIELD(int, objectParameterID, -1);  // of its asset, for the object

    void TurnOn();
    void TurnOff();
    bool IsOn() const;
    using ActionList::Interact;
    void Interact(Engine::SceneObject* collidingObject);
    void AddObjectToDetect(Engine::SceneObject* newObject);
    void RemoveObjectToDetect(Engine::SceneObject* oldObject);
    bool CheckForPoint(Engine::Vector3 position) const;

    void _Update();

    void onEnabled() override;
    void OnEnter(Engine::SceneObject& other) override { OnTouch(TriggerType::OnEnter, other); }
    void OnStay(Engine::SceneObject& other) override { OnTouch(TriggerType::Continuous, other); }
    void OnExit(Engine::SceneObject& other) override { OnTouch(TriggerType::OnExit, other); }

private:
    /// Something whose place is watched. The active player's follows whoever that is.
    struct Watched {
        Engine::Ref<Engine::SceneObject> object;
        bool isActivePlayer = false;
        bool lastFrameWithin = false;
    };

    void InitTrigger();
    void SwitchShape(bool on);
    bool WatchesAllPlayers() const;
    void OnPlayerSpawn(Player* player);
    void OnPlayerRemove(Player* player);
    void OnTouch(TriggerType type, Engine::SceneObject& other);
    void Detect(Engine::SceneObject* found);
    bool IsObjectCorrect(Engine::SceneObject* found) const;
    bool IsDetected(const Engine::SceneObject& found) const;
    bool Take(Engine::SceneObject* collidingObject);

    /// Something that touches, by a collider of its own or of one that it carries.
    struct Touching {
        Engine::Ref<Engine::SceneObject> thing, part;
    };

    std::vector<Watched> positionDetectObjects;
    std::vector<Touching> touching;
};

}
