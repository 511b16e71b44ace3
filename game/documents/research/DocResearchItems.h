#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {
class ActionList;
}

/// The items that must be found to reach a conclusion.
struct DocResearchItemMemoFlag {
    FIELD(std::vector<int>, invIDs);                   // items whose hints belong to it
    FIELD(int, getID);                                 // the item that it gives
    FIELD(int, fusenID);                               // the hint that shows the hypothesis
    FIELD(Engine::Ref<Vek::ActionList>, interaction);  // run when the hint is tapped
};

/// Connects a hint on the social network with the timeline that has its answer. If the question comes up on another one,
/// that is named first.
struct DocResearchSNSInventory {
    FIELD(int, snsID);
    FIELD(int, invID);
};

/// What can be found out in a scene. The notebook expects it on objects called "_Logic" below "_SetGeometry", one
/// per page, with a child object for each entry. Hypotheses can be anywhere.
class DocResearchItems : public Engine::Component {
public:
    COMPONENT(DocResearchItems)
    /// For each entry, the label of the item that is needed to write it; "" if none is.
    FIELD(std::vector<std::string>, memoItemIDs);
    FIELD(std::vector<DocResearchItemMemoFlag>, memoFlags);
    FIELD(int, memoClearID, -1);  // given once all flags are complete; -1 for none
    FIELD(std::vector<DocResearchSNSInventory>, snsInvIDs);

    static constexpr const char* Research = "_SetGeometry/調査メモ/_Logic";
    static constexpr const char* People = "_SetGeometry/人物相関図/_Logic";
    static constexpr const char* Network = "_SetGeometry/SNS/_Logic";

    /// Finds the one at this path (one of the constants above) in the current scene; null in most scenes.
    static DocResearchItems* Find(const char* path);
    /// The rule that solves this hint in the current scene.
    static const DocResearchItemMemoFlag* FindHypothesis(int hint);

    /// Gives `memoClearID` soon, if all flags are complete.
    void RewardOnceComplete();

private:
    Engine::Routine Reward();
};
