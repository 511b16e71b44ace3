#pragma once
#include <vector>

#include "engine/picture/Sorting.h"

namespace Engine {
class Renderer;
}

namespace Vek {

/// The parts of an object that are sorted together.
class SortedParts {
public:
    struct Place {
        int order = 0;
        Engine::SortingLayer layer;
        bool operator==(const Place&) const = default;
    };

    /// The offset is added to each order that they get later.
    void Add(Engine::Renderer& one, int offset = 0);
    void Add(Engine::SortingGroup& group);

    void SetOrder(int order) const;
    void SetLayer(Engine::SortingLayer layer) const;
    void Restore() const;  // the places that they had when they were added
    Place Present() const;

private:
    struct Part {
        Engine::Ref<Engine::Component> owner;  // of the two fields
        int* order;
        Engine::SortingLayer* layer;
        int offset;
        Place original;
    };
    template <class Use>
    void Each(const Use& use) const;

    std::vector<Part> parts;
};

}
