#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/CustomMenus.h"
#include "vekworks/menu/InteractionMenus.h"
#include "vekworks/menu/MenuClicks.h"
#include "vekworks/menu/MenuCrossFade.h"
#include "vekworks/menu/MenuPointer.h"
#include "vekworks/menu/MenuSaves.h"
#include "vekworks/menu/MenuSelection.h"
#include "vekworks/menu/PausePicture.h"
#include "vekworks/menu/SpeechMenus.h"
#include "vekworks/menu/WrittenBox.h"
#include "vekworks/save/SavingLock.h"

namespace Engine {
class Canvas;
}

namespace Vek {

class MenuManager;
class SubScene;

/// The menus of the running game: those that were written, a copy for each spoken line, and those that code has made.
/// Each frame it goes through them; AppearRules turn them on and off. What else is asked of it lies in its parts.
class PlayerMenus : public Engine::Component,
                    public SpeechMenus,       // that show what is spoken
                    public InteractionMenus,  // with what can be done to a hotspot or an item
                    public CustomMenus,       // made by code
                    public MenuCrossFade,     // from one to the next
                    public MenuSelection,     // by keys and pad
                    public MenuClicks,        // of the framework's own pointer
                    public MenuSaves,         // what a save holds of them
                    public SavingLock {       // what keeps the player from saving
public:
    COMPONENT(PlayerMenus)

    // ---- Finding. Titles and names are exact, and those of the written menus alone. What isn't found is warned of.

    static Menu* GetMenuWithName(const std::string& menuName);
    static MenuElement* GetElementWithName(const std::string& menuName, const std::string& menuElementName);
    static std::vector<Menu*> GetMenus(bool includeDuplicatesAndCustom = false);
    Menu* GetMenuWithCanvas(const Engine::Canvas* canvas) const;
    /// All of them, duplicates and custom ones too. Costs no memory, for whoever asks each frame. A visit may do
    /// anything to the menus, and to their lists.
    template <class Visit>
    void EachMenu(const Visit& visit) const {
        for (const Menus* list : {&menus, &dupSpeechMenus, &customMenus}) EachMenu(*list, visit);
    }
    template <class Visit>
    void EachWrittenMenu(const Visit& visit) const {
        EachMenu(menus, visit);
    }

    // ---- Start

    void OnInitPersistentEngine() { RebuildMenus(); }
    void RebuildMenus(MenuManager* menuManager = nullptr);
    void ShowEnabledOnStartMenus();
    void ClearParents();

    // ---- The frame

    void CheckForInput();
    void UpdateAllMenus();
    void UpdateLoadingMenus();
    void DrawMenus();
    void DrawLoadingMenus();
    /// In one frame only once, even if the menus are gone through twice.
    bool IsPressed(const std::string& button) const;

    // ---- Changes that all menus hear of

    static void RecalculateAll();  // after the screen has changed
    static void ResetInventoryBoxes();
    static void RefreshDialogueOptions();
    /// Makes what the items in the crafting grid are good for.
    static void CreateRecipe();
    void DiableUIInNextFrame(Menu* menu);

    // ---- Menus that pause

    /// With a menu to leave out it looks through all others.
    bool ArePauseMenusOn(const Menu* excludingMenu = nullptr) const;
    void UpdatePauseMenusRecord();
    void ForceOffAllMenus(bool onlyPausing = false);
    float PauseTextureAlpha() const { return pausePicture.Alpha(); }

    // ---- What the pointer is over

    bool IsMouseOverMenu() const { return pointer.Present().isMenu; }
    bool IsMouseOverInventory() const { return pointer.Present().isInventory; }
    bool IsMouseOverInteractionMenu() const { return pointer.Present().isInteractionMenu; }
    Menu* MouseOverMenu() const { return pointer.OverMenu(); }
    MenuElement* MouseOverMenuElement() const { return pointer.OverElement(); }
    int MouseOverElementSlot() const { return pointer.OverSlot(); }
    std::string GetHotspotLabel() const { return pointer.HotspotLabel(); }

    // ---- For menus that draw themselves: what is typed goes there

    void SelectInputBox(MenuInput* input) { writtenBox.Open(input); }
    void DeselectInputBox(const MenuElement* input) { writtenBox.Close(input); }
    void OnTurnOffMenu(const Menu* menu) { writtenBox.CloseIn(menu); }

    void onEnabled() override;
    void onDestroyed() override;

private:
    using Menus = std::vector<std::shared_ptr<Menu>>;

    void OnInitialiseScene();
    void OnAddSubScene(SubScene* subScene);
    void OnChangeGameState(GameState gameState);
    void OnChangeLanguage(int language);

    template <class Visit>
    void EachMenu(const Menus& list, const Visit& visit) const {
        for (size_t i = 0; i < list.size(); ++i) {
            const std::shared_ptr<Menu> menu = list[i];
            visit(*menu);
        }
    }
    /// Those that are enabled, the topmost first, until one takes what is offered.
    template <class Visit>
    void FromTopUntil(const Visit& takes);
    Engine::Routine CycleMouseOverUIs();
    void UpdateMenu(Menu& menu, int languageNumber);
    void UpdateElements(Menu& menu, int languageNumber);

    Menus menus;  // those that were written
    MenuPointer pointer;
    WrittenBox writtenBox;
    PausePicture pausePicture;
    bool areAnyPauseMenusOn = false;
    int64_t keysReadIn = -1;  // the frame
    bool readsKeys = true;
};

}
