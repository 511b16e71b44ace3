#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

class SNSUIController;
namespace Vek {
class ActionList;
class Cutscene;
class Interaction;
class InvItem;
}

/// Success: the words find a new page. Duplicated: they find one that is open already. FailedResultOver: all words
/// are right, but some are missing. FailedNoResult: at least one is wrong. NoSelect: no word is chosen.
ENUMERATION(SNSSearchResult, Success, Duplicated, FailedResultOver, FailedNoResult, NoSelect)

/// A timeline that can be found by a search, and the words for it in any order.
struct SNSSearchData {
    FIELD(int, snsID);
    FIELD(std::vector<int>, searchTargetWordItemIds);

    /// Never Duplicated or NoSelect.
    SNSSearchResult CheckSearchHit(const std::vector<Vek::InvItem*>& searchWordItems) const;
};

/// The rules of a social network scene: its quest, its timelines, the results of searches and what posts do.
/// SNSUIController displays everything.
class SNSSceneManager : public Engine::Component {
public:
    COMPONENT(SNSSceneManager)
    FIELD(int, QuestID);
    FIELD(std::vector<int>, initialSNSIds);
    FIELD(std::vector<SNSSearchData>, searchDatas);  // the first match is used
    FIELD(Engine::Ref<SNSUIController>, snsUI);
    /// Contains "Interaction: Third floor" for the post with that label; with "_inv" appended, it is what the
    /// glasses find there. All other posts use snsRandomInteraction.
    FIELD(Engine::Ref<Engine::SceneObject>, snsInteractionContainer);
    FIELD(Engine::Ref<Vek::Interaction>, snsRandomInteraction);
    FIELD(Engine::Ref<Vek::Cutscene>, startEventCutscene);  // runs before the first posts are shown

    int questNow = 0, questMax = 0;   // items found, and all that count
    bool isOnEnterGameState = false;  // waits for the end of startEventCutscene

    int GetQuestID() const { return QuestID; }
    void CreateInitialTimelines();
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void QuestNowCheck(bool updateView);  // counts questNow again
    void QuestMaxCheck(bool updateView);
    void StartEventCutsceneInteraction();
    void StartEventCutsceneCompleteSeek(Vek::GameState gameState);
    /// What the post says itself, or null. `afterfix` is empty for a tap, and "_inv" for the glasses.
    Vek::Interaction* InteractionOf(const Vek::InvItem& postItem, const std::string& afterfix) const;
    /// Returns the list that it started, or null.
    Vek::ActionList* SNSPostInteraction(Vek::InvItem& postItem, const std::string& afterfix);
    /// Also opens the page that it finds.
    SNSSearchResult SearchProcess(const std::vector<Vek::InvItem*>& searchWordItems);

    void onStart() override;

private:
    Engine::Routine Begin();
    Engine::Routine ShowAfter(Engine::Ref<Vek::ActionList> cutscene);
};
