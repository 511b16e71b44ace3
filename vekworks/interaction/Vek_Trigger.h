#pragma once
#include <vector>

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/Registered.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Player;

ENUMERATION(TriggerDetects, Player, AnyObjectWithComponent, AnyObject, SetObject, AnyObjectWithTag)
ENUMERATION(TriggerReacts, OnlyDuringGameplay, OnlyDuringCutscenes, DuringCutscenesAndGameplay)
/// RigidbodyCollision needs a body on one of the two objects; TransformPosition only compares positions.
ENUMERATION(TriggerDetectionMethod, RigidbodyCollision, TransformPosition)
ENUMERATION(TriggerType, OnEnter, Continuous, OnExit)

/// Runs its list when something enters, stays in or leaves the object's collider.
class Vek_Trigger : public Registered<Vek_Trigger, ActionList>, public ZoneListener {
public:
    COMPONENT(Vek_Trigger)

    FIELD(TriggerDetects, detects, TriggerDetects::Player);
    FIELD(Engine::Ref<Engine::SceneObject>, obToDetect);  // for SetObject
    FIELD(std::string, detectComponent);                  // class names or tags, separated by ";"
    FIELD(TriggerType, triggerType, TriggerType::OnEnter);
    FIELD(bool, cancelInteractions);  // the player stops walking to a hotspot
    FIELD(TriggerReacts, triggerReacts, TriggerReacts::OnlyDuringGameplay);
    FIELD(TriggerDetectionMethod, detectionMethod, TriggerDetectionMethod::RigidbodyCollision);
    FIELD(bool, detectsPlayer, true);  // for TransformPosition, which ignores `detects`
    FIELD(bool, detectsAllPlayers);    // not only the one that is controlled
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, obsToDetect);  // for TransformPosition
    /// Parameter of the list asset that receives the object. A list in the scene receives it in its first one.
    FIELD(int, objectParameterID, -1);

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
    void onDisabled() override;
    void OnEnter(Engine::SceneObject& other) override { OnTouch(TriggerType::OnEnter, other); }
    void OnStay(Engine::SceneObject& other) override { OnTouch(TriggerType::Continuous, other); }
    void OnExit(Engine::SceneObject& other) override { OnTouch(TriggerType::OnExit, other); }

private:
    /// Something whose position is checked. `isActivePlayer` follows the current player, whoever that is.
    struct Watched {
        Engine::Ref<Engine::SceneObject> object;
        bool isActivePlayer = false;
        bool lastFrameWithin = false;
    };

    void InitTrigger();
    void Watch(Engine::SceneObject& object);
    void Unwatch(const Engine::SceneObject* object);
    void SwitchShape(bool on);
    bool WatchesAllPlayers() const;
    void OnPlayerSpawn(Player* player);
    void OnPlayerRemove(Player* player);
    void OnTouch(TriggerType type, Engine::SceneObject& other);
    Engine::SceneObject* ThingOf(Engine::SceneObject& part) const;
    void Detect(Engine::SceneObject* found);
    bool IsObjectCorrect(Engine::SceneObject* found) const;
    bool IsDetected(const Engine::SceneObject& found) const;
    bool Take(Engine::SceneObject* collidingObject);

    std::vector<Watched> positionDetectObjects;
};

}
