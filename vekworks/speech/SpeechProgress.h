#pragma once
#include "engine/frame/Stream.h"
#include "engine/scene/Component.h"

namespace Vek {

/// Says how far a line is typed where the player reads it, from 0 to 1. Lies on the canvas that shows one line;
/// that line goes by it instead of its own time.
class SpeechProgress : public Engine::Component {
public:
    COMPONENT(SpeechProgress)

    Engine::Value<float> preProgress;  // at once; above 0 the line can be skipped
    Engine::Value<float> progress;     // when it has been seen; 1 once the text is complete

    int waitsAt = -1;  // the line's next pause, beyond which nothing is typed until it is over; -1 for none
};

}
