#include "engine/scene/Component.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Log.h"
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

RoutineHandle Component::startRoutine(Routine routine, std::string_view name) {
    if (!owner || !owner->isActive()) {
        Log::warning("A routine was not started: " +
                     (owner ? "\"" + owner->path() + "\" is switched off" : "its component lies on no object"));
        return {};
    }
    RoutineHandle handle = routines.start(std::move(routine), name);
    if (isDying()) handle.stop();
    return handle;
}

void Component::stopRoutines(std::string_view name) {
    routines.stop(name);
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
