/*
 * Finds out which interaction icons are available and turns a click on a slot back into an icon
 * ID. Both MatchInteractions overloads reduce their source to a list of IDs for Take, which shows
 * or hides a fixed icon, or else fills iconIDs with one ID per slot. Pictures, labels and clicks
 * all get their ID from GetIconID, so the order of iconIDs is the order the player sees.
 * LoadCanvasUI links the buttons that those slots use.
 */
#include "vekworks/menu/elements/MenuInteraction.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

// ---- Available interactions

void MenuInteraction::MatchInteractions(const std::vector<Button>& buttons) {
    std::vector<int> offered;
    for (const Button& button : buttons)
        if (!button.isDisabled) offered.push_back(button.iconID);
    Take(offered);
}

void MenuInteraction::MatchInteractions(const InvInstance* invInstance) {
    std::vector<int> offered;
    // An item that isn't valid leaves the list empty, so a fixed icon is hidden and the other kind
    // has no slots.
    if (InvInstance::IsValid(invInstance))
        for (const InvInteraction* interaction : invInstance->Interactions())
            offered.push_back(interaction->icon.id);
    Take(offered);
}

void MenuInteraction::Take(const std::vector<int>& offered) {
    if (fixedIcon) return setIsVisible(std::ranges::count(offered, iconID) > 0);
    // Offered 3, 5, 3, 8 with maxSlots 2, this keeps 3 and 5: the second 3 is a duplicate and 8
    // finds no room. The linked buttons from slot 2 on are then switched off.
    iconIDs.clear();
    for (const int id : offered)
        if (!std::ranges::count(iconIDs, id) && int(iconIDs.size()) < maxSlots) iconIDs.push_back(id);
    numSlots = int(iconIDs.size());
    Hide(iconIDs.size());
}

int MenuInteraction::GetIconID(int slot) const {
    if (fixedIcon) return iconID;
    return slot >= 0 && size_t(slot) < iconIDs.size() ? iconIDs[size_t(slot)] : -1;
}

void MenuInteraction::RecalculateSize(MenuSource source) {
    numSlots = fixedIcon ? 1 : int(iconIDs.size());
    MenuElement::RecalculateSize(source);
}

// ---- Buttons

void MenuInteraction::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    auto* place = LinkUIElement<Engine::RectTransform>(canvas);
    // Cleared before the check, so that a failed link doesn't leave the buttons of an earlier
    // canvas behind.
    linkedSlots.clear();
    if (!place) return;
    if (fixedIcon) {
        linkedSlots.emplace_back(place);
    } else {
        // Children without a button don't use up a slot number: of button, label, button, the
        // third child is slot 1.
        for (Engine::SceneObject* child : place->object().children())
            if (child->get<Engine::Button>()) linkedSlots.emplace_back(child->get<Engine::RectTransform>());
    }
    for (int slot = 0; addEventListeners && slot < int(linkedSlots.size()); ++slot) {
        auto* button = linkedSlots[size_t(slot)]->get<Engine::Button>();
        CreateUIEvent(button, menu, uiPointerState, slot, false);
        CreateHoverSoundHandler(button, menu, slot);
    }
}

void MenuInteraction::Hide(size_t firstSlot) const {
    for (size_t slot = firstSlot; slot < linkedSlots.size(); ++slot)
        if (linkedSlots[slot]) linkedSlots[slot]->object().setActive(false);
}

void MenuInteraction::HideAllUISlots() {
    Hide(0);
}

void MenuInteraction::PreDisplay(int slot, int languageNumber, bool isActive) {
    const Engine::RectTransform* place = GetRectTransform(slot);
    CursorIcon* icon = KickStarter::cursorManager().GetCursorIconFromID(GetIconID(slot));
    if (!place) return;
    Engine::SceneObject& object = place->object();
    object.setActive(IsVisible());
    Engine::SceneObject* picture = object.find("Icon");
    // If the child or the icon is missing, the button keeps the picture it has.
    if (auto* image = picture && icon ? picture->get<Engine::Image>() : nullptr;
        image && displayType != Vek_DisplayType::TextOnly)
        image->sprite = icon->GetAnimatedSprite(isActive);
    if (auto* label = object.getBelow<Engine::Label>(true);
        label && icon && displayType != Vek_DisplayType::IconOnly)
        ShowText(*label, icon->GetLabel(languageNumber));
}

std::string MenuInteraction::GetLabel(int slot, int languageNumber) {
    return KickStarter::cursorManager().GetLabelFromID(GetIconID(slot), languageNumber);
}

bool MenuInteraction::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!menu || Present::state() == GameState::Cutscene) return false;
    // On a canvas every mouse state gets through, as the pointer event that counts was already
    // given to CreateUIEvent.
    if (!menu->IsCanvasUI() && mouseState != MouseState::SingleClick) return false;
    // The interaction may destroy this element along with its menu. Then self is null, no member
    // may be used any more, and the click counts as handled.
    const Engine::Ref<MenuInteraction> self = this;
    if (interaction) interaction->ClickInteractionIcon(menu, GetIconID(slot));
    return self ? MenuElement::ProcessClick(menu, slot, mouseState) : true;
}

}
