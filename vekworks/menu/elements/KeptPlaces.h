#pragma once
#include <memory>
#include <vector>

#include "engine/ui/RectTransform.h"

namespace Vek {

class InvInstance;

/// Keeps things where they lie on a canvas when others leave. The slots of a menu have no gaps between things, but their
/// objects can be in another order: empty ones then lie between others.
class KeptPlaces {
public:
    /// Orders the slots' objects. The things are in the first slots; each stays where it or its like last lay, if that
    /// leaves room for the others.
    void Arrange(const std::vector<Engine::Ref<Engine::RectTransform>>& slots,
                 const std::vector<InvInstance*>& things);
    void Forget() { places.clear(); }

private:
    std::vector<size_t> PlacesFor(const std::vector<InvInstance*>& things);

    struct Place {
        std::weak_ptr<InvInstance> thing;
        int itemID = -1;
    };
    std::vector<Place> places;  // with what lies or last lay there, in the order in which the canvas shows them
};

}
