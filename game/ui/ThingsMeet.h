#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/ui/ThingPictures.h"

namespace Vek {
class InvCollection;
class InvInstance;
class InvItem;
class Menu;
class MenuItems;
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
    struct Lying {
        Look look;
        Engine::Ref<const Engine::RectTransform> slot;  // null where a finger let go of it
        Engine::Ref<const Engine::SceneObject> row;
        int index = -1;  // of the slot's object, which may change places with others
    };
    struct Flying {
        const Vek::InvItem* thing;
        Look from;
    };
    using Items = std::set<int>;
    using Slots = std::vector<Engine::Ref<Engine::RectTransform>>;
    using Flight = std::vector<Flying>;

    void OnAdd(Vek::InvCollection* collection, Vek::InvInstance* thing, int amount);
    void OnRemove(Vek::InvCollection* collection, Vek::InvInstance* thing, int amount);
    void OnCombine(Vek::InvInstance* used, Vek::InvInstance* other);
    void OnRefuse(Vek::InvCollection* collection, Vek::InvInstance* thing);
    void ShowNewThings(const Vek::Menu& menu);
    void LookAtWorkbench(const Vek::Menu& menu, float start);
    Items LookForMoves(const Vek::Menu& menu);
    bool CarryOut(const Vek::Menu& menu) const;
    void Meet(const Vek::Menu& menu, int itemID, const Flight& things, float start = 0);
    void Refuse(const Slots& slots, float delay);
    bool IsLarge(const Vek::MenuItems& things) const;
    Slots SlotsOf(const Vek::Menu& menu, int itemID, bool areLarge) const;
    Vek::Menu* OpenMenu() const;

    /// What the inventory has told since the last frame.
    struct Told {
        std::map<int, int> more;  // numbers by item; one that only moves is removed and added
        Items refused;
        Flight fitting;  // two things
    } told;
    std::optional<std::map<int, Lying>> lying;  // by item, if there is only one stack of it; while the menu is open
    int offered = -1;                           // the item that the workbench would make
    double takeOff = 0;                         // in real time, when the things that are used leave it
};
