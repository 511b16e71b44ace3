#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

// Menus with what can be done to a hotspot or an item, and those that name what the pointer is over.
namespace Vek {

void PlayerMenus::EnableInteractionMenus(Hotspot* hotspot) {
    SetInteractionMenus(true, hotspot, nullptr);
}
void PlayerMenus::EnableInteractionMenus(InvInstance* invInstance) {
    SetInteractionMenus(true, nullptr, invInstance);
}
void PlayerMenus::EnableInteractionMenus(InvItem* /*invItem*/) {}
void PlayerMenus::CloseInteractionMenus() {
    SetInteractionMenus(false, nullptr, nullptr);
}
void PlayerMenus::SetInteractionMenus(bool /*turnOn*/, Hotspot* /*hotspotFor*/, InvInstance* /*itemFor*/) {}

void PlayerMenus::DisableHotspotMenus() {
    EachMenu([](Menu& menu) {
        if (menu.appearType == AppearType::OnHotspot) menu.ForceOff(false);
    });
}

bool PlayerMenus::AreInteractionMenusOn() const {
    bool isOn = false;
    EachMenu(menus, [&](const Menu& menu) {
        isOn |= menu.appearType == AppearType::OnInteraction && menu.IsEnabled() && !menu.IsFadingOut();
    });
    return isOn;
}

bool PlayerMenus::IsCyclingInteractionMenu() const {
    return false;
}
bool PlayerMenus::ShouldCloseInteractionMenu() const {
    return false;
}

std::string PlayerMenus::GetHotspotLabel() const {
    return hotspotLabelOverride;
}

void PlayerMenus::UpdateInteractionMenu(Menu& /*menu*/) {}

void PlayerMenus::UpdateHotspotMenu(Menu& menu) {
    if (GetHotspotLabel().empty() || menu.isLocked)
        menu.TurnOff(true);
    else
        menu.TurnOn(true);
}

void Menu::MatchInteractions(Hotspot* hotspot, bool /*includeInventory*/) {
    forHotspot = hotspot;
    forInvInstance = nullptr;
    Recalculate();
}
void Menu::MatchInteractions(InvInstance* invInstance, bool /*includeInventory*/) {
    forInvInstance = invInstance ? invInstance->shared_from_this() : nullptr;
    forHotspot = nullptr;
    Recalculate();
}
void Menu::MatchUseInteraction(const Button* /*button*/) {}
void Menu::MatchLookInteraction() {}
void Menu::HideInteractions() {}

}
