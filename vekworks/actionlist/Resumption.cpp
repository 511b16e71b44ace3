#include "vekworks/actionlist/Resumption.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

// ---- What is to be brought back

void Resumption::Note(ActiveLists& notes, ActionList& list, const Action& action) {
    auto note = std::make_shared<ActiveList>(&list, false, list.IndexOf(&action));
    note->UpdateParameterData();
    std::erase_if(notes, [&](const auto& one) { return one->IsSameStart(*note); });
    notes.push_back(std::move(note));
}

void Resumption::BringBackShown() {
    for (const auto& one : std::exchange(shown, {})) one->BringBack();
}

void Resumption::ForgetChangedWithControl() {
    if (Present::state() == GameState::Normal && !lists.IsGameplayBlocked() && !IsToGoOn()) changed.clear();
}

void Resumption::Clear() {
    shown.clear();
    changed.clear();
}

std::string Resumption::GetSaveData(SubScene* subScene) const {
    std::string text;
    for (const ActiveLists* notes : {&changed, &shown})
        for (const auto& one : *notes)
            if (const std::string note = one->GetSaveData(subScene); !note.empty()) text += "|+" + note;
    return text;
}

void Resumption::LoadNote(std::string_view record, SubScene* subScene) {
    if (auto note = ActiveList::Read(record, subScene)) shown.push_back(std::move(note));
}

// ---- What goes on

bool Resumption::CanGoOnLater(const Action* actionToIgnore) const {
    return std::ranges::none_of(lists.AllActiveLists(), [&](const auto& record) {
        return record->PausesGameplay() && !record->Contains(actionToIgnore) && !record->ActionToGoOnBehind();
    });
}

void Resumption::PutBlockingFirst() {
    ActiveLists blocking;
    for (const auto& record : lists.AllActiveLists())
        if (record->PausesGameplay()) blocking.push_back(record);
    std::ranges::sort(blocking, {}, &ActiveList::Number);
    for (const auto& record : blocking) record->PutFirst();
}

std::shared_ptr<ActiveList> Resumption::Next() const {
    return lists.LatestOf([](const ActiveList& record) {
        return record.IsToGoOn() && !(record.actionList && record.actionList->IsDelayed());
    });
}

void Resumption::GoOn() {
    constexpr std::string_view name = "GoOn";
    lists.stopRoutines(name);  // that of a game loaded before would go on with these lists, but show nothing again
    lists.startRoutine(WaitAndGoOn(), name);
}

Engine::Routine Resumption::WaitAndGoOn() {
    constexpr float longest = 3;  // seconds; some scenes also start lists that never end
    const auto hasControl = [end = Engine::Time::now() + longest] {
        const SceneSettings* scene = KickStarter::sceneSettings();
        const bool isBack = Engine::Time::now() >= end || !scene || !scene->IsBringingBack();
        return Present::state() == GameState::Normal && isBack;
    };
    if (!IsToGoOn()) shown.clear();
    co_await Engine::until(hasControl);
    BringBackShown();
    while (const auto next = Next()) {
        next->GoOn();
        co_await Engine::nextFrame();
        const auto hasBegun = [&] { return !next->IsToGoOn(); };  // its trigger time may have to pass first
        co_await Engine::until([&] { return hasBegun() && hasControl(); });
    }
}

void Resumption::ForgetSaved() {
    shown.clear();
    for (const auto& record : lists.AllActiveLists())
        if (record->IsToGoOn() && !(record->actionListAsset && record->actionListAsset->SurvivesSceneChanges()))
            record->ClearNecessity();
}

}
