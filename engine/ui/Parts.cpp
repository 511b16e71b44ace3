/*
 * Sorts an object's components into the typed pointers of Parts. For each one, the constructor
 * asks takerOf for the function that stores it; find picks that function from the list of members
 * when a class is first met. Later lookups of that class are one hash search instead of a chain of
 * dynamic casts.
 */
#include "engine/ui/Parts.h"

#include <unordered_map>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Selectable.h"

namespace Engine {

namespace {

using Take = void (*)(Parts& parts, Component& component);

template <auto part>
void take(Parts& parts, Component& component) {
    // The cast is unchecked, since find returns this function only for a class that passed fits
    // for the same member.
    parts.*part = static_cast<std::remove_reference_t<decltype(parts.*part)>>(&component);
}

template <auto part>
bool fits(Component& component) {
    using Pointer = std::remove_reference_t<decltype(std::declval<Parts&>().*part)>;
    return dynamic_cast<Pointer>(&component);
}

template <auto... parts>
Take find(Component& component) {
    // The fold stops at the first member that fits, so a component fills at most one.
    Take found = nullptr;
    (void)((fits<parts>(component) && (found = &take<parts>, true)) || ...);
    return found;
}

/// A class always matches the same part or none, so this is looked up once per class.
Take takerOf(Component& component) {
    static std::unordered_map<const Class*, Take> takers;
    const auto [at, isNew] = takers.try_emplace(&component.type());
    // A null result is kept too, so irrelevant classes are not tested again.
    if (isNew)
        at->second =
            find<&Parts::rect, &Parts::graphic, &Parts::selectable, &Parts::canvas, &Parts::group, &Parts::mask,
                 &Parts::raycaster, &Parts::element, &Parts::layout, &Parts::sizeFitter, &Parts::aspectFitter>(
                component);
    return at->second;
}

}

Parts::Parts(const SceneObject& object) {
    for (const auto& component : object.components()) {
        const Take take = takerOf(*component);
        if (!take) continue;
        // Of several enabled components of one kind, the last one wins.
        if (component->isEnabled())
            take(*this, *component);
        else if (take == &Engine::take<&Parts::canvas>)
            isHidden = true;
    }
}

}
