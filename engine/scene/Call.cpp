/*
 * Calls the named operation with argumentObject if set, else the text; without an object, nothing
 * happens.
 */
#include "engine/scene/Call.h"

#include "engine/scene/Guarded.h"

namespace Engine {

void Call::run() const {
    const Argument given = argumentObject ? Argument(Ref<Object>(argumentObject)) : Argument(argument);
    if (object) guarded(object->transform(), [&](auto&) { object->call(operation, given); });
}

}
