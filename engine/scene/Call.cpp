#include "engine/scene/Call.h"

namespace Engine {

void Call::run() const {
    const Argument given = argumentObject ? Argument(Ref<Object>(argumentObject)) : Argument(argument);
    if (object) object->call(operation, given);
}

}
