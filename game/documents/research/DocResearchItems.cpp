#include "game/documents/research/DocResearchItems.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/common/SceneObjectUtil.h"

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
