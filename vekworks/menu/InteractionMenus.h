#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
class InvItem;
class Menu;
class MenuPointer;

/// Menus with what can be done to a hotspot or an item, and those that name what the pointer is over.
class InteractionMenus {
public:
    void EnableInteractionMenus(Hotspot* hotspot);
    void EnableInteractionMenus(InvInstance* invInstance);
    void EnableInteractionMenus(InvItem* invItem);
    void CloseInteractionMenus();
    void SetInteractionMenus(bool turnOn, Hotspot* hotspotFor, InvInstance* itemFor);
    static void DisableHotspotMenus();

    static bool AreInteractionMenusOn();
    bool IsInteractionMenuOn() const { return interactionMenuIsOn; }  // when the frame began
    bool IsPausingInteractionMenuOn() const { return interactionMenuIsOn && interactionMenuPauses; }
    bool IsCyclingInteractionMenu() const;
    static bool ShouldCloseInteractionMenu();

    void UpdateInteractionMenu(Menu& menu, MenuPointer& pointer);  // the rule for AppearType::OnInteraction
    static void UpdateHotspotMenu(Menu& menu);                     // and that for OnHotspot

protected:
    bool interactionMenuIsOn = false;

private:
    bool interactionMenuPauses = false;
};

}
