#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/NearestFirst.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Player;

/// Detects hotspots near the player, and selects the one that keys and pads use. It is on a child object of the player,
/// with a trigger as large as the player's reach. If that lies ahead of the player, hotspots that the player faces are
/// nearer.
class DetectHotspots : public Engine::Component, public ZoneListener {
public:
    COMPONENT(DetectHotspots)

    FIELD(int, saidVariableID, -1);  // a text variable that remembers which lines have been said; -1 for none

    // ---- Within reach

    std::vector<Hotspot*> GetAllDetectedHotspots() const;
    bool IsHotspotInTrigger(const Hotspot* hotspot) const;
    Hotspot* NearestHotspot() const;  // that can be found now
    void HighlightAll();
    void ForceRemoveHotspot(Hotspot* hotspot);

    // ---- Selection, by HotspotsInVicinity

    /// The hotspot that would be used now, or null.
    Hotspot* GetSelected() const;
    void CycleHotspots(bool goRight);
    bool CanCycle() const;  // there is another one to select
    // For NearestFirst
    bool IsSelectable(const Hotspot* hotspot) const;
    void Select(Hotspot* hotspot) { nearestFirst.Select(hotspot); }
    void KeepSelected() { nearestFirst.KeepWhileWalking(); }  // while the player walks a little aside by itself
    /// Nothing new can be learnt from it, as far as one can tell.
    bool IsSpent(const Hotspot& hotspot) const { return nearestFirst.IsSpent(hotspot); }

    /// Called once a frame for the active player's detector.
    void _Update();

    void onEnabled() override;
    void onDisabled() override;
    void onStart() override;
    void OnEnter(Engine::SceneObject& other) override { OnStay(other); }
    void OnStay(Engine::SceneObject& other) override;
    void OnExit(Engine::SceneObject& other) override;

private:
    void OnInitialiseScene();
    void OnSetPlayer(Player* player);
    bool IsActivePlayers() const;
    void LookAgain();
    void TellChange();

    std::vector<Engine::Ref<Hotspot>> hotspots;
    size_t selected = 0;  // place in that list, with CycleMultiple and ShowAll
    NearestFirst nearestFirst{*this};
    bool isPushed = false;  // the axis that cycles
};

}
