#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <set>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/PlayerRecords.h"
#include "vekworks/save/SaveList.h"
#include "vekworks/save/SaveQueue.h"
#include "vekworks/save/SaveTexts.h"
#include "vekworks/save/SelectiveLoad.h"

namespace Engine {
class Sprite;
}

namespace Vek {

class InvCollection;
class Soundtrack;
class SubScene;

/// Saves and loads games, and prepares each scene that is opened. Slot 0 is the autosave. The base classes contain
/// the list of saves, the players' records and the format of the save data.
///
/// Saving takes several frames. EventManager raises OnFinishSaving or OnFailSaving when it is done, and
/// OnFinishLoading or OnFailLoading after loading.
class SaveSystem : public Engine::Component, public SaveList, public PlayerRecords, public SaveTexts {
public:
    COMPONENT(SaveSystem)

    SelectiveLoad activeSelectiveLoad;  // what to restore when loading
    bool isTakingSaveScreenshot = false;
    bool isLoadingSave = false;  // while the main data is being applied

    /// How the next scene will be entered.
    LoadingGame loadingGame() const { return load ? load->way : LoadingGame::No; }
    /// True while a scene is left, opened, restored or removed. Until then, games can't be saved.
    bool IsBetweenScenes() const;

    // ---- Saving. A save only gets a label if `overwriteLabel` is set. Without a new one, that is the default label.

    // Call the static functions. SaveNewSaveGame and SaveSaveGame do their work. For a slot that doesn't exist, they
    // make a new save.
    static void SaveAutoSave(bool hasNews = true);  // see SaveFile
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

    /// Called by the file handler after writing.
    void OnFinishSaveRequest(const SaveFile& saveFile, bool wasSuccessful);
    /// Blocks until all saves in progress have been written.
    void FinishSaving() { queue.Proceed(true); }

    // ---- Loading

    /// False if the save doesn't exist.
    static bool LoadGame(int elementSlot, int saveID, bool useSaveID);
    static bool LoadGame(int saveID) { return LoadGame(0, saveID, true); }
    static bool LoadAutoSave();
    static bool ContinueGame();  // loads the latest save
    void LoadSaveGame(const SaveFile* saveFile);
    void ReceiveDataToLoad(const SaveFile* saveFile, const std::string& saveFileContents);
    void SetSelectiveLoadOptions(const SelectiveLoad& selectiveLoad) { activeSelectiveLoad = selectiveLoad; }
    /// A save was chosen, but isn't loaded yet.
    bool IsLoadRequested() const { return load && load->way == LoadingGame::No; }
    /// Applies the options only to what `request` loads.
    bool LoadSelectively(const SelectiveLoad& selectiveLoad, const std::function<bool()>& request);
    /// Restores the state of the scene that has just been opened, or starts it for the first time.
    void InitAfterLoad();
    void ReturnMainData() { ReturnMainData(activeSelectiveLoad); }
    /// The music or ambience of the save that was loaded, if the scene has changed it since.
    void BringBack(Soundtrack& track) const;
    void ReturnCameraData(const PlayerData& record, bool snapCamera);
    void KillActionLists();
    void ClearAllData();
    /// Called by the scene changer if the next scene isn't opened. `isFaulty` means that it can't be.
    void OnStayInScene(bool isFaulty);

    static void ImportGame(int elementSlot, int saveID, bool useSaveID);
    void ImportSaveGame(int saveID);
    void ReceiveDataToImport(const SaveFile* saveFile, const std::string& saveFileContents);

    // ---- What is in a save that isn't loaded. All of these read its file.

    /// True if no save but the autosave has just what the player holds, or held in the autosave if no game is on. A game
    /// that is loaded or begun takes its place.
    static bool WouldLoseAutosave();
    /// What the player holds in that save; null if it can't be read.
    static std::shared_ptr<InvCollection> HeldIn(const SaveFile& saveFile);
    /// True if the player held something in the first saved game that the other doesn't have. Both are the files' texts.
    static bool HoldsMore(const std::string& game, const std::string& than);
    /// All objectives that the player had been given by then.
    static std::vector<int> ObjectivesIn(const SaveFile& saveFile);
    /// The savePicture of the latest item in that save that has one; null if there is none.
    static Engine::Sprite* LatestFind(const SaveFile& saveFile);
    /// Whether this global variable is true in the save.
    static bool DoImportCheck(const std::string& fileData, int boolID);
    /// The global variables in a save; empty if it can't be read.
    static std::optional<std::vector<GVar>> ExtractSaveFileVariables(const SaveFile* saveFile);

    // ---- Switching to a player in another scene

    void SwitchToPlayerInDifferentScene(int playerID, int sceneIndex, bool doOverlay);
    void SwitchToPlayerInDifferentScene(int playerID, const std::string& sceneName, bool doOverlay);

    void onEnabled() override;
    void onFrame() override;
    void onPaused(bool paused) override;
    void onDisabled() override;

private:
    void OnAddSubScene(SubScene* subScene);

    void Request(SaveRequest request);
    std::set<int> UsedIDs() const;
    int NewSaveID() const;
    Engine::Routine PrepareSaveRoutine();
    std::unique_ptr<SaveOperation> Prepared(const SaveRequest& request);
    Engine::Routine AddScreenshot(SaveFile file);
    void SaveMainData();
    void OnCompleteSaveOperation(SaveFile& saveFile);
    void RememberLast(const SaveFile& saved);  // in the options, with its label
    void FailSaving(int saveID);
    void EndSaving(int profileID, std::optional<int> saveID) override;
    void GiveUpSaves(const std::function<bool(const SaveRequest& asked)>& isGone);

    /// A game that is being loaded, or a switch to another player, until the scene is restored.
    struct Load {
        SaveFile file;
        SelectiveLoad parts;                // of the save that are restored
        LoadingGame way = LoadingGame::No;  // until the save has been read and can be loaded
        bool IsGame() const { return way != LoadingGame::JustSwitchingPlayer; }
        // The game before, in case that scene can't be opened. For JustSwitchingPlayer, that is only the current player.
        Players players;
        MainData mainData;
        std::optional<std::vector<SingleLevelData>> allLevelData;  // empty if loading doesn't replace scenes
    };

    static Players PlayersOf(SaveData& loaded);
    void ReplaceGame(SaveData loaded, std::vector<SingleLevelData> loadedLevels);
    void LoadInSameScene();
    void GoOnFromAnother(int saveID, const SelectiveLoad& parts);
    Engine::Routine LoadReplacedAutosave();
    void FailLoading(int saveID);
    void Restore(const std::optional<Load>& entered);
    void ReturnMainData(const SelectiveLoad& parts);
    void ReturnInventory(const PlayerData* record);

    template <class Scene>
    void SwitchPlayer(int playerID, const Scene& scene, bool doOverlay);

    MainData mainData;  // the save data that isn't in one of the base classes
    SaveQueue queue;
    std::optional<Load> load;
    std::optional<SaveFile> requestedImport;  // waiting for its contents
};

}
