#pragma once
#include <vector>

#include "vekworks/core/Ids.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

class ActionListAsset;

/// Runs a list when something is done with an item.
class InvInteractionBase {
public:
    FIELD(Engine::Ref<ActionListAsset>, actionList);
    FIELD(int, idPlusOne);  // 0 if it has no id yet

    int ID() const { return idPlusOne - 1; }
    void setID(int value) { idPlusOne = value + 1; }

protected:
    /// Assigns an unused id, if it has none.
    template <class T>
    void Upgrade(const std::vector<T>& all) {
        if (idPlusOne) return;
        std::vector<int> taken;
        for (const T& other : all) taken.push_back(other.idPlusOne);
        idPlusOne = newID(std::move(taken), 1);
    }
};

/// For using the item with a cursor icon.
class InvInteraction : public InvInteractionBase {
public:
    FIELD(CursorIcon, icon);
    FIELD(bool, disabledOnStart);

    InvInteraction() = default;
    InvInteraction(const CursorIcon& _icon, const std::vector<InvInteraction>& invInteractions) {
        icon = _icon;
        Upgrade(invInteractions);
    }
    void Upgrade(const std::vector<InvInteraction>& allInteractions) {
        InvInteractionBase::Upgrade(allInteractions);
    }
};

/// For combining the item with another one.
class InvCombineInteraction : public InvInteractionBase {
public:
    FIELD(int, combineID);  // id of the other item
    FIELD(bool, disabledOnStart);

    InvCombineInteraction() = default;
    InvCombineInteraction(int _combineID, ActionListAsset* _actionList,
                          const std::vector<InvCombineInteraction>& combineInteractions);
    void Upgrade(const std::vector<InvCombineInteraction>& allInteractions) {
        InvInteractionBase::Upgrade(allInteractions);
    }
};

}
