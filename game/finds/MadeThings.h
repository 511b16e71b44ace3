#pragma once
#include <optional>
#include <set>

#include "engine/scene/Component.h"

namespace Vek {
class InvInstance;
class Menu;
class Recipe;
}

/// On a menu with things. What two of them become is the player's by itself: if a list has made it, it is in hand; what
/// the workbench makes is taken along once the player has had a look at it.
class MadeThings : public Engine::Component {
public:
    COMPONENT(MadeThings)
    static constexpr int order = -1;  // before ThingsMeet looks at them

    void onEnabled() override;
    void onFrame() override;

private:
    void OnCombine(Vek::InvInstance* used, Vek::InvInstance* other);
    void TakeInHand() const;
    void TakeAlong(const Vek::Menu& menu);

    std::optional<std::set<int>> heldBefore;  // items, when two were combined in this frame

    // ---- What the workbench would make
    /// For how many seconds the player has only looked at it.
    double SeenFor(const Vek::Recipe* recipe, const Vek::Menu& menu);
    int onBench = 0;       // stacks
    int offered = -1;      // the item
    double seenSince = 0;  // in real time
};
