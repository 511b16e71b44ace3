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

/// The menus of the running game: the authored ones, copies for lines of speech, and custom ones made by code.
/// Updates all of them every frame; AppearRules turns them on and off. The base classes contain the rest.
class PlayerMenus : public Engine::Component,
                    public SpeechMenus,       // show speech
                    public InteractionMenus,  // show the interactions of a hotspot or item
                    public CustomMenus,       // created by code
                    public MenuCrossFade,     // from one menu to another
                    public MenuSelection,     // by keyboard and pad
                    public MenuClicks,        // of the framework's own pointer
                    public MenuSaves,         // state in saved games
                    public SavingLock {       // whether the player can save
public:
    COMPONENT(PlayerMenus)

    // ---- Lookup. Titles and names must match exactly. Only authored menus are searched. Warns if nothing is
    // found.

    static Menu* GetMenuWithName(const std::string& menuName);
    static MenuElement* GetElementWithName(const std::string& menuName, const std::string& menuElementName);
    static std::vector<Menu*> GetMenus(bool includeDuplicatesAndCustom = false);
    Menu* GetMenuWithCanvas(const Engine::Canvas* canvas) const;
    /// Visits all menus, including copies and custom ones, without allocating memory. `visit` may change the menus
    /// and their lists.
    template <class Visit>
    void EachMenu(const Visit& visit) const {
        for (const Menus* list : {&menus, &dupSpeechMenus, &customMenus}) EachMenu(*list, visit);
    }
    template <class Visit>
    void EachWrittenMenu(const Visit& visit) const {
        EachMenu(menus, visit);
    }

    // ---- Setup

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
    /// True only once per frame, even if the menus are processed twice.
    bool IsPressed(const std::string& button) const;

    // ---- Changes that affect all menus

    static void RecalculateAll();  // after the screen size has changed
    static void ResetInventoryBoxes();
    static void RefreshDialogueOptions();
    /// Crafts the result of the ingredients in the crafting grid.
    static void CreateRecipe();
    void DiableUIInNextFrame(Menu* menu);

    // ---- Menus that pause the game

    /// Ignores `excludingMenu`.
    bool ArePauseMenusOn(const Menu* excludingMenu = nullptr) const;
    void UpdatePauseMenusRecord();
    void ForceOffAllMenus(bool onlyPausing = false);
    float PauseTextureAlpha() const { return pausePicture.Alpha(); }

    // ---- The pointer

    bool IsMouseOverMenu() const { return pointer.Present().isMenu; }
    bool IsMouseOverInventory() const { return pointer.Present().isInventory; }
    bool IsMouseOverInteractionMenu() const { return pointer.Present().isInteractionMenu; }
    Menu* MouseOverMenu() const { return pointer.OverMenu(); }
    MenuElement* MouseOverMenuElement() const { return pointer.OverElement(); }
    int MouseOverElementSlot() const { return pointer.OverSlot(); }
    std::string GetHotspotLabel() const { return pointer.HotspotLabel(); }

    // ---- Text input in immediate-mode menus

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
    /// Calls `takes` for the enabled menus, topmost first, until it returns true.
    template <class Visit>
    void FromTopUntil(const Visit& takes);
    Engine::Routine CycleMouseOverUIs();
    void UpdateMenu(Menu& menu, int languageNumber);
    void UpdateElements(Menu& menu, int languageNumber);

    Menus menus;  // the authored ones
    MenuPointer pointer;
    WrittenBox writtenBox;
    PausePicture pausePicture;
    bool areAnyPauseMenusOn = false;
    int64_t keysReadIn = -1;  // frame number
    bool readsKeys = true;
};

}
