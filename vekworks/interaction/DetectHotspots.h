#pragma once
#include <tuple>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/ZoneListener.h"

namespace Vek {

class Button;
class Conversation;
class Hotspot;

/// Detects hotspots near the player. It is on a child object of the player, with a trigger as large as the player's
/// reach. If it lies ahead of the player, hotspots that the player faces are nearer.
/// With NearestFirst, what is at hand is selected first: what the player touches from here to where the detector lies,
/// and, within reach, whoever the player faces and what only this view reveals. Of that, what is revealed comes before
/// what can be used, then new things before known ones, what the player faces, and what is nearest. What does the same as
/// a known thing, in any room, is never at hand. What has just been looked at comes last, as do ways out of the scene,
/// unless the player stands at one. The one that has led here comes behind what is new, until the player walks. People
/// who have nothing new to say come behind what is new, and are only at hand if they don't follow the player.
class DetectHotspots : public Engine::Component, public ZoneListener {
public:
    COMPONENT(DetectHotspots)

    /// The hotspot that would be used now, or null.
    Hotspot* GetSelected();
    Hotspot* NearestHotspot() const { return nearestHotspot; }
    std::vector<Hotspot*> GetAllDetectedHotspots() const;
    bool IsHotspotInTrigger(const Hotspot* hotspot) const;
    void HighlightAll();
    void CycleHotspots(bool goRight);
    bool CanCycle() const;          // there is another one to select
    void Select(Hotspot* hotspot);  // with NearestFirst
    void KeepSelected();            // while the player walks a little aside by itself
    void ForceRemoveHotspot(Hotspot* hotspot);

    /// Called once a frame for the active player's detector.
    void _Update();

    void onEnabled() override;
    void onStart() override;
    void OnEnter(Engine::SceneObject& other) override { OnStay(other); }
    void OnStay(Engine::SceneObject& other) override;
    void OnExit(Engine::SceneObject& other) override;

private:
    void OnInitialiseScene();
    void OnHotspotInteract(Hotspot* hotspot, Button* button);
    void OnStartConversation(Conversation* talk);
    bool IsSpent(const Hotspot& hotspot) const;
    bool JustLookedAt(const Hotspot& hotspot) const;
    bool IsRepeat(const Hotspot& hotspot) const;
    bool IsActivePlayers() const;
    bool IsNearer(const Hotspot& one, const Hotspot& other) const;
    Engine::Vector3 WayTo(const Hotspot& hotspot) const;
    struct Reach;
    using Order = std::tuple<bool, bool, bool, bool, bool, bool, bool, float>;  // the greater one is selected
    Order OrderOf(const Hotspot& hotspot, const Reach& reach) const;
    void RaiseChangeEvent();

    Engine::Ref<Hotspot> nearestHotspot;
    Engine::Ref<Hotspot> kept;  // the nearest one when the player stopped, or the one cycled to or used since then
    std::vector<Engine::Ref<Hotspot>> lookedAt;  // since the player was last steered
    std::vector<Engine::Ref<Hotspot>> known;     // looked at or talked to since the scene was opened
    Engine::Ref<Hotspot> begun;                  // used last, until its talk starts
    std::vector<std::pair<Engine::Ref<Hotspot>, Engine::Ref<Conversation>>> talks;
    bool hasWalked = false;  // steered, since then
    bool isKeptWhileWalking = false;
    int selected = 0;
    std::vector<Engine::Ref<Hotspot>> hotspots;
    int hotspotLayerInt = -1, distantHotspotLayerInt = -1;
    bool canCycle = true;  // the axis was released since the last step
};

}
