/*
 * Holds the state of a non-player character as one flat record of plain values and saved texts,
 * without methods of its own. Much of it parallels PlayerData, but the two are separate formats
 * with different field names, so a change to one doesn't carry over to the other.
 */
#pragma once
#include "vekworks/save/remember/RememberData.h"

namespace Vek {

/// The saved state of a character that isn't a player. The names and their order are part of the file format.
class NPCData : public RememberData {
public:
    FIELD(bool, isOn);
    FIELD(float, LocX);
    FIELD(float, LocY);
    FIELD(float, LocZ);
    // Three angles and a scale, where PlayerData stores a single angle for its character.
    FIELD(float, RotX);
    FIELD(float, RotY);
    FIELD(float, RotZ);
    FIELD(float, ScaleX);
    FIELD(float, ScaleY);
    FIELD(float, ScaleZ);
    FIELD(SavedText, idleAnim);
    FIELD(SavedText, walkAnim);
    FIELD(SavedText, talkAnim);
    FIELD(SavedText, runAnim);
    FIELD(SavedText, walkSound);
    FIELD(SavedText, runSound);
    FIELD(SavedText, portraitGraphic);
    FIELD(float, walkSpeed);
    FIELD(float, runSpeed);
    FIELD(bool, lockDirection);
    FIELD(SavedText, spriteDirection);
    FIELD(bool, lockScale);
    FIELD(float, spriteScale);
    FIELD(bool, lockSorting);
    FIELD(int, sortingOrder);
    FIELD(SavedText, sortingLayer);
    FIELD(int, pathID);
    FIELD(int, targetNode);
    FIELD(int, prevNode);
    FIELD(SavedText, pathData);
    FIELD(bool, isRunning);
    FIELD(bool, pathAffectY);
    // A second set of path and nodes beside pathID, targetNode and prevNode; the two must not be
    // mixed up when fields are copied.
    FIELD(int, lastPathID);
    FIELD(int, lastTargetNode);
    FIELD(int, lastPrevNode);
    // PlayerData has the same follow fields plus followAcrossScenes, which has no counterpart
    // here.
    FIELD(int, followTargetID);
    FIELD(bool, followTargetIsPlayer);
    FIELD(float, followFrequency);
    FIELD(float, followDistance);
    FIELD(float, followDistanceMax);
    FIELD(bool, followFaceWhenIdle);
    FIELD(bool, followRandomDirection);
    FIELD(bool, inCustomCharState);
    FIELD(bool, isHeadTurning);
    FIELD(int, headTargetID);
    FIELD(float, headTargetX);
    FIELD(float, headTargetY);
    FIELD(float, headTargetZ);
    FIELD(bool, followSortingMap);
    FIELD(int, customSortingMapID);
    FIELD(SavedText, speechLabel);
    FIELD(int, displayLineID);
    FIELD(SavedText, leftHandIKState);
    FIELD(SavedText, rightHandIKState);
    FIELD(SavedText, spriteDirectionData);
};

}
