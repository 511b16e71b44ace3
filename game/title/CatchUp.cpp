#include "game/title/CatchUp.h"

#include <algorithm>

#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/GlobalVariables.h"

using Vek::GlobalVariables;
using Vek::KickStarter;

CatchUpData* CatchUpData::Load() {
    return Engine::Assets::load<CatchUpData>("Database/CatchUp");
}

const CatchUpData::Chapter* CatchUpData::Find(int episode, int chapter) const {
    if (episode < 0 || episode >= int(episodes.size())) return nullptr;
    const std::vector<Chapter>& list = episodes[size_t(episode)].chapters;
    return chapter >= 0 && chapter < int(list.size()) ? &list[size_t(chapter)] : nullptr;
}

void CatchUp::onStart() {
    if (!sceneData) sceneData = Entity_SceneData::Load();
}

bool CatchUp::Run(int episode, int chapter, bool jump) {
    const CatchUpData* data = CatchUpData::Load();
    const CatchUpData::Chapter* found = data ? data->Find(episode, chapter) : nullptr;
    if (!found) return false;
    if (found->objective >= 0) GetITems(found->objective);
    for (const int flag : found->flags) SetFlag(flag, true);
    if (found->episode > 0) GlobalVariables::SetIntegerValue(Variable::Episode, found->episode, true);
    for (const std::string& label : found->labels) GetItem(label);
    if (jump) GotoScene(found->scene);
    return true;
}

void CatchUp::GiveQuest(int questID) {
    Vek::InventoryManager& manager = KickStarter::inventoryManager();
    Vek::RuntimeInventory& held = KickStarter::runtimeInventory();
    for (Vek::InvItem& item : manager.items) {
        const Vek::InvVar* quest = item.GetProperty(ItemProperty::Quest);
        if (quest && quest->IntegerValue() == questID) held.Add(item.id);
    }
}

void CatchUp::GetItem(const std::string& invID) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(invID);
    Vek::RuntimeInventory& held = KickStarter::runtimeInventory();
    if (item && IsGrantedByLabel(*item) && held.GetCount(item->id) <= 0) held.Add(item->id);
}

void CatchUp::GotoScene(int sceneID) {
    const Entity_SceneData::Param* row = sceneData ? sceneData->Find(sceneID) : nullptr;
    if (row) KickStarter::sceneChanger().ChangeScene(row->filename, true);
}

void CatchUp::GotoScene(const std::string& sceneName) {
    KickStarter::stateHandler().SetMenuSystem(true);
    KickStarter::sceneChanger().ChangeScene(sceneName, true);
}
