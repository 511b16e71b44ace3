#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Actions that run one after another.
class ActionList : public Engine::Component {
public:
    COMPONENT(ActionList)

    virtual void Interact() {}
};

/// A list that lies in a scene and is run by name, for example when the scene starts.
class Cutscene : public ActionList {
public:
    COMPONENT(Cutscene)
};

}
