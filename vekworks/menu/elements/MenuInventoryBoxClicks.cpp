// What a click on a slot does.
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/MatchingInvInteractionData.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

namespace Vek {

using Type = Vek_InventoryBoxType;

// Sends the click where the slot's contents need it: a document or objective runs its own choose,
// and an item or empty slot goes to the script system or to ClickItem. The action list and the
// base class follow only if the click was accepted.
bool MenuInventoryBox::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable() || mouseState == MouseState::Normal) return false;
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // Whatever the click sets off may destroy this element, for instance by closing its menu. The
    // reference tells afterwards whether members can still be used.
    const Engine::Ref<MenuInventoryBox> self = this;
    if (const Entry* entry = EntryIn(slot)) {
        if (mouseState == MouseState::LetGo) return false;  // nothing can be dropped on it
        const auto choose = entry->choose;                  // may replace the entries
        choose();
    } else {
        // Set before the click is handled, so that scripts and interactions started by it can
        // already read it. An empty slot sets null.
        inventory.setLastClickedInstance(GetInstance(slot));
        if (inventoryBoxType == Type::CustomScript)
            MenuSystem::OnElementClick(menu, this, slot, int(mouseState));
        else if (!ClickItem(*menu, slot, mouseState))
            return false;
    }
    if (!self) return true;
    AdvGame::RunActionListAsset(actionListOnClick);
    return MenuItems::ProcessClick(menu, slot, mouseState);
}

bool MenuInventoryBox::ClickItem(Menu& menu, int slot, MouseState mouseState) {
    // The click may destroy the menu, so it is checked again before the recalculation. That
    // happens even if the click wasn't accepted.
    const Engine::Ref<Menu> shown = &menu;
    bool isTaken = true;
    switch (inventoryBoxType) {
        case Type::Default:
        case Type::DisplayLastSelected:
            isTaken = HandleDefaultClick(mouseState, slot);
            break;
        case Type::Container:
            isTaken = ClickContainer(mouseState, slot);
            break;
        case Type::HotspotBased:
            return ClickForHotspot(menu, slot, mouseState);
        default:
            // DisplaySelected has no action of its own here, but true lets ProcessClick go on to
            // the action list.
            return true;
    }
    if (shown) shown->Recalculate();
    return isTaken;
}

bool MenuInventoryBox::ClickContainer(MouseState mouseState, int slot) {
    const Container* container = ShownContainer();
    if (!container) return false;
    InvCollection& things = *container->InvCollection();
    // If it leaves some out, they lie between the others, and an empty slot stands for any that is free.
    const int place = IsFiltered() ? things.IndexOf(GetInstance(slot)) : slot + offset;
    return Exchange(things, place,
                    container->swapIfFull ? OccupiedSlotBehaviour::SwapItems : OccupiedSlotBehaviour::ShiftItems,
                    mouseState);
}

namespace {

/// False if there is neither an item in the slot nor one in hand.
bool rightClickItem(InvInstance* there, InvInstance* inHand) {
    // With an empty hand the setting doesn't matter: a right click examines the item.
    if (!inHand) {
        if (there) there->Examine();
        return there;
    }
    switch (KickStarter::settingsManager().RightClickInventory()) {
        case RightClickInventory::DeselectsItem:
            KickStarter::runtimeInventory().SetNull();
            break;
        case RightClickInventory::ExaminesItem:
            inHand->Examine();
            break;
        case RightClickInventory::ExaminesHotspot:
            if (there) there->Examine();
            break;
        case RightClickInventory::DoesNothing:
            break;
    }
    // While an item is in hand the click counts as handled, even if the setting does nothing or
    // the slot is empty.
    return true;
}

}

// The order of the branches matters, as several conditions can hold at once: a tap on the selected
// item and a click on an unfitting one both have an item in hand and one in the slot, and would
// otherwise be combined.
bool MenuInventoryBox::HandleDefaultClick(MouseState mouseState, int slot) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    InvInstance* there = GetInstance(slot);
    if (!InvInstance::IsValid(there)) there = nullptr;
    InvInstance* inHand = Present::inHand();
    if (mouseState == MouseState::RightClick) return rightClickItem(there, inHand);
    // Pressing on an item can select it, so on release the same item is both in hand and in the
    // slot. If no inventory drag is under way, this was a tap and not a drop.
    const bool isTapped = mouseState == MouseState::LetGo && inHand == there && there &&
                          KickStarter::playerInput()->GetDragState() != DragState::Inventory;
    if (isTapped && there->InvItem()->useActionList) {
        there->Use(false);
    } else if (inHand && there && selectUnfitting && mouseState != MouseState::LetGo &&
               inHand->ItemID() != there->ItemID() && !inHand->FitsWith(*there)) {
        // Letting go was excluded above, so dropping an item on an unfitting one still combines
        // them. Two stacks of the same item also go on to Combine.
        UseStack(*there);
    } else if (inHand && there) {
        inHand->Combine(there, false);
    } else if (inHand) {
        // For Default, TakesItems rules out a filter, so slot + offset is the real place in the
        // collection. In a box that takes no items, a click on an empty slot only deselects.
        if (TakesItems())
            inventory.PlayerInvCollection()->Insert(inHand, slot + offset, OccupiedSlotBehaviour::ShiftItems);
        inventory.SetNull();
    } else if (there && mouseState != MouseState::LetGo) {
        UseStack(*there);
    }
    // True even if no branch did anything, as when the button is let go over an item with an empty
    // hand.
    return inHand || there;
}

/// Uses, selects or examines the item, depending on the settings.
void MenuInventoryBox::UseStack(InvInstance& stack) const {
    const SettingsManager& settings = KickStarter::settingsManager();
    // Drag and drop goes before every interaction setting, because the item has to be in hand to
    // be dragged.
    if (settings.InventoryDragDrop()) return stack.Select(SelectItemMode::Use);
    if (settings.interactionMethod == Vek_InteractionMethod::CustomScript) return;
    if (settings.InventoryInteractions() == InventoryInteractions::Single) return stack.Use(true);

    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot) {
        const PlayerCursor* cursor = KickStarter::playerCursor();
        // Without a cursor, or with no icon chosen on it, this is -1 and the item is used as in
        // the Single case.
        const int icon = cursor ? cursor->GetSelectedCursorID() : -1;
        return icon >= 0 ? stack.Use(icon) : stack.Use(true);
    }
    const SelectInteractions select = settings.SelectInteractionMethod();
    // When cycling through a menu, an interaction counts as chosen only while that menu is on. So
    // the first click opens it through ShowInteractions and the next one uses the choice.
    const bool isChosen = select == SelectInteractions::CyclingCursorAndClickingHotspot ||
                          (select == SelectInteractions::CyclingMenuAndClickingHotspot &&
                           KickStarter::playerMenus().IsInteractionMenuOn());
    if (!isChosen || !interaction) return inventory.ShowInteractions(&stack);
    // The choice may be another inventory item instead of an icon. Then the two are combined, or
    // nothing happens if that item can't be found any more.
    if (const int other = stack.GetActiveInvButtonID(); other >= 0) {
        if (InvInstance* used = inventory.GetInstance(other)) used->Combine(&stack, false);
        return;
    }
    const std::vector<InvInteraction*> own = stack.Interactions();
    // A negative index stands for the first interaction. With two interactions, -1 uses the first,
    // 1 the second, and 2 does nothing.
    const size_t index = size_t(std::max(interaction->interactionIndex, 0));
    if (index < own.size()) stack.Use(*own[index]);
}

// ---- For the hotspot or item that the menu was opened for

namespace {

/// Nobody has said whether the item is to be used or given: the hotspot's first interaction with it tells.
void setModeFor(Hotspot& hotspot, const InvInstance& item) {
    const MatchingInvInteractionData& matching = *hotspot.GetMatchingInvInteractionData(true);
    // Compares addresses, so a different stack of the same item doesn't match. If none does, the
    // mode stays as it was.
    for (int i = 0; i < matching.NumMatchingInteractions(); ++i)
        if (matching.GetInvInstance(i) == &item) return matching.SetSelectItemMode(i);
}

}

// The menu's target item goes before its hotspot. Except for letting go, the click counts as
// handled, even on an empty slot.
bool MenuInventoryBox::ClickForHotspot(Menu& menu, int slot, MouseState mouseState) const {
    InvInstance* clicked = GetInstance(slot);
    if (mouseState == MouseState::LetGo) return false;
    if (InvInstance::IsValid(menu.TargetInvInstance())) {
        menu.TargetInvInstance()->Combine(clicked, true);
        if (PlayerInput* input = KickStarter::playerInput()) input->ResetMouseClick();
    } else if (!menu.forHotspot) {
        VekDebug::LogWarning("Cannot handle inventory click since there is no active Hotspot.");
    } else if (InvInstance::IsValid(clicked)) {
        // Turning the menu off may clear its hotspot, and the interaction may remove the item from
        // the inventory. These two references keep both usable until the end.
        const Engine::Ref<Hotspot> hotspot = menu.forHotspot;
        const auto kept = clicked->shared_from_this();
        // The mode has to be set before UseInventoryOnHotspot runs, and the menu is off by then,
        // so it isn't in the way of what the interaction starts.
        setModeFor(*hotspot, *clicked);
        menu.TurnOff();
        if (PlayerInteraction* interaction = KickStarter::playerInteraction())
            interaction->UseInventoryOnHotspot(hotspot, clicked, true);
        if (PlayerCursor* cursor = KickStarter::playerCursor()) cursor->ResetSelectedCursor();
    }
    return true;
}

}
