#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

class DetectHotspots;

/// A thing in a scene that something can be done with.
class Hotspot : public Registered<Hotspot> {
public:
    COMPONENT(Hotspot)

    FIELD(std::string, hotspotName);  // else it has that of its object

    std::string GetName(int /*languageNumber*/) const { return object().name(); }
    /// False when it is hidden as long as the chosen interaction means nothing to it.
    bool UpdateUnhandledVisibility() { return true; }
    void UpdateIcon() {}
    void DrawHotspotIcon(bool /*inWorldSpace*/ = false) {}
    void UpdateProximity(DetectHotspots* /*detectHotspots*/) {}
    void SetProximity(bool /*isGameplay*/) {}
};

}
