#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A call of an operation by name, in authored data: {"object": "Street/Lamp", "operation": "SetActive",
/// "argument": "0"}.
struct Call {
    FIELD(Ref<SceneObject>, object);
    FIELD(std::string, operation);
    FIELD(std::string, argument);
    FIELD(Ref<SceneObject>, argumentObject);  // for an operation that takes an object instead of a text

    void run() const;
};

}
