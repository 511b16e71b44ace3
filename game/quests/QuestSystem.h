#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class InvItem;
class Objective;
class ObjectiveState;

/// Makes an investigation of each objective whose title holds no "/": it is complete as soon as the player holds
/// all items that count towards it. The one that began last is the present one; how far it is stands in a variable.
class QuestSystem : public Engine::Component {
public:
    COMPONENT(QuestSystem)

    class Quest {
    public:
        int mainObjectiveID = -1;
        std::vector<int> subObjectiveIDs;  // of the items that count

        /// Completes the objective if it is the present one, in its first state, and everything is held.
        void OnObjectiveUpdate() const;
        void AutoUpdateMainState() const;
        /// "2/5" with the tags of a typewriter; nothing for an objective that wasn't given.
        std::string GetActiveString() const;
        bool IsActive() const;
        bool IsValid() const;
    };
    using Quests = std::vector<Quest>;

    inline static Engine::Ref<QuestSystem> instance_g;
    static void OnAfterSceneLoadRuntimeMethod();

    std::shared_ptr<const Quests> quests;  // none until they were first made
    int stringVariableID = 0;

    void GenerateQuests();
    /// Looks at every quest anew, as after a find.
    void CheckQuests();
    void UpdateActiveQuestsString();
    bool IsQuesting() const;

    void onEnabled() override;
    void onDestroyed() override;

private:
    void OnObjectiveUpdate(Objective* objective, ObjectiveState* state);
    void OnInventoryAdd(InvItem* invItem, int value);
    void OnRestartGame() { GenerateQuests(); }
    Engine::Routine Build();

    bool boInit = false;
};

}
