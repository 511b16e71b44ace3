#pragma once
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"

/// Shows an object once a number is high enough, such as a seal on a chapter that is over.
class OverMark : public Engine::Component {
public:
    COMPONENT(OverMark)
    FIELD(int, variableID, -1);
    FIELD(int, least, 1);
    FIELD(Engine::Ref<Engine::SceneObject>, mark);

    void onStart() override {
        if (mark) mark->setActive(Vek::GlobalVariables::GetIntegerValue(variableID, true) >= least);
    }
};
