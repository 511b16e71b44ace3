#pragma once
#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"

/// Shows an object on a chapter once a number is high enough, such as a seal because it is over, another one where the
/// player is, and a third one on chapters that are far ahead.
class OverMark : public Engine::Component {
public:
    COMPONENT(OverMark)
    FIELD(int, variableID, -1);
    FIELD(int, least, 1);
    FIELD(int, chapter, -1);  // its item
    FIELD(Engine::Ref<Engine::SceneObject>, mark);
    FIELD(Engine::Ref<Engine::SceneObject>, nextMark);
    FIELD(Engine::Ref<Engine::SceneObject>, aheadMark);

    int Reached() const { return Vek::GlobalVariables::GetIntegerValue(variableID, true); }
    bool IsOver() const { return Reached() >= least; }
    bool IsPresent() const;  // the autosave is from it, or without one, it is the next to be reached

    void onStart() override;
};
