#pragma once
#include <memory>
#include <optional>

#include "engine/platform/Screen.h"
#include "game/common/Singleton.h"
#include "game/settings/LibraryData.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/options/OptionsFileHandler.h"

namespace Vek {
class Action;
class ActionList;
class GVar;
class InvCollection;
class InvInstance;
class SaveFile;
class Variables;
}

/// Keeps what belongs to the player and not to a saved game in a file of its own: the variables whose link is
/// CustomScript, and the library. It also prepares the first start on a device and shows when the game saves.
class SettingManager : public PersistentSingleton<SettingManager> {
public:
    COMPONENT(SettingManager)
    struct GVarKeyValue {
        FIELD(std::string, key);
        FIELD(std::string, value);
    };
    struct GVarSaveWrapper {
        FIELD(std::vector<GVarKeyValue>, data);
    };
    using Stacks = std::vector<std::shared_ptr<Vek::InvInstance>>;

    /// Makes the one that there is.
    static void OnAfterSceneLoadRuntimeMethod();

    bool IsDebugMode = false;  // for the developer's options; nothing depends on it

    // ---- The file

    std::unique_ptr<Vek::iOptionsFileHandler> customOptionsFileHandlerOverride;  // none before the start
    void Flush();                                                                // writes it
    void RestoreAllGVarsFromCustomFile();                                        // reads it
    /// Writes it once the present moment is over, with all that is set in it.
    static Engine::Routine FlushSoon();

    // ---- The library

    bool isLibraryDataDirty = false;  // changed since the file was written
    void AddUrbanLegendId(int itemId) { AddLibraryId(library.urbanLegendIds, itemId); }
    void AddDatabaseId(int itemId) { AddLibraryId(library.databaseIds, itemId); }
    void MarkItemAsRead(int itemId);
    bool IsItemRead(int itemId) const;
    void libraryDataSave();  // into its variable, not yet the file
    /// A text of the file, with what another one has more in its library.
    static std::string JoinLibraries(const std::string& text, const std::string& other);
    void ClearLibraryData();
    const LibraryData& GetCurrentLibraryData() const { return library; }
    void LoadLibraryDataFromGlobalVariables();
    /// What the present player carries in that save; none when it can't be read.
    static std::optional<Stacks> GetSaveDataInventory(int saveID);

    // ---- The first start on a device

    static inline bool followsDeviceLanguage = true;  // else the content's own choice stays
    bool IsFirstLaunch() const;
    bool IsFirstSave() const;
    bool IsFirstLibrary() const;
    void InitializeSavedata();
    void InitializeLanguage();
    static std::string GetSystemLanguage();
    static std::string GetOSLanguage();  // the same, but Chinese of any country is spoken
    static void SetGameLanguage(const std::string& language);

    // ---- The window

    /// The largest 16:9 size inside this one.
    static Engine::Screen::Size CropTo16By9(int width, int height);
    static void ScreenInitialize();  // brings it to that

    Vek::ActionList* CreateActionList();  // its own, that shows the menu "Saving"

    void onEnabled() override;
    void onStart() override;

private:
    static constexpr const char* libraryKey = "LibraryData";

    void OnLowMemory();
    void OnBeforeSaving(int saveID);
    void OnFinishSaving(Vek::SaveFile* saveFile);
    void OnFailSaving(int saveID);
    void OnFinishLoading();
    void OnBeforeChangeScene(const std::string& nextSceneName);
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnUploadVariable(Vek::GVar* variable, Vek::Variables* variables);
    void OnRestartGame();
    void OnInventoryAdd_Alt(Vek::InvCollection* invCollection, Vek::InvInstance* invInstance, int amount);

    Engine::Routine Begin();
    Engine::Routine BuildLibrary();
    void AddLibraryId(std::vector<int>& ids, int itemId);
    bool RunOwnList(std::vector<std::shared_ptr<Vek::Action>> actions);
    Engine::Routine ShowSaving();
    void EndSaving();
    Engine::Routine HideSaving();
    Engine::Routine TellOfFailure();
    static void ResetSceneVariables();

    std::vector<int> bufferedVariables;  // by number, in the order of their first upload
    LibraryData library;
    Engine::RoutineHandle saving, hiding, telling;
    static constexpr double never = -1e9;
    double toldOfFailure = never;  // in real seconds
};
