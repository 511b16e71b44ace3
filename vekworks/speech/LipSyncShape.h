#pragma once
#include "engine/frame/Time.h"

namespace Vek {

/// A mouth shape and the time at which it is shown.
struct LipSyncShape {
    /// `timeIndex` counts frames of the lip sync file from the start of the line.
    LipSyncShape(int frame, float timeIndex, float speed, float fps)
        : frame(frame), timeIndex(timeIndex / speed / fps + float(Engine::Time::now())) {}

    int frame;
    float timeIndex;  // in game time
};

}
