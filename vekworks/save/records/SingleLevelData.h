/*
 * Records what a scene contains while it isn't open: one list of component data, one of
 * transforms, and values for the scene as a whole. Entries of both lists refer to their objects by
 * constant ID, which is how RemoveDataForID finds them.
 */
#pragma once
#include <vector>

#include "vekworks/core/Enumerations.h"
#include "vekworks/save/records/ScriptData.h"

namespace Vek {

/// The transform of a scene object, and who holds it.
class TransformData {
public:
    FIELD(int, objectID);
    FIELD(bool, savePrevented);
    FIELD(SavedText, assetAddress);
    FIELD(float, LocX);
    FIELD(float, LocY);
    FIELD(float, LocZ);
    FIELD(float, RotX);
    FIELD(float, RotY);
    FIELD(float, RotZ);
    FIELD(float, ScaleX);
    FIELD(float, ScaleY);
    FIELD(float, ScaleZ);
    FIELD(bool, bringBack);
    FIELD(int, linkedPrefabID);
    FIELD(int, parentID);
    FIELD(bool, parentIsNPC);
    FIELD(bool, parentIsPlayer);
    FIELD(Hand, heldHand);
    // Starts at -1 rather than 0, so a record without a player as parent doesn't name player 0.
    FIELD(int, parentPlayerID, -1);
};

/// The state of a scene when the player left it.
class SingleLevelData {
public:
    FIELD(std::vector<ScriptData>, allScriptData);
    FIELD(std::vector<TransformData>, allTransformData);
    FIELD(int, sceneNumber);
    FIELD(SavedText, sceneName);
    FIELD(int, navMesh);
    FIELD(int, playerStart);
    FIELD(int, sortingMap);
    FIELD(int, tintMap);
    FIELD(int, onLoadCutscene);
    FIELD(int, onStartCutscene);
    FIELD(SavedText, activeLists);
    FIELD(SavedText, localVariablesData);

    // Removes every match from both lists, not just the first: IDs 5, 7, 5 without 5 leave 7. The
    // order of the rest is kept, and an unknown ID changes nothing.
    void RemoveDataForID(int id) {
        std::erase_if(allScriptData, [id](const ScriptData& one) { return one.objectID == id; });
        std::erase_if(allTransformData, [id](const TransformData& one) { return one.objectID == id; });
    }
};

}
