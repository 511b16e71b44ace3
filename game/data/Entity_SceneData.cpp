#include "game/data/Entity_SceneData.h"

#include <algorithm>

Entity_SceneData* Entity_SceneData::Load() {
    return Engine::Assets::load<Entity_SceneData>("Database/SceneData");
}

std::vector<const Entity_SceneData::Param*> Entity_SceneData::InOrder() const {
    std::vector<const Param*> rows;
    if (sheets.empty()) return rows;
    for (const Param& row : sheets[0].list) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, &Param::order);
    return rows;
}
