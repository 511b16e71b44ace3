#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <optional>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/SelectiveLoad.h"
#include "vekworks/save/files/FileFormatHandler.h"
#include "vekworks/save/files/SaveFile.h"
#include "vekworks/save/files/SaveFileHandler.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/variables/GVar.h"

namespace Engine {
class Texture;
}

namespace Vek {

class InvCollection;
class Player;
class PlayerStart;
class SaveOperation;
class SubScene;

/// The saves of the active profile, and the record that they are made from. It writes and deletes them, restores a
/// game from one, and sets every scene up that is entered. Slot 0 is the autosave.
///
/// A save is asked for in one frame and done some frames later: EventManager's OnFinishSaving or OnFailSaving
/// tells. In the same way a load ends with OnFinishLoading or OnFailLoading.
class SaveSystem : public Engine::Component {
public:
    COMPONENT(SaveSystem)

    SaveSystem();
    ~SaveSystem() override;

    static constexpr int MAX_SAVES = 20;

    std::vector<SaveFile> foundSaveFiles, foundImportFiles;
    std::vector<std::string> foundSaveFileExists;
    SelectiveLoad activeSelectiveLoad;  // what loads restore
    bool isTakingSaveScreenshot = false;
    bool isTrialSaveExists = false;
    bool isLoadingSave = false;  // while the main record is being handed back
    bool isSaveDataExistenceCheckCompleted = false;

    LoadingGame loadingGame() const { return loadingGame_; }
    static const std::string& PersistentDataPath();
    static std::string PathOf(const std::string& fileName) { return PersistentDataPath() + "/" + fileName; }
    static std::string FilePrefix();  // of the game's files and stored options

    // ---- The list of saves. A slot is a place in it, an id a save's own number.

    static iSaveFileHandler& SaveFileHandler();
    static inline std::unique_ptr<iSaveFileHandler> saveFileHandlerOverride;
    static std::string SaveLabel();
    static std::string ImportLabel();
    static std::string AutosaveLabel();
    static std::string GenerateSaveSuffix(int saveID, int profileID = -1);  // -1 for the active one
    static std::string GetSaveExtension() { return FileFormatHandler().GetSaveExtension(); }

    void GatherSaveFiles();
    void UpdateSaveFileLabels();
    void GatherImportFiles(const std::string& projectName, const std::string& filePrefix, int boolID);
    void CheckSaveDataExistence(const std::function<void()>& callback);
    void CopyTrialSaveData();

    static bool DoesSaveExist(int elementSlot, int saveID, bool useSaveID);
    static bool DoesSaveExist(int saveID) { return DoesSaveExist(0, saveID, true); }
    static bool DoesImportExist(int saveID);
    int GetNumSaves(bool includeAutoSaves = true) const;
    static int GetNumSlots();
    static int GetNumImportSlots();
    static std::string GetSaveSlotLabel(int elementSlot, int saveID, bool useSaveID);
    static std::string GetImportSlotLabel(int elementSlot, int saveID, bool useSaveID);
    static Engine::Texture* GetSaveSlotScreenshot(int elementSlot, int saveID, bool useSaveID);
    static Engine::Texture* GetImportSlotScreenshot(int elementSlot, int saveID, bool useSaveID);
    const SaveFile* GetSaveFile(int saveID) const;

    static void DeleteSave(int saveID);
    void DeleteSave(int elementSlot, int saveID, bool useSaveID);
    void RenameSave(const std::string& newLabel, int saveIndex);
    void RenameSaveByID(const std::string& newLabel, int saveID);
    void DeleteProfile(int profileIndex = -2, bool includeActive = true);  // -2 for the active one
    void DeleteProfileID(int profileID);

    // ---- Saving. Without a label of its own a save keeps the one it has.

    static void SaveAutoSave();
    static void SaveGame(int saveID, bool overwriteLabel = true, const std::string& newLabel = "");
    static void SaveGame(int elementSlot, int saveID, bool useSaveID, bool overwriteLabel,
                         const std::string& newLabel);
    static void SaveNewGame(bool overwriteLabel = true, const std::string& newLabel = "");
    bool HasRoomForNewSave() const;
    void SaveNewSaveGame(bool overwriteLabel, const std::string& newLabel);
    void SaveSaveGame(int saveID, bool overwriteLabel, const std::string& newLabel);
    bool IsTakingSaveScreenshot() const { return isTakingSaveScreenshot; }
    std::shared_ptr<Engine::Texture> GetScreenshotTexture();
    int ScreenshotWidth() const;
    int ScreenshotHeight() const;

    /// For the file handler, once it has written.
    void OnFinishSaveRequest(const SaveFile& saveFile, bool wasSuccessful);
    /// Waits until all that is on its way is written.
    void FinishSaving() { ProceedSaving(true); }

    // ---- Loading

    /// False when there is no such save.
    static bool LoadGame(int elementSlot, int saveID, bool useSaveID);
    static bool LoadGame(int saveID) { return LoadGame(0, saveID, true); }
    static bool LoadAutoSave();
    static bool ContinueGame();  // from the last one saved
    void LoadSaveGame(const SaveFile* saveFile);
    void ReceiveDataToLoad(const SaveFile* saveFile, const std::string& saveFileContents);
    void SetSelectiveLoadOptions(const SelectiveLoad& selectiveLoad) { activeSelectiveLoad = selectiveLoad; }
    /// What this begins restores so much and no more; later loads don't remember it.
    bool LoadSelectively(const SelectiveLoad& selectiveLoad, const std::function<bool()>& load);
    /// Restores what a save holds of the scene just entered, or starts it.
    void InitAfterLoad();
    void ReturnMainData();
    void ReturnCameraData(const PlayerData& record, bool snapCamera);
    void KillActionLists();
    void ClearAllData();
    /// For the scene changer: the next scene doesn't open, or even can't be opened.
    void OnStayInScene(bool isFaulty);

    static void ImportGame(int elementSlot, int saveID, bool useSaveID);
    void ImportSaveGame(int saveID);
    void ReceiveDataToImport(const SaveFile* saveFile, const std::string& saveFileContents);
    static bool DoImportCheck(const std::string& fileData, int boolID);
    /// The global variables as a save has them; none when it can't be read.
    static std::optional<std::vector<GVar>> ExtractSaveFileVariables(const SaveFile* saveFile);

    // ---- Players. Each has a record from the first time it is asked for, until a game is loaded or restarted.

    int CurrentPlayerID() const { return mainData.currentPlayerID; }
    void setCurrentPlayerID(int playerID) { mainData.currentPlayerID = playerID; }
    void SetInitialPlayerID();
    PlayerData* GetPlayerData(int playerID);
    std::string GetPlayerSceneName(int playerID);  // "" for none
    int GetPlayerSceneIndex(int playerID);         // -1 for none

    void SaveCurrentPlayerData();
    void SavePlayerData(PlayerData& record, Player* player);
    void SaveNonPlayerData(bool stopFollowCommands);
    void ReturnPlayerData(PlayerData& record, Player* player);
    void AssignPlayerData(Player* player);

    void SpawnAllPlayers();
    void SpawnAllInactivePlayers();
    void SpawnFollowingPlayers();
    void MoveInactivePlayerToCurrentScene(int playerID, TeleportPlayerStartMethod teleportPlayerStartMethod,
                                          PlayerStart* newPlayerStart = nullptr);
    void MoveInactivePlayer(int playerID, int newSceneIndex, TeleportPlayerStartMethod teleportPlayerStartMethod,
                            int newPlayerStartConstantID = 0);
    void MoveInactivePlayer(int playerID, const std::string& newSceneName,
                            TeleportPlayerStartMethod teleportPlayerStartMethod, int newPlayerStartConstantID = 0);
    void OnMoveInactivePlayer(int playerID);
    void SwitchToPlayerInDifferentScene(int playerID, int sceneIndex, bool doOverlay);
    void SwitchToPlayerInDifferentScene(int playerID, const std::string& sceneName, bool doOverlay);

    /// What the active player carries, or a copy of what another one does.
    std::shared_ptr<InvCollection> GetItemsFromPlayer(int playerID);
    void AssignItemsToPlayer(const InvCollection& invCollection, int playerID);
    void AssignObjectivesToPlayer(const std::string& dataString, int playerID);

    void onEnabled() override;
    void onFrame() override;
    void onPaused(bool paused) override;
    void onDisabled() override;

    // ---- Formats

    static inline std::unique_ptr<iFileFormatHandler> fileFormatHandlerOverride, optionsFileFormatHandlerOverride;
    static const iFileFormatHandler& FileFormatHandler();
    static const iFileFormatHandler& OptionsFileFormatHandler();

    // ---- A save text: the game's state, "||", its scenes

    static size_t GetDivider(std::string_view text) { return text.find("||"); }
    static std::string MergeData(std::string mainData, std::string levelData);
    static std::optional<SaveData> ExtractMainData(std::string_view text);
    static std::optional<std::vector<SingleLevelData>> ExtractSceneData(std::string_view text);
    /// In which a game goes on from it; "" if nobody is in it.
    static std::string SceneOf(const SaveData& saveData);
    /// Why no game can go on from it, as the end of a sentence; "" if one can.
    static std::string FaultOf(std::string_view text);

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
    void OnAddSubScene(SubScene* subScene);

    std::vector<int> UsedIDs() const;
    int NewSaveID() const;
    Engine::Routine PrepareSaveRoutine(int saveID, bool overwriteLabel, std::string newLabel);
    void SaveMainData();
    void ProceedSaving(bool waits);
    void OnCompleteSaveOperation(SaveFile& saveFile);
    void FailSaving(int saveID);

    void LoadInSameScene();
    void GoOnFromAnother(int saveID);
    void FailLoading(int saveID);
    void EndLoading();

    template <class Scene>
    void MovePlayer(int playerID, const Scene& scene, TeleportPlayerStartMethod method, int playerStartID);
    template <class Scene>
    void SwitchPlayer(int playerID, const Scene& scene, bool doOverlay);

    // The record that saves are made of. Players keep their place in it while others join.
    MainData mainData;
    std::deque<PlayerData> playerData;
    int playerBeforeSwitch = 0;

    std::deque<std::unique_ptr<SaveOperation>> saveOperations;  // one after another
    std::vector<int> saveIDsOnTheirWay;

    /// What the game goes on with if the scene of a loaded one can't be opened.
    struct BeforeLoad {
        int saveID;
        MainData mainData;
        std::deque<PlayerData> playerData;
        std::optional<std::vector<SingleLevelData>> allLevelData;  // none if the scenes are not loaded
    };
    std::optional<BeforeLoad> beforeLoad;
    std::optional<SelectiveLoad> usualSelectiveLoad;         // while another one counts
    std::optional<SaveFile> requestedLoad, requestedImport;  // their texts are awaited
    LoadingGame loadingGame_ = LoadingGame::No;
};

}
