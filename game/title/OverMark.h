#pragma once
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"

/// Shows an object if a variable says so, such as a seal on a chapter that the player has finished.
class OverMark : public Engine::Component {
public:
    COMPONENT(OverMark)
    FIELD(int, variableID, -1);
    FIELD(Engine::Ref<Engine::SceneObject>, mark);

    void onStart() override {
        if (mark) mark->setActive(IsSet(variableID));
    }
};
