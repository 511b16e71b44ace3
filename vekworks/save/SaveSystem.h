#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/PlayerRecords.h"
#include "vekworks/save/SaveList.h"
#include "vekworks/save/SaveQueue.h"
#include "vekworks/save/SaveTexts.h"
#include "vekworks/save/SelectiveLoad.h"

namespace Vek {

class SubScene;

/// Saves games, restores them, and sets every scene up that is entered. Slot 0 is the autosave. What else is asked of
/// it lies in its parts: the list of saves, the players' records, and the texts that a save is made of.
///
/// A save is asked for in one frame and done some frames later: EventManager's OnFinishSaving or OnFailSaving
/// tells. In the same way a load ends with OnFinishLoading or OnFailLoading.
class SaveSystem : public Engine::Component, public SaveList, public PlayerRecords, public SaveTexts {
public:
    COMPONENT(SaveSystem)

    SelectiveLoad activeSelectiveLoad;  // what loads restore
    bool isTakingSaveScreenshot = false;
    bool isLoadingSave = false;  // while the main record is being handed back

    LoadingGame loadingGame() const { return loadingGame_; }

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
    void FinishSaving() override { queue.Proceed(true); }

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

    // ---- Another player, who is elsewhere

    void SwitchToPlayerInDifferentScene(int playerID, int sceneIndex, bool doOverlay);
    void SwitchToPlayerInDifferentScene(int playerID, const std::string& sceneName, bool doOverlay);

    void onEnabled() override;
    void onFrame() override;
    void onPaused(bool paused) override;
    void onDisabled() override;

private:
    void OnAddSubScene(SubScene* subScene);

    std::vector<int> UsedIDs() const;
    int NewSaveID() const;
    Engine::Routine PrepareSaveRoutine(int saveID, bool overwriteLabel, std::string newLabel);
    void SaveMainData();
    void OnCompleteSaveOperation(SaveFile& saveFile);
    void FailSaving(int saveID);

    void LoadInSameScene();
    void GoOnFromAnother(int saveID);
    void FailLoading(int saveID);
    void EndLoading();

    template <class Scene>
    void SwitchPlayer(int playerID, const Scene& scene, bool doOverlay);

    MainData mainData;  // what else a save is made of
    int playerBeforeSwitch = 0;
    SaveQueue queue;

    /// What the game goes on with if the scene of a loaded one can't be opened.
    struct BeforeLoad {
        int saveID;
        MainData mainData;
        Players players;
        std::optional<std::vector<SingleLevelData>> allLevelData;  // none if the scenes are not loaded
    };
    std::optional<BeforeLoad> beforeLoad;
    std::optional<SelectiveLoad> usualSelectiveLoad;         // while another one counts
    std::optional<SaveFile> requestedLoad, requestedImport;  // their texts are awaited
    LoadingGame loadingGame_ = LoadingGame::No;
};

}
