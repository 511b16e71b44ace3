#include "vekworks/menu/elements/MenuItems.h"

#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "engine/ui/Label.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

using Engine::SceneObject;

// ---- Slot contents

MenuItems::Face MenuItems::FaceOf(int slot) const {
    const InvInstance* stack = GetInstance(slot);
    if (!InvInstance::IsValid(stack)) return {};
    return {.thing = stack->InvItem(),
            .count = stack->GetInventoryDisplayCount(),
            .isSelected = Present::inHand() == stack};
}

std::string MenuItems::NameOf(int slot, int languageNumber) const {
    const InvInstance* stack = GetInstance(slot);
    return InvInstance::IsValid(stack) ? stack->InvItem()->GetLabel(languageNumber) : "";
}

Engine::Texture* MenuItems::PictureOf(int slot, const Face& face) const {
    const InvInstance* stack = GetInstance(slot);
    if (!InvInstance::IsValid(stack)) return nullptr;
    const InvItem& item = *stack->InvItem();
    if (face.isSelected && item.selectedTex) return item.selectedTex;
    return face.isActive && item.activeTex ? item.activeTex : item.tex;
}

std::string MenuItems::CountOf(int slot, const Face& face) const {
    InvInstance* stack = GetInstance(slot);
    const std::string asked = stack ? EventManager::Call_OnRequestInventoryCountText(stack, false) : "";
    if (!asked.empty()) return asked;
    return face.count > 1 ? Engine::textOfNumber(face.count) : "";
}

std::string MenuItems::GetLabel(int slot, int languageNumber) {
    const std::string name = displayType == ConversationDisplayType::IconOnly ? "" : NameOf(slot, languageNumber);
    const std::string count = CountOf(slot, FaceOf(slot));
    return name.empty() || count.empty() ? name + count : name + " " + count;
}

// ---- On a canvas

void MenuItems::RecalculateSize(MenuSource source) {
    seen.clear();
    MenuSlots::RecalculateSize(source);
}

/// An empty slot stays as it is, also in a menu that fades out and isn't displayed again.
void MenuItems::SetUIInteractableState(bool state) {
    MenuSlots::SetUIInteractableState(state);
    for (size_t slot = 0; slot < linkedSlots.size(); ++slot)
        if (auto* control = linkedSlots[slot] ? linkedSlots[slot]->get<Engine::Selectable>() : nullptr)
            control->interactable &= FaceOf(int(slot)).thing || TakesItems();
}

void MenuItems::PreDisplay(int slot, int languageNumber, bool isActive) {
    const SceneObject* object = ShowSlot(slot);
    if (!object) return;
    Face face = FaceOf(slot);
    face.isActive = isActive;
    face.language = languageNumber;
    object->get<Engine::Selectable>()->interactable = uiIsInteractable && (face.thing || TakesItems());
    if (seen.size() <= size_t(slot)) seen.resize(size_t(slot) + 1);
    if (std::exchange(seen[size_t(slot)], face) != face) {
        ShowIcon(*object, displayType == ConversationDisplayType::TextOnly ? nullptr : PictureOf(slot, face));
        if (SceneObject* hand = object->find("Hand")) hand->setActive(face.isSelected);
        if (SceneObject* free = object->find("Free")) free->setActive(!face.thing);
    }
    // Variables in a name, and code that counts in its own way, can change these at any time.
    const auto write = [object](const char* part, const std::string& text) {
        if (const SceneObject* found = object->find(part))
            if (auto* label = found->get<Engine::Label>()) ShowText(*label, text);
    };
    write("Name", displayType == ConversationDisplayType::IconOnly ? "" : NameOf(slot, languageNumber));
    write("Count", CountOf(slot, face));
}

// ---- In immediate mode

void MenuItems::Display(const TextStyle& style, int slot, float zoom, bool isActive) {
    MenuSlots::Display(style, slot, zoom, isActive);
    if (!parentMenu || displayType == ConversationDisplayType::TextOnly) return;
    Face face = FaceOf(slot);
    face.isActive = isActive;
    const Engine::Texture* picture = PictureOf(slot, face);
    if (!picture) return;
    const Engine::Rect place = parentMenu->ZoomRect(GetSlotRectRelative(slot));
    Engine::Immediate::picture(place, *picture, {1, 1, 1, style.colour.a});
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (inventory.HighlightInstance() && inventory.HighlightInstance() == GetInstance(slot))
        inventory.DrawHighlighted(place);
}

// ---- Clicks

namespace {

bool isItemHeld() {
    const PlayerInput* input = KickStarter::playerInput();
    return KickStarter::settingsManager().InventoryDragDrop() && input &&
           (input->GetDragState() == DragState::Inventory || input->GetDragState() == DragState::PreInventory);
}

}

/// When a dragged item is dropped, PlayerMenus::CheckForInput handles it instead.
void MenuItems::ProcessClickUI(Menu* menu, int slot, MouseState mouseState) {
    if (!isItemHeld()) MenuSlots::ProcessClickUI(menu, slot, mouseState);
}

namespace {

/// A listener may use up at once what has arrived. Then nothing is there, but it wasn't refused.
template <class Move>
void moveOrRefuse(InvInstance& stack, InvCollection& to, const Move& move) {
    const auto kept = stack.shared_from_this();
    const int before = stack.Count();
    if (!move() && stack.Count() == before) EventManager::Call_OnInventoryRefuse(&to, &stack);
}

}

bool MenuItems::Exchange(InvCollection& collection, int index, OccupiedSlotBehaviour behaviour,
                         MouseState mouseState) const {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    InvInstance* there = collection.GetInstanceAtIndex(index);
    InvInstance* inHand = Present::inHand();
    if (mouseState == MouseState::RightClick) {
        if (inHand)
            inventory.SetNull();
        else if (there)
            there->Examine();
        return inHand || there;
    }
    if (inHand) {
        moveOrRefuse(*inHand, collection, [&] { return collection.Insert(inHand, index, behaviour); });
        // If the stacks were swapped, the other one is selected now.
        if (inventory.SelectedInstance() == inHand) inventory.SetNull();
        return true;
    }
    if (!there || mouseState == MouseState::LetGo) return false;
    InvCollection& bag = *inventory.PlayerInvCollection();
    moveOrRefuse(*there, bag, [&] { return bag.AddAll(there, there->Count()); });
    return true;
}

}
