#pragma once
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
        Renderer* renderer;  // or none, and
        size_t group;
        bool operator<(const Item& other) const;
    };
    struct Group {
        const SortingGroup* group;
        std::vector<Item> items;
    };
    size_t indexOf(const SortingGroup* group);
    float distance(const SceneObject& object) const;
    void append(size_t group);

    const Camera* camera = nullptr;
    Vector3 eye{}, forward{};
    bool alongView = true;
    std::vector<Group> groups;  // the first is none, with all that is in no group
    size_t used = 0;            // the others keep their memory
    std::vector<Renderer*> sorted;
};

}
