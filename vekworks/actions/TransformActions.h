/*
 * Declares the settings of actions that act on an object's transform, parent or presence, along
 * with the functions that run them. OBJECT and VARIABLE lines pair an entered reference and its
 * IDs with a runtime field: the CreateNew functions fill the entered one, and Run reads the
 * runtime one. OR_PLAYER lets the player take the object's place in that same runtime field.
 * Values declared with INPUT have no second field, so Run reads them directly. ActionTeleport and
 * ActionInstantiate build on RelativeAction, since their places can count from another object.
 */
#pragma once
#include <optional>

#include "engine/scene/SceneReader.h"
#include "vekworks/actions/RelativeAction.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scenery/Marker.h"

// Actions that place, move, turn, add and remove objects.
namespace Vek {

// The first value of each of these is the one that its field below starts with.
// ActionParent::CreateNew_SetParent relies on this, as it doesn't set parentAction.
ENUMERATION(SetVectorMethod, EnteredHere, FromVector3Variable)
ENUMERATION(ToBy, To, By)
ENUMERATION(TransformRecordType, Position, Rotation, Scale)
ENUMERATION(ParentAction, SetParent, ClearParent)

class ActionTransform final : public Action {
public:
    ACTION(ActionTransform, Object, "Transform",
           "Moves, turns or scales a Moveable object over time, to a value, by a value or to a Marker.")
    OBJECT(Moveable, linkedProp, constantID, parameterID, runtimeLinkedProp);
    // One parameter serves for both the object and the player. A player without a Moveable leaves
    // the runtime field null, and Run then warns.
    OR_PLAYER(runtimeLinkedProp, isPlayer, playerID, parameterID);
    // Decides which fields count: CopyMarker ignores newVector, toBy, scaleDuration,
    // doEulerRotation and clearExisting, and the other types ignore the marker.
    FIELD(TransformType, transformType, TransformType::Translate);
    // By adds to the present local value, for scaling too: a scale of (1, 1, 1) by (1, 0, 0)
    // becomes (2, 1, 1).
    FIELD(ToBy, toBy, ToBy::To);
    FIELD(SetVectorMethod, setVectorMethod, SetVectorMethod::EnteredHere);
    // Units, degrees or scale factors, depending on transformType. Not used when the vector comes
    // from a variable.
    INPUT(Engine::Vector3, newVector, newVectorParameterID, 0, 0, 0);
    VARIABLE(variableLocation, vectorVarID, vectorVarParameterID, variables, variablesConstantID, runtimeVariable);
    OBJECT(Marker, marker, markerID, markerParameterID, runtimeMarker);  // for CopyMarker
    // Has no effect on a By movement or on scaling, which work with local values.
    FIELD(bool, inWorldSpace);         // whether entered or marker positions and rotations are in world space
    FIELD(bool, doEulerRotation);      // interpolates the Euler angles instead of turning the shortest way
    FIELD(bool, clearExisting, true);  // ends its other movements, such as a turn while it moves
    // At 0 or less, the list doesn't wait even if willWait is set.
    INPUT(float, transitionTime, transitionTimeParameterID);  // seconds
    FIELD(bool, scaleDuration);                               // the time is for 5 units or 100 degrees
    FIELD(MoveMethod, moveMethod, MoveMethod::Linear);
    FIELD(Engine::Curve, timeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // for MoveMethod::CustomCurve
    // An action made here moves with MoveMethod::Smooth unless told otherwise, while the field
    // alone starts as Linear. The curve can stay empty for methods other than CustomCurve.
    static std::shared_ptr<ActionTransform> CreateNew(Moveable* objectToMove, Marker* markerToMoveTo,
                                                      bool inWorldSpace = true, float transitionTime = 1,
                                                      MoveMethod moveMethod = MoveMethod::Smooth,
                                                      const Engine::Curve& timeCurve = {},
                                                      bool waitUntilFinish = false);

    float Run() override;
    bool ChangesScene() const override;
    Ongoing GoesOn() const override;

private:
    // The target is in the space that Move passes on to the Moveable; the distance is in units, or
    // in degrees for a turn.
    struct Goal {
        Engine::Vector3 target;
        float distance;
    };
    // Expects runtimeLinkedProp to be set, as does FindGoal.
    void Move(float seconds);
    // Doesn't change the action, but may turn the object for a moment and turn it back to work out
    // a combined rotation.
    Goal FindGoal(Engine::Vector3 vector) const;
};

class ActionTransformRecord final : public Action {
public:
    // The counterpart of an ActionTransform that reads its vector from a variable: what is
    // recorded here can be the target there, if both use the same space.
    ACTION(ActionTransformRecord, Object, "Record transform",
           "Records an object's position, rotation or scale in a Vector3 variable.")
    OBJECT(Engine::SceneObject, obToRead, obToReadConstantID, obToReadParameterID, runtimeObToRead);
    OR_PLAYER(runtimeObToRead, isPlayer, playerID, obToReadParameterID);
    FIELD(TransformRecordType, transformRecordType, TransformRecordType::Position);
    // Global reads world values, and Local reads those relative to the parent.
    FIELD(GlobalLocal, transformLocation, GlobalLocal::Global);
    VARIABLE(variableLocation, variableID, variableParameterID, variables, variablesConstantID, runtimeVariable);
    static std::shared_ptr<ActionTransformRecord> CreateNew(Engine::SceneObject* objectToRecord,
                                                            TransformRecordType recordType, bool inWorldSpace,
                                                            VariableLocation variableLocation, int variableID,
                                                            Variables* variables = nullptr);

    float Run() override;
};

class ActionParent final : public Action {
public:
    ACTION(ActionParent, Object, "Set parent",
           "Makes an object a child of another one, or removes it from its parent.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Engine::SceneObject, obToAffect, obToAffectID, obToAffectParameterID, runtimeObToAffect);
    // The player has a parameter of its own here, whereas the other actions share one between the
    // object and the player.
    OR_PLAYER(runtimeObToAffect, isPlayer, playerID, playerParameterID);
    FIELD(ParentAction, parentAction, ParentAction::SetParent);
    OBJECT(Engine::Transform, parentTransform, parentTransformID, parentTransformParameterID,
           runtimeParentTransform);
    // This and the rotation below apply only when a parent is set; ClearParent returns before
    // them.
    FIELD(bool, setPosition);
    FIELD(Engine::Vector3, newPosition, 0, 0, 0);  // relative to the parent
    FIELD(bool, setRotation);
    // Its length doesn't matter, so (0, 0, 5) faces the same way as (0, 0, 1). Zero leaves the
    // rotation as it is.
    FIELD(Engine::Vector3, newRotation, 0, 0, 0);  // direction to face, relative to the parent
    static std::shared_ptr<ActionParent> CreateNew_SetParent(Engine::SceneObject* objectToParent,
                                                             Engine::Transform* newParent);
    static std::shared_ptr<ActionParent> CreateNew_ClearParent(Engine::SceneObject* objectToClear);

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeObToAffect); }
};

class ActionTeleport final : public RelativeAction {
public:
    ACTION(ActionTeleport, Object, "Teleport",
           "Instantly moves an object or a Character to a Marker, whose position can count from another object.")
    OBJECT(Engine::SceneObject, obToMove, obToMoveID, obToMoveParameterID, runtimeObToMove);
    OR_PLAYER(runtimeObToMove, isPlayer, playerID, obToMoveParameterID);
    OBJECT(Marker, teleporter, markerID, markerParameterID, runtimeTeleporter);
    /// A walking character finds a new path to its destination, unless copyRotation stops it.
    FIELD(bool, recalculateActivePathFind);
    FIELD(bool, snapCamera);  // if the player was moved
    // Besides turning the object, this makes a Character take the marker's forward direction and
    // halt.
    FIELD(bool, copyRotation);
    static std::shared_ptr<ActionTeleport> CreateNew(Engine::SceneObject* objectToMove, Marker* markerToTeleportTo,
                                                     bool copyRotation = false);

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeObToMove); }
};

class ActionInstantiate final : public RelativeAction {
public:
    ACTION(ActionInstantiate, Object, "Add or remove",
           "Adds copies of templates to the scene, removes objects from it, or replaces one.")
    INNER_ENUMERATION(InvAction, Add, Remove, Replace)

    FIELD(InvAction, invAction, InvAction::Add);
    // Only a default: a parameter, an inventory item or a loaded address can put another template
    // into runtimeTemplate.
    FIELD(Engine::Ref<Engine::Template>, linkedTemplate);                                   // to add
    // Its parameterID also serves for the template to add, so the kind of parameter has to fit
    // invAction.
    OBJECT(Engine::SceneObject, sceneObject, constantID, parameterID, runtimeSceneObject);  // to remove
    // Counts only if assetAddress isn't empty; otherwise the linked template is used.
    FIELD(bool, referenceByAddress);  // load the template by its address when the action runs
    INPUT(std::string, assetAddress, assetAddressParameterID);
    OBJECT(Engine::SceneObject, replaceSceneObject, replaceConstantID, replaceParameterID,
           runtimeReplaceSceneObject);         // is removed when the new object is added
    // Filled when invAction is Add, and left alone by Replace.
    FIELD(int, spawnedObjectParameterID, -1);  // parameter of this list that receives the new object
    static std::shared_ptr<ActionInstantiate> CreateNew_Add(Engine::Template* prefabToAdd);
    static std::shared_ptr<ActionInstantiate> CreateNew_Remove(Engine::SceneObject* objectToRemove);
    static std::shared_ptr<ActionInstantiate> CreateNew_Replace(Engine::Template* prefabToAdd,
                                                                Engine::SceneObject* objectToRemove);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    bool ChangesScene() const override;
    void Reset(ActionList* list) override;

private:
    void AddOrReplace();
    bool IsPresent(const Engine::SceneObject& original) const;  // apart from the one that is replaced
    void InstantiateObject(const Engine::SceneObject& original, const Place& place);

    // What this run adds. AssignValues sets it, and Run or Skip overwrites it when the template is
    // loaded by its address.
    Engine::Ref<Engine::Template> runtimeTemplate;
    // Lives across the calls of Run while the template is loading. Run releases it once it is
    // done, and Reset does so if the list stops earlier.
    Engine::AssetLoad load;
};

}
