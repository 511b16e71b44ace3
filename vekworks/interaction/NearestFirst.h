#pragma once
#include "vekworks/interaction/HotspotMemory.h"

namespace Vek {

class Button;
class Char;
class DetectHotspots;

/// What is selected with HotspotsInVicinity::NearestFirst. While the player walks, that is what they are likely to mean;
/// once they stand, it stays until they choose something else, or have looked at it.
class NearestFirst {
public:
    explicit NearestFirst(const DetectHotspots& detector);

    Hotspot* Selected() const;
    void Select(Hotspot* hotspot) { kept = hotspot; }
    void Cycle(bool goRight);  // also to people in sight, however far away
    bool CanCycle() const;
    void KeepWhileWalking();  // a little aside, by itself
    void Update();            // once a frame
    bool IsSpent(const Hotspot& hotspot) const { return memory.IsSpent(hotspot); }

    void OnInitialiseScene() { memory.Clear(); }
    void OnHotspotReach(Hotspot* hotspot, Button* button);
    void OnStartSpeech(Char* speaker, int lineID);

private:
    std::vector<Hotspot*> WithinReach() const;
    Hotspot* Likeliest() const;
    void FollowWalk();
    void EndTalk();
    void NoticeItem();

    const DetectHotspots& detector;
    HotspotMemory memory;
    Engine::Ref<Hotspot> kept;  // null if the likeliest one is selected
    bool isKeptWhileWalking = false;
    struct {
        Engine::Ref<Hotspot> with;
        Engine::Ref<Hotspot> refuser;  // didn't want what was offered; something else may follow
    } talk;                            // until the player has the control back
    int itemInHand = -1;               // in the last frame
};

}
