/*
 * Declares the actions that send a character along a route or turn it. Each one names its
 * character in the same way, through OBJECT() or, with isPlayer, through OR_PLAYER(), and both
 * fill one runtime pointer that the rest of the class works with. Run() carries out the action,
 * and GoesOn() describes whatever is still under way afterwards. ChangesScene() depends on
 * isForgotten() for that character, so the answer can differ between two actions of the same type.
 */
#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/character/Player.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scenery/Marker.h"

// Actions that move and turn characters.
namespace Vek {

// These enumerations have to stay scoped, because StopMoving occurs in both OnReachTimeLimit and
// MovePathMethod and the two would clash as plain names in this namespace.
ENUMERATION(CharFaceType, Body, Head)
ENUMERATION(RelativeTo, Camera, Character)
ENUMERATION(OnReachTimeLimit, TeleportToDestination, StopMoving)
ENUMERATION(MovePathMethod, MoveOnNewPath, StopMoving, ResumeLastSetPath)

class ActionCharPathFind final : public Action {
public:
    ACTION(ActionCharPathFind, Character, "Move to point",
           "Moves a Character to a Marker, either in a straight line or around obstacles.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeChar);
    // Writes to the same runtimeChar as the line above, so later code needn't care whether the
    // character was given directly or is a player.
    OR_PLAYER(runtimeChar, isPlayer, playerID, playerParameterID);
    OBJECT(Marker, marker, markerID, markerParameterID, runtimeMarker);
    FIELD(PathSpeed, speed, PathSpeed::Walk);
    FIELD(bool, pathFind, true);                    // otherwise straight there
    FIELD(bool, doFloat);                           // not used
    FIELD(bool, doTimeLimit);                       // only if willWait is set
    INPUT(float, maxTime, maxTimeParameterID, 10);  // seconds
    FIELD(OnReachTimeLimit, onReachTimeLimit, OnReachTimeLimit::TeleportToDestination);
    FIELD(bool, faceAfter);  // on arrival, turns to face the marker's direction
    // Takes neither the time limit nor its settings. Code that wants a limit has to set
    // doTimeLimit, maxTime and onReachTimeLimit on the action it gets back, and must pass willWait
    // as true for the limit to count.
    FACTORY(CreateNew, charToMove, marker, speed, pathFind, willWait, faceAfter)

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeChar); }
    Ongoing GoesOn() const override;

private:
    float Continue();
    void FaceAfter();
    // Target() and Route() are const, so they can't disturb the timer or the facing flag below and
    // may be called at any point of a move.
    Engine::Vector3 Target() const;
    std::vector<Engine::Vector3> Route() const;

    // Kept in the action itself, so both values last from one call to the next. A further run of
    // the same action meets what the last one left, unless they are reset.
    float currentTimer = 0;
    bool isFacingAfter = false;
};

class ActionCharMove final : public Action {
public:
    ACTION(ActionCharMove, Character, "Move along path",
           "Moves the Character along a pre-determined path. Will adhere to the speed setting selected in the "
           "relevant Paths object. Can also be used to stop a character from moving, or resume moving along a path "
           "if it was previously stopped.")
    FIELD(MovePathMethod, movePathMethod, MovePathMethod::MoveOnNewPath);
    FIELD(int, playerParameterID, -1);
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeChar);
    OR_PLAYER(runtimeChar, isPlayer, playerID, playerParameterID);
    OBJECT(Paths, movePath, movePathID, movePathParameterID, runtimeMovePath);
    FIELD(bool, stopInstantly);  // for StopMoving; also ends its turning
    FIELD(bool, doTeleport);     // to the start of the path first
    FIELD(bool, startRandom);    // starts at any point, if the path is a random one
    // Doesn't take movePathMethod but relies on its default, MoveOnNewPath. Changing that default
    // would change what this factory makes.
    FACTORY(CreateNew_NewPath, charToMove, movePath, doTeleport)
    static std::shared_ptr<ActionCharMove> CreateNew_ResumeLastPath(Char* characterToMove);
    static std::shared_ptr<ActionCharMove> CreateNew_StopMoving(Char* characterToStop, bool stopInstantly = false);

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeChar); }
    Ongoing GoesOn() const override;

private:
    // Separate from the two methods below, which take the start as a parameter, so that a single
    // pick can serve both.
    int RandomStart() const;
    void Prepare(int randomStart);
    void SetPath(int randomStart);
    void FaceAlong(int from, int to);
};

// Turns either the body or the head, as faceType says. The two groups of fields below belong to
// one case each, while isInstant applies to both.
class ActionCharFace final : public Action {
public:
    ACTION(ActionCharFace, Character, "Face object",
           "Makes a Character turn, either instantly or over time. Can turn to face another object, or copy that "
           "object's facing direction.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeCharToMove);
    OR_PLAYER(runtimeCharToMove, isPlayer, playerID, playerParameterID);
    OBJECT(Engine::SceneObject, faceObject, faceObjectID, faceObjectParameterID, runtimeFaceObject);
    FIELD(bool, facePlayer);  // instead of faceObject
    FIELD(int, facePlayerID, -1);
    FIELD(CharFaceType, faceType, CharFaceType::Body);
    FIELD(bool, isInstant);
    // ---- For the body
    FIELD(bool, copyRotation);  // faces the same way as the object instead of facing the object
    FIELD(bool, lookUpDown);    // also tilts the view, for a first-person player
    // ---- For the head
    FIELD(bool, stopLooking);  // resets the head
    FIELD(bool, lookAtHead);   // if the object is a character, its head
    // Leaves faceType at its default, Body, which therefore has to stay the default.
    FACTORY(CreateNew_BodyFace, charToMove, faceObject, copyRotation, isInstant, willWait)
    static std::shared_ptr<ActionCharFace> CreateNew_HeadTurn(Char* characterToTurn,
                                                              Engine::SceneObject* objectToFace,
                                                              bool faceHeadIfCharacter, bool isInstant = false,
                                                              bool waitUntilFinish = false);
    // Offers no way to wait; a caller who needs that sets willWait on the result.
    static std::shared_ptr<ActionCharFace> CreateNew_HeadStop(Char* characterToTurn, bool isInstant = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeCharToMove); }
    Ongoing GoesOn() const override;

private:
    void Turn(bool instantly);
    void TurnHead(bool instantly);
    Player* PlayerWhoTilts() const;
};

class ActionCharFaceDirection final : public Action {
public:
    ACTION(
        ActionCharFaceDirection, Character, "Face direction",
        "Makes a Character turn, either instantly or over time, to face a direction relative to the camera – i.e. "
        "up, down, left or right.")
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeCharToMove);
    // Shares charToMoveParameterID with the line above, unlike the other actions here, which keep
    // a parameter of their own for the player. What that parameter holds thus depends on isPlayer.
    OR_PLAYER(runtimeCharToMove, isPlayer, playerID, charToMoveParameterID);
    FIELD(bool, isInstant);
    INPUT(CharDirection, direction, directionParameterID, CharDirection::Up);
    FIELD(RelativeTo, relativeTo, RelativeTo::Camera);
    FACTORY(CreateNew, charToMove, direction, relativeTo, isInstant, willWait)

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeCharToMove); }
    Ongoing GoesOn() const override;

private:
    void Turn(bool instantly);
};

}
