#pragma once
#include "engine/frame/Time.h"

namespace Vek {

/// A shape of the mouth and the moment from which it is shown.
struct LipSyncShape {
    LipSyncShape(int frame, float timeIndex, float speed, float fps)
        : frame(frame), timeIndex(timeIndex / speed / fps + float(Engine::Time::now())) {}

    int frame;
    float timeIndex;  // in the game's time
};

}
