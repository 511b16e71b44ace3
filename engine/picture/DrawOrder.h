#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Renderer.h"

namespace Engine {

/// Sorts what a camera sees from back to front. Reuses its memory.
class DrawOrder {
public:
    /// Null for the overlays.
    const std::vector<Renderer*>& sort(const Camera* camera);

private:
    struct Item {
        int solidity, layer, order;
        float distance;
        int id;
        Renderer* renderer;  // either this or a group
        size_t group;
        bool operator<(const Item& other) const;
    };
    struct Group {
        const SortingGroup* group;
        std::vector<Item> items;
    };
    void addIfSeen(Renderer& renderer);
    size_t indexOf(const SortingGroup* group);
    float distance(const SceneObject& object) const;
    void append(size_t group);

    const Camera* camera = nullptr;
    Vector3 eye{}, forward{};
    bool alongView = true;
    std::vector<Group> groups;  // the first holds everything that is in no SortingGroup
    size_t used = 0;            // the rest are kept for their memory
    std::vector<Renderer*> sorted;
};

}
