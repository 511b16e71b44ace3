#pragma once

namespace Vek {

class Hotspot;
class InvInstance;
class InvItem;
class Menu;
class MenuPointer;

/// Controls the menus that show the interactions of a hotspot or item, and those that show the hotspot under the
/// pointer.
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

    void UpdateInteractionMenu(Menu& menu, MenuPointer& pointer);  // for AppearType::OnInteraction
    static void UpdateHotspotMenu(Menu& menu);                     // for AppearType::OnHotspot

protected:
    bool interactionMenuIsOn = false;

private:
    bool interactionMenuPauses = false;
};

}
