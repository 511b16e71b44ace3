#pragma once
#include <vector>

namespace Vek {

class DetectHotspots;
class Hotspot;
class HotspotMemory;

/// Which of these the player is likely to mean: what is at hand before what is only within reach, what can be used before
/// what is only looked at, new things before known ones, and then the nearest. After a look, it is what lies beside the
/// player, or the same again. Null if there are none.
Hotspot* likeliestOf(const std::vector<Hotspot*>& hotspots, const DetectHotspots& detector,
                     const HotspotMemory& memory);

}
