#pragma once
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"

/// Shows an object once a number is high enough, such as a seal on a chapter that is over, another one while it is the
/// next to be reached, and a third one before that.
class OverMark : public Engine::Component {
public:
    COMPONENT(OverMark)
    FIELD(int, variableID, -1);
    FIELD(int, least, 1);
    FIELD(Engine::Ref<Engine::SceneObject>, mark);
    FIELD(Engine::Ref<Engine::SceneObject>, nextMark);
    FIELD(Engine::Ref<Engine::SceneObject>, aheadMark);

    int Reached() const { return Vek::GlobalVariables::GetIntegerValue(variableID, true); }

    void onStart() override {
        const int reached = Reached();
        if (mark) mark->setActive(reached >= least);
        if (nextMark) nextMark->setActive(reached == least - 1);
        if (aheadMark) aheadMark->setActive(reached < least - 1);
    }
};
