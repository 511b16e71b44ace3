#pragma once
#include <map>
#include <optional>
#include <set>

#include "game/ui/ThingPictures.h"
#include "game/ui/ThingSlots.h"

/// Lets the things on a menu glide to where they are put. The inventory can't tell from where on the screen one comes: when it
/// speaks, the slot is already empty. So this keeps from each frame to the next where each lies.
class GlidingThings {
public:
    using Look = ThingPictures::Look;
    static constexpr float glide = 0.28f;  // seconds

    explicit GlidingThings(const ThingPictures& pictures) : pictures(pictures) {}
    bool AreWatched() const { return lying.has_value(); }  // while the menu is open
    void Forget() { lying.reset(); }
    const Look* LookOf(int itemID) const;  // null for one that isn't there

    /// A finger has let go of it at this place: from there it glides on, or back.
    void LetGo(int itemID, Engine::Vector3 place);
    void LetGo(const Engine::RectTransform& slot, Engine::Vector3 place);

    /// Call it in each frame. True if one begins to glide; those that fly elsewhere don't.
    bool Follow(const ThingSlots& slots, const std::set<int>& flying);
    /// As the menu closes, what is in hand goes to the place where another menu shows it. False if there is none yet.
    bool CarryOut(const Vek::Menu& menu, const ThingSlots& slots) const;

private:
    struct Lying {
        Look look;
        Engine::Ref<const Engine::RectTransform> slot;  // null where a finger let go of it
        Engine::Ref<const Engine::SceneObject> row;
        int index = -1;      // there
        bool isOnly = true;  // or one stack could be taken for another
    };
    static std::map<int, Lying> WhatLies(const ThingSlots& slots);

    const ThingPictures& pictures;
    std::optional<std::map<int, Lying>> lying;  // by item
};
