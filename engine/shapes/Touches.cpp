/*
 * Steps the bodies, then compares the trigger pairs touching now with those of the step before, to
 * tell listeners of enter, stay and exit. The pairs are sorted by instance IDs, which the binary
 * search in wasTold relies on. `told` marks the pairs already announced, so one that was skipped
 * before its onEnter gets no onExit either.
 */
#include "engine/shapes/Touches.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/scene/LifeCycle.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/ShapeKeeper.h"

namespace Engine {

struct Touches::Pair {
    Ref<TouchShape> first, second;
    std::pair<int, int> ids;
    bool told = false;
    bool operator<(const Pair& other) const { return ids < other.ids; }
};

void Touches::step() {
    static std::vector<Pair> before, now;
    for (Body* body : ShapeKeeper::bodies()) body->step(Time::physicsStep);

    std::swap(before, now);
    find(now);
    const auto wasTold = [](const std::vector<Pair>& in, const Pair& pair) {
        const auto found = std::lower_bound(in.begin(), in.end(), pair);
        return found != in.end() && found->ids == pair.ids && found->told;
    };
    // This must come before the exit loop: with `told` still false in `now`, pairs that go on
    // touching would seem to have ended.
    for (Pair& pair : now) pair.told = wasTold(before, pair);
    for (const Pair& pair : before)
        if (pair.told && !wasTold(now, pair)) tell(pair, &TouchListener::onExit);
    for (Pair& pair : now) {
        // An earlier callback may have switched one of them off.
        if (!pair.first || !pair.second || pair.first->index < 0 || pair.second->index < 0) continue;
        tell(pair, std::exchange(pair.told, true) ? &TouchListener::onStay : &TouchListener::onEnter);
    }
}

void Touches::find(std::vector<Pair>& pairs) {
    pairs.clear();
    const AreaTree& tree = ShapeKeeper::tree();
    for (TouchShape* shape : ShapeKeeper::shapes()) {
        if (!shape->carrier || shape->leaf < 0) continue;
        tree.search(shape->placed.bounds(), [&](TouchShape& other) {
            // Equal carriers also rule out the shape itself, which lies in its own bounds.
            if (other.carrier == shape->carrier || !(shape->trigger || other.trigger)) return;
            const std::pair ids(shape->instanceID(), other.instanceID());
            // Of IDs 4 and 9, both carried, only the search from 4 keeps the pair. A shape without
            // a carrier never starts a search, so its pair is kept whatever the IDs.
            if (other.carrier && ids.first > ids.second) return;  // this pair is found from the other shape too
            if (shape->placed.touches(other.placed))
                pairs.push_back({shape, &other, std::minmax(ids.first, ids.second)});
        });
    }
    std::sort(pairs.begin(), pairs.end());
}

void Touches::tell(const Pair& pair, Callback callback) {
    tell(pair.first, pair.second, callback);
    tell(pair.second, pair.first, callback);
}

void Touches::tell(const Ref<TouchShape>& own, const Ref<TouchShape>& other, Callback callback) {
    static std::vector<std::pair<Ref<Component>, TouchListener*>> listeners;
    if (!own || !other) return;
    listeners.clear();
    const auto collect = [](const SceneObject& object) {
        for (const auto& component : object.components())
            if (auto* listener = dynamic_cast<TouchListener*>(component.get()))
                listeners.emplace_back(component.get(), listener);
    };
    collect(own->object());
    // The body may be on a parent. If it is on the same object, collecting again would call its
    // listeners twice.
    if (const Body* body = own->body(); body && &body->object() != &own->object()) collect(body->object());
    // The list is complete before the first call, so a callback that changes an object's
    // components can't upset the loop over them.
    for (const auto& [component, listener] : listeners) {
        if (!component || !other) continue;
        const auto call = [&, listener = listener] { (listener->*callback)(*other); };
        LifeCycle::tell(*component, std::ref(call));
    }
}

}
