#include "engine/scene/Component.h"

#include "engine/core/ClassOf.h"
#include "engine/scene/LifeCycle.h"

namespace Engine {

namespace {
class Waking : public Object {
public:
    OBJECT_CLASS(Waking)
};
}

Object& Component::waking() {
    if (!ears) ears = std::make_unique<Waking>();
    return *ears;
}

bool Component::isDying() const {
    return stage >= Stage::Condemned || owner->isDying();
}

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
