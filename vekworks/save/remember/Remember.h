#pragma once
#include "vekworks/core/ConstantID.h"

namespace Vek {

/// True if no save contains what has become of the object: it is no player's, and doesn't remember itself.
bool isForgotten(const Engine::SceneObject* object);
bool isForgotten(const Engine::Component* component);

/// Base class for components that save a part of their object's state and restore it.
class Remember : public ConstantID {
public:
    COMPONENT(Remember)
    static constexpr int createdOrder = 1;  // after the components whose states they set

    FIELD(bool, savePrevented);  // the object keeps its current state when loading

    bool SavePrevented() const { return savePrevented; }
    void setSavePrevented(bool value) { savePrevented = value; }
};

}
