#include "game/quests/QuestSystem.h"

#include <algorithm>
#include <unordered_map>

#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

InvItem* countedItem(int id) {
    InvItem* item = InventoryManager::FindItem(id);
    return item && ItemValues::Number(*item, ItemProperty::Counts) ? item : nullptr;
}

/// Null if the objective wasn't given.
ObjectiveState* stateOf(int objectiveID) {
    return KickStarter::runtimeObjectives().GetObjectiveState(objectiveID);
}

}

// ---- A single quest

void QuestSystem::Quest::OnObjectiveUpdate() const {
    if (mainObjectiveID != CurrentQuest()) return;
    const Objective* objective = KickStarter::inventoryManager().GetObjective(mainObjectiveID);
    const ObjectiveState* state = stateOf(mainObjectiveID);
    if (objective && state && state == &objective->states.front()) AutoUpdateMainState();
}

void QuestSystem::Quest::AutoUpdateMainState() const {
    const auto isFound = [](int id) { return countedItem(id) && IsHeld(id); };
    if (std::ranges::all_of(subObjectiveIDs, isFound))
        KickStarter::runtimeObjectives().SetObjectiveState(mainObjectiveID, ObjectiveStateType::Complete);
}

std::string QuestSystem::Quest::GetActiveString() const {
    if (!stateOf(mainObjectiveID)) return "";
    int held = 0, total = 0;
    for (const int id : subObjectiveIDs) {
        if (!countedItem(id)) continue;
        ++total;
        held += IsHeld(id);
    }
    return "<waitfor=1>{fade}<size=162.5%>" + std::to_string(held) + "</size>/" + std::to_string(total) + "{/fade}";
}

std::string QuestSystem::Quest::FoundIn(const InvCollection& held) const {
    const auto found = std::ranges::count_if(subObjectiveIDs, [&](int id) { return held.GetCount(id) > 0; });
    return std::to_string(found) + "/" + std::to_string(subObjectiveIDs.size());
}

void QuestSystem::Quest::CompleteNotes() const {
    const Objective* objective = KickStarter::inventoryManager().GetObjective(mainObjectiveID);
    if (!objective || !IsValid()) return;
    SaveNotes::complete(*objective, [this](const InvCollection& held) { return FoundIn(held); });
}

bool QuestSystem::Quest::IsActive() const {
    const ObjectiveState* state = stateOf(mainObjectiveID);
    return state && state->stateType == ObjectiveStateType::Active;
}

bool QuestSystem::Quest::IsValid() const {
    return mainObjectiveID >= 0 && !subObjectiveIDs.empty() &&
           std::ranges::find(subObjectiveIDs, mainObjectiveID) == subObjectiveIDs.end();
}

// ---- All quests

void QuestSystem::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject& object = Engine::SceneObject::make("");
    instance_g = &object.add<QuestSystem>();
    object.setName("QuestSystem");
}

bool QuestSystem::IsQuest(const Objective& objective) {
    return objective.title.find('/') == std::string::npos;
}

void QuestSystem::GenerateQuests() {
    Engine::Tasks::start(Build(), this);
}

Engine::Routine QuestSystem::Build() {
    while (!KickStarter::hasInventoryManager()) co_await Engine::seconds(0.2f);
    InventoryManager& manager = KickStarter::inventoryManager();
    std::unordered_map<int, std::vector<int>> counted;  // by their objective
    for (InvItem& item : manager.items) {
        const InvVar* owner = item.GetProperty(ItemProperty::Quest);
        const InvVar* counts = item.GetProperty(ItemProperty::Counts);
        if (owner && counts && counts->BooleanValue()) counted[owner->IntegerValue()].push_back(item.id);
    }
    const auto made = std::make_shared<Quests>();
    for (const Objective& objective : manager.objectives) {
        if (!IsQuest(objective)) continue;
        Quest& quest = made->emplace_back();
        quest.mainObjectiveID = objective.ID;
        quest.subObjectiveIDs = counted[objective.ID];
    }
    quests = made;
    while (!KickStarter::hasSaveSystem()) co_await Engine::seconds(0.2f);
    CompleteNotes();
}

void QuestSystem::CompleteNotes() const {
    if (!quests) return;
    for (const Quest& quest : *quests) quest.CompleteNotes();
}

/// Completing an objective raises this event again, so calls can be nested.
void QuestSystem::OnObjectiveUpdate(Objective* objective, ObjectiveState* state) {
    if (!objective || !state) return;
    const bool isActive = state->stateType == ObjectiveStateType::Active;
    if (isActive && state->ID == 0) GlobalVariables::SetIntegerValue(Variable::QuestID, objective->ID, true);
    if (const std::shared_ptr<const Quests> present = quests) {
        for (const Quest& quest : *present)
            if (quest.mainObjectiveID == objective->ID) quest.OnObjectiveUpdate();
        UpdateActiveQuestsString();
    }
    // Last: on purpose, a quest with nothing to find doesn't count as done, although it has just been completed.
    if (isActive)
        SetFlag(Variable::QuestIsDone, false);
    else if (state->stateType == ObjectiveStateType::Complete && objective->ID == CurrentQuest())
        SetFlag(Variable::QuestIsDone, true);
}

bool QuestSystem::GoesOn() {
    const int quest = CurrentQuest();
    const ObjectiveState* state = stateOf(quest);
    return quest > 0 && !IsSet(Variable::QuestIsDone) && state && state->stateType != ObjectiveStateType::Complete;
}

void QuestSystem::OnInventoryAdd(InvItem* /*invItem*/, int /*value*/) {
    CheckQuests();
}

void QuestSystem::CheckQuests() {
    const std::shared_ptr<const Quests> present = quests;
    if (!present) return;
    for (const Quest& quest : *present) quest.OnObjectiveUpdate();
    UpdateActiveQuestsString();
}

void QuestSystem::UpdateActiveQuestsString() {
    if (!quests) return;
    const int current = quests->empty() ? -1 : CurrentQuest();
    std::string text;
    for (const Quest& quest : *quests)
        if (quest.mainObjectiveID == current)
            if (std::string own = quest.GetActiveString(); !own.empty()) text = std::move(own);
    GlobalVariables::SetStringValue(stringVariableID, text);
}

bool QuestSystem::IsQuesting() const {
    return quests && std::ranges::any_of(*quests, &Quest::IsActive);
}

void QuestSystem::onEnabled() {
    if (!std::exchange(boInit, true)) {
        stringVariableID = Variable::QuestCounter;
        Engine::Scenes::keep(object());
        GenerateQuests();
    }
    hear(EventManager::OnObjectiveUpdate, &QuestSystem::OnObjectiveUpdate);
    hear(EventManager::OnInventoryAdd, &QuestSystem::OnInventoryAdd);
    hear(EventManager::OnInventoryRemove, [this](InvItem*, int) { UpdateActiveQuestsString(); });
    hear(EventManager::OnSetPlayer, [this](Player*) { UpdateActiveQuestsString(); });  // who may have other things
    hear(EventManager::OnRestartGame, &QuestSystem::OnRestartGame);
    hear(EventManager::OnFinishSaving, &QuestSystem::OnFinishSaving);
}

void QuestSystem::onDestroyed() {
    if (instance_g == this) instance_g = nullptr;
}

}
