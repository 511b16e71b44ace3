/*
 * Moves, turns, scales, reparents, teleports, adds and removes scene objects as steps of an action
 * list. Run works on the runtime fields, so AssignValues has to fill them beforehand. An action
 * that takes time returns Again() and is run once more with isRunning set, until it returns
 * Done(); a plain 0 lets the list go on at once. Teleporting and adding start from a default
 * place, which GetPlace can replace with one that counts from another object. Objects are taken
 * away through the scene changer's deletion schedule instead of being destroyed on the spot.
 */
#include "vekworks/actions/TransformActions.h"

#include <algorithm>
#include <glm/gtc/quaternion.hpp>

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/Rotation.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Transform;
using Engine::Vector3;

// ---- ActionTransform

std::shared_ptr<ActionTransform> ActionTransform::CreateNew(Moveable* objectToMove, Marker* markerToMoveTo,
                                                            bool inWorldSpace, float transitionTime,
                                                            MoveMethod moveMethod, const Engine::Curve& timeCurve,
                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionTransform>();
    made->linkedProp = objectToMove;
    made->marker = markerToMoveTo;
    made->inWorldSpace = inWorldSpace;
    made->transitionTime = transitionTime;
    // In this mode Move returns before it reads newVector, toBy or setVectorMethod, so they can
    // keep their defaults.
    made->transformType = TransformType::CopyMarker;
    made->moveMethod = moveMethod;
    made->timeCurve = timeCurve;
    made->willWait = waitUntilFinish;
    return made;
}

// The first call starts the movement, and later ones with isRunning set only ask whether it still
// goes on. If the list doesn't wait, there is no later call and the Moveable carries on by itself.
float ActionTransform::Run() {
    if (isRunning) {
        // The object is looked up again, because it can be gone or switched off by now; either
        // ends the wait.
        const Moveable* moved = runtimeLinkedProp;  // it never arrives if it is inactive
        return moved && moved->isActive() && moved->IsMoving(transformType) ? Again() : Done();
    }
    if (runtimeLinkedProp) {
        // A negative time counts as 0 here.
        Move(std::max(transitionTime, 0.0f));
        // Move may stretch or shorten the duration when scaleDuration is set, so the end of the
        // wait is found by asking IsMoving and not by returning a number of seconds.
        return willWait && transitionTime > 0 ? Again() : 0;
    }
    // This point is reached only without a Moveable. The player is looked up just to name it in
    // the warning; another object without a Moveable is passed over silently.
    if (Player* player = isPlayer ? AssignPlayer(playerID, nullptr, -1) : nullptr)
        LogWarning("The player " + player->object().name() + " (Player) requires a Moveable component to be moved.",
                   player);
    return 0;
}

/// A way that counts from where the object is can only be gone again in a scene that opens anew.
bool ActionTransform::ChangesScene() const {
    // A By that is left over in toBy means nothing when a marker is copied, so the type has to be
    // tested as well.
    const bool isRelative = transformType != TransformType::CopyMarker && toBy == ToBy::By;
    return isForgotten(runtimeLinkedProp) && (!isRelative || KickStarter::settingsManager().reloadSceneWhenLoading);
}

Ongoing ActionTransform::GoesOn() const {
    // The kind is captured by value, so the test still asks about the movement that was started if
    // transformType changes later.
    const auto isMoving = [kind = transformType](const Moveable& moved) { return moved.IsMoving(kind); };
    return {runtimeLinkedProp.get(), isMoving, &Moveable::EndMovement};
}

// Turns the settings into one call of Moveable::Move. The caller must have checked
// runtimeLinkedProp; a missing marker leaves the object where it is.
void ActionTransform::Move(float seconds) {
    if (transformType == TransformType::CopyMarker) {
        if (runtimeMarker) runtimeLinkedProp->Move(*runtimeMarker, moveMethod, inWorldSpace, seconds, timeCurve);
        return;
    }
    Vector3 vector = newVector;
    // A missing variable counts as (0, 0, 0): with By the object stays as it is, with To it goes
    // to the origin or to zero angles or scale.
    if (setVectorMethod == SetVectorMethod::FromVector3Variable)
        vector = runtimeVariable ? runtimeVariable->Vector3Value() : Vector3(0);
    const Goal goal = FindGoal(vector);
    // With 2 seconds entered, a way of 10 units takes 2 * 10 / 5 = 4 seconds and a turn of 50
    // degrees takes 2 * 50 / 100 = 1 second. Scaling is measured in units too.
    if (scaleDuration) seconds *= goal.distance / (transformType == TransformType::Rotate ? 100 : 5);
    // World space is passed on only for a To movement that isn't scaling. FindGoal has already
    // turned a By movement into a local target, and reading that as a world position or rotation
    // would send a child object to the wrong place.
    runtimeLinkedProp->Move(
        goal.target, moveMethod, inWorldSpace && toBy == ToBy::To && transformType != TransformType::Scale, seconds,
        transformType, doEulerRotation && transformType == TransformType::Rotate, timeCurve, clearExisting);
}

// Finds the target for Moveable::Move and the length of the way, which matters only for
// scaleDuration. For To the target is the vector itself; for By it is the local state that the
// vector leads to.
ActionTransform::Goal ActionTransform::FindGoal(Vector3 vector) const {
    Transform& place = runtimeLinkedProp->transform();
    const bool isTurn = transformType == TransformType::Rotate;
    const auto angles = [&](bool inWorld) { return Engine::eulerOf(rotationOf(place.object(), inWorld)); };
    // Starts from the local state, which is the right base for every By movement; the branches
    // below swap it for scaling and for To in world space.
    Vector3 present = isTurn ? angles(false) : place.localPosition();
    if (transformType == TransformType::Scale)
        present = place.localScale();
    else if (toBy == ToBy::To && inWorldSpace)
        present = isTurn ? angles(true) : place.position();
    // The present state serves only to measure the way here, so it has to be in the same space as
    // the entered vector.
    if (toBy == ToBy::To) return {vector, glm::distance(vector, present)};

    // Counts the axes that are turned around: (0, 90, 0) gives 1 and (30, 90, 0) gives 2.
    const int axes = !Engine::isNear(vector.x, 0) + !Engine::isNear(vector.y, 0) + !Engine::isNear(vector.z, 0);
    // Around a single axis the sum is exact and keeps full turns: from (0, 10, 0) by (0, 720, 0)
    // the target is (0, 730, 0). A quaternion would lose the two turns.
    if (!isTurn || axes <= 1) return {present + vector, glm::length(vector)};
    // Euler angles around several axes can't simply be added, so this rotates the object and reads the result.
    const Quaternion before = place.localRotation();
    // With the new turn on the left, it goes around the world's axes and not the object's own.
    place.setRotation(Engine::rotationOf(vector) * place.rotation());
    const Vector3 turned = place.localEuler();
    // The object was turned only to read the angles. Without this it would start its movement
    // already at the target.
    place.setLocalRotation(before);
    // The way is the length of the entered angles, so (30, 40, 0) counts as 50 degrees.
    return {turned, glm::length(vector)};
}

// ---- ActionTransformRecord

std::shared_ptr<ActionTransformRecord> ActionTransformRecord::CreateNew(Engine::SceneObject* objectToRecord,
                                                                        TransformRecordType recordType,
                                                                        bool inWorldSpace,
                                                                        VariableLocation variableLocation,
                                                                        int variableID, Variables* variables) {
    auto made = std::make_shared<ActionTransformRecord>();
    made->obToRead = objectToRecord;
    made->transformRecordType = recordType;
    made->transformLocation = inWorldSpace ? GlobalLocal::Global : GlobalLocal::Local;
    made->variableLocation = variableLocation;
    made->variableID = variableID;
    made->variables = variables;
    return made;
}

// Copies one property of the object into the variable. If the object or the variable wasn't found,
// nothing is written and the list goes on.
float ActionTransformRecord::Run() {
    if (!runtimeObToRead || !runtimeVariable) return 0;
    const Transform& place = runtimeObToRead->transform();
    const bool inWorld = transformLocation == GlobalLocal::Global;
    Vector3 value(0);
    switch (transformRecordType) {
        case TransformRecordType::Position:
            value = inWorld ? place.position() : place.localPosition();
            break;
        case TransformRecordType::Rotation:
            // Stored as Euler angles, the form in which ActionTransform takes a rotation from a
            // Vector3 variable, so a recorded rotation can be used as a target there.
            value = Engine::eulerOf(rotationOf(*runtimeObToRead, inWorld));
            break;
        case TransformRecordType::Scale:
            value = inWorld ? place.scale() : place.localScale();
            break;
    }
    runtimeVariable->setVector3Value(value);
    // Upload follows the assignment so that it works with the new value and not the previous one.
    runtimeVariable->Upload(variableLocation, runtimeVariable.variables);
    return 0;
}

// ---- ActionParent

std::shared_ptr<ActionParent> ActionParent::CreateNew_SetParent(Engine::SceneObject* objectToParent,
                                                                Transform* newParent) {
    auto made = std::make_shared<ActionParent>();
    made->obToAffect = objectToParent;
    made->parentTransform = newParent;
    return made;
}

std::shared_ptr<ActionParent> ActionParent::CreateNew_ClearParent(Engine::SceneObject* objectToClear) {
    auto made = CreateNew_SetParent(objectToClear, nullptr);
    // Run returns in this mode before it reads the parent, position or rotation, so the null
    // parent above has no further effect.
    made->parentAction = ParentAction::ClearParent;
    return made;
}

// Changes the parent and then, if wanted, the position and rotation below it. Objects for which
// KickStarter::IsEngine holds are left alone in both modes.
float ActionParent::Run() {
    if (!runtimeObToAffect || KickStarter::IsEngine(*runtimeObToAffect)) return 0;
    if (parentAction == ParentAction::ClearParent) {
        runtimeObToAffect->setParent(nullptr);
        return 0;
    }
    // The parent comes first because the position and rotation below count from it. A parent that
    // wasn't found takes the object out of its present one, just as ClearParent does.
    runtimeObToAffect->setParent(runtimeParentTransform ? &runtimeParentTransform->object() : nullptr);
    if (setPosition) runtimeObToAffect->transform().setLocalPosition(newPosition);
    // A zero vector has no direction and can't be normalized, so it leaves the rotation unchanged.
    if (setRotation && newRotation != Vector3(0)) {
        const Vector3 direction = glm::normalize(newRotation);
        // Within about 0.8 degrees of straight up or down, the usual up vector (0, 1, 0) is nearly
        // parallel to the direction and fixes no sideways axis. Looking straight up then takes (0,
        // 0, -1) as up, and looking straight down takes (0, 0, 1).
        const bool isSteep = std::abs(direction.y) > 0.9999f;
        // The namespace is needed, because the field setRotation hides the function of that name
        // inside this class.
        Vek::setRotation(*runtimeObToAffect,
                         glm::quatLookAtLH(direction, isSteep ? Vector3(0, 0, -direction.y) : Vector3(0, 1, 0)),
                         false);
    }
    return 0;
}

// ---- ActionTeleport

std::shared_ptr<ActionTeleport> ActionTeleport::CreateNew(Engine::SceneObject* objectToMove,
                                                          Marker* markerToTeleportTo, bool copyRotation) {
    auto made = std::make_shared<ActionTeleport>();
    made->obToMove = objectToMove;
    made->teleporter = markerToTeleportTo;
    made->copyRotation = copyRotation;
    return made;
}

// Takes the marker's place, lets GetPlace adjust it, then turns and moves the object. Both the
// object and the marker have to be found, or nothing happens and no event is sent.
float ActionTeleport::Run() {
    if (!runtimeObToMove || !runtimeTeleporter) return 0;
    Place place{runtimeTeleporter->Position(), runtimeTeleporter->RotationFor(*runtimeObToMove)};
    const Player* player = KickStarter::player();
    const bool isActivePlayer = player && &player->object() == runtimeObToMove;
    // The active player can't be placed relative to itself, so in that case the marker's own place
    // is used.
    if (!isActivePlayer || positionRelativeTo != PositionRelativeTo::RelativeToPlayer) place = GetPlace(place);
    Transform& moved = runtimeObToMove->transform();
    if (copyRotation) setRotation(*runtimeObToMove, place.rotation);
    // A Character is moved through its own Teleport, which can deal with a path it is walking;
    // setting the transform alone would leave that path as it was.
    if (auto* character = runtimeObToMove->get<Char>()) {
        if (copyRotation) {
            character->SetLookDirection(runtimeTeleporter->ForwardDirection(), true);
            character->Halt();
        }
        character->Teleport(place.position, recalculateActivePathFind);
    } else {
        moved.setPosition(place.position);
    }
    const MainCamera* mainCamera = KickStarter::mainCamera();
    // The camera may jump only after the player has arrived, or it would settle on the old
    // position.
    if (isActivePlayer && snapCamera && mainCamera && mainCamera->attachedCamera)
        mainCamera->attachedCamera->MoveCameraInstant();
    // Sent last, so that listeners find the object at its new place.
    EventManager::Call_OnTeleport(runtimeObToMove);
    return 0;
}

// ---- ActionInstantiate

std::shared_ptr<ActionInstantiate> ActionInstantiate::CreateNew_Add(Engine::Template* prefabToAdd) {
    auto made = std::make_shared<ActionInstantiate>();
    made->linkedTemplate = prefabToAdd;
    return made;
}

std::shared_ptr<ActionInstantiate> ActionInstantiate::CreateNew_Remove(Engine::SceneObject* objectToRemove) {
    auto made = std::make_shared<ActionInstantiate>();
    made->invAction = InvAction::Remove;
    made->sceneObject = objectToRemove;
    return made;
}

std::shared_ptr<ActionInstantiate> ActionInstantiate::CreateNew_Replace(Engine::Template* prefabToAdd,
                                                                        Engine::SceneObject* objectToRemove) {
    // Starting from an addition sets linkedTemplate; the mode and the object to remove then turn
    // it into a replacement.
    auto made = CreateNew_Add(prefabToAdd);
    made->invAction = InvAction::Replace;
    made->replaceSceneObject = objectToRemove;
    return made;
}

void ActionInstantiate::AssignValues(ActionParameters* parameters) {
    RelativeAction::AssignValues(parameters);
    runtimeTemplate = AssignObject(parameters, parameterID, linkedTemplate.get());
    // A parameter can also name an inventory item, whose linkedTemplate then takes precedence,
    // even if it is null. An unknown item leaves the template found above.
    const ActionParameter* given = GetParameterWithID(parameters, parameterID);
    if (given && given->parameterType == ParameterType::InventoryItem)
        if (const InvItem* item = InventoryManager::FindItem(given->intValue))
            runtimeTemplate = item->linkedTemplate;
}

/// Without a number, an added object would be there twice in a scene that doesn't open anew.
bool ActionInstantiate::ChangesScene() const {
    if (invAction == InvAction::Remove) return isForgotten(runtimeSceneObject);
    const auto* number = runtimeTemplate ? runtimeTemplate->object().get<ConstantID>() : nullptr;
    // A number of 0 counts as none, as it does in IsPresent.
    return number && number->constantID && isForgotten(number);
}

void ActionInstantiate::Reset(ActionList* list) {
    RelativeAction::Reset(list);
    // A list that is reset while a template is still loading would otherwise keep hold of the
    // load.
    load.release();
}

// Removal is done in one call. With an address, the first call starts the load and further calls
// wait for it; the object is added in the call that finds it done.
float ActionInstantiate::Run() {
    if (invAction == InvAction::Remove) {
        KickStarter::sceneChanger().ScheduleForDeletion(runtimeSceneObject);
        return 0;
    }
    if (referenceByAddress && !assetAddress.empty()) {
        // Without this test, each call would start the load again and the wait could not end.
        if (!isRunning) load = Engine::Assets::loadAsync(assetAddress);
        if (!load.isDone()) return Again();
        runtimeTemplate = load.result<Engine::Template>();
        load.release();
        // A failed load ends the action before AddOrReplace, so in Replace mode the old object
        // stays.
        if (!runtimeTemplate) {
            LogWarning("There is no template at the address \"" + assetAddress + "\"");
            return Done();
        }
    }
    AddOrReplace();
    return Done();
}

// A skipped list can't wait over several calls, so the template is loaded in one go here instead
// of through load. If there is none, AddOrReplace returns without adding anything.
void ActionInstantiate::Skip() {
    if (invAction == InvAction::Remove) {
        Run();
        return;
    }
    if (referenceByAddress && !assetAddress.empty())
        runtimeTemplate = Engine::Assets::load<Engine::Template>(assetAddress);
    AddOrReplace();
}

void ActionInstantiate::AddOrReplace() {
    if (!runtimeTemplate) return;
    const Engine::SceneObject& original = runtimeTemplate->object();
    // The template's own position and rotation are the default for an added object.
    Place place{original.transform().position(), original.transform().rotation()};
    if (invAction == InvAction::Replace) {
        if (!runtimeReplaceSceneObject)
            return LogWarning("Cannot perform swap because the object to remove was not found in the scene.");
        const Transform& replaced = runtimeReplaceSceneObject->transform();
        place = {replaced.position(), replaced.rotation()};
        // The old object may still be in the scene when IsPresent looks, which is why IsPresent
        // leaves it out.
        KickStarter::sceneChanger().ScheduleForDeletion(runtimeReplaceSceneObject);
    } else {
        place = GetPlace(place);
    }
    if (!IsPresent(original)) InstantiateObject(original, place);
}

// Looks for another active object with the template's number. Without a number it warns and
// answers false, so the copy is added.
bool ActionInstantiate::IsPresent(const Engine::SceneObject& original) const {
    const auto* number = original.get<ConstantID>();
    if (!number || !number->constantID) {
        LogWarning(original.name() + " has no Constant ID, so it isn't clear whether it is already in the scene.");
        return false;
    }
    const auto isOther = [&](const Transform* one) {
        // In Replace mode the object on its way out mustn't block its successor, which may well
        // bear the same number.
        const bool isReplaced = invAction == InvAction::Replace && &one->object() == runtimeReplaceSceneObject;
        return !isReplaced && one->object().isActive();
    };
    if (std::ranges::none_of(ConstantID::GetComponents<Transform>(number->constantID), isOther)) return false;
    const auto* remembered = original.get<RememberTransform>();
    if (remembered && remembered->saveScenePresence && !remembered->linkedPrefabID)
        LogWarning(original.name() +
                   " cannot be instantiated, as it is already present in the scene. For several of "
                   "them, its Remember Transform needs a linked template ID.");
    else
        Log(original.name() + " won't be instantiated, as it is already present in the scene.");
    return true;
}

void ActionInstantiate::InstantiateObject(const Engine::SceneObject& original, const Place& place) {
    // The copy is only activated at its final position, because some components store where they start.
    Engine::SceneObject& cradle = Engine::SceneObject::make("");
    // Below an inactive parent the copy is inactive as well, whatever its own flag says, so that
    // flag needn't be touched.
    cradle.setActive(false);
    Engine::SceneObject& added = Engine::SceneObject::copy(original, &cradle);
    added.transform().setPosition(place.position);
    added.transform().setRotation(place.rotation);
    // Leaving the cradle is what activates the copy, so its position and rotation have to be set
    // before.
    added.setParent(nullptr);
    // Only now is the cradle empty; destroyed earlier, it would take the copy with it.
    Engine::destroyNow(&cradle);

    if (auto* remembered = added.get<RememberTransform>()) remembered->OnSpawn();
    // Only an addition fills the parameter; after a replacement it keeps its earlier value.
    if (ActionParameter* receiver = parentList ? parentList->GetParameter(spawnedObjectParameterID) : nullptr;
        receiver && invAction == InvAction::Add)
        receiver->SetValue(&added);
}

}
