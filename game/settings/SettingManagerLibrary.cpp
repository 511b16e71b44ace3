// The library: which rumours and database entries the player has found in any game.
#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "game/data/ItemProperty.h"
#include "game/settings/SettingManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

namespace {

int kindOf(const InvInstance& stack) {
    if (const InvVar* kind = stack.GetProperty(ItemProperty::Kind)) return kind->IntegerValue();
    VekDebug::LogWarning("Item " + std::to_string(stack.ItemID()) + " has no property " +
                         std::to_string(ItemProperty::Kind) + ": the library can't tell what it is");
    return 0;
}

}

void SettingManager::AddLibraryId(std::vector<int>& ids, int itemId) {
    if (std::ranges::find(ids, itemId) != ids.end()) return;
    ids.insert(ids.begin(), itemId);
    libraryDataSave();
}

void SettingManager::MarkItemAsRead(int itemId) {
    if (IsItemRead(itemId)) return;
    library.readIds.push_back(itemId);
}

bool SettingManager::IsItemRead(int itemId) const {
    return std::ranges::find(library.readIds, itemId) != library.readIds.end();
}

void SettingManager::libraryDataSave() {
    GVar* variable = GlobalVariables::GetVariable("LibraryData");
    if (!variable) return;
    variable->setTextValue(library.text());
    variable->Upload();
}

void SettingManager::NoteReset() {
    lastReset = Engine::Time::utcTicks();
}

namespace {

using Settings = SettingManager::GVarSaveWrapper;

std::string valueOf(const Settings& settings, const std::string& key) {
    const auto* entry = firstWith(settings.data, key, &SettingManager::GVarKeyValue::key);
    return entry ? entry->value : "";
}
int64_t numberOf(const Settings& settings, const std::string& key) {
    const std::string value = valueOf(settings, key);
    return value == "True" ? 1 : Engine::numberOfText<int64_t>(value).value_or(0);
}

}

std::string SettingManager::JoinProgress(const std::string& text, const std::string& other) {
    auto settings = Serializer::DeserializeObject<Settings>(text);
    const auto others = Serializer::DeserializeObject<Settings>(other);
    if (!settings || !others || numberOf(*settings, resetKey) > numberOf(*others, resetKey)) return text;
    bool hasMore = false;
    const auto take = [&](const std::string& key, const std::string& value) {
        if (valueOf(*settings, key) == value) return;
        hasMore = true;
        if (auto* entry = firstWith(settings->data, key, &GVarKeyValue::key))
            entry->value = value;
        else
            settings->data.insert(settings->data.begin(), {key, value});  // the library stays last
    };
    std::vector<std::string> keys{resetKey};
    for (const GVar& variable : KickStarter::variablesManager().vars)
        for (const char* label : {chaptersLabel, "IsClear", "IsFirstClear"})
            if (variable.label == label) keys.push_back(std::to_string(variable.id));
    for (const std::string& key : keys)
        if (numberOf(*others, key) > numberOf(*settings, key)) take(key, valueOf(*others, key));
    LibraryData joined = LibraryData::Parse(valueOf(*settings, libraryKey));
    joined.Add(LibraryData::Parse(valueOf(*others, libraryKey)));
    take(libraryKey, joined.text());
    return hasMore ? Serializer::SerializeObject(*settings, true) : text;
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
    if (!invInstance || KickStarter::saveSystem().isLoadingSave || scene.ends_with("_Title") ||
        scene.ends_with("_ChapterSelect"))
        return;
    const int kind = kindOf(*invInstance);
    if (kind == DocumentKind::Rumour)
        AddUrbanLegendId(invInstance->ItemID());
    else if (kind == DocumentKind::DatabaseEntry)
        AddDatabaseId(invInstance->ItemID());
    else
        return;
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
    return Stacks();
}

Engine::Routine SettingManager::BuildLibrary() {
    if (const auto stacks = GetSaveDataInventory(0)) {
        library = {};
        for (const auto& stack : *stacks) {
            if (!InvInstance::IsValid(stack.get())) continue;
            const int kind = kindOf(*stack), id = stack->ItemID();
            if (kind != DocumentKind::Rumour && kind != DocumentKind::DatabaseEntry) continue;
            std::vector<int>& ids = kind == DocumentKind::Rumour ? library.urbanLegendIds : library.databaseIds;
            ids.insert(ids.begin(), id);
            if (stack->AlreadyRead()) library.readIds.push_back(id);
        }
        libraryDataSave();
    }
    co_await Engine::realSeconds(0.1f);
    Flush();
}
