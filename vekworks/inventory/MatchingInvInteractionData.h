#pragma once
#include <memory>
#include <vector>

#include "vekworks/core/Enumerations.h"

namespace Vek {

class Hotspot;
class InvInstance;

/// The carried stacks that a stack can be combined with or that a hotspot has interactions for.
class MatchingInvInteractionData {
public:
    explicit MatchingInvInteractionData(const InvInstance& invInstance);
    explicit MatchingInvInteractionData(const Hotspot& hotspot);

    int NumMatchingInteractions() const { return int(rows.size()); }
    /// Index into the stack's combine interactions or the hotspot's inventory buttons.
    int GetInvInteractionIndex(int i) const { return rows.at(size_t(i)).invInteractionIndex; }
    InvInstance* GetInvInstance(int i) const { return rows.at(size_t(i)).invInstance.lock().get(); }
    void SetSelectItemMode(int i) const;

private:
    /// An interaction with this item, at this index.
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
