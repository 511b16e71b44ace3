#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/ui/RectTransform.h"

namespace Vek {
class InvInstance;
class InvItem;
class Menu;
class MenuItems;
}

/// On a part of a menu with things. They glide to where they are put. When two of them fit, they fly together, and what
/// they become appears in a light, or the second one if they become nothing new. Things that have nothing to do with each
/// other shake.
class ThingsMeet : public Engine::Component {
public:
    COMPONENT(ThingsMeet)
    FIELD(Engine::Ref<Engine::RectTransform>, light);    // where the new thing appears
    FIELD(Engine::Ref<Engine::RectTransform>, picture);  // an Image, for the things that fly; both are copied
    FIELD(std::string, newCue);
    FIELD(std::string, unfitCue);

    /// Call it when a finger lets go of the thing in this slot: from there it glides on, or back.
    static void LetGo(const Engine::SceneObject& slot, Engine::Vector3 place);

    void onEnabled() override;
    void onFrame() override;

private:
    struct Flying {
        Vek::InvItem* thing;
        Engine::Vector3 from;
    };
    using Counts = std::map<int, int>;  // by item
    struct Lying {
        const Engine::RectTransform* slot;
        Engine::Vector3 place;
        float height;
    };

    void OnCombine(Vek::InvInstance* used, Vek::InvInstance* other);
    void LookForNewThings(const Vek::Menu& menu);
    void LookAtWorkbench(const Vek::Menu& menu);
    void LookForMoves(const Vek::Menu& menu);
    void Glide(const Vek::InvItem& thing, const Lying& from, const Engine::RectTransform& slot) const;
    void Meet(Engine::RectTransform& slot);
    void Appear(Engine::RectTransform& slot, float delay);
    Engine::RectTransform* Copy(const Vek::InvItem& thing, Engine::Vector3 place) const;
    void Fly(const Flying& one, Engine::Vector3 to) const;
    void Refuse(const std::vector<Engine::RectTransform*>& slots) const;
    Vek::Menu* OpenMenu() const;

    Counts held;          // wherever it lies
    int onBench = 0;      // stacks
    int offered = -1;     // the item that the workbench would make
    bool isOpen = false;  // since the last frame
    std::vector<Flying> flying;
    std::map<int, Lying> lying;  // by item, if there is only one stack of it
    int scrolled = 0;
    bool haveMet = false;  // in this frame
    int fitting = -1;      // the second of two items that have just met and fit
};
