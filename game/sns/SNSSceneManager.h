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

ENUMERATION(SNSSearchResult, Success, Duplicated, FailedResultOver, FailedNoResult, NoSelect)

/// A timeline that a search can open, and the words for it, in any order.
struct SNSSearchData {
    FIELD(int, snsID);
    FIELD(std::vector<int>, searchTargetWordItemIds);

    SNSSearchResult CheckSearchHit(const std::vector<Vek::InvItem*>& searchWordItems) const;
};

/// The rules of a scene on the network: its quest, its timelines, what searches find and what posts do. All that is
/// seen belongs to the SNSUIController.
class SNSSceneManager : public Engine::Component {
public:
    COMPONENT(SNSSceneManager)
    FIELD(int, QuestID);
    FIELD(std::vector<int>, initialSNSIds);
    FIELD(std::vector<SNSSearchData>, searchDatas);  // the first that fits counts
    FIELD(Engine::Ref<SNSUIController>, snsUI);
    /// Below it lies "Interaction: Third floor" for the post with that label, and with "_inv" behind it what the glasses
    /// find there. All others have the one that follows.
    FIELD(Engine::Ref<Engine::SceneObject>, snsInteractionContainer);
    FIELD(Engine::Ref<Vek::Interaction>, snsRandomInteraction);
    FIELD(Engine::Ref<Vek::Cutscene>, startEventCutscene);  // before the first posts are seen

    int questNow = 0, questMax = 0;  // finds
    bool isOnEnterGameState = false;

    int GetQuestID() const { return QuestID; }
    void CreateInitialTimelines();
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void QuestNowCheck(bool updateView);
    void QuestMaxCheck(bool updateView);
    void StartEventCutsceneInteraction();
    void StartEventCutsceneCompleteSeek(Vek::GameState gameState);
    /// Gives the list that it has begun, if any.
    Vek::ActionList* SNSPostInteraction(Vek::InvItem& postItem, const std::string& afterfix);
    SNSSearchResult SearchProcess(const std::vector<Vek::InvItem*>& searchWordItems);

    void onStart() override;

private:
    Engine::Routine Begin();
    Engine::Routine ShowAfter(Engine::Ref<Vek::ActionList> cutscene);
    bool IsFind(Vek::InvItem& item) const;
};
