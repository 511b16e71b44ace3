#pragma once
#include <memory>
#include <vector>

#include "vekworks/core/Enumerations.h"

namespace Vek {

class InvInstance;

/// What a stack can be combined with among those that the player carries.
class MatchingInvInteractionData {
public:
    explicit MatchingInvInteractionData(const InvInstance& invInstance);

    int NumMatchingInteractions() const { return int(rows.size()); }
    /// The place among the stack's combine interactions.
    int GetInvInteractionIndex(int i) const { return rows.at(size_t(i)).invInteractionIndex; }
    InvInstance* GetInvInstance(int i) const { return rows.at(size_t(i)).invInstance.lock().get(); }
    void SetSelectItemMode(int i) const;

private:
    struct Row {
        std::weak_ptr<InvInstance> invInstance;
        int invInteractionIndex;
        SelectItemMode selectItemMode;
    };
    std::vector<Row> rows;
};

}
