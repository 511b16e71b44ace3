#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class InvInstance;
class Menu;
class MenuElement;

/// The menus of the running game.
class PlayerMenus : public Engine::Component {
public:
    COMPONENT(PlayerMenus)

    static std::vector<Menu*> GetMenus(bool /*includeDuplicatesAndCustom*/ = false) { return {}; }
    static void ResetInventoryBoxes() {}
    static MenuElement* GetElementWithName(const std::string& /*menuName*/,
                                           const std::string& /*menuElementName*/) {
        return nullptr;
    }
    /// Makes what the items in the crafting grid are good for.
    static void CreateRecipe();
    void EnableInteractionMenus(InvInstance* /*invInstance*/) {}

    void OnInitPersistentEngine() {}
    /// After the screen has changed.
    void RecalculateAll();
    void ClearParents() {}
    void ShowEnabledOnStartMenus() {}
    bool IsInteractionMenuOn() const { return false; }
    bool IsMouseOverInteractionMenu() const { return false; }
    bool ArePauseMenusOn(const Menu* /*excludingMenu*/ = nullptr) const { return false; }

    void CheckForInput() {}
    void UpdateAllMenus() {}
    void UpdateLoadingMenus() {}
    void DrawMenus() {}
    void DrawLoadingMenus() {}
};

}
