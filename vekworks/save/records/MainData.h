#pragma once
#include "vekworks/save/records/ScriptData.h"

namespace Vek {

/// The part of a save that doesn't belong to a player or scene. Each field is written and read by the class that
/// owns the data, in SaveMainData and LoadMainData. The names and their order are part of the file format.
class MainData {
public:
    static constexpr bool isValue = true;
    FIELD(int, currentPlayerID);
    FIELD(float, timeScale);
    FIELD(int, previousSceneIndex);
    FIELD(SavedText, previousSceneName);
    FIELD(SavedText, runtimeVariablesData);
    FIELD(SavedText, customTokenData);
    FIELD(SavedText, menuLockData);
    FIELD(SavedText, menuVisibilityData);
    FIELD(SavedText, menuElementVisibilityData);
    FIELD(SavedText, menuJournalData);
    FIELD(int, activeArrows);
    FIELD(int, activeConversation);
    FIELD(int, selectedInventoryID);
    FIELD(bool, isGivingItem);
    FIELD(bool, cursorIsOff);
    FIELD(bool, inputIsOff);
    FIELD(bool, interactionIsOff);
    FIELD(bool, menuIsOff);
    FIELD(bool, movementIsOff);
    FIELD(bool, cameraIsOff);
    FIELD(bool, triggerIsOff);
    FIELD(bool, playerIsOff);
    FIELD(bool, canKeyboardControlMenusDuringGameplay);
    FIELD(int, toggleCursorState);
    FIELD(SavedText, musicQueueData);
    FIELD(SavedText, lastMusicQueueData);
    FIELD(int, musicTimeSamples);
    FIELD(int, lastMusicTimeSamples);
    FIELD(SavedText, oldMusicTimeSamples);
    FIELD(SavedText, ambienceQueueData);
    FIELD(SavedText, lastAmbienceQueueData);
    FIELD(int, ambienceTimeSamples);
    FIELD(int, lastAmbienceTimeSamples);
    FIELD(SavedText, oldAmbienceTimeSamples);
    FIELD(int, movementMethod);
    FIELD(SavedText, activeAssetLists);
    FIELD(SavedText, activeInputsData);
    FIELD(SavedText, spokenLinesData);
    FIELD(SavedText, globalObjectivesData);
    FIELD(std::vector<ScriptData>, persistentScriptData);
};

}
