/*
 * Brings the player character to a hotspot and then carries out what was chosen there. GoThere
 * first takes note of a cutscene that is already on, lets Approach walk, jump or turn, and then
 * raises the reach event; Run is a separate step that starts the list, asset or script. The
 * waiting loops go through Wait, which cancels the use when a new cutscene or conversation begins.
 * Target and player can vanish during a wait or an event, so IsOver has to be asked again before
 * either is used.
 */
#include "vekworks/interaction/HotspotUse.h"

#include <utility>

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/SetParametersBase.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

using Engine::Ref;
using Engine::Task;
using Engine::Vector3;

namespace {

constexpr float ordinaryProximity = 2;

}

HotspotUse::HotspotUse(Hotspot& target, Button* button, std::shared_ptr<InvInstance> item)
    : target(&target), button(button), item(std::move(item)) {}

/// Not yet while listeners hear that it begins.
bool HotspotUse::IsBlocking() const {
    // Null once the target is gone, so a use without its hotspot blocks nothing. If all directions
    // are locked, Approach doesn't run and the step stays Starting, which doesn't block either.
    const Button* chosen = ChosenButton();
    return chosen && step != Step::Starting && chosen->isBlocking &&
           chosen->playerAction != PlayerAction::DoNothing;
}

// ---- Interruptions

namespace {

/// If walking to the hotspot counts as a cutscene itself, that is ignored.
bool isGameplayBlocked() {
    const ActionListManager* lists = KickStarter::actionListManager();
    const PlayerInput* input = KickStarter::playerInput();
    // A conversation counts only where the settings forbid gameplay during it. Missing managers
    // count as no block.
    const bool isAsked =
        input && input->IsInConversation(true) && !KickStarter::settingsManager().allowGameplayDuringConversations;
    return isAsked || (lists && lists->IsGameplayBlocked()) || KickStarter::stateHandler().EnforceCutsceneMode();
}

}

void HotspotUse::AcceptBlock() {
    // Wait compares with this value, so what is already going on is taken as the normal state.
    isBlocked = isGameplayBlocked();
}

/// For the next movement of the characters.
Task<> HotspotUse::Wait() {
    co_await Engine::physicsStep();
    // Only the change from free to blocked cancels. If a cutscene was on at the start, isBlocked
    // goes from true to false when it ends, and the next one, from false to true, stops the
    // character.
    const bool wasBlocked = std::exchange(isBlocked, isGameplayBlocked());
    if (!isBlocked || wasBlocked) co_return;
    if (player) Halt(*player);
    Cancel();
}

void HotspotUse::Halt(Player& player) {
    player.EndPath();
    player.ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    player.toggleRun = false;
}

// ---- The way there

Task<> HotspotUse::GoThere(bool isHurried) {
    player = KickStarter::player();
    AcceptBlock();  // this interaction may itself be part of a cutscene
    // Without a character or a button nobody walks or turns, but the reach event is still raised
    // unless the use is over.
    const bool walks = player && button;
    // Near enough to the thing itself, the character needn't go to its marker. There it may be as near, but turns the way
    // that the marker does.
    const bool staysHere =
        walks && IsToMarker() &&
        SceneSettings::Distance(player->transform().position(), target->GetFacingPosition()) < button->staysWithin;
    if (walks && !player->AllDirectionsLocked()) co_await Approach(staysHere, isHurried);
    if (IsOver()) co_return;
    // Listeners may cancel the use or remove the hotspot, hence the second look at IsOver right
    // after.
    EventManager::Call_OnHotspotReach(target.get(), button);
    if (IsOver() || !walks) co_return;
    // DoNothing leaves a movement that is already under way alone.
    if (button->playerAction != PlayerAction::DoNothing) player->EndPath();
    if (button->faceAfter && target->walkToMarker)
        co_await TurnTo(staysHere ? WayToTarget() : target->walkToMarker->ForwardDirection());
}

bool HotspotUse::IsToMarker() const {
    // Reads the button unchecked, so it may be called only where there is one; GoThere tests that
    // first.
    return button->playerAction == PlayerAction::WalkToMarker;
}

/// Where the character has to go. That can change, as somebody walks on.
Vector3 HotspotUse::Goal() const {
    // Asked anew at each call rather than stored, so that Follow can notice a target that has
    // moved.
    return IsToMarker() && target->walkToMarker ? target->walkToMarker->Position() : target->GetFacingPosition();
}

Vector3 HotspotUse::WayToTarget() const {
    return target->GetFacingPosition() - player->transform().position();
}

float HotspotUse::Distance() const {
    return SceneSettings::Distance(player->transform().position(), Goal());
}

float HotspotUse::NearEnough() const {
    // A marker has to be reached as exactly as any destination, whatever proximity the button
    // sets.
    if (IsToMarker()) return KickStarter::settingsManager().GetDestinationThreshold();
    return button->setProximity ? button->proximity : ordinaryProximity;
}

namespace {

/// What a second click does to somebody on the way there.
DoubleClickingHotspot hasteOf(const Ref<Hotspot>& target, Button* button) {
    // The event comes first, whether or not the double click has an effect. As a listener may
    // remove the hotspot, the target is tested again after it.
    EventManager::Call_OnDoubleClickHotspot(target.get(), button);
    const bool isOneClick = target && (target->oneClick || KickStarter::settingsManager().interactionMethod ==
                                                               Vek_InteractionMethod::ContextSensitive);
    return isOneClick ? target->doubleClickingHotspot : DoubleClickingHotspot::DoesNothing;
}

}

Task<> HotspotUse::Approach(bool staysHere, bool isHurried) {
    // Done before the step changes, so that IsBlocking is still false while the listeners run.
    const DoubleClickingHotspot haste = isHurried ? hasteOf(target, button) : DoubleClickingHotspot::DoesNothing;
    if (IsOver()) co_return;
    step = Step::Turning;
    const PlayerAction action = button->playerAction;
    if (action == PlayerAction::DoNothing || (IsToMarker() && !target->walkToMarker)) co_return;
    // Somebody who is near enough already is not moved, and the label stays empty then.
    if (action != PlayerAction::TurnToFace && !staysHere && Distance() > NearEnough()) {
        step = Step::Walking;
        label = target->GetFullLabel(Options::GetLanguage());
        if (haste == DoubleClickingHotspot::TriggersInteractionInstantly)
            JumpThere();
        else
            co_await Follow(haste == DoubleClickingHotspot::MakesPlayerRun);
        if (IsOver()) co_return;
        step = Step::Turning;
    }
    // At a marker the character isn't turned here; GoThere does that after the event, if faceAfter
    // is set.
    if (!IsToMarker()) co_await TurnTo(WayToTarget());
}

void HotspotUse::JumpThere() {
    // Approach calls this only when the distance exceeds NearEnough, so the quotient stays below
    // 1. From 0 to a goal at 10 with a proximity of 2, it is 10 + (0 - 10) * (2 / 10) = 8, which
    // leaves the character 2 short of the target on its own side.
    const Vector3 start = player->transform().position(), goal = Goal();
    player->Teleport(IsToMarker() ? goal : goal + (start - goal) * (NearEnough() / Distance()));
}

/// Whoever has walked on meanwhile is followed, but not for ever: they may be faster.
Task<> HotspotUse::Follow(bool runs) {
    constexpr int mostWays = 5;
    for (int ways = 0; ways < mostWays; ++ways) {
        // If the target went from 10 to 15 while the character came to 8, it has moved by 5 and is
        // 7 away, so another way follows. After the fifth the use isn't cancelled but goes on from
        // where the character stands.
        const Vector3 before = Goal();
        co_await Walk(runs);
        if (IsOver() || SceneSettings::Distance(before, Goal()) < ordinaryProximity || Distance() <= NearEnough())
            co_return;
    }
}

namespace {

bool isMoving(const Player& player) {
    // Slowing down still counts, though the path may have ended by then.
    return player.GetPath() || player.charState == CharState::Move || player.charState == CharState::Decelerate;
}

}

/// To the marker itself, or until the target is near enough.
Task<> HotspotUse::Walk(bool runs) {
    walkTo(*player, *target, Goal(), runs);
    // Read after walkTo, since it has to denote the walk that was just begun. A different number
    // later means that something else has taken over the character.
    const int walk = player->Walk();
    const auto isOnWay = [&] { return !IsOver() && player->Walk() == walk; };  // nobody has sent it elsewhere
    // No path right after the start means that there was nothing to walk.
    bool isThere = !player->GetPath();
    while (isOnWay() && isMoving(*player)) {
        co_await Wait();
        // The way to a marker is never cut short here. Without a path the character is just
        // slowing down, and there is nothing left to end.
        if (!isOnWay() || IsToMarker() || !player->GetPath() || Distance() > NearEnough()) continue;
        // Remembered because a path that is ended early needn't count as walked in the check
        // below.
        isThere = true;
        player->EndPath();
    }
    // Cancels when the character was sent elsewhere or its walk ended before the goal. isOnWay
    // comes first, as the player may be gone.
    if (!isOnWay() || !(isThere || player->HasWalked(walk))) Cancel();
}

Task<> HotspotUse::TurnTo(Vector3 direction) {
    // The turn takes a while, and the use waits for it, unless it is cancelled meanwhile.
    player->SetLookDirection(direction, false);
    while (!IsOver() && player->IsStillTurning()) co_await Wait();
}

void walkTo(Player& player, const Hotspot& target, Vector3 destination, bool runs) {
    std::vector<Vector3> way = NavigationManager::WayFor(player, destination);
    if (way.empty()) {
        VekDebug::LogWarning("Cannot calculate path to Hotspot " + target.object().name() + " ('" +
                                 (target.walkToMarker ? target.walkToMarker->object().name() : "") +
                                 "')'s marker.  Moving without pathfinding!",
                             &target.object());
        // A straight line to the destination, so that a hotspot off the navigable area can still
        // be used.
        way = {destination};
    }
    const PlayerMoveLock lock = player.runningLocked;
    // The player's lock outweighs the wish: AlwaysRun runs even if runs is false, and AlwaysWalk
    // walks even if it is true.
    player.MoveAlongPoints(way, lock == PlayerMoveLock::AlwaysRun || (runs && lock != PlayerMoveLock::AlwaysWalk));
}

// ---- The interaction

namespace {

void letGoOfItem(bool isWanted) {
    if (isWanted) KickStarter::runtimeInventory().SetNull();
}

void runList(Hotspot& target, const Button& chosen, int itemID) {
    // Generic, as scene lists and assets have no common type here. It must be called before the
    // list starts, and a negative ID means that there is nothing to fill in.
    const auto assign = [&](auto& list) {
        if (chosen.parameterID >= 0)
            SetParametersBase::AssignObject(list.GetParameter(chosen.parameterID), &target.object());
        if (chosen.invParameterID >= 0 && itemID >= 0)
            SetParametersBase::AssignItem(list.GetParameter(chosen.invParameterID), itemID);
    };
    switch (target.interactionSource) {
        case InteractionSource::InScene:
            if (Interaction* list = chosen.interaction) {
                assign(*list);
                list->Interact();
            }
            break;
        case InteractionSource::AssetFile:
            if (ActionListAsset* asset = chosen.assetFile) {
                assign(*asset);
                AdvGame::RunActionListAsset(asset);
            }
            break;
        case InteractionSource::CustomScript:
            if (!chosen.customScriptObject || chosen.customScriptFunction.empty()) break;
            // The function gets the item's ID as its argument, or no argument if no item was used.
            if (itemID >= 0)
                chosen.customScriptObject->send(chosen.customScriptFunction, float(itemID));
            else
                chosen.customScriptObject->send(chosen.customScriptFunction);
            break;
    }
}

void runUnhandledItem(Hotspot& target, const InvInstance& item) {
    const InventoryManager& manager = KickStarter::inventoryManager();
    // The item's own list comes first, then the one for giving, then the general one.
    if (ActionListAsset* own = item.InvItem() ? item.InvItem()->unhandledActionList.get() : nullptr) {
        AdvGame::RunActionListAsset(own);
    } else if (item.SelectItemMode() == SelectItemMode::Give && manager.unhandledGive) {
        AdvGame::RunActionListAsset(manager.unhandledGive);
    } else if (manager.passUnhandledHotspotAsParameter) {
        AdvGame::RunActionListAsset(manager.unhandledHotspot, &target.object());
    } else {
        AdvGame::RunActionListAsset(manager.unhandledHotspot);
    }
}

}

void HotspotUse::Run() {
    const SettingsManager& settings = KickStarter::settingsManager();
    // The button for unhandled items has a list of its own, but doesn't count as an answer to the
    // item.
    const bool isAnswered = target && button && button != &target->unhandledInvButton;
    // Let go before the list runs, so that an item which the list puts in the player's hand isn't
    // dropped. This happens even if the target is gone.
    if (item) letGoOfItem(settings.InventoryDragDrop() || (isAnswered && settings.inventoryDisableDefined));
    if (!target) return;
    // Taken after the first release and before the list, to tell below whether the list has
    // changed what is in hand.
    const InvInstance* held = Present::inHand();
    if (button)
        runList(*target, *button, item ? item->ItemID() : -1);
    else if (item)
        runUnhandledItem(*target, *item);
    // The list may have given something else to the player.
    if (item && !isAnswered && Present::inHand() == held) letGoOfItem(settings.inventoryDisableUnhandled);
}

}
