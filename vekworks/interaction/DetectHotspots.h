#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/HotspotMemory.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Button;
class Char;
class Hotspot;
class Player;

/// Detects hotspots near the player. It is on a child object of the player, with a trigger as large as the player's
/// reach. If it lies ahead of the player, hotspots that the player faces are nearer.
/// With NearestFirst, it selects what the player is likely to mean: what is at hand before what is only within reach, what
/// can be used before what is only looked at, new things before known ones, and then the nearest. Order tells it all.
class DetectHotspots : public Engine::Component, public ZoneListener {
public:
    COMPONENT(DetectHotspots)

    FIELD(int, saidVariableID, -1);  // a text variable that remembers which lines have been said; -1 for none

    /// The hotspot that would be used now, or null.
    Hotspot* GetSelected();
    Hotspot* NearestHotspot() const;  // with NearestFirst, what comes first
    std::vector<Hotspot*> GetAllDetectedHotspots() const;
    bool IsHotspotInTrigger(const Hotspot* hotspot) const;
    void HighlightAll();
    void CycleHotspots(bool goRight);  // with NearestFirst, also to people in sight, however far away
    bool CanCycle() const;             // there is another one to select
    /// Nothing new can be learnt from it, as far as one can tell.
    bool IsSpent(const Hotspot& hotspot) const { return memory.IsSpent(hotspot); }
    void Select(Hotspot* hotspot);  // with NearestFirst
    bool IsSelectable(const Hotspot* hotspot) const;
    void KeepSelected();  // while the player walks a little aside by itself
    void ForceRemoveHotspot(Hotspot* hotspot);

    /// Called once a frame for the active player's detector.
    void _Update();

    void onEnabled() override;
    void onDisabled() override { ForgetInside(); }
    void onStart() override;
    void OnEnter(Engine::SceneObject& other) override { OnStay(other); }
    void OnStay(Engine::SceneObject& other) override;
    void OnExit(Engine::SceneObject& other) override;

private:
    void OnInitialiseScene();
    void OnHotspotReach(Hotspot* hotspot, Button* button);
    void OnStartSpeech(Char* speaker, const std::string& text, int lineID);
    void OnSetPlayer(Player* player);
    void EndTalk(Hotspot& person);
    bool HasToSay(const Hotspot& person) const;
    bool IsBehindOther(const Hotspot& person) const;
    bool IsActivePlayers() const;
    Engine::Vector3 WayTo(const Hotspot& hotspot) const;
    struct Reach;
    struct Order;
    Order OrderOf(const Hotspot& hotspot, const Reach& reach) const;
    template <class Test>
    Hotspot* FirstWithinReach(Test counts) const;
    void LookAgain();
    void RaiseChangeEvent();
    // With NearestFirst
    std::vector<Hotspot*> GetSelectable() const;
    Hotspot* FirstSelectable() const;  // null if nothing is within reach

    Engine::Ref<Hotspot> kept;  // the first one when the player stopped, or the one cycled to or used since then
    HotspotMemory memory{saidVariableID};
    struct {
        Engine::Ref<Hotspot> with;
        Engine::Ref<Hotspot> refuser;  // didn't want what was offered; something else may follow
    } talk;                            // until it is over
    int held = -1;                     // the item in hand in the last frame
    bool hasWalked = false;            // steered since the scene was opened
    bool isKeptWhileWalking = false;
    int selected = 0;
    std::vector<Engine::Ref<Hotspot>> hotspots;
    int hotspotLayerInt = -1, distantHotspotLayerInt = -1;
    bool canCycle = true;  // the axis was released since the last step
};

}
