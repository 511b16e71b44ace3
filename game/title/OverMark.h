#pragma once
#include "engine/scene/SceneObject.h"

/// Shows an object on a chapter that is over, such as a seal, another one where the player is, and a third one on
/// chapters that are far ahead. A variable counts the chapters that are over.
class OverMark : public Engine::Component {
public:
    COMPONENT(OverMark)
    FIELD(int, variableID, -1);
    FIELD(int, least, 1);     // for what is no chapter: what the variable must have reached
    FIELD(int, chapter, -1);  // its item
    FIELD(Engine::Ref<Engine::SceneObject>, mark);
    FIELD(Engine::Ref<Engine::SceneObject>, nextMark);
    FIELD(Engine::Ref<Engine::SceneObject>, aheadMark);

    int ToGo() const;  // the number of chapters until it is over; 0 or less if it is
    bool IsOver() const { return ToGo() <= 0; }
    bool IsPresent() const;  // the autosave is from it, or without one, it is the next to be over
    bool IsReached() const { return ToGo() <= 1; }
    bool IsAhead() const { return !IsReached() && !IsPresent(); }

    void onStart() override;
};
