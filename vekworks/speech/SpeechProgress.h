#pragma once
#include "engine/frame/Stream.h"
#include "engine/scene/Component.h"

namespace Vek {

/// Reports how much of a line has been typed out on its canvas, from 0 to 1. The speech then follows this instead
/// of its own timing.
class SpeechProgress : public Engine::Component {
public:
    COMPONENT(SpeechProgress)

    Engine::Value<float> preProgress;  // reported immediately; above 0 the line can be skipped
    Engine::Value<float> progress;     // reported when it is visible; 1 when the text is complete

    int waitsAt = -1;  // position of the line's next pause, where typing must wait; or -1
};

}
