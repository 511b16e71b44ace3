#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/ui/GlidingThings.h"
#include "game/ui/Workbench.h"

namespace Vek {
class InvCollection;
class InvItem;
}

/// On a part of a menu with things. They glide to where they are put. When two of them fit, they fly together, and only
/// then is seen what they become, all at once: in a light, with its name and text. Things that have nothing to do with
/// each other, or with their new place, shake.
class ThingsMeet : public Engine::Component {
public:
    COMPONENT(ThingsMeet)
    ThingPictures pictures{*this};
    FIELD(Engine::Ref<Engine::RectTransform>, words);  // about one thing, which is shown large beside them
    FIELD(std::string, newCue);
    FIELD(std::string, unfitCue);

    /// Call it when a finger lets go of the thing in this slot: from there it glides on, or back.
    static void LetGo(const Engine::SceneObject& slot, Engine::Vector3 place);

    void onEnabled() override;
    void onFrame() override;

private:
    struct Flying {
        const Vek::InvItem* thing;
        ThingPictures::Look from;
    };
    using Flight = std::vector<Flying>;

    // ---- What the inventory tells
    void OnAdd(Vek::InvCollection* collection, Vek::InvInstance* thing, int amount);
    void OnRemove(Vek::InvCollection* collection, Vek::InvInstance* thing, int amount);
    void OnCombine(Vek::InvInstance* used, Vek::InvInstance* other);
    void OnRefuse(Vek::InvCollection* collection, Vek::InvInstance* thing);
    struct Told {
        std::map<int, int> more;  // numbers by item; one that only moves is removed and added
        std::set<int> refused;    // items
        Flight fitting;           // two things
    } told;                       // since the last frame

    // ---- What is seen of that
    void ShowNewThings(const ThingSlots& slots);
    static Flight PartsOn(const ThingSlots& slots);
    void Meet(const ThingSlots& slots, int itemID, const Flight& things, float start = 0);
    void Refuse(const ThingSlots& slots, float delay);

    GlidingThings gliding{pictures};
    Workbench workbench;
};
