#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {
class ActionList;
}

/// What has to be found before something is understood.
struct DocResearchItemMemoFlag {
    FIELD(std::vector<int>, invIDs);                   // the items whose hints belong to it
    FIELD(int, getID);                                 // the item that completes it
    FIELD(int, fusenID);                               // the hint of a hypothesis
    FIELD(Engine::Ref<Vek::ActionList>, interaction);  // run by a tap on its hint
};

/// A hint of the network and the timeline that it belongs to.
struct DocResearchSNSInventory {
    FIELD(int, snsID);
    FIELD(int, invID);
};

/// What there is to find out in a scene. For the pages that read it, it lies on an object "_Logic" below "_SetGeometry",
/// one for each of them; below that, an object for each entry. Hypotheses may lie anywhere.
class DocResearchItems : public Engine::Component {
public:
    COMPONENT(DocResearchItems)
    /// The label of the item without which the entry of the same place can't be written; "" if none is needed.
    FIELD(std::vector<std::string>, memoItemIDs);
    FIELD(std::vector<DocResearchItemMemoFlag>, memoFlags);
    FIELD(int, memoClearID, -1);  // the item that all flags together bring; -1 for none
    FIELD(std::vector<DocResearchSNSInventory>, snsInvIDs);

    static constexpr const char* Research = "_SetGeometry/調査メモ/_Logic";
    static constexpr const char* People = "_SetGeometry/人物相関図/_Logic";
    static constexpr const char* Network = "_SetGeometry/SNS/_Logic";

    /// Those of the present scene, by one of these paths; most scenes have none.
    static DocResearchItems* Find(const char* path);
    /// What solves that hint in the present scene.
    static const DocResearchItemMemoFlag* FindHypothesis(int hint);
};
