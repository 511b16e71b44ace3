#pragma once
#include <vector>

#include "vekworks/core/Ids.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

class ActionListAsset;

/// What happens when something is done with an item.
class InvInteractionBase {
public:
    FIELD(Engine::Ref<ActionListAsset>, actionList);
    FIELD(int, idPlusOne);  // 0 for one that has no id yet

    int ID() const { return idPlusOne - 1; }
    void setID(int value) { idPlusOne = value + 1; }

protected:
    /// Takes an id that no other in the list has, if it has none.
    template <class T>
    void Upgrade(const std::vector<T>& all) {
        if (idPlusOne) return;
        std::vector<int> taken;
        for (const T& other : all) taken.push_back(other.idPlusOne);
        idPlusOne = newID(std::move(taken), 1);
    }
};

/// It is used with a cursor.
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

/// Another item is used on it.
class InvCombineInteraction : public InvInteractionBase {
public:
    FIELD(int, combineID);  // the other item's
    FIELD(bool, disabledOnStart);

    InvCombineInteraction() = default;
    InvCombineInteraction(int _combineID, ActionListAsset* _actionList,
                          const std::vector<InvCombineInteraction>& combineInteractions);
    void Upgrade(const std::vector<InvCombineInteraction>& allInteractions) {
        InvInteractionBase::Upgrade(allInteractions);
    }
};

}
