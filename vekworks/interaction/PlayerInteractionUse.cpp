// Runs interactions: the player character walks to the hotspot and faces it, then the list starts.
#include <algorithm>

#include "engine/frame/Time.h"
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
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

using Engine::Ref;
using Engine::Vector3;

namespace {

constexpr const char* useRoutine = "UseObject";
constexpr float ordinaryProximity = 2;

bool isMoving(const Player& player) {
    return player.GetPath() || player.charState == CharState::Move || player.charState == CharState::Decelerate;
}

Vector3 wayTo(const Hotspot& target, const Player& player) {
    return target.GetFacingPosition() - player.transform().position();
}

/// Where the character has to go. That can change, as somebody walks on.
Vector3 goalOf(const Hotspot& target, const Button& chosen) {
    const bool isToMarker = chosen.playerAction == PlayerAction::WalkToMarker && target.walkToMarker;
    return isToMarker ? target.walkToMarker->Position() : target.GetFacingPosition();
}

/// Near enough to the thing itself to use it without walking to its marker.
bool isBeside(const Player& player, const Hotspot& target, const Button& chosen) {
    return chosen.playerAction == PlayerAction::WalkToMarker &&
           SceneSettings::Distance(player.transform().position(), target.GetFacingPosition()) < chosen.staysWithin;
}

void letGoOfItem(bool isWanted) {
    if (isWanted) KickStarter::runtimeInventory().SetNull();
}

/// The list for an icon that the hotspot has no interaction for. False if there is none.
bool runUnhandledIcon(int selectedCursorID, Hotspot& target) {
    const CursorManager& cursors = KickStarter::cursorManager();
    ActionListAsset* asset = cursors.GetUnhandledInteraction(selectedCursorID);
    if (!asset) return false;
    if (cursors.passUnhandledHotspotAsParameter)
        AdvGame::RunActionListAsset(asset, &target.object());
    else
        AdvGame::RunActionListAsset(asset);
    letGoOfItem(true);
    if (Player* player = KickStarter::player()) player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    return true;
}

}

void PlayerInteraction::UseHotspot(Hotspot* clickedHotspot, int selectedCursor_ID) {
    ClickButton(InteractionType::Use, selectedCursor_ID, nullptr, clickedHotspot);
}

void PlayerInteraction::ExamineHotspot(Hotspot* clickedHotspot) {
    ClickButton(InteractionType::Examine, -1, nullptr, clickedHotspot);
}

void PlayerInteraction::UseInventoryOnHotspot(Hotspot* clickedHotspot, InvInstance* invInstance,
                                              bool requireCarry) {
    if (!InvInstance::IsValid(invInstance)) return;
    if (requireCarry && KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::CustomScript &&
        !KickStarter::runtimeInventory().IsCarryingItem(invInstance->ItemID()))
        return VekDebug::Log("Cannot use item " + invInstance->InvItem()->label +
                             " as the player is not carrying it.");
    ClickButton(InteractionType::Inventory, -1, invInstance, clickedHotspot);
}

void PlayerInteraction::RunButton(Hotspot& clickedHotspot, Button& chosen) {
    const InteractionType type = clickedHotspot.GetButtonInteractionType(&chosen);
    if (type == InteractionType::Use) return ClickButton(type, chosen.iconID, nullptr, &clickedHotspot, &chosen);
    if (&chosen == &clickedHotspot.unhandledInvButton)  // for any item
        return ClickButton(type, -1, Present::inHand(), &clickedHotspot, &chosen);
    const auto item = std::make_shared<InvInstance>(chosen.invID, 1);
    item->setSelectItemMode(chosen.selectItemMode);
    ClickButton(type, -1, item.get(), &clickedHotspot, &chosen);
}

// ---- Clicking

void PlayerInteraction::ClickButton(InteractionType interactionType, int selectedCursorID, InvInstance* invInstance,
                                    Hotspot* clickedHotspot, Button* chosen) {
    if (ignoredFrame == Engine::Time::frame()) return;
    const auto item = InvInstance::IsValid(invInstance) ? invInstance->shared_from_this() : nullptr;
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    const bool isHurried = clickedHotspot && clickedHotspot == GetHotspotMovingTo() && input &&
                           input->GetMouseState() == MouseState::DoubleClick;
    StopInteraction();
    if (clickedHotspot && clickedHotspot != hotspot) Select(clickedHotspot);
    const Ref<Hotspot> target = hotspot;
    if (!target) return VekDebug::LogWarning("Cannot process Hotspot interaction, because no Hotspot was set!");

    if (player) player->EndPath();
    AdvanceChoice();
    if (input) {
        input->ResetMouseClick();
        input->ResetClick();
    }
    Button* found = chosen ? chosen : FindButton(interactionType, selectedCursorID, item.get());
    const bool needsButton = interactionType != InteractionType::Inventory;
    if (!found && needsButton && runUnhandledIcon(selectedCursorID, *target)) return;
    if (found && found->isDisabled) found = nullptr;
    if (!found && (needsButton || !item)) {
        if (player) player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
        return;
    }
    use = std::make_shared<Use>(target, found);
    const UseRef started = use;
    EventManager::Call_OnInteractHotspot(target, found);
    if (target && use == started) startRoutine(UseObject(started, item, isHurried), useRoutine);
}

/// Advances the selected interaction, if the settings use cycling.
void PlayerInteraction::AdvanceChoice() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    const bool isCycling =
        settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot;
    if (isCycling && settings.autoCycleWhenInteract)
        SetNextInteraction();
    else if (isCycling)
        ResetInteractionIndex();
    else if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
             settings.autoCycleWhenInteract && cursor)
        cursor->ResetSelectedCursor();
}

/// Where several answer, an enabled one: lists exchange interactions by disabling one and enabling another.
Button* PlayerInteraction::FindButton(InteractionType interactionType, int selectedCursorID,
                                      const InvInstance* invInstance) const {
    switch (interactionType) {
        case InteractionType::Examine:
            return hotspot->provideLookInteraction ? &hotspot->lookButton : nullptr;
        case InteractionType::Inventory:
            if (!invInstance) return nullptr;
            for (const bool alsoDisabled : {false, true})
                if (const Button* answer = hotspot->FindInvButton(*invInstance, alsoDisabled))
                    return const_cast<Button*>(answer);
            return hotspot->provideUnhandledInvInteraction ? &hotspot->unhandledInvButton : nullptr;
        case InteractionType::Use:
            break;
    }
    if (selectedCursorID < 0) return hotspot->GetFirstUseButton();
    Button* found = nullptr;
    for (Button& one : hotspot->useButtons)
        if (one.iconID == selectedCursorID && (!found || (found->isDisabled && !one.isDisabled))) found = &one;
    if (found) return found;
    if (!KickStarter::cursorManager().AllowUnhandledIcons() || !hotspot->provideUnhandledUseInteraction)
        return nullptr;
    hotspot->unhandledUseButton.iconID = selectedCursorID;
    return &hotspot->unhandledUseButton;
}

// ---- Walking there

void PlayerInteraction::StopInteraction() {
    use = nullptr;
    stopRoutines(useRoutine);
}

/// Not yet while listeners hear that the interaction begins.
bool PlayerInteraction::inPreInteractionCutscene() const {
    const Button* chosen = GetActiveButton();
    return chosen && use->step != Use::Step::Starting && chosen->isBlocking &&
           chosen->playerAction != PlayerAction::DoNothing;
}

const std::string& PlayerInteraction::movingToHotspotLabel() const {
    static const std::string none;
    return use ? use->label : none;
}

void PlayerInteraction::StopMovingToHotspot() {
    if (Player* player = KickStarter::player()) {
        player->EndPath();
        player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
        player->toggleRun = false;
    }
    GiveUpHotspot();
}

void PlayerInteraction::GiveUpHotspot() {
    const Ref<Hotspot> left = GetHotspotMovingTo();
    const UseRef given = use;
    EventManager::Call_OnHotspotStopMovingTo(left.get());
    if (use != given) return;  // a listener has already begun another
    StopInteraction();
    // A touch that has ended no longer points at anything.
    if (left && left == hotspot && !KickStarter::playerMenus().IsInteractionMenuOn()) DeselectHotspot(false);
}

namespace {

/// If walking to the hotspot counts as a cutscene itself, that is ignored.
bool isGameplayBlocked() {
    const ActionListManager* lists = KickStarter::actionListManager();
    const PlayerInput* input = KickStarter::playerInput();
    const bool isAsked =
        input && input->IsInConversation(true) && !KickStarter::settingsManager().allowGameplayDuringConversations;
    return isAsked || (lists && lists->IsGameplayBlocked()) || KickStarter::stateHandler().EnforceCutsceneMode();
}

/// What a second click does to somebody on the way there.
DoubleClickingHotspot hasteOf(Ref<Hotspot> target, Button* button) {
    EventManager::Call_OnDoubleClickHotspot(target.get(), button);
    const bool isOneClick = target && (target->oneClick || KickStarter::settingsManager().interactionMethod ==
                                                               Vek_InteractionMethod::ContextSensitive);
    return isOneClick ? target->doubleClickingHotspot : DoubleClickingHotspot::DoesNothing;
}

void sendTo(const Hotspot& target, Player& player, Vector3 destination, bool runs) {
    std::vector<Vector3> way = NavigationManager::WayFor(player, destination);
    if (way.empty()) {
        VekDebug::LogWarning("Cannot calculate path to Hotspot " + target.object().name() + " ('" +
                                 (target.walkToMarker ? target.walkToMarker->object().name() : "") +
                                 "')'s marker.  Moving without pathfinding!",
                             &target.object());
        way = {destination};
    }
    const PlayerMoveLock lock = player.runningLocked;
    player.MoveAlongPoints(way, lock == PlayerMoveLock::AlwaysRun || (runs && lock != PlayerMoveLock::AlwaysWalk));
}

}

Engine::Routine PlayerInteraction::UseObject(UseRef mine, std::shared_ptr<InvInstance> invInstance,
                                             bool isHurried) {
    const Ref<Player> player = KickStarter::player();
    const Ref<Hotspot> target = mine->target;
    const Button* chosen = mine->button;
    mine->isBlocked = isGameplayBlocked();  // this interaction may itself be part of a cutscene
    // At the marker the player may be as near, but turns the way that it does.
    const bool staysHere = player && chosen && isBeside(*player, *target, *chosen);
    if (player && chosen && !player->AllDirectionsLocked() && !co_await GoTo(mine, player, staysHere, isHurried))
        co_return;
    EventManager::Call_OnHotspotReach(target.get(), mine->button);
    if (!target || use != mine) co_return;
    if (player && chosen && chosen->playerAction != PlayerAction::DoNothing) player->EndPath();
    if (player && chosen && chosen->faceAfter && target->walkToMarker &&
        !co_await TurnTo(mine, player,
                         staysHere ? wayTo(*target, *player) : target->walkToMarker->ForwardDirection()))
        co_return;
    Run(*mine, invInstance.get());
}

/// False if the interaction was cancelled.
Engine::Task<bool> PlayerInteraction::GoTo(UseRef mine, Ref<Player> player, bool staysHere, bool isHurried) {
    const Ref<Hotspot> target = mine->target;
    const Button& chosen = *mine->button;
    const DoubleClickingHotspot haste =
        isHurried ? hasteOf(target, mine->button) : DoubleClickingHotspot::DoesNothing;
    if (!target || use != mine) co_return false;
    mine->step = Use::Step::Turning;
    const bool isToMarker = chosen.playerAction == PlayerAction::WalkToMarker;
    if (chosen.playerAction == PlayerAction::DoNothing || (isToMarker && !target->walkToMarker)) co_return true;
    const Vector3 destination = goalOf(*target, chosen);
    float nearEnough = chosen.setProximity ? chosen.proximity : ordinaryProximity;
    if (isToMarker) nearEnough = KickStarter::settingsManager().GetDestinationThreshold();
    const Vector3 start = player->transform().position();
    const float away = SceneSettings::Distance(start, destination);
    if (away > nearEnough && !staysHere && chosen.playerAction != PlayerAction::TurnToFace) {
        mine->step = Use::Step::Walking;
        mine->label = target->GetFullLabel(Options::GetLanguage());
        if (haste == DoubleClickingHotspot::TriggersInteractionInstantly)
            player->Teleport(isToMarker ? destination : destination + (start - destination) * (nearEnough / away));
        else if (!co_await Follow(mine, player, isToMarker ? -1 : nearEnough,
                                  haste == DoubleClickingHotspot::MakesPlayerRun))
            co_return false;
        mine->step = Use::Step::Turning;
        if (!target || use != mine) co_return false;
    }
    co_return isToMarker || co_await TurnTo(mine, player, wayTo(*target, *player));
}

/// Whoever has walked on meanwhile is followed, but not for ever: they may be faster. False if the character didn't
/// arrive.
Engine::Task<bool> PlayerInteraction::Follow(UseRef mine, Ref<Player> player, float nearEnough, bool runs) {
    constexpr int mostWays = 5;
    for (int ways = 0; ways < mostWays; ++ways) {
        const Vector3 before = goalOf(*mine->target, *mine->button);
        if (!co_await WalkTo(mine, player, nearEnough, runs) || !mine->target || use != mine) co_return false;
        const Vector3 goal = goalOf(*mine->target, *mine->button);
        if (SceneSettings::Distance(before, goal) < ordinaryProximity ||
            SceneSettings::Distance(player->transform().position(), goal) <= nearEnough)
            break;
    }
    co_return true;
}

/// Stops at the distance `nearEnough`. If that is below 0, the character walks to the end.
Engine::Task<bool> PlayerInteraction::WalkTo(UseRef mine, Ref<Player> player, float nearEnough, bool runs) {
    sendTo(*mine->target, *player, goalOf(*mine->target, *mine->button), runs);
    const int walk = player->Walk();
    bool isThere = !player->GetPath();
    while (player && player->Walk() == walk && isMoving(*player)) {
        co_await Engine::physicsStep();
        if (!Continues(mine)) co_return false;
        if (player && player->GetPath() && player->Walk() == walk &&
            SceneSettings::Distance(player->transform().position(), goalOf(*mine->target, *mine->button)) <=
                nearEnough) {
            isThere = true;
            player->EndPath();
        }
    }
    const bool hasArrived = player && player->Walk() == walk && (isThere || player->HasWalked(walk));
    if (!hasArrived) GiveUpHotspot();
    co_return hasArrived;
}

/// Call it after each wait: the hotspot may be gone, or a cutscene may have started.
bool PlayerInteraction::Continues(const UseRef& mine) {
    if (use != mine) return false;
    const bool wasBlocked = std::exchange(mine->isBlocked, isGameplayBlocked());
    if (mine->isBlocked && !wasBlocked)
        StopMovingToHotspot();
    else if (!mine->target)
        StopInteraction();
    return use == mine;
}

Engine::Task<bool> PlayerInteraction::TurnTo(UseRef mine, Ref<Player> player, Vector3 direction) {
    player->SetLookDirection(direction, false);
    while (player && player->IsStillTurning()) {
        co_await Engine::physicsStep();
        if (!Continues(mine)) co_return false;
    }
    co_return true;
}

void PlayerInteraction::ClickHotspotToWalk(Marker* marker) {
    Player* player = KickStarter::player();
    if (!KickStarter::settingsManager().walkToHotspotMarkers || !player || !marker) return;
    const Ref<Hotspot> target = hotspot;
    StopInteraction();
    if (PlayerInput* input = KickStarter::playerInput()) input->ResetMouseClick();
    player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    sendTo(*target, *player, marker->Position(), false);
}

// ---- Running the interaction

namespace {

void runList(Hotspot& target, const Button& chosen, int itemID) {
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
            if (itemID >= 0)
                chosen.customScriptObject->send(chosen.customScriptFunction, float(itemID));
            else
                chosen.customScriptObject->send(chosen.customScriptFunction);
            break;
    }
}

void runUnhandledItem(Hotspot& target, const InvInstance& invInstance, bool isGiven) {
    const InventoryManager& manager = KickStarter::inventoryManager();
    if (ActionListAsset* own = invInstance.InvItem() ? invInstance.InvItem()->unhandledActionList.get() : nullptr) {
        AdvGame::RunActionListAsset(own);
    } else if (isGiven && manager.unhandledGive) {
        AdvGame::RunActionListAsset(manager.unhandledGive);
    } else if (manager.passUnhandledHotspotAsParameter) {
        AdvGame::RunActionListAsset(manager.unhandledHotspot, &target.object());
    } else {
        AdvGame::RunActionListAsset(manager.unhandledHotspot);
    }
}

}

void PlayerInteraction::Run(const Use& done, const InvInstance* invInstance) {
    const SettingsManager& settings = KickStarter::settingsManager();
    use = nullptr;  // first, because listeners and the list may start another
    DeselectHotspot(false);
    if (settings.cancelInteractions != CancelInteractions::ViaScriptOnly)
        KickStarter::playerMenus().CloseInteractionMenus();
    if (Player* player = KickStarter::player()) player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);

    Hotspot* target = done.target;
    if (!target) return;
    const Button* chosen = done.button;
    const bool isAnswered = chosen && chosen != &target->unhandledInvButton;
    const bool isGiven = invInstance && invInstance->SelectItemMode() == SelectItemMode::Give;
    if (invInstance) letGoOfItem(settings.InventoryDragDrop() || (isAnswered && settings.inventoryDisableDefined));
    const InvInstance* held = Present::inHand();
    if (chosen)
        runList(*target, *chosen, invInstance ? invInstance->ItemID() : -1);
    else if (invInstance)
        runUnhandledItem(*target, *invInstance, isGiven);
    // The list may have given something else to the player.
    if (invInstance && !isAnswered && Present::inHand() == held) letGoOfItem(settings.inventoryDisableUnhandled);
    if (use) use->isBlocked = isGameplayBlocked();  // this list doesn't interrupt what a listener has begun
}

}
