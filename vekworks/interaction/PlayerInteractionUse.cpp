// Begins the use of a hotspot, and ends it.
#include <utility>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void PlayerInteraction::UseHotspot(Hotspot* clickedHotspot, int selectedCursor_ID) {
    ClickButton(InteractionType::Use, selectedCursor_ID, nullptr, clickedHotspot);
}

void PlayerInteraction::ExamineHotspot(Hotspot* clickedHotspot) {
    ClickButton(InteractionType::Examine, -1, nullptr, clickedHotspot);
}

void PlayerInteraction::UseInventoryOnHotspot(Hotspot* clickedHotspot, InvInstance* invInstance,
                                              bool requireCarry) {
    if (!InvInstance::IsValid(invInstance)) return;
    // Carrying is checked only under CustomScript, and only if the caller asks for it. Otherwise
    // any valid instance goes through.
    if (requireCarry && KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::CustomScript &&
        !KickStarter::runtimeInventory().IsCarryingItem(invInstance->ItemID()))
        return VekDebug::Log("Cannot use item " + invInstance->InvItem()->label +
                             " as the player is not carrying it.");
    ClickButton(InteractionType::Inventory, -1, invInstance, clickedHotspot);
}

// Passes the button itself to ClickButton, which then skips findButton. The icon or item is
// derived from the button, so that the use looks as if the player had made that choice by hand.
void PlayerInteraction::RunButton(Hotspot& clickedHotspot, Button& chosen) {
    const InteractionType type = clickedHotspot.GetButtonInteractionType(&chosen);
    if (type == InteractionType::Use) return ClickButton(type, chosen.iconID, nullptr, &clickedHotspot, &chosen);
    if (&chosen == &clickedHotspot.unhandledInvButton)  // for any item
        return ClickButton(type, -1, Present::inHand(), &clickedHotspot, &chosen);
    // ClickButton calls shared_from_this, which needs an instance owned by a shared_ptr; a local
    // object would throw. The use takes its own share, so the item survives the return from here.
    const auto item = std::make_shared<InvInstance>(chosen.invID, 1);
    item->setSelectItemMode(chosen.selectItemMode);
    ClickButton(type, -1, item.get(), &clickedHotspot, &chosen);
}

// ---- Beginning

namespace {

// StopInteraction stops the routine by the name under which ClickButton started it, so both must
// use this constant.
constexpr const char* useRoutine = "UseObject";

/// Where several answer, an enabled one: lists exchange interactions by disabling one and enabling another.
Button* findButton(Hotspot& hotspot, InteractionType type, int cursorID, const InvInstance* item) {
    switch (type) {
        case InteractionType::Examine:
            return hotspot.provideLookInteraction ? &hotspot.lookButton : nullptr;
        case InteractionType::Inventory:
            if (!item) return nullptr;
            // The first pass asks for enabled buttons only, the second accepts disabled ones too.
            // A disabled match is still returned, which keeps unhandledInvButton from answering
            // for an item that has its own button.
            for (const bool alsoDisabled : {false, true})
                if (const Button* answer = hotspot.FindInvButton(*item, alsoDisabled))
                    return const_cast<Button*>(answer);
            return hotspot.provideUnhandledInvInteraction ? &hotspot.unhandledInvButton : nullptr;
        case InteractionType::Use:
            break;
    }
    if (cursorID < 0) return hotspot.GetFirstUseButton();
    Button* found = nullptr;
    // The first match is kept unless it is disabled and a later one is enabled. With three buttons
    // for the same icon, the first of them disabled, the second wins. If all are disabled, the
    // first is returned, and ClickButton then runs neither it nor the unhandled list.
    for (Button& one : hotspot.useButtons)
        if (one.iconID == cursorID && (!found || (found->isDisabled && !one.isDisabled))) found = &one;
    if (found) return found;
    if (!KickStarter::cursorManager().AllowUnhandledIcons() || !hotspot.provideUnhandledUseInteraction)
        return nullptr;
    // One button serves every unhandled icon, so it takes on the icon of the current click.
    hotspot.unhandledUseButton.iconID = cursorID;
    return &hotspot.unhandledUseButton;
}

/// The list for an icon that the hotspot has no interaction for.
void runUnhandledIcon(int cursorID, Hotspot& hotspot) {
    const CursorManager& cursors = KickStarter::cursorManager();
    ActionListAsset* asset = cursors.GetUnhandledInteraction(cursorID);
    // Without a list the inventory selection stays as it is, since SetNull comes only after a run.
    if (!asset) return;
    if (cursors.passUnhandledHotspotAsParameter)
        AdvGame::RunActionListAsset(asset, &hotspot.object());
    else
        AdvGame::RunActionListAsset(asset);
    KickStarter::runtimeInventory().SetNull();
}

/// Selects the next interaction, if the settings use cycling.
void advanceChoice(PlayerInteraction& interaction) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    const bool isCycling =
        settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot;
    if (isCycling && settings.autoCycleWhenInteract)
        interaction.SetNextInteraction();
    else if (isCycling)
        interaction.ResetInteractionIndex();
    else if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
             settings.autoCycleWhenInteract && cursor)
        cursor->ResetSelectedCursor();
}

void clearHeadTurn() {
    if (Player* player = KickStarter::player()) player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
}

}

// Ends the use in progress, finds the button and starts a new use. Without a clicked hotspot the
// selected one is used. A given button spares the search, but it is dropped like any other if it
// is disabled.
void PlayerInteraction::ClickButton(InteractionType interactionType, int selectedCursorID, InvInstance* invInstance,
                                    Hotspot* clickedHotspot, Button* chosen) {
    if (ignoredFrame == Engine::Time::frame()) return;
    // Shared ownership is taken first, because StopInteraction, Select and advanceChoice may all
    // change the inventory selection before the item is needed.
    const auto item = InvInstance::IsValid(invInstance) ? invInstance->shared_from_this() : nullptr;
    PlayerInput* input = KickStarter::playerInput();
    // A double click on the hotspot that the player is already heading for hurries the walk. This
    // must be worked out before StopInteraction ends that walk and before the click is reset
    // below.
    const bool isHurried = clickedHotspot && clickedHotspot == GetHotspotMovingTo() && input &&
                           input->GetMouseState() == MouseState::DoubleClick;
    StopInteraction();
    if (clickedHotspot && clickedHotspot != hotspot) Select(clickedHotspot);
    const Engine::Ref<Hotspot> target = hotspot;
    if (!target) return VekDebug::LogWarning("Cannot process Hotspot interaction, because no Hotspot was set!");

    if (Player* player = KickStarter::player()) player->EndPath();
    advanceChoice(*this);
    if (input) {
        input->ResetMouseClick();
        input->ResetClick();
    }
    if (!chosen) chosen = findButton(*target, interactionType, selectedCursorID, item.get());
    if (!chosen && interactionType != InteractionType::Inventory) runUnhandledIcon(selectedCursorID, *target);
    // Comes after the unhandled list on purpose: a disabled button counts as found there, so it
    // suppresses that list, and only then is treated as none.
    if (chosen && chosen->isDisabled) chosen = nullptr;
    // An item without a matching button still goes on, as a use with a null button. Examining or
    // using by icon ends here.
    if (!chosen && (interactionType != InteractionType::Inventory || !item)) return clearHeadTurn();

    const auto started = use = std::make_shared<HotspotUse>(*target, chosen, item);
    EventManager::Call_OnInteractHotspot(target, chosen);
    // Listeners may have destroyed the hotspot, stopped this use or begun another. The routine
    // starts only if use is still the one created above.
    if (target && use == started) startRoutine(UseObject(started, isHurried), useRoutine);
}

// Waits for the player to arrive, then runs the interaction. The routine holds its own share of
// the use, so mine stays valid even after the member has been replaced or cleared.
Engine::Routine PlayerInteraction::UseObject(std::shared_ptr<HotspotUse> mine, bool isHurried) {
    co_await mine->GoThere(isHurried);
    if (use != mine) co_return;  // it was stopped, or another one has begun
    // The walk ended without the interaction becoming possible, so the attempt is given up,
    // listeners are told and nothing runs.
    if (mine->IsOver()) {
        GiveUpHotspot();
        co_return;
    }
    use = nullptr;  // first, because listeners and the list may begin another
    DeselectHotspot(false);
    if (KickStarter::settingsManager().cancelInteractions != CancelInteractions::ViaScriptOnly)
        KickStarter::playerMenus().CloseInteractionMenus();
    clearHeadTurn();
    mine->Run();
    if (use) use->AcceptBlock();  // this list doesn't interrupt what a listener has begun
}

// ---- Ending

void PlayerInteraction::StopInteraction() {
    // The member is emptied before Cancel, so code reached from there finds no use in progress and
    // can't cancel the same one twice.
    if (const auto stopped = std::exchange(use, nullptr)) stopped->Cancel();
    stopRoutines(useRoutine);
}

void PlayerInteraction::StopMovingToHotspot() {
    // The player is halted before listeners hear that the walk has ended.
    if (Player* player = KickStarter::player()) HotspotUse::Halt(*player);
    GiveUpHotspot();
}

void PlayerInteraction::GiveUpHotspot() {
    // Both are remembered before the event: the hotspot because StopInteraction clears the use,
    // and the use so that a listener's new one can be told apart and left running.
    const Engine::Ref<Hotspot> left = GetHotspotMovingTo();
    const auto given = use;
    EventManager::Call_OnHotspotStopMovingTo(left.get());
    if (use != given) return;  // a listener has already begun another
    StopInteraction();
    // A touch that has ended no longer points at anything.
    if (left && left == hotspot && !KickStarter::playerMenus().IsInteractionMenuOn()) DeselectHotspot(false);
}

const std::string& PlayerInteraction::movingToHotspotLabel() const {
    // Static because a reference is returned, which has to outlive the call.
    static const std::string none;
    return use ? use->Label() : none;
}

}
