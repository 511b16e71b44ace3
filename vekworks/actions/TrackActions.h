#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/save/remember/Remember.h"

// Actions on draggable objects and their tracks.
namespace Vek {

ENUMERATION(TrackCheckMethod, PositionValue, WithinTrackRegion)

class ActionMoveableCheck final : public ActionCheck {
public:
    ACTION(ActionMoveableCheck, Moveable, "Check held by player",
           "Queries whether or not a Draggable of PickUp object is currently being manipulated.")
    OBJECT(DragBase, dragObject, constantID, parameterID, runtimeDragObject);
    FACTORY(CreateNew, dragObject)

    bool CheckCondition() override;
};

class ActionTrackCheck final : public ActionCheck {
public:
    ACTION(ActionTrackCheck, Moveable, "Check track position",
           "Queries how far a Draggable object is along its track.")
    OBJECT(Moveable_Drag, dragObject, dragConstantID, dragParameterID, runtimeDragObject);
    OBJECT(DragTrack, dragTrack, dragTrackConstantID, dragTrackParameterID,
           runtimeDragTrack);  // the track that the object must be on
    FIELD(TrackCheckMethod, method, TrackCheckMethod::PositionValue);
    // ---- For PositionValue
    INPUT(float, checkPosition, checkPositionParameterID);  // 0 to 1; more after a full turn
    FIELD(float, errorMargin, 0.05f);                       // tolerance for EqualTo
    FIELD(IntCondition, condition, IntCondition::EqualTo);
    INPUT(int, snapID, snapParameterID);  // for WithinTrackRegion: id of the region
    FACTORY(CreateNew, dragObject, checkPosition, condition, errorMargin)
    static std::shared_ptr<ActionTrackCheck> CreateNew(Moveable_Drag* dragObject, int trackRegionID);

    bool CheckCondition() override;
};

class ActionTrackRegion final : public Action {
public:
    ACTION(ActionTrackRegion, Moveable, "Toggle track region", "Enables or disables a Track region")
    FIELD(Engine::Ref<DragTrack>, track);
    FIELD(int, trackConstantID);
    INPUT(int, trackRegionID, trackRegionParameterID);
    FIELD(bool, enable);
    FACTORY(CreateNew, track, trackRegionID, enable)

    float Run() override;
};

class ActionTrackSet final : public Action {
public:
    ACTION(
        ActionTrackSet, Moveable, "Set track position",
        "Moves a Draggable object along its track automatically to a specific point. The effect will be disabled "
        "once the object reaches the intended point, or the Action is run again with the speed value set as a "
        "negative number.")
    OBJECT(Moveable_Drag, dragObject, dragConstantID, dragParameterID, runtimeDragObject);
    FIELD(Engine::Ref<DragTrack>, newTrack);  // if set, the object first moves there at once
    FIELD(int, newTrackConstantID);
    INPUT(float, positionAlong, positionParameterID);  // 0 to 1; more after a full turn
    FIELD(float, speed, 200);                          // like the force of a player who drags it
    FIELD(bool, isInstant);
    FIELD(bool, removePlayerControl);  // otherwise a player who is dragging the object keeps hold of it
    FIELD(bool, stopOnCollide);        // stops in front of colliders on the layers in layerMask
    FIELD(int, layerMask);             // one bit per layer
    static std::shared_ptr<ActionTrackSet> CreateNew(Moveable_Drag* dragObject, float newTrackPosition,
                                                     float movementSpeed = 200, bool removePlayerControl = false,
                                                     bool stopUponCollision = false, int collisionLayer = 0,
                                                     bool waitUntilFinish = false);

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeDragObject); }
    Ongoing GoesOn() const override;
};

}
