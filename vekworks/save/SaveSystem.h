#pragma once
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/FileFormatHandler.h"
#include "vekworks/save/SaveData.h"
#include "vekworks/save/SingleLevelData.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

class InvCollection;

/// Saves the game and restores it, and sets every scene up that is entered.
class SaveSystem : public Engine::Component {
public:
    COMPONENT(SaveSystem)

    bool isTakingSaveScreenshot = false;
    bool isLoadingSave = false;

    LoadingGame loadingGame() const { return loadingGame_; }
    int CurrentPlayerID() const { return saveData.mainData.currentPlayerID; }
    void setCurrentPlayerID(int playerID) { saveData.mainData.currentPlayerID = playerID; }
    PlayerData* GetPlayerData(int playerID);
    /// What the active player carries, or a copy of what another one does.
    std::shared_ptr<InvCollection> GetItemsFromPlayer(int playerID);
    void AssignItemsToPlayer(const InvCollection& invCollection, int playerID);
    void AssignObjectivesToPlayer(const std::string& dataString, int playerID);

    void SetInitialPlayerID();
    void ClearAllData() { saveData = SaveData(); }
    /// Restores what a save holds of the scene just entered, or starts it.
    void InitAfterLoad();
    void GatherSaveFiles() {}
    static void SaveAutoSave() {}

    void SpawnAllPlayers() {}
    void SpawnFollowingPlayers() {}
    void SaveNonPlayerData(bool /*stopFollowCommands*/) {}
    void SaveCurrentPlayerData() {}

    // ---- Formats

    static inline std::unique_ptr<iFileFormatHandler> fileFormatHandlerOverride, optionsFileFormatHandlerOverride;
    static const iFileFormatHandler& FileFormatHandler();
    static const iFileFormatHandler& OptionsFileFormatHandler();

    // ---- A save text: the game's state, "||", its scenes

    static size_t GetDivider(std::string_view text) { return text.find("||"); }
    static std::string MergeData(std::string mainData, std::string levelData);
    static std::optional<SaveData> ExtractMainData(std::string_view text);
    static std::optional<std::vector<SingleLevelData>> ExtractSceneData(std::string_view text);

    // ---- Variables as text: "3:1|4:name:-1"

    /// Of the global ones either those that the options keep, or all others.
    static std::string CreateVariablesData(const std::vector<GVar>& vars, bool isOptionsData,
                                           VariableLocation location);
    /// Gives the variables the values in the text.
    static void UnloadVariablesData(std::string_view data, std::vector<GVar>& existingVars, bool fromOptions,
                                    VariableLocation location);
    /// The same for all global variables. A missing text changes nothing.
    static void AssignVariables(SavedText runtimeVariablesData, bool fromOptions = false);

private:
    SaveData saveData;
    LoadingGame loadingGame_ = LoadingGame::No;
};

}
