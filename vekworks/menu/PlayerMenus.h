#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuPointer.h"
#include "vekworks/menu/PausePicture.h"
#include "vekworks/menu/WrittenBox.h"

namespace Engine {
class Canvas;
class EventSystem;
}

namespace Vek {

class Action;
class Hotspot;
class InvInstance;
class InvItem;
class MainData;
class Menu;
class MenuElement;
class MenuInput;
class MenuManager;
class Speech;
class SubScene;

/// The menus of the running game: those that were written, a copy for each spoken line, and those that code has made.
/// Each frame it turns them on and off as their appear types say.
class PlayerMenus : public Engine::Component {
public:
    COMPONENT(PlayerMenus)
    using Menus = std::vector<std::shared_ptr<Menu>>;

    // ---- Finding. Titles and names are exact, and those of the written menus alone. What isn't found is warned of.

    static Menu* GetMenuWithName(const std::string& menuName);
    static MenuElement* GetElementWithName(const std::string& menuName, const std::string& menuElementName);
    static std::vector<Menu*> GetMenus(bool includeDuplicatesAndCustom = false);
    /// All of them, duplicates and custom ones too. Costs no memory, for whoever asks each frame.
    template <class Visit>
    void EachMenu(const Visit& visit) const {
        for (const Menus* list : {&menus, &dupSpeechMenus, &customMenus}) EachMenu(*list, visit);
    }
    Menu* GetMenuWithCanvas(const Engine::Canvas* canvas) const;

    // ---- Start

    void OnInitPersistentEngine();
    void RebuildMenus(MenuManager* menuManager = nullptr);
    void ShowEnabledOnStartMenus();
    /// After the screen has changed.
    static void RecalculateAll();
    static void ResetInventoryBoxes();
    static void RefreshDialogueOptions();
    /// Makes what the items in the crafting grid are good for.
    static void CreateRecipe();
    void ClearParents();

    // ---- The frame

    void CheckForInput();
    void UpdateAllMenus();
    void UpdateLoadingMenus();
    void DrawMenus();
    void DrawLoadingMenus();

    // ---- Spoken lines

    void AssignSpeechToMenu(Speech* speech);
    std::vector<Menu*> GetMenusAssignedToSpeech(const Speech* speech) const;
    /// Also true in a game that has no menus for speech.
    bool IsSpeechShown(const Speech* speech) const;
    void FadeOutSpeechFromMenu(const Speech* speech);
    void RemoveSpeechFromMenu(const Speech* speech);
    void ForceOffSubtitles(SpeechMenuLimit speechMenuLimit = SpeechMenuLimit::All);
    void ForceOffSubtitles(Menu* menu, SpeechMenuLimit speechMenuLimit);

    // ---- Menus that pause, and what keeps the player from saving

    /// With a menu to leave out it looks through all others.
    bool ArePauseMenusOn(const Menu* excludingMenu = nullptr) const;
    void UpdatePauseMenusRecord();
    void ForceOffAllMenus(bool onlyPausing = false);
    /// Fades out what is on, then turns the menu on.
    void CrossFade(Menu* menuTo);
    void CheckCrossfade(const Menu* menu);  // which has just faded out
    bool IsCrossfading() const { return crossFadeTo; }
    bool IsSavingLocked(const Action* actionToIgnore = nullptr, bool showDebug = false) const;
    void SetManualSaveLock(bool state) { lockSave = state; }
    bool lockSave = false;

    // ---- Pointer, clicks and selection

    bool IsMouseOverMenu() const { return pointer.Present().isMenu; }
    bool IsMouseOverInventory() const { return pointer.Present().isInventory; }
    bool IsMouseOverInteractionMenu() const { return pointer.Present().isInteractionMenu; }
    bool IsInteractionMenuOn() const { return interactionMenuIsOn; }
    bool IsPausingInteractionMenuOn() const { return interactionMenuIsOn && interactionMenuPauses; }
    bool CanKeyboardControl() const { return canKeyboardControl; }
    Menu* MouseOverMenu() const { return pointer.OverMenu(); }
    MenuElement* MouseOverMenuElement() const { return pointer.OverElement(); }
    int MouseOverElementSlot() const { return pointer.OverSlot(); }
    Engine::EventSystem* EventSystem() const { return eventSystem; }
    float PauseTextureAlpha() const { return pausePicture.Alpha(); }

    /// As a single click.
    static void SimulateClick(const std::string& menuName, MenuElement* element, int slot = 0);
    void SimulateClick(const std::string& menuName, const std::string& menuElementName, int slot = 0);
    /// What a click of the framework's own pointer does to that slot.
    bool CheckClick(Menu* menu, MenuElement* element, int slot, MouseState mouseState);

    bool IsEventSystemSelectingObject(const Engine::SceneObject* object) const;
    bool DeselectEventSystemMenu(const Menu* menu);
    /// If nothing is selected yet.
    void FindFirstSelectedElement(const Menu* menuToIgnore = nullptr);
    void SelectUIElement(Engine::SceneObject* object);
    /// For menus that draw themselves: what is typed goes there.
    void SelectInputBox(MenuInput* input) { writtenBox.Open(input); }
    void DeselectInputBox(const MenuElement* input) { writtenBox.Close(input); }
    void OnTurnOffMenu(const Menu* menu) { writtenBox.CloseIn(menu); }
    void DiableUIInNextFrame(Menu* menu);

    // ---- Menus made by code

    /// With `deleteWhenTurnOff` its canvas ends when it is turned off, and it is no longer registered.
    void RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff = false);
    void UnregisterCustomMenu(const Menu* menu, bool showError = true);
    std::vector<Menu*> GetRegisteredCustomMenus() const;
    void DestroyCustomMenus();

    // ---- Saves

    MainData& SaveMainData(MainData& mainData) const;
    void LoadMainData(const MainData& mainData);
    /// To the pages that they were written with. A save leaves those that had none.
    void ResetJournals();
    void PreScreenshotBackup();
    void PostScreenshotBackup();

    // ---- Menus with what can be done to a hotspot or an item (InteractionMenus.cpp)

    void EnableInteractionMenus(Hotspot* hotspot);
    void EnableInteractionMenus(InvInstance* invInstance);
    void EnableInteractionMenus(InvItem* invItem);
    void CloseInteractionMenus();
    void SetInteractionMenus(bool turnOn, Hotspot* hotspotFor, InvInstance* itemFor);
    void DisableHotspotMenus();
    bool AreInteractionMenusOn() const;
    bool IsCyclingInteractionMenu() const;
    bool ShouldCloseInteractionMenu() const;
    /// What the pointer is over, or what a menu wants to be shown instead.
    std::string GetHotspotLabel() const;

    void onEnabled() override;
    void onDestroyed() override;

private:
    friend class Menu;

    void OnInitialiseScene();
    void OnAddSubScene(SubScene* subScene);
    void OnChangeGameState(GameState gameState);
    void OnMouseOverMenu(Menu* menu, MenuElement* element, int slot);
    void OnChangeLanguage(int language);

    /// A visit may do anything to the menus, and to the list.
    template <class Visit>
    void EachMenu(const Menus& list, const Visit& visit) const {
        for (size_t i = 0; i < list.size(); ++i) {
            const std::shared_ptr<Menu> menu = list[i];
            visit(*menu);
        }
    }
    /// Enabled ones, the topmost first, until a visit says so.
    template <class Visit>
    void BackwardsUntil(const Visit& visit);
    void CreateEventSystem();
    Engine::Routine CycleMouseOverUIs();

    void UpdateMenu(Menu& menu, int languageNumber, bool updateElements);
    void UpdateAppearance(Menu& menu);
    void UpdateInteractionMenu(Menu& menu);  // the rule for AppearType::OnInteraction
    void UpdateHotspotMenu(Menu& menu);      // and that for OnHotspot
    void UpdateSpeechMenu(Menu& menu);       // and for WhenSpeechPlays
    void UpdateSpeechCopies(int languageNumber);
    void PresentSpeech(Menu& menu);
    void UpdateElements(Menu& menu, int languageNumber);
    void NoteElementUnderPointer(Menu& menu, MenuElement& element, int slot, int languageNumber);
    void CheckForDirectNav();
    bool CheckForInput(Menu& menu);
    /// What lies below them isn't pointed at.
    bool IsPointerOnInteractions() const { return interactionMenuIsOn && IsMouseOverInteractionMenu(); }

    Menus menus, dupSpeechMenus, customMenus;
    Menus retired;  // gone from the lists, but a call may still be inside them
    MenuPointer pointer;
    WrittenBox writtenBox;
    PausePicture pausePicture;
    Engine::Ref<Engine::EventSystem> eventSystem;
    Engine::Ref<Menu> crossFadeTo, crossFadeFrom;

    bool canKeyboardControl = false, interactionMenuIsOn = false, interactionMenuPauses = false;
    bool areAnyPauseMenusOn = false;
    int64_t keysReadIn = -1;  // the frame; the menus may be gone through twice in one
    bool readsKeys = true;
};

}
