#pragma once
#include <memory>
#include <optional>

#include "game/common/Singleton.h"
#include "game/settings/FirstStart.h"
#include "game/settings/LibraryData.h"
#include "vekworks/options/OptionsFileHandler.h"

namespace Vek {
class InvCollection;
class InvInstance;
}

/// Stores what belongs to the player rather than to a saved game, in a separate file: the variables linked to
/// CustomScript, and the library.
class SettingManager : public PersistentSingleton<SettingManager>, public FirstStart {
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

    /// Creates the only instance, and beside it what always listens, such as the sign for saving.
    static void OnAfterSceneLoadRuntimeMethod();

    bool IsDebugMode = false;  // set by the developer options; it has no effect

    // ---- The file

    std::unique_ptr<Vek::iOptionsFileHandler> customOptionsFileHandlerOverride;  // null before the start
    void Flush();                          // writes the file, without waiting for the disk
    void FlushChanges();                   // the same, unless that would change nothing
    void RestoreAllGVarsFromCustomFile();  // reads the file
    /// Writes the settings a moment later, so that several changes need only one write.
    static Engine::Routine FlushSoon();
    void NoteReset();  // the player has given up all progress: other devices mustn't bring it back

    // ---- The library

    /// Whether it has changed since the file was written, or another of these settings has.
    bool isLibraryDataDirty() const { return FileText() != written; }
    void AddUrbanLegendId(int itemId) { AddLibraryId(library.urbanLegendIds, itemId); }
    void AddDatabaseId(int itemId) { AddLibraryId(library.databaseIds, itemId); }
    void MarkItemAsRead(int itemId);
    bool IsItemRead(int itemId) const;
    void libraryDataSave();  // writes it to its variable, not yet to the file
    void ClearLibraryData();
    const LibraryData& GetCurrentLibraryData() const { return library; }
    void LoadLibraryDataFromGlobalVariables();
    /// The current player's items in that save; nullopt if it can't be read.
    static std::optional<Stacks> GetSaveDataInventory(int saveID);

    void onEnabled() override;
    void onStart() override;

private:
    void OnRestartGame();
    void OnSwitchProfile(int profileID);
    void OnInventoryAdd_Alt(Vek::InvCollection* invCollection, Vek::InvInstance* invInstance, int amount);

    Engine::Routine Begin();
    Engine::Routine BuildLibrary();
    void AddLibraryId(std::vector<int>& ids, int itemId);
    void TakeChaptersFromOptions();
    std::string FileText() const;

    std::vector<GVarKeyValue> unknown;  // of a newer version of the game, which finds them there again
    std::string written;                // the file's text
    int64_t lastReset = 0;              // in ticks; 0 for never
    LibraryData library;
};
