/*
 * Changes the sorting order and layer of several components as one, through pointers to their
 * fields. Adding a part records its current place, which Restore writes back later.
 */
#include "vekworks/navigation/SortedParts.h"

#include "engine/picture/Renderer.h"

namespace Vek {

void SortedParts::Add(Engine::Renderer& one, int offset) {
    parts.push_back({&one, &one.sortingOrder, &one.sortingLayer, offset, {one.sortingOrder, one.sortingLayer}});
}
void SortedParts::Add(Engine::SortingGroup& group) {
    parts.push_back(
        {&group, &group.sortingOrder, &group.sortingLayer, 0, {group.sortingOrder, group.sortingLayer}});
}

/// Some may have been destroyed.
template <class Use>
void SortedParts::Each(const Use& use) const {
    // The field pointers lead into the owner, so they may only be used while it exists.
    for (const Part& part : parts)
        if (part.owner) use(part);
}

void SortedParts::SetOrder(int order) const {
    Each([&](const Part& part) { *part.order = order + part.offset; });
}

void SortedParts::SetLayer(Engine::SortingLayer layer) const {
    Each([&](const Part& part) { *part.layer = layer; });
}

void SortedParts::Restore() const {
    Each([](const Part& part) {
        *part.order = part.original.order;
        *part.layer = part.original.layer;
    });
}

// Judged by the first part alone. With offset 2, SetOrder(10) stores 12 there, and this gives 10
// again.
SortedParts::Place SortedParts::Present() const {
    if (parts.empty() || !parts[0].owner) return {};
    return {*parts[0].order - parts[0].offset, *parts[0].layer};
}

}
