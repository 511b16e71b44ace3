/*
 * Removes null tracks before looking into their clips, and takes the duration from the authored
 * length or, without one, from the latest clip end.
 */
#include "engine/motion/Timeline.h"

#include <algorithm>

namespace Engine {

void Timeline::finish() {
    std::erase(tracks, nullptr);
    for (const auto& track : tracks) std::erase(track->clips, nullptr);
}

double Timeline::duration() const {
    if (length > 0) return length;
    double end = 0;
    for (const auto& track : tracks)
        for (const auto& shot : track->clips)
            end = std::max(end, double(shot->start) + std::max(shot->length, shot->duration()));
    return end;
}

}
