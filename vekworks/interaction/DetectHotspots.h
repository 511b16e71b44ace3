#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Hotspot;

/// Knows the hotspots near the player, who carries it with a trigger as wide as the player's reach.
class DetectHotspots : public Engine::Component, public ZoneListener {
public:
    COMPONENT(DetectHotspots)

    /// The one that would be used now, if any.
    Hotspot* GetSelected();
    Hotspot* NearestHotspot() const { return nearestHotspot; }
    std::vector<Hotspot*> GetAllDetectedHotspots() const;
    bool IsHotspotInTrigger(const Hotspot* hotspot) const;
    void HighlightAll();
    void CycleHotspots(bool goRight);
    void ForceRemoveHotspot(Hotspot* hotspot);

    /// Once a frame, of the active player.
    void _Update();

    void onEnabled() override;
    void onStart() override;
    void OnEnter(Engine::SceneObject& other) override { OnStay(other); }
    void OnStay(Engine::SceneObject& other) override;
    void OnExit(Engine::SceneObject& other) override;

private:
    void OnInitialiseScene();
    bool IsActivePlayers() const;
    void TellChange();

    Engine::Ref<Hotspot> nearestHotspot;
    int selected = 0;
    std::vector<Engine::Ref<Hotspot>> hotspots;
    int hotspotLayerInt = -1, distantHotspotLayerInt = -1;
    bool canCycle = true;  // an axis cycles once a push
};

}
