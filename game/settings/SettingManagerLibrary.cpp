// The library: which rumours and database entries the player has found in any game.
#include <algorithm>

#include "engine/files/Files.h"
#include "game/data/ItemProperty.h"
#include "game/settings/SettingManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

namespace {

// A missing kind counts as 0, and the callers look up the list for that like any other.
int kindOf(const InvInstance& stack) {
    if (const InvVar* kind = stack.GetProperty(ItemProperty::Kind)) return kind->IntegerValue();
    VekDebug::LogWarning("Item " + std::to_string(stack.ItemID()) + " has no property " +
                         std::to_string(ItemProperty::Kind) + ": the library can't tell what it is");
    return 0;
}

}

// The newest comes first: adding 9 to 7, 4 gives 9, 7, 4, and adding 4 again changes nothing. The
// list must be one of the library's own, because the whole library is then copied to its variable.
void SettingManager::AddLibraryId(std::vector<int>& ids, int itemId) {
    if (std::ranges::find(ids, itemId) != ids.end()) return;
    ids.insert(ids.begin(), itemId);
    libraryDataSave();
}

// Changes only the list in memory. The next Flush writes it, since FileText takes its text
// straight from the library.
void SettingManager::MarkItemAsRead(int itemId) {
    if (IsItemRead(itemId)) return;
    library.readIds.push_back(itemId);
}

bool SettingManager::IsItemRead(int itemId) const {
    return std::ranges::find(library.readIds, itemId) != library.readIds.end();
}

// Without the variable nothing happens here, and the settings file still gets the library.
void SettingManager::libraryDataSave() {
    GVar* variable = GlobalVariables::GetVariable("LibraryData");
    if (!variable) return;
    variable->setTextValue(library.text());
    variable->Upload();
}

void SettingManager::ClearLibraryData() {
    library = {};
}

void SettingManager::LoadLibraryDataFromGlobalVariables() {
    const GVar* variable = GlobalVariables::GetVariable("LibraryData");
    library = LibraryData::Parse(variable ? variable->TextValue() : "");
}

void SettingManager::OnInventoryAdd_Alt(InvCollection* /*invCollection*/, InvInstance* invInstance,
                                        int /*amount*/) {
    const std::string& scene = Engine::Scenes::active().name();
    // What is added while a save is loading, or in the title and chapter scenes, doesn't count as
    // found.
    if (!invInstance || KickStarter::saveSystem().isLoadingSave || scene.ends_with("_Title") ||
        scene.ends_with("_ChapterSelect"))
        return;
    // This points into the library itself, so adding to it changes what Flush writes. Kinds
    // without a list are left out.
    std::vector<int>* ids = library.ListOf(kindOf(*invInstance));
    if (!ids) return;
    AddLibraryId(*ids, invInstance->ItemID());
    Flush();
}

// ---- Loading an autosave older than the library

std::optional<SettingManager::Stacks> SettingManager::GetSaveDataInventory(int saveID) {
    const SaveSystem& saves = KickStarter::saveSystem();
    const SaveFile* file = saves.GetSaveFile(saveID);
    if (!file) return std::nullopt;
    const auto data =
        SaveSystem::ExtractMainData(Engine::Files::readPath(file->fileName, Engine::Files::mostKept).value_or(""));
    if (!data) return std::nullopt;
    for (const PlayerData& player : data->playerData)
        if (player.playerID == saves.CurrentPlayerID())
            return InvCollection::LoadData(player.inventoryData)->InvInstances();
    // The save was readable but has nothing for this player. An empty list makes BuildLibrary
    // empty the library, whereas nullopt makes it keep the one it has.
    return Stacks();
}

// Replaces the library with what the inventory in save 0 shows, then writes the file even if that
// save couldn't be read.
Engine::Routine SettingManager::BuildLibrary() {
    if (const auto stacks = GetSaveDataInventory(0)) {
        library = {};
        for (const auto& stack : *stacks) {
            std::vector<int>* ids = InvInstance::IsValid(stack.get()) ? library.ListOf(kindOf(*stack)) : nullptr;
            if (!ids) continue;
            // Stacks 4, 7, 9 become 9, 7, 4, so later ones stand first, as they do with
            // AddLibraryId.
            ids->insert(ids->begin(), stack->ItemID());
            if (stack->AlreadyRead()) library.readIds.push_back(stack->ItemID());
        }
        libraryDataSave();
    }
    co_await Engine::realSeconds(0.1f);
    Flush();
}
