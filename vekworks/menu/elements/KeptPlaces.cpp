#include "vekworks/menu/elements/KeptPlaces.h"

#include <algorithm>

#include "engine/ui/Layout.h"
#include "vekworks/inventory/InvInstance.h"

namespace Vek {

using Engine::SceneObject;

std::vector<size_t> KeptPlaces::PlacesFor(const std::vector<InvInstance*>& things) {
    std::vector<size_t> taken;
    size_t place = 0;
    for (InvInstance* thing : things) {
        auto last = std::ranges::find_if(places, [&](const Place& one) { return one.thing.lock().get() == thing; });
        if (last == places.end()) last = std::ranges::find(places, thing->ItemID(), &Place::itemID);
        if (last != places.end()) place = std::max(place, size_t(last - places.begin()));
        place = std::min(place, places.size() - things.size() + taken.size());
        places[place] = {thing->weak_from_this(), thing->ItemID()};
        taken.push_back(place++);
    }
    return taken;
}

void KeptPlaces::Arrange(const std::vector<Engine::Ref<Engine::RectTransform>>& slots,
                         const std::vector<InvInstance*>& things) {
    const SceneObject* row = slots.empty() || !slots[0] ? nullptr : slots[0]->object().parent();
    const bool isWhole = std::ranges::all_of(slots, [](const auto& slot) { return bool(slot); });
    if (!row || !isWhole || slots.size() != row->children().size()) return;
    if (things.empty()) Forget();
    places.resize(slots.size());

    std::vector<SceneObject*> order(slots.size());
    size_t next = 0;
    for (const size_t place : PlacesFor(things)) order[place] = &slots[next++]->object();
    for (SceneObject*& object : order)
        if (!object) object = &slots[next++]->object();
    if (std::ranges::equal(order, row->children())) return;
    for (size_t place = 0; place < order.size(); ++place) order[place]->setSiblingIndex(int(place));
    Engine::Layouts::rebuild(*row);
}

}
