#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

/// An operation called by name, as authored data has it: {"object": "Street/Lamp", "operation": "SetActive",
/// "argument": "0"}.
struct Call {
    FIELD(Ref<SceneObject>, object);
    FIELD(std::string, operation);
    FIELD(std::string, argument);
    FIELD(Ref<SceneObject>, argumentObject);  // for one that takes an object, in place of the text

    void run() const;
};

}
