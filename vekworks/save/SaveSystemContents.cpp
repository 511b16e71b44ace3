// What is in a save that isn't loaded, and importing its variables.
#include <algorithm>
#include <map>
#include <ranges>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

namespace {

// Null means that the text couldn't be read. A readable save without a record for its current
// player still goes through LoadData, with an empty text.
std::shared_ptr<InvCollection> heldIn(const std::string& text) {
    const auto read = SaveSystem::ExtractMainData(text);
    if (!read) return nullptr;
    const auto player = std::ranges::find(read->playerData, read->mainData.currentPlayerID, &PlayerData::playerID);
    return InvCollection::LoadData(player == read->playerData.end() ? "" : player->inventoryData);
}

/// By item and number.
std::optional<std::map<int, int>> itemsOf(const InvCollection* held) {
    // Nothing to count differs from an empty map: callers take nullopt as "unknown" and an empty
    // map as "holds nothing".
    if (!held) return std::nullopt;
    std::map<int, int> items;
    // Stacks of the same item are added up, so stacks of 3 and 2 of item 4 become one entry, 4 to
    // 5. How the items are split into stacks therefore doesn't affect a comparison.
    for (const auto& stack : held->InvInstances())
        if (InvInstance::IsValid(stack.get())) items[stack->ItemID()] += stack->Count();
    return items;
}

}

std::shared_ptr<InvCollection> SaveSystem::HeldIn(const SaveFile& file) {
    return heldIn(SaveFileHandler().Load(file, false));
}

// True if at least one item is missing from the second save or is there in a smaller number.
// Totals don't count: with {1:2, 2:1} against {1:5} it is true because of item 2, and the other
// way round it is true as well because of item 1. If either text can't be read, it is false.
bool SaveSystem::HoldsMore(const std::string& game, const std::string& than) {
    // The temporary collections live until the end of this statement, long enough for itemsOf to
    // copy the numbers out.
    const auto held = itemsOf(heldIn(game).get()), others = itemsOf(heldIn(than).get());
    return held && others && std::ranges::any_of(*held, [&](const auto& item) {
               const auto other = others->find(item.first);
               return other == others->end() || other->second < item.second;
           });
}

std::vector<int> SaveSystem::ObjectivesIn(const SaveFile& saveFile) {
    std::vector<int> given;
    const auto read = ExtractMainData(SaveFileHandler().Load(saveFile, false));
    // A save that can't be read gives the same empty list as one without objectives.
    if (!read) return given;
    for (const auto& one : RuntimeObjectives::ExtractGlobalObjectiveData(read->mainData))
        given.push_back(one->Objective()->ID);
    return given;
}

Engine::Sprite* SaveSystem::LatestFind(const SaveFile& saveFile) {
    const auto held = HeldIn(saveFile);
    if (!held) return nullptr;
    // Goes from the end of the collection to its start and stops at the first valid stack whose
    // item has a savePicture. Later items without one are passed over.
    for (const auto& stack : held->InvInstances() | std::views::reverse)
        if (InvInstance::IsValid(stack.get()) && stack->InvItem()->savePicture)
            return stack->InvItem()->savePicture;
    return nullptr;
}

bool SaveSystem::WouldLoseAutosave() {
    SaveSystem& saves = KickStarter::saveSystem();
    // A save in progress must be finished first, or the list of files compared below would lack
    // it.
    saves.FinishSaving();
    const SaveFile* autosave = saves.GetSaveFile(0);
    // While a game is on, its present items count. Otherwise those in the autosave do, and with
    // neither there is nothing to lose, so the answer is false.
    const auto items = Autosave::IsGameOn() ? itemsOf(KickStarter::runtimeInventory().PlayerInvCollection())
                       : autosave           ? itemsOf(HeldIn(*autosave).get())
                                            : std::nullopt;
    // The items and their numbers must match exactly, so a save with one item more doesn't count
    // as a copy. Nor does an unreadable one, as its nullopt differs from any map.
    return items && std::ranges::none_of(saves.foundSaveFiles, [&](const SaveFile& file) {
               return !file.IsAutoSave() && itemsOf(HeldIn(file).get()) == items;
           });
}

bool SaveSystem::DoImportCheck(const std::string& fileData, int boolID) {
    const auto read = ExtractMainData(fileData);
    if (!read) return false;
    // Records are separated by '|' and their fields by ':'. In "12:1|15:0", variable 12 gives true
    // and 15 gives false. The first record with the ID and a value decides, and a variable that
    // isn't found gives false.
    for (const std::string_view variable : Engine::split(read->mainData.runtimeVariablesData.text(), '|')) {
        const auto fields = Engine::split(variable, ':');
        if (fields.size() > 1 && Engine::numberOfText<int>(fields[0]) == boolID)
            return Engine::numberOfText<int>(fields[1]) == 1;
    }
    return false;
}

std::optional<std::vector<GVar>> SaveSystem::ExtractSaveFileVariables(const SaveFile* saveFile) {
    if (!saveFile) return std::nullopt;
    const auto read = ExtractMainData(SaveFileHandler().Load(*saveFile, false));
    if (!read) {
        VekDebug::LogWarning("Cannot extract variable data from save file ID = " +
                             std::to_string(saveFile->saveID));
        return std::nullopt;
    }
    // The saved values are unpacked into copies, because the caller wants to look into the save
    // while the running game keeps its own variables.
    std::vector<GVar> copies;
    for (const GVar& variable : KickStarter::runtimeVariables().globalVars) {
        copies.push_back(variable.RuntimeCopy());
        copies.back().CreateRuntimeTranslations();
    }
    UnloadVariablesData(read->mainData.runtimeVariablesData, copies, false, VariableLocation::Global);
    return copies;
}

// ---- Importing variables from another save

void SaveSystem::ImportGame(int elementSlot, int saveID, bool useSaveID) {
    SaveSystem& saves = KickStarter::saveSystem();
    // A slot outside the list leaves saveID as the caller passed it, and a negative one then ends
    // the import below.
    if (!useSaveID && elementSlot >= 0 && elementSlot < GetNumImportSlots())
        saveID = saves.foundImportFiles[size_t(elementSlot)].saveID;
    if (saveID >= 0) saves.ImportSaveGame(saveID);
}

void SaveSystem::ImportSaveGame(int saveID) {
    for (const SaveFile& one : foundImportFiles) {
        if (one.saveID != saveID) continue;
        // A copy, so that the import doesn't depend on the list while its events run.
        const SaveFile file = one;
        // Must be set before the contents are handed over, as ReceiveDataToImport drops contents
        // that don't belong to the requested slot.
        requestedImport = file;
        return ReceiveDataToImport(&file, SaveFileHandler().Load(file, true));
    }
}

void SaveSystem::ReceiveDataToImport(const SaveFile* saveFile, const std::string& saveFileContents) {
    if (!saveFile || !requestedImport || !saveFile->IsSameSlot(*requestedImport)) return;
    // Each request is answered once. It is cleared before the contents are read, so a failed
    // import doesn't leave it pending.
    requestedImport.reset();
    // Read before anything is touched: on failure the action lists go on and the variables stay as
    // they were.
    const auto imported = ExtractMainData(saveFileContents);
    if (!imported) {
        EventManager::Call_OnImport(FileAccessState::Fail);
        return;
    }
    EventManager::Call_OnImport(FileAccessState::Before);
    KillActionLists();
    AssignVariables(imported->mainData.runtimeVariablesData);
    EventManager::Call_OnImport(FileAccessState::After);
}

}
