#pragma once
#include "engine/scene/Component.h"

/// The list of what has been said.
class SpeechLogScroller : public Engine::Component {
public:
    COMPONENT(SpeechLogScroller)
    virtual void ScrollPosition(float delta) = 0;  // scrolls so much further
};
