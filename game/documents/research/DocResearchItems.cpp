#include "game/documents/research/DocResearchItems.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/common/SceneObjectUtil.h"
#include "game/data/ItemValues.h"
#include "game/finds/FindActions.h"
#include "vekworks/actionlist/ActionList.h"

DocResearchItems* DocResearchItems::Find(const char* path) {
    return SceneObjectUtil::FindIfThere<DocResearchItems>(path);
}

const DocResearchItemMemoFlag* DocResearchItems::FindHypothesis(int hint) {
    if (hint <= 0) return nullptr;
    for (const DocResearchItems* items : Engine::Scenes::findAll<DocResearchItems>(true)) {
        const auto flag = std::ranges::find(items->memoFlags, hint, &DocResearchItemMemoFlag::fusenID);
        if (flag != items->memoFlags.end()) return &*flag;
    }
    return nullptr;
}

void DocResearchItems::RewardOnceComplete() {
    const auto isComplete = [](const DocResearchItemMemoFlag& flag) { return IsHeld(flag.getID); };
    if (memoFlags.empty() || IsHeld(memoClearID) || !std::ranges::all_of(memoFlags, isComplete)) return;
    Engine::Tasks::start(Reward(), this);
}

Engine::Routine DocResearchItems::Reward() {
    co_await Engine::seconds(3);
    if (IsHeld(memoClearID)) co_return;  // it was asked for twice
    auto* list = get<Vek::ActionList>();
    if (!list) list = &object().add<Vek::Cutscene>();
    list->actions.clear();
    if (memoClearID != -1) list->actions.push_back(Vek::ActionInventoryCheckAdd::CreateNew_Add(memoClearID, 1, -1));
    list->Interact();
}
