#include "game/quests/QuestCutScene.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "game/input/MenuState.h"
#include "game/quests/QuestSystem.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

using Vek::EventManager;
using Vek::GlobalVariables;
using Vek::KickStarter;

namespace {

/// An objective is complete in its second state.
bool isOver(const Vek::Objective& objective) {
    const Vek::ObjectiveState* state = KickStarter::runtimeObjectives().GetObjectiveState(objective.ID);
    return state && objective.NumStates() > 1 && state == &objective.states[1] &&
           state->stateType == Vek::ObjectiveStateType::Complete;
}

/// A pop-up that is fading in counts as on.
bool isPopUpOff() {
    const Vek::Menu* popUp = Vek::PlayerMenus::GetMenuWithName("ItemGet");
    return !popUp || !popUp->IsEnabled();
}

/// The player may be looking at what was found, into the bag, or have begun to talk to somebody.
bool isPlayerFree() {
    return isPopUpOff() && KickStarter::stateHandler().IsInGameplay();
}

Engine::Routine untilPlayerIsFree(float wait) {
    co_await Engine::seconds(0.1f);  // the pop-up may only be about to come
    co_await Engine::until(isPlayerFree);
    co_await Engine::seconds(wait);
    co_await Engine::until(isPlayerFree);
}

/// To its end, unless it goes on in the background, where it may never end. One with a trigger time is still to begin.
Engine::Routine play(const Engine::Ref<Vek::Cutscene>& cutscene) {
    if (cutscene) cutscene->Interact();
    co_await Engine::until([&] {
        const bool goesOn = cutscene && (cutscene->IsDelayed() || cutscene->IsRunning());
        return !goesOn || cutscene->RunsInBackground();
    });
}

void setRun(const QuestCutSceneEvent* event, bool hasRun) {
    Vek::GVar* flag = event ? Vek::LocalVariables::GetVariable(event->event_flag_name) : nullptr;
    if (flag) flag->setBooleanValue(hasRun);
}

}

void QuestCutScene::onStart() {
    IsInteract = false;
    isSNS = Engine::Scenes::active().name().find("SNS") != std::string::npos;
    EventManager::OnEndActionList.add(this, &QuestCutScene::OnEndActionList);
    // Whoever leaves before the cutscene begins will see it later.
    KickStarter::levelStorage().onStore.add(this, [this] { setRun(waiting, false); });
}

void QuestCutScene::OnEndActionList(Vek::ActionList* /*actionList*/, Vek::ActionListAsset* /*actionListAsset*/,
                                    bool /*isSkipping*/) {
    questID = CurrentQuest();
    if (_interaction && !IsInteract) {
        const Vek::Objective* objective = KickStarter::inventoryManager().GetObjective(questID);
        if (!objective) return;
        IsInteract = isOver(*objective);
        if (IsInteract) return isSNS ? _subject.raise() : CloseInteract(false);
    }
    StartCutscenes();
}

// ---- Cutscenes

void QuestCutScene::StartCutscenes() {
    if (!cutscenes.isRunning()) cutscenes = Engine::Tasks::start(RunCutscenes(), this);
}

/// All that are due, one after another.
Engine::Routine QuestCutScene::RunCutscenes() {
    while (true) {
        if (IsEventDue()) {
            hasRunEvent = true;
            co_await untilPlayerIsFree(wait_second);
            co_await play(_event);
        } else if (const QuestCutSceneEvent* event = DueCutscene()) {
            waiting = event;
            setRun(event, true);
            co_await untilPlayerIsFree(event->wait_second);
            waiting = nullptr;
            setRun(event, true);  // it may have been taken back
            co_await play(event->cutscene);
        } else {
            co_return;
        }
    }
}

bool QuestCutScene::IsEventDue() const {
    return _event && !hasRunEvent && objectiveID_Event == questID && !IsSet(Variable::QuestIsDone) &&
           !KickStarter::runtimeObjectives().GetObjectiveState(objectiveID_Event);
}

const QuestCutSceneEvent* QuestCutScene::DueCutscene() const {
    const auto isDue = [](const QuestCutSceneEvent& event) {
        const Vek::GVar* flag = Vek::LocalVariables::GetVariable(event.event_flag_name);
        return flag && !flag->BooleanValue() && KickStarter::runtimeInventory().GetCount(event.inventoryID) > 0;
    };
    const auto due = std::ranges::find_if(questCutSceneEvents, isDue);
    return due == questCutSceneEvents.end() ? nullptr : &*due;
}

// ---- The end

void QuestCutScene::CloseInteract(bool atOnce) {
    closing = Engine::Tasks::start(Close(questID, atOnce), this);
}

/// What the last find has begun comes first: words that are still being said, and cutscenes of its own. It may have been
/// made in the bag, where no list ends.
Engine::Routine QuestCutScene::EndOfLastFind() {
    do {
        StartCutscenes();
        co_await Engine::until(
            [this] { return !cutscenes.isRunning() && KickStarter::stateHandler().IsInGameplay(); });
    } while (DueCutscene());
}

/// The lists that it runs may start the next objective, so the id of the finished one is passed in.
Engine::Routine QuestCutScene::Close(int quest, bool atOnce) {
    if (!atOnce) co_await EndOfLastFind();
    Vek::Hold hold;
    if (!atOnce) {
        co_await Engine::seconds(0.1f);
        co_await Engine::until(isPopUpOff);
        co_await Engine::seconds(wait_second);
    }
    Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const Vek::InvVar* owner = item.GetProperty(ItemProperty::ObjectiveID);
        const Vek::InvVar* kind = item.GetProperty(ItemProperty::Kind);
        if (owner && kind && owner->IntegerValue() == quest &&
            kind->IntegerValue() == DocumentKind::DatabaseEntry && !inventory.IsCarryingItem(item.id))
            inventory.Add(item.id);
    }
    hold.Release();
    if (_interaction) _interaction->Interact();
    if (CurrentQuest() == quest) GlobalVariables::SetIntegerValue(Variable::QuestID, -1, true);
}
