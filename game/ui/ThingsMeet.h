#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/ui/ThingPictures.h"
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
    using Look = ThingPictures::Look;
    struct Flying {
        const Vek::InvItem* thing;
        Look from;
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
    ThingSlots SlotsOn(const Vek::Menu& menu) const;
    bool Glide(const ThingSlots& slots);  // false if none has moved
    void ShowNewThings(const ThingSlots& slots);
    static Flight PartsOn(const ThingSlots& slots);
    void Meet(const ThingSlots& slots, int itemID, const Flight& things, float start = 0);
    void Refuse(const ThingSlots& slots, float delay);
    bool CarryOut(const Vek::Menu& menu) const;

    /// Where a thing is seen. The inventory can't tell from where on the screen one comes: when it speaks, the slot is
    /// already empty. So this is kept from each frame to the next.
    struct Lying {
        Look look;
        Engine::Ref<const Engine::RectTransform> slot;  // null where a finger let go of it
        Engine::Ref<const Engine::SceneObject> row;
        int index = -1;      // there
        bool isOnly = true;  // or one stack could be taken for another
        void LetGo(Engine::Vector3 place) { *this = Lying{{place, look.height}, nullptr, nullptr, -1, isOnly}; }
    };
    std::optional<std::map<int, Lying>> lying;  // by item, while the menu is open
    Workbench workbench;
};
