#include "game/hud/HintTap.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/EventSystem.h"
#include "game/data/ItemValues.h"
#include "game/hud/AnyHint.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameManage.h"
#include "game/hud/InfoInput.h"
#include "game/input/MenuState.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/save/Autosave.h"

using namespace Engine;
using Vek::KickStarter;

// ---- A hint that can't be solved yet

bool HintTap::CanBeOpened() const {
    return !hint.IsSolvable() && !hint.IsSolved() && hint.way.CanBeNudged() && hint.inGameManage &&
           IsMenuOn(InGameManage::title) && !Vek::Hold::isAny();
}

void HintTap::Point() {
    if (hint.plate.IsFolded() && CanBeOpened()) hint.inGameManage->panel.OpenHint(hint);
}

void HintTap::Touch() {
    if (!CanBeOpened()) return;
    const bool wasFolded = hint.plate.IsFoldedOrMoving();  // a mouse that came to click has opened it
    hint.inGameManage->panel.OpenHint(hint);
    if (wasFolded) return EventSystem::giveTimeToRead();
    hint.way.Nudge();
    // Of a hypothesis she can say something of its own only once she has one of the items that it connects.
    const HintSolution& solution = hint.solution;
    const bool hasBegun =
        solution.kind != HintSolution::Kind::Hypothesis || std::ranges::any_of(solution.invIDs, IsHeld);
    SayNotYet(solution.isListed && hasBegun ? hint.Item() : nullptr, said, solution.isListed ? notYet : notHere);
}

// ---- One that can be solved

void HintTap::ListenToButton() {
    Button* button = hint.mark.button;
    Stream(button->onClick).filter([this] { return CanBeSolved(); }).throttle(1).listen(button, [this] {
        Solve();
    });
}

bool HintTap::CanBeSolved() const {
    if (!IsMenuOn(InGameManage::title) || !KickStarter::stateHandler().IsInGameplay()) return false;
    const auto* hints = hint.object().getAbove<InfoInput>();
    return !hints || hints->CanChoose();
}

void HintTap::Solve() {
    if (!hint.IsSolvable() || !hint.inGameManage) return;
    RoutineHandle& solving = hint.inGameManage->hints.solving;
    solving = Tasks::start(OnClick(solving), &hint);
}

/// A list can solve several, one after the other.
Routine HintTap::OnClick(RoutineHandle before) {
    const Vek::Hold hold;
    co_await before;
    if (!hint.IsSolvable()) co_return;
    VekSoundSupporter::PlayCue("FusenOnClick");
    const Sequence press;
    press.append(scaleTo(hint.transform(), 0.9f, 0.1f))
        .append(scaleTo(hint.transform(), 1, 0.1f).ease(Ease::OutBack));
    co_await press.boundTo(hint.mark.button);
    co_await until([] { return KickStarter::stateHandler().IsInGameplay(); });  // the game may have been paused

    const HintSolution& solution = hint.solution;
    if (solution.Reached(IsHeld) != HintSolution::Progress::Solvable || solution.targetID < 0) co_return;
    if (!solution.interaction) {
        SayInstead(notHere);
        co_return;
    }
    Vek::Autosave::AskBefore(*solution.interaction);
    hint.inGameManage->tutorial.CloseTodoArrow();
    _clickSubject.raise(0);
    if (solution.kind == HintSolution::Kind::Hypothesis) co_await Think();
    if (solution.interaction) solution.interaction->Interact();
}

namespace {

/// The animation of an idea. It ends with what waits for it, for whatever reason.
struct Idea {
    ~Idea() {
        if (shown) destroy(shown);
    }
    Ref<SceneObject> shown;
};

}

/// A tap ends it.
Routine HintTap::Think() const {
    Idea idea;
    if (infoSuiri) {
        idea.shown = &infoSuiri->make();
        hint.inGameManage->StayAway();
    }
    const double over = Time::now() + 1.6;
    co_await until([&] { return Time::now() >= over || (infoSuiri && !idea.shown); });
}
