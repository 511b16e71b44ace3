#pragma once
#include <unordered_map>

#include "engine/picture/Camera.h"
#include "engine/picture/Renderer.h"

namespace Engine {

/// Puts what a camera sees in the order it is drawn in, from the back to the front. Keeps its memory.
class DrawOrder {
public:
    /// Without a camera: the overlays.
    const std::vector<Renderer*>& sort(const Camera* camera);

private:
    struct Item {
        int solidity, layer, order;
        float distance;
        int id;
        Renderer* renderer;
        const SortingGroup* group;  // in the place of a renderer
        bool operator<(const Item& other) const;
    };
    std::vector<Item>& listOf(const SortingGroup* group);
    float distance(const SceneObject& object) const;
    void append(std::vector<Item>& items);

    const Camera* camera = nullptr;
    Vector3 eye{}, forward{};
    bool alongView = true;
    std::vector<Item> top;
    std::unordered_map<const SortingGroup*, std::vector<Item>> inGroups;
    std::vector<Renderer*> sorted;
};

}
