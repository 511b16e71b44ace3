#include "engine/scene/Call.h"

namespace Engine {

void Call::run() const {
    if (object && !Classes::all().call(*object, operation, argument)) object->send(operation, argument);
}

}
