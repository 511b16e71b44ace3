// Chooses the cursor's icon and draws it. Unless the game's own code chooses it, the first of these that applies:
// 1. ChooseByPlace: an icon for what is under the pointer
// 2. DrawByState: an icon for waiting, or for dragging the camera
// 3. DrawSelectedItem: the item in hand
// 4. DrawByMethod: the icon for the settings' interaction method
#include "engine/frame/Time.h"
#include "engine/input/Cursor.h"
#include "engine/picture/Immediate.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Texture;
using Engine::Vector2;

namespace {

/// The icon requested by the menu element under the pointer.
CursorIcon* iconOfMenu(CursorManager& cursors) {
    const MenuElement* element = KickStarter::playerMenus().MouseOverMenuElement();
    return element && element->changeCursor ? cursors.GetCursorIconFromID(element->cursorID) : nullptr;
}

/// With a keyboard or pad, the system's pointer doesn't replace a missing cursor.
bool isSteered() {
    return KickStarter::settingsManager().inputMethod == InputMethod::KeyboardOrController;
}

bool isChangingCursor(const CursorManager& cursors) {
    return cursors.inventoryHandling == InventoryHandling::ChangeCursor ||
           cursors.inventoryHandling == InventoryHandling::ChangeCursorAndHotspotLabel;
}

}

void PlayerCursor::DrawCursor() {
    CursorManager& cursors = KickStarter::cursorManager();
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    if (!showCursor) return HideCursor(cursors);
    isDrawingHiddenCursor = false;
    if (input->IsCursorLocked() && settings.hideLockedCursor) {
        if (cursors.cursorRendering == CursorRendering::UIImage) {
            activeIcon = activeLookIcon = nullptr;
            ShowPicture(nullptr, {0, 0});
        }
        canShowHardwareCursor = false;
        return;
    }
    canShowHardwareCursor = true;
    isDrawn = false;
    DrawSelected(cursors, settings);
    if (!isDrawn && currentCursorTexture) {  // the previous icon no longer applies
        activeIcon = activeLookIcon = nullptr;
        ShowPicture(nullptr, {0, 0});
    }
    if (cursors.cursorRendering == CursorRendering::Software && Present::inHand())
        KickStarter::runtimeInventory().DrawSelectedInventoryCount();
}

void PlayerCursor::HideCursor(const CursorManager& cursors) {
    if (std::exchange(isDrawingHiddenCursor, true)) return;
    activeIcon = activeLookIcon = nullptr;
    canShowHardwareCursor = false;
    if (cursors.cursorRendering != CursorRendering::UIImage) Engine::Cursor::setVisible(false);
    ShowPicture(nullptr, {0, 0});
}

// ---- Choosing the icon

void PlayerCursor::DrawSelected(CursorManager& cursors, const SettingsManager& settings) {
    if (settings.interactionMethod == Vek_InteractionMethod::CustomScript)
        return ShowCycleCursor(cursors, manualCursorID);
    if (ChooseByPlace(cursors, settings) || DrawByState(cursors)) return;
    InvInstance* selected = Present::inHand();
    if (selectedCursor != item || !selected) return DrawByMethod(cursors, settings);
    canShowHardwareCursor = false;
    DrawSelectedItem(cursors, settings, *selected);
}

/// Chooses the cursor by the item in hand and what is under the pointer. Returns true if there is nothing left to
/// draw.
bool PlayerCursor::ChooseByPlace(CursorManager& cursors, const SettingsManager& settings) {
    if (Present::inHand()) {
        setSelectedCursor(item);
        canShowHardwareCursor = false;
        // Without a touch, the item would stay at the position of the last one.
        const PlayerInput& input = *KickStarter::playerInput();
        return settings.inputMethod == InputMethod::TouchScreen && !input.InputTouchCount() && !input.IsHovering();
    }
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot)
        return KeepChosenIcon(cursors, settings);
    const bool isContext = settings.interactionMethod == Vek_InteractionMethod::ContextSensitive;
    InvInstance* hovered = Present::atPointer();
    if (isContext && hovered && cursors.allowInteractionCursorForInventory) {
        ShowContextIcons(cursors, *hovered);
        return true;
    }
    return ChooseByHotspot(cursors, isContext);
}

/// The player has chosen an icon, which is kept until a conversation or a pause.
bool PlayerCursor::KeepChosenIcon(CursorManager& cursors, const SettingsManager& settings) {
    const GameState state = KickStarter::stateHandler().gameState();
    const bool isPaused = state == GameState::Paused;
    const bool canChooseInPause =
        cursors.cycleCursors && settings.InventoryInteractions() == InventoryInteractions::Multiple;
    if (state == GameState::DialogOptions || (isPaused && !canChooseInPause)) {
        ResetSelectedCursor();
        return false;
    }
    const Hotspot* hotspot = Present::hotspot();
    return !isPaused && hotspot && !hotspot->IsSingleInteraction() &&
           (selectedCursor == none || !cursors.allowInteractionCursor) && DrawIcon(&cursors.mouseOverIcon);
}

bool PlayerCursor::ChooseByHotspot(CursorManager& cursors, bool isContext) {
    Hotspot* hotspot = Present::hotspot();
    const bool isUsable = hotspot && KickStarter::stateHandler().IsInGameplay() &&
                          (hotspot->HasContextUse() || (isContext && hotspot->HasContextLook()));
    if (!isUsable) {
        setSelectedCursor(none);
        return false;
    }
    const Button* use = isContext ? hotspot->GetFirstUseButton() : nullptr;
    setSelectedCursor(use ? IndexOf(use->iconID) : 0);
    if (isContext) DrawForHotspot(cursors, *hotspot);
    return isContext;
}

/// For when no item is in hand.
void PlayerCursor::DrawByMethod(CursorManager& cursors, const SettingsManager& settings) {
    pulseDirection = 0;
    switch (settings.interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            if (selectedCursor < 0) DrawMainCursor(cursors);
            return;
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            return DrawChosenIcon(cursors, settings);
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            return DrawBeforeChoice(cursors, settings);
        case Vek_InteractionMethod::CustomScript:
            return;
    }
}

void PlayerCursor::DrawChosenIcon(CursorManager& cursors, const SettingsManager& settings) {
    Hotspot* hotspot = Present::hotspot();
    if (hotspot && hotspot->IsSingleInteraction()) {
        if (cursors.allowMainCursor || isSteered()) DrawForHotspot(cursors, *hotspot);
        return;
    }
    const bool isIcon = selectedCursor >= 0 && selectedCursor < int(cursors.cursorIcons.size());
    // If there is no main cursor, this icon is the only sign of what a click will do.
    if (!isIcon || (!cursors.allowInteractionCursor && cursors.allowMainCursor)) return DrawMainCursor(cursors);
    canShowHardwareCursor = false;
    const bool isOverItem =
        Present::atPointer() && settings.InventoryInteractions() == InventoryInteractions::Multiple;
    DrawIcon(&cursors.cursorIcons[size_t(selectedCursor)], false,
             !cursors.onlyAnimateOverHotspots || hotspot || isOverItem);
}

/// The player clicks something first and then chooses what to do with it.
void PlayerCursor::DrawBeforeChoice(CursorManager& cursors, const SettingsManager& settings) {
    const SelectInteractions choice = settings.SelectInteractionMethod();
    if (choice == SelectInteractions::CyclingCursorAndClickingHotspot) {
        PlayerInteraction* interaction = KickStarter::playerInteraction();
        return ShowCycleCursor(cursors, interaction ? interaction->GetActiveUseButtonIconID() : none);
    }
    if (!cursors.allowMainCursor && !isSteered()) return;
    Hotspot* hotspot = Present::hotspot();
    const bool isChoosing = KickStarter::playerMenus().IsInteractionMenuOn() &&
                            choice != SelectInteractions::CyclingMenuAndClickingHotspot;
    if (Present::atPointer() || !hotspot || isChoosing)
        DrawMainCursor(cursors);
    else if (hotspot->IsSingleInteraction())
        ShowContextIcons(cursors, *hotspot);
    else if (!DrawIcon(&cursors.mouseOverIcon))
        DrawMainCursor(cursors);
}

/// Icons for dragging the camera and for waiting.
bool PlayerCursor::DrawByState(CursorManager& cursors) {
    const GameState state = KickStarter::stateHandler().gameState();
    if (state == GameState::Cutscene && cursors.waitIcon.texture) {
        CursorIconBase* icon = iconOfMenu(cursors);
        return DrawIcon(icon ? icon : &cursors.waitIcon);
    }
    const MainCamera* camera = KickStarter::mainCamera();
    const PlayerInput* input = KickStarter::playerInput();
    if (state != GameState::Normal || !camera || !camera->attachedCamera ||
        !camera->attachedCamera->isDragControlled)
        return false;
    const bool isAboutToDrag = input->GetDragState() == DragState::None &&
                               input->GetMouseState() == MouseState::HeldDown && !Present::hotspot();
    return (input->GetDragState() == DragState::_Camera || isAboutToDrag) && DrawIcon(&cursors.cameraDragIcon);
}

namespace {

/// Whether the cursor should show that the item can be used on what is under the pointer.
bool isUsableAtPointer(const SettingsManager& settings, const InvInstance& selected) {
    const Hotspot* hotspot = Present::hotspot();
    const InvInstance* hovered = Present::atPointer();
    if (settings.activeWhenUnhandled) return hotspot || hovered;
    return (hotspot && hotspot->HasInventoryInteraction(&selected)) ||
           (hovered && selected.CombinationWith(*hovered));
}

}

void PlayerCursor::DrawSelectedItem(CursorManager& cursors, const SettingsManager& settings,
                                    InvInstance& selected) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        settings.cycleInventoryCursors && !Present::hotspot() && !Present::atPointer() && interaction &&
        interaction->interactionIndex >= 0) {  // it was selected only for the hotspot that the pointer has left
        interaction->ResetInteractionIndex();
        return KickStarter::runtimeInventory().SetNull();
    }
    if (settings.InventoryDragDrop() && KickStarter::playerInput()->GetDragState() != DragState::Inventory)
        return DrawMainCursor(cursors);
    const bool isActive = settings.inventoryActiveEffect != InventoryActiveEffect::None &&
                          selected.CanBeAnimated() && isUsableAtPointer(settings, selected);
    if (isChangingCursor(cursors)) {
        if (isActive) return DrawActiveInventoryCursor(cursors, settings, selected);
        if (selected.InvItem()->HasCursorIcon()) return DrawInventoryCursor(cursors, selected);
    }
    if (isActive) return DrawMainCursor(cursors);
    DrawWithoutItem(cursors, settings);
}

/// For when the cursor doesn't show the item in hand.
void PlayerCursor::DrawWithoutItem(CursorManager& cursors, const SettingsManager& settings) {
    const StateHandler& states = KickStarter::stateHandler();
    Hotspot* hotspot = Present::hotspot();
    switch (settings.interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            return hotspot ? DrawForHotspot(cursors, *hotspot) : DrawMainCursor(cursors);
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            if (states.gameState() == GameState::DialogOptions || states.IsPaused()) return;
            if (hotspot && !hotspot->IsSingleInteraction() && !cursors.allowInteractionCursor &&
                DrawIcon(&cursors.mouseOverIcon))
                return;
            return DrawMainCursor(cursors);
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            if (settings.CanSelectItems(false) && states.gameState() == GameState::Normal) DrawMainCursor(cursors);
            return;
        case Vek_InteractionMethod::CustomScript:
            return;
    }
}

void PlayerCursor::DrawForHotspot(CursorManager& cursors, Hotspot& hotspot) {
    if (cursors.allowInteractionCursor && ShowContextIcons(cursors, hotspot)) {
        canShowHardwareCursor = false;
    } else if (!DrawIcon(&cursors.mouseOverIcon) && !(isSteered() && ShowContextIcons(cursors, hotspot))) {
        DrawMainCursor(cursors);
    }
}

void PlayerCursor::DrawMainCursor(CursorManager& cursors) {
    const StateHandler& states = KickStarter::stateHandler();
    if (!showCursor || cursors.cursorDisplay == CursorDisplay::Never) return;
    if (cursors.cursorDisplay == CursorDisplay::OnlyWhenPaused && !states.IsPaused()) return;
    if (!cursors.allowMainCursor && !isSteered()) return;
    if (states.gameState() == GameState::Cutscene) return;
    if (CursorIcon* icon = iconOfMenu(cursors)) {
        DrawIcon(icon);
        return;
    }
    const PlayerMenus& menus = KickStarter::playerMenus();
    const auto isOverGround = [] {
        const PlayerMovement* movement = KickStarter::playerMovement();
        const Vector2 pointer = KickStarter::playerInput()->GetMousePosition();
        return movement && movement->ClickPoint(pointer, true) != Engine::Vector3(0);
    };
    const bool canWalk = cursors.allowWalkCursor && states.IsInGameplay() && !menus.IsMouseOverMenu() &&
                         !menus.IsInteractionMenuOn() && (!cursors.onlyWalkWhenOverNavMesh || isOverGround());
    if (!canWalk || !DrawIcon(&cursors.walkIcon)) DrawIcon(&cursors.pointerIcon);
}

// ---- Icons for available interactions

bool PlayerCursor::ShowContextIcons(CursorManager& cursors, Hotspot& hotspot) {
    const Button* use = hotspot.HasContextUse() ? hotspot.GetFirstUseButton() : nullptr;
    return ShowContextIcons(cursors, use, use ? use->iconID : none, hotspot.HasContextLook());
}

bool PlayerCursor::ShowContextIcons(CursorManager& cursors, InvInstance& hovered) {
    const InvItem& kind = *hovered.InvItem();
    return ShowContextIcons(cursors, kind.useIconID >= 0, kind.useIconID, kind.lookActionList != nullptr);
}

bool PlayerCursor::ShowContextIcons(CursorManager& cursors, bool canUse, int useIconID, bool canLook) {
    CursorIcon* use = canUse ? cursors.GetCursorIconFromID(useIconID) : nullptr;
    CursorIcon* look = canLook ? cursors.GetCursorIconFromID(cursors.lookCursor_ID) : nullptr;
    const bool standSideBySide =
        cursors.lookUseCursorAction == LookUseCursorAction::DisplayBothSideBySide &&
        cursors.cursorRendering == CursorRendering::Software &&
        KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive;
    if (use && look && standSideBySide) {
        const float width = float(VekScreen::width());
        const bool isUseShown = DrawIcon(use, false, true, -use->size * width / 2);
        return DrawIcon(look, true, true, look->size * width / 2) || isUseShown;
    }
    const bool isLooksTurn =
        contextCycleExamine && cursors.lookUseCursorAction == LookUseCursorAction::RightClickCyclesModes;
    return look && (!canUse || isLooksTurn) ? DrawIcon(look, true) : DrawIcon(use);
}

void PlayerCursor::ShowCycleCursor(CursorManager& cursors, int useCursorID) {
    if (InvInstance* selected = Present::inHand()) {
        setSelectedCursor(item);
        if (isChangingCursor(cursors))
            return DrawActiveInventoryCursor(cursors, KickStarter::settingsManager(), *selected);
        return DrawMainCursor(cursors);
    }
    if (useCursorID < none) return;
    setSelectedCursor(IndexOf(useCursorID));
    if (useCursorID == none)
        DrawMainCursor(cursors);
    else
        DrawIcon(cursors.GetCursorIconFromID(useCursorID));
}

// ---- The selected item

void PlayerCursor::DrawInventoryCursor(const CursorManager& cursors, InvInstance& selected) {
    if (!DrawIcon(&selected.CursorIcon())) DrawTexture(cursors, selected.InvItem()->tex);
}

void PlayerCursor::DrawActiveInventoryCursor(const CursorManager& cursors, const SettingsManager& settings,
                                             InvInstance& selected) {
    const InvItem& kind = *selected.InvItem();
    const InventoryActiveEffect effect = settings.inventoryActiveEffect;
    if (selected.CursorIcon().texture || !kind.activeTex || effect == InventoryActiveEffect::None)
        return DrawInventoryCursor(cursors, selected);
    if (effect == InventoryActiveEffect::Simple || !kind.tex) return DrawTexture(cursors, kind.activeTex);
    if (pulseDirection == 0) {
        pulse = 0;
        pulseDirection = 1;
    }
    pulse += settings.inventoryPulseSpeed * Engine::Time::delta() * float(pulseDirection);
    if (pulse >= 1) pulseDirection = -1;
    if (pulse <= 0) pulseDirection = 1;
    pulse = Engine::clamp01(pulse);
    if (cursors.cursorRendering != CursorRendering::Software)  // these can only change from one to the other
        return DrawTexture(cursors, pulse < 0.5f ? kind.tex : kind.activeTex);
    DrawTexture(cursors, kind.tex);
    DrawTexture(cursors, kind.activeTex, pulse);
}

// ---- Onto the screen

bool PlayerCursor::DrawIcon(CursorIconBase* icon, bool isLook, bool canAnimate, float offset) {
    if (!icon || !icon->texture) return false;
    const CursorIconBase*& active = isLook ? activeLookIcon : activeIcon;
    if (std::exchange(active, icon) != icon) icon->Reset();
    isDrawn = true;
    if (KickStarter::cursorManager().cursorRendering == CursorRendering::Software) {
        icon->Draw(KickStarter::playerInput()->GetInvertedMouse() + Vector2(offset, 0), canAnimate);
        currentCursorTexture = icon->texture;
    } else {
        ShowPicture(icon->GetAnimatedTexture(canAnimate), icon->clickOffset);
    }
    return true;
}

void PlayerCursor::DrawTexture(const CursorManager& cursors, Texture* texture, float alpha) {
    if (!texture) return;
    isDrawn = true;
    if (cursors.cursorRendering != CursorRendering::Software) return ShowPicture(texture, texture->size() / 2.0f);
    const Vector2 centre = KickStarter::playerInput()->GetInvertedMouse();
    const float side = cursors.inventoryCursorSize * float(VekScreen::width());
    Engine::Immediate::picture({centre.x - side / 2, centre.y - side / 2, side, side}, *texture, {1, 1, 1, alpha});
    currentCursorTexture = texture;
}

void PlayerCursor::ShowPicture(Texture* texture, Vector2 clickOffset) {
    if (currentCursorTexture == texture && texture) return;
    currentCursorTexture = texture;
    if (KickStarter::cursorManager().cursorRendering == CursorRendering::Hardware)
        Engine::Cursor::setPicture(texture, clickOffset);
    EventManager::Call_OnSetHardwareCursor(texture, clickOffset);
}

}
