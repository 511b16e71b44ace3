#pragma once
#include <memory>
#include <vector>

#include "vekworks/core/Enumerations.h"

namespace Vek {

class Hotspot;
class InvInstance;

/// What a stack can be combined with, or a hotspot answers to, among the stacks that the player carries.
class MatchingInvInteractionData {
public:
    explicit MatchingInvInteractionData(const InvInstance& invInstance);
    explicit MatchingInvInteractionData(const Hotspot& hotspot);

    int NumMatchingInteractions() const { return int(rows.size()); }
    /// The place among the stack's combine interactions, or the hotspot's inventory buttons.
    int GetInvInteractionIndex(int i) const { return rows.at(size_t(i)).invInteractionIndex; }
    InvInstance* GetInvInstance(int i) const { return rows.at(size_t(i)).invInstance.lock().get(); }
    void SetSelectItemMode(int i) const;

private:
    /// The stack or hotspot answers to that item at that place.
    struct Answer {
        int itemID, index;
        SelectItemMode selectItemMode;
    };
    void Match(const std::vector<Answer>& answers);

    struct Row {
        std::weak_ptr<InvInstance> invInstance;
        int invInteractionIndex;
        SelectItemMode selectItemMode;
    };
    std::vector<Row> rows;
};

}
