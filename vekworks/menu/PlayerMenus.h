#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Menu;

/// The menus of the running game.
class PlayerMenus : public Engine::Component {
public:
    COMPONENT(PlayerMenus)

    static std::vector<Menu*> GetMenus(bool /*includeDuplicatesAndCustom*/ = false) { return {}; }
    static void ResetInventoryBoxes() {}

    void OnInitPersistentEngine() {}
    /// After the screen has changed.
    void RecalculateAll();
    void ClearParents() {}
    void ShowEnabledOnStartMenus() {}
    bool ArePauseMenusOn(const Menu* /*excludingMenu*/ = nullptr) const { return false; }

    void CheckForInput() {}
    void UpdateAllMenus() {}
    void UpdateLoadingMenus() {}
    void DrawMenus() {}
    void DrawLoadingMenus() {}
};

}
