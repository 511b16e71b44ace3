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

/// What happens once somebody holds an item.
struct QuestCutSceneEvent {
    FIELD(int, inventoryID);
    FIELD(std::string, event_flag_name);  // a variable of the scene that knows that it has happened
    FIELD(Engine::Ref<Vek::Cutscene>, cutscene);
    FIELD(float, wait_second, 1.5f);
};

/// Ends a scene's investigation: whenever a list is over, it looks whether the present objective is complete by
/// now. Then it gives what belongs into the database and runs the list that closes the scene. Lies on "_Cutscenes".
class QuestCutScene : public Engine::Component {
public:
    COMPONENT(QuestCutScene)
    FIELD(Engine::Ref<Vek::Cutscene>, _interaction);  // closes the scene
    FIELD(Engine::Ref<Vek::Cutscene>, _event);        // for an objective that was not given in the usual way
    FIELD(int, objectiveID_Event);
    FIELD(float, wait_second, 1.5f);
    FIELD(std::vector<QuestCutSceneEvent>, questCutSceneEvents);

    bool IsInteract = false;  // the end has begun
    bool isSNS = false;       // the screen of the network closes such a scene
    int questID = -1;
    bool IsClosing() const { return closing.isRunning(); }  // the end is due, and nobody can play any more

    Engine::Event<>& OnSNSCloseAsObservable() { return _subject; }
    void CloseInteract(bool isSNS);
    void onStart() override;

private:
    void OnEndActionList(Vek::ActionList* actionList, Vek::ActionListAsset* actionListAsset, bool isSkipping);
    Engine::Routine Check();
    Engine::Routine Close(int quest, bool isSNS);

    Engine::Event<> _subject;
    bool hasRunEvent = false;
    Engine::RoutineHandle closing;
};
