/*
 * Turns the player's glasses on and off and keeps them in step with new players, scene changes and
 * loaded games. The state is a flag in IntractIconManager; Change flips it in a timed routine, and
 * onMove tells listeners which way it goes. TakeOff waits for a moment when a switch is possible,
 * while a scene change or a finished loading stops a running change and clears the flag at once.
 */
#include "game/glasses/Glasses.h"

#include <algorithm>

#include "engine/motion/TimelinePlayer.h"
#include "game/common/LetPlayerAct.h"
#include "game/common/SceneObjectUtil.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "game/glasses/PlayerSense.h"
#include "game/glasses/SenseActions.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Hold.h"

using namespace Engine;
using Vek::EventManager;
using Vek::KickStarter;

namespace {

/// Of whoever still wears some, even if players are somebody else by now.
std::vector<PlayerSense*> worn() {
    std::vector<PlayerSense*> all = Scenes::findAll<PlayerSense>(true);
    std::erase_if(all, [](const PlayerSense* one) { return !one->nowSense; });
    return all;
}

/// Starts a part of the tutorial. If it doesn't exist, it counts as seen.
Vek::ActionList* begin(const char* path) {
    auto* cutscene = SceneObjectUtil::FindIfThere<Vek::Cutscene>(path);
    if (cutscene) cutscene->Interact();
    return cutscene;
}

}

void Glasses::onCreated() {
    EventManager::OnVariableChange.add(this, &Glasses::OnVariableChange);
    EventManager::OnSetPlayer.add(this, &Glasses::OnSetPlayer);
    EventManager::OnBeforeChangeScene.add(this, &Glasses::OnBeforeChangeScene);
    EventManager::OnAfterChangeScene.add(this, [this](Vek::LoadingGame) { OnAfterChangeScene(); });
    EventManager::OnFinishLoading.add(this, &Glasses::OnFinishLoading);
}

// ---- A change

TimelinePlayer* Glasses::Effect(bool isOn) {
    const auto* volume = SceneObjectUtil::FindIfThere<SceneObject>("NormalVolume");
    const SceneObject* effect =
        volume ? SceneObjectUtil::FindChildRe(isOn ? "ar_on" : "ar_off", volume->transform(), false) : nullptr;
    return effect ? effect->get<TimelinePlayer>() : nullptr;
}

void Glasses::Move(bool isOn) {
    const Vek::Player* player = KickStarter::player();
    // Sense takes the opposite value: true takes the glasses off, as in OnSetPlayer below.
    if (auto* own = player ? player->get<PlayerSense>() : nullptr) own->Sense(!isOn);
    if (TimelinePlayer* effect = Effect(isOn)) effect->play();
    onMove.raise(isOn);
}

void Glasses::Switch() {
    // The task is kept so that a scene change or a finished loading can stop it halfway.
    change = Tasks::start(Change(), this);
}

Routine Glasses::Change() {
    // Lasts through all the waits below. Meanwhile TakeOff sees that something is held and doesn't
    // start a switch of its own.
    const Vek::Hold hold;
    StopPlayer();
    co_await seconds(0.1f);
    if (!IsSet(Variable::TutorialSenseSeen)) {
        const Ref<Vek::ActionList> part = begin("_Cutscenes/30_SenseOpen1");
        // The move can begin while the tutorial part is still running, as soon as
        // TutorialSenseBegun is set.
        co_await until([&part] { return !part || !part->IsRunning() || IsSet(Variable::TutorialSenseBegun); });
    }
    co_await nextFrame();

    IntractIconManager& icons = IntractIconManager::Instance();
    // Read only after the tutorial's wait, so the direction fits the state at the moment of the
    // move.
    const bool isOn = !icons.IsSenseVirtualOn;
    Move(isOn);
    co_await seconds(0.5f);
    icons.ShowSide(isOn);
    co_await nextFrame();
    // The flag follows the move by about half a second. Until then its readers still get the old
    // side, and a change stopped earlier leaves it as it was.
    icons.IsSenseVirtualOn = isOn;
    if (!IsSet(Variable::TutorialSenseSeen)) begin("_Cutscenes/40_SenseOpen2");
    co_await seconds(0.3f);
}

// ---- What takes them off

namespace {

/// The list that takes them from the player may go on to ActionSenseOff, which would put them on again.
bool mayListTurnThem() {
    const auto turns = [](const auto& action) {
        return dynamic_cast<const Vek::ActionSenseOff*>(action.get()) && !action->HasEnded();
    };
    const auto mayTurn = [&](const auto& run) {
        // Only lists that are running count, and in them only actions that haven't ended. A turn
        // that is already over doesn't hold up TakeOff.
        return run->IsRunning() && std::ranges::any_of(run->actionList->actions, turns);
    };
    const Vek::ActionListManager* lists = KickStarter::actionListManager();
    return lists && std::ranges::any_of(lists->AllActiveLists(), mayTurn);
}

}

Routine Glasses::TakeOff() {
    const auto goesOn = [] {
        return KickStarter::stateHandler().IsInGameplay() && !Vek::Hold::isAny() && !mayListTurnThem();
    };
    // The wait also ends if the glasses have come off in some other way, for instance through a
    // scene change.
    co_await until([&] { return !IsMoving() && (goesOn() || !IntractIconManager::AreGlassesOn()); });
    // Switch goes to whichever side isn't on, so without this check it would put the glasses back
    // on if they came off during the wait.
    if (IntractIconManager::AreGlassesOn()) Switch();
}

void Glasses::OnVariableChange(Vek::GVar* variable) {
    if (variable && variable->IsGlobalVariable() && variable->id == Variable::HasGlasses &&
        !variable->BooleanValue())
        Tasks::start(TakeOff(), this);
}

void Glasses::OnSetPlayer(Vek::Player* /*player*/) {
    // The player who was left may still wear some, so they are found by their own mark and not
    // through the current player. The flag stays on, which is why TakeOff follows.
    for (PlayerSense* left : worn()) left->Sense(true);
    Tasks::start(TakeOff(), this);
}

/// The old room keeps its look until it is gone.
void Glasses::OnBeforeChangeScene(const std::string& /*nextScene*/) {
    // Stopped first, or the routine could go on after its wait and set the flag again.
    change.stop();
    IntractIconManager::Instance().IsSenseVirtualOn = false;
    for (PlayerSense* left : worn()) left->Sense(true);
    onMove.raise(false);
}

void Glasses::OnFinishLoading() {
    change.stop();
    IntractIconManager::Instance().IsSenseVirtualOn = false;
    // Only the mark is cleared here. Unlike on a scene change, Sense isn't called and onMove isn't
    // raised.
    for (PlayerSense* left : worn()) left->nowSense = false;
}

// ---- A loaded game

namespace {

/// It goes on with what only the glasses show.
bool goesOnBeyond() {
    const auto isBeyond = [](const auto& list) {
        return list->IsToGoOn() && list->actionList &&
               list->actionList->object().path().starts_with("_VirtualGeometry/");
    };
    const Vek::ActionListManager* lists = KickStarter::actionListManager();
    return lists && std::ranges::any_of(lists->ActiveLists(), isBeyond);
}

}

void Glasses::OnAfterChangeScene() {
    // Without such a list the glasses stay off, as OnBeforeChangeScene left them.
    if (!goesOnBeyond()) return;
    callAfter(0.05f, this, [] {                                             // everything has started
        const auto change = Vek::Action::CreateNew<Vek::ActionSenseOff>();  // which also puts them on
        // No list runs this action, so the steps from AssignValues to Skip are taken here by hand.
        change->AssignValues(nullptr);
        change->Run();
        change->Skip();
        IntractIconManager::Instance().ShowSide(true);
    });
}
