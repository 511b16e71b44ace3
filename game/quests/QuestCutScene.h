#pragma once
#include <string>
#include <vector>

#include "engine/frame/Event.h"
#include "engine/scene/Component.h"

namespace Vek {
class ActionList;
class ActionListAsset;
class Cutscene;
}

/// A cutscene that runs once the player has an item.
struct QuestCutSceneEvent {
    FIELD(int, inventoryID);
    FIELD(std::string, event_flag_name);  // a scene variable that records whether it has run
    FIELD(Engine::Ref<Vek::Cutscene>, cutscene);
    FIELD(float, wait_second, 1.5f);
};

/// Ends a scene's investigation. After every action list it checks whether the current objective is complete; if
/// so, it adds the database entries and runs the list that closes the scene. It belongs on "_Cutscenes".
class QuestCutScene : public Engine::Component {
public:
    COMPONENT(QuestCutScene)
    FIELD(Engine::Ref<Vek::Cutscene>, _interaction);  // closes the scene
    FIELD(Engine::Ref<Vek::Cutscene>, _event);  // runs once, if this objective is current but was never given:
    FIELD(int, objectiveID_Event);
    FIELD(float, wait_second, 1.5f);  // before either of them
    FIELD(std::vector<QuestCutSceneEvent>, questCutSceneEvents);

    bool IsInteract = false;  // the end has begun
    bool isSNS = false;       // the social network screen closes such scenes
    int questID = -1;
    bool IsClosing() const { return closing.isRunning(); }  // the end is due, and the player can't act any more

    Engine::Event<>& OnSNSCloseAsObservable() { return _subject; }
    void CloseInteract(bool atOnce);  // ends the scene; unless atOnce, after the pop-up is closed
    void onStart() override;

private:
    void OnEndActionList(Vek::ActionList* actionList, Vek::ActionListAsset* actionListAsset, bool isSkipping);
    void StartCutscenes();
    Engine::Routine RunCutscenes();
    bool IsEventDue() const;
    const QuestCutSceneEvent* DueCutscene() const;
    Engine::Routine EndOfLastFind();
    Engine::Routine Close(int quest, bool atOnce);

    Engine::Event<> _subject;
    Engine::RoutineHandle cutscenes, closing;
    bool hasRunEvent = false;
    const QuestCutSceneEvent* waiting = nullptr;  // its cutscene is about to begin
};
