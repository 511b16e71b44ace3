#pragma once
#include <vector>

#include "engine/scene/Component.h"

/// Those of a scene, also of objects that are switched off.
using Components = std::vector<Engine::Component*>;

/// All that are of this class, or of one derived from it.
template <class Kind>
std::vector<Kind*> AllOf(const Components& components) {
    std::vector<Kind*> all;
    for (Engine::Component* component : components)
        if (auto* one = dynamic_cast<Kind*>(component)) all.push_back(one);
    return all;
}
