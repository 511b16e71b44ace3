#include "engine/scene/Component.h"

#include "engine/scene/LifeCycle.h"

namespace Engine {

Transform& Component::transform() const {
    return owner->transform();
}

bool Component::isActive() const {
    return enabled && owner->isActive();
}

void Component::setEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    owner->changed();
    if (on)
        LifeCycle::wake(*this);
    else
        LifeCycle::sleep(*this);
}

}
