/*
 * Answers queries on the scene table by id, by filename or in story order. Everything reads
 * through Rows(), so a table without sheets acts like an empty one. The pointers handed out lead
 * into the asset itself and hold only while its list is unchanged.
 */
#include "game/data/Entity_SceneData.h"

#include <algorithm>

Entity_SceneData* Entity_SceneData::Load() {
    return Engine::Assets::load<Entity_SceneData>("Database/SceneData");
}

std::span<const Entity_SceneData::Param> Entity_SceneData::Rows() const {
    if (sheets.empty()) return {};
    return sheets[0].list;
}

const Entity_SceneData::Param* Entity_SceneData::Find(int sceneID) const {
    // A span's iterators outlive the temporary span, so this one can be compared with the end from
    // a second call. With duplicate ids the first row wins.
    const auto row = std::ranges::find(Rows(), sceneID, &Param::ID);
    return row == Rows().end() ? nullptr : &*row;
}

const Entity_SceneData::Param* Entity_SceneData::Find(const std::string& filename) const {
    const auto row = std::ranges::find(Rows(), filename, &Param::filename);
    return row == Rows().end() ? nullptr : &*row;
}

std::vector<const Entity_SceneData::Param*> Entity_SceneData::InOrder() const {
    std::vector<const Param*> rows;
    for (const Param& row : Rows()) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, &Param::order);
    return rows;
}
