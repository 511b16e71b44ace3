#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class InvCollection;
class InvItem;
class Objective;
class ObjectiveState;
class SaveFile;

/// Turns each objective without a "/" in its title into an investigation, which is complete as soon as the player
/// has all items that count towards it. The newest one is the current one; variables tell its progress and whether it is
/// done.
class QuestSystem : public Engine::Component {
public:
    COMPONENT(QuestSystem)

    class Quest {
    public:
        int mainObjectiveID = -1;
        std::vector<int> subObjectiveIDs;  // of the items that count

        /// Completes the objective if it is current, in its first state, and all items are found.
        void OnObjectiveUpdate() const;
        void AutoUpdateMainState() const;  // the same, whichever objective is current
        /// "2/5" with typewriter tags; empty for an objective that wasn't given.
        std::string GetActiveString() const;
        /// The same for a save, without the tags.
        std::string FoundIn(const InvCollection& held) const;
        void CompleteNotes() const;  // of saves that don't tell how much was found
        bool IsActive() const;       // given and not yet complete
        bool IsValid() const;        // has items to find
    };
    using Quests = std::vector<Quest>;

    inline static Engine::Ref<QuestSystem> instance_g;
    static void OnAfterSceneLoadRuntimeMethod();
    static bool GoesOn();  // the current quest
    static bool IsQuest(const Objective& objective);

    std::shared_ptr<const Quests> quests;  // null until first created
    int stringVariableID = 0;              // the variable with the current quest's progress

    void GenerateQuests();
    /// Rechecks all quests, for example when an item was found.
    void CheckQuests();
    void UpdateActiveQuestsString();  // only the stored progress
    bool IsQuesting() const;          // any quest is active

    void onEnabled() override;
    void onDestroyed() override;

private:
    void OnObjectiveUpdate(Objective* objective, ObjectiveState* state);
    void OnInventoryAdd(InvItem* invItem, int value);
    void OnRestartGame() { GenerateQuests(); }
    void OnFinishSaving(SaveFile* /*saveFile*/) { CompleteNotes(); }
    void CompleteNotes() const;
    Engine::Routine Build();

    bool boInit = false;
};

}
