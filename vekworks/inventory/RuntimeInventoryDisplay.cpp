// The item under the pointer, the highlighted one and the number of selected ones.
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "engine/platform/Screen.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

namespace Vek {

// ---- Pointer

void RuntimeInventory::ShowInteractions(InvInstance* stack) {
    // The hovered stack is set before the menus are enabled, and also when the settings leave the
    // menus to scripts. In that case only the hover changes.
    hoverInstance = Kept(stack);
    if (KickStarter::settingsManager().SeeInteractions() != SeeInteractions::ViaScriptOnly)
        KickStarter::playerMenus().EnableInteractionMenus(stack);
}

void RuntimeInventory::SetHoverItem(InvInstance* stack, const MenuInventoryBox* box) {
    hoverInstance = Kept(stack);
    // Without a box the hover still changes, but the label flag keeps the value from the last call
    // that had one.
    if (!box) return;
    // A container can take the selected item, so an icon-only container box hides the hover label
    // while something is selected. With nothing selected, or in another type of icon-only box, the
    // label shows. Boxes with other display types follow their own setting.
    const bool takesSelection = box->inventoryBoxType == Vek_InventoryBoxType::Container && SelectedItem();
    showHoverLabel =
        box->displayType == ConversationDisplayType::IconOnly ? !takesSelection : box->updateHotspotLabelWhenHover;
}

void RuntimeInventory::SetHoverItem(InvInstance* stack, const MenuCrafting* crafting) {
    hoverInstance = Kept(stack);
    if (crafting) showHoverLabel = crafting->displayType == ConversationDisplayType::IconOnly;
}

// The default accepts every valid stack from whichever container. A subclass overrides this to
// refuse some.
bool RuntimeInventory::CanTransferContainerItemsToInventory(Container* /*container*/, const InvInstance* stack) {
    return InvInstance::IsValid(stack);
}

bool RuntimeInventory::ProcessInventoryBoxClick(Menu* menu, MenuInventoryBox* box, int _slot,
                                                MouseState mouseState) {
    // A missing menu or box counts as an unhandled click and gives false; otherwise the box
    // decides.
    return menu && box && box->ClickItem(*menu, _slot, mouseState);
}

// ---- Highlight

void RuntimeInventory::HighlightItem(InvInstance* stack, HighlightType _type) {
    // The highlighted stack is replaced even by an invalid one. The state and the pulse then stay
    // as they were, and no event is sent.
    highlightInstance = Kept(stack);
    if (!InvInstance::IsValid(stack)) return;
    switch (_type) {
        case HighlightType::Enable:
        case HighlightType::Disable:
            // The pulse isn't reset here, so a fade in or out starts from the present opacity. The
            // two pulsing types start from 0 instead.
            highlightState = HighlightState::Normal;
            break;
        case HighlightType::PulseOnce:
            highlightState = HighlightState::Flash;
            pulse = 0;
            break;
        case HighlightType::PulseContinually:
            highlightState = HighlightState::Pulse;
            pulse = 0;
            break;
    }
    pulseDirection = _type == HighlightType::Disable ? -1 : 1;
    EventManager::Call_OnInventoryHighlight(stack, _type);
}

void RuntimeInventory::HighlightItemOnInstant(int _id) {
    highlightInstance = Kept(GetInstance(_id));
    highlightState = HighlightState::None;
    pulse = 1;
}

void RuntimeInventory::HighlightItemOffInstant() {
    highlightInstance = nullptr;
    highlightState = HighlightState::None;
    pulse = 0;
}

// Moves the opacity by one frame and turns or stops at the ends. Normal stops at 1, or clears the
// highlight below 0. Flash rises to 1, falls again and then clears it. Pulse turns at both ends
// until something else changes the state. A step from 0.95 by 0.1 gives 1.05, which is cut to 1.
void RuntimeInventory::AdvancePulse() {
    pulse += float(pulseDirection) * KickStarter::settingsManager().inventoryPulseSpeed * Engine::Time::delta();
    if (pulse > 1) {
        pulse = 1;
        if (highlightState == HighlightState::Normal)
            highlightState = HighlightState::None;
        else
            pulseDirection = -1;
    } else if (pulse < 0) {
        pulse = 0;
        if (highlightState == HighlightState::Pulse)
            pulseDirection = 1;
        else
            HighlightItemOffInstant();
    }
}

void RuntimeInventory::DrawHighlighted(Engine::Rect _rect) {
    const bool isValid = InvInstance::IsValid(highlightInstance.get());
    const Engine::Texture* icon = isValid ? highlightInstance->InvItem()->activeTex.get() : nullptr;
    // This may end a fade and clear the highlighted stack, which is why the stack is tested again
    // before drawing. Without that test the state None would draw the faded icon once more at full
    // opacity.
    if (highlightState != HighlightState::None) AdvancePulse();
    const float opacity = highlightState == HighlightState::None ? 1 : pulse;
    if (icon && highlightInstance) Engine::Immediate::picture(_rect, *icon, {1, 1, 1, opacity});
}

std::string RuntimeInventory::GetInventoryCountText() {
    const InvInstance* selected = SelectedInstance();
    if (!InvInstance::IsValid(selected)) return "";
    // A listener's text replaces the number, even for a single item. Without one, 3 selected items
    // give "3" and a single one gives no text.
    const std::string asked = EventManager::Call_OnRequestInventoryCountText(selectedInstance.get(), true);
    if (!asked.empty()) return asked;
    return selected->TransferCount() > 1 ? Engine::textOfNumber(selected->TransferCount()) : "";
}

void RuntimeInventory::DrawSelectedInventoryCount() {
    const std::string text = GetInventoryCountText();
    const PlayerInput* input = KickStarter::playerInput();
    if (text.empty() || !input) return;
    const Engine::Vector2 pointer = input->GetInvertedMouse();  // which a pad moves, too
    // The text starts half its size to the right of the pointer: with size 20 and the pointer at
    // 100, at 110, in an area 40 high.
    const Engine::Rect place{pointer.x + countStyle.size / 2, pointer.y, float(Engine::Screen::width()),
                             countStyle.size * 2};
    AdvGame::DrawTextEffect(place, text, countStyle, {0, 0, 0, 1}, 1, countTextEffects);
}

}
