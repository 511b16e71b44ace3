#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class InvInstance;
class Menu;
class MenuElement;
class Speech;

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

    void AssignSpeechToMenu(Speech* /*speech*/) {}
    void FadeOutSpeechFromMenu(const Speech* /*speech*/) {}
    void RemoveSpeechFromMenu(const Speech* /*speech*/) {}
    void ForceOffSubtitles(SpeechMenuLimit /*speechMenuLimit*/) {}

    void CheckForInput() {}
    void UpdateAllMenus() {}
    void UpdateLoadingMenus() {}
    void DrawMenus() {}
    void DrawLoadingMenus() {}
};

}
