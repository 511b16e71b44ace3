#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
class InvItem;
class Menu;
class MenuPointer;

/// Menus that show the interactions of a hotspot or item, or the hotspot's name.
class InteractionMenus {
public:
    void EnableInteractionMenus(Hotspot* hotspot);
    void EnableInteractionMenus(InvInstance* invInstance);
    void EnableInteractionMenus(InvItem* invItem);
    void CloseInteractionMenus();
    /// Used by all of these. If both are null, the menus are for whatever is under the pointer.
    void SetInteractionMenus(bool turnOn, Hotspot* hotspotFor, InvInstance* itemFor);
    static void DisableHotspotMenus();
    static bool AreInteractionMenusOn();                              // now
    bool IsInteractionMenuOn() const { return interactionMenuIsOn; }  // when the menus were last updated
    bool IsPausingInteractionMenuOn() const;
    /// True if keys step through the icons of the open menu, and a click runs the chosen one.
    bool IsCyclingInteractionMenu() const;
    /// Whether a click outside the menu closes it.
    static bool ShouldCloseInteractionMenu();
    void UpdateInteractionMenu(Menu& menu, MenuPointer& pointer);  // for AppearType::OnInteraction
    static void UpdateHotspotMenu(Menu& menu);                     // for AppearType::OnHotspot

protected:
    bool interactionMenuIsOn = false;
};

}
