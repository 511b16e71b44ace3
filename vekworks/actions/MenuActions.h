/*
 * Declares the list actions that work on menus. Those that change something override Run, and
 * those that ask something derive from ActionCheck and override CheckCondition. In TEXT, the first
 * name is what is entered, and the last one, such as runtimeMenuToChange, is what the lookups in
 * the .cpp file use. ActionMenuState is the only one here that also overrides Skip and offers text
 * for translation, because it can fade and can add journal pages.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/core/ITranslatable.h"

// Actions on menus and their elements, which are given by name.
namespace Vek {

// Nothing below needs more than these names, which keeps the menu headers out of every file that
// includes this one.
class JournalPage;
class Menu;
class MenuElement;
class MenuJournal;

/// Turns a menu on or off, locks it, shows or hides an element of it, or changes the pages of a journal.
class ActionMenuState final : public Action, public ITranslatable {
public:
    ACTION(ActionMenuState, Menu, "Change state",
           "Provides various options to show and hide both menus and menu elements.")
    INNER_ENUMERATION(MenuChangeType, TurnOnMenu, TurnOffMenu, HideMenuElement, ShowMenuElement, LockMenu,
                      UnlockMenu, AddJournalPage, RemoveJournalPage)
    INNER_ENUMERATION(RemoveJournalPageMethod, RemoveSinglePage, RemoveAllPages)

    FIELD(MenuChangeType, changeType, MenuChangeType::TurnOnMenu);
    // Read only when changeType is RemoveJournalPage.
    FIELD(RemoveJournalPageMethod, removeJournalPageMethod, RemoveJournalPageMethod::RemoveSinglePage);
    TEXT(menuToChange, menuToChangeParameterID, runtimeMenuToChange);
    // Read for showing or hiding an element and for the journal changes. Turning a menu on or off
    // and locking or unlocking it use the menu name alone.
    TEXT(elementToChange, elementToChangeParameterID, runtimeElementToChange);
    // Must not be empty when a page is added; otherwise the action warns and adds nothing.
    FIELD(std::string, journalText);
    FIELD(bool, onlyAddNewJournal);  // doesn't add the page twice; not with preprocessTextTokens
    FIELD(bool, doFade);             // when turning a menu on or off, or locking it
    FIELD(int, lineID, -1);          // for translating the journal text
    // Serves two purposes: where a new page is inserted, and which single page is removed.
    INPUT(int, journalPageIndex, journalPageIndexParameterID, -1);  // -1 for the last page
    FIELD(bool, preprocessTextTokens);  // replaces tokens when the page is added, not each time it is shown

    // With the defaults the menu fades in while the list goes on. unlockMenu replaces turning on:
    // the menu is only unlocked, and the other two flags then have no effect.
    static std::shared_ptr<ActionMenuState> CreateNew_TurnOnMenu(const std::string& menuToTurnOn,
                                                                 bool unlockMenu = false, bool doTransition = true,
                                                                 bool waitUntilFinish = false);
    // With lockMenu the menu is turned off as well as locked, whatever its appear type is. Without
    // it, only manually controlled and OnInteraction menus are accepted.
    static std::shared_ptr<ActionMenuState> CreateNew_TurnOffMenu(const std::string& menuToTurnOff,
                                                                  bool lockMenu = false, bool doTransition = true,
                                                                  bool waitUntilFinish = false);
    static std::shared_ptr<ActionMenuState> CreateNew_SetElementVisibility(const std::string& menuName,
                                                                           const std::string& elementName,
                                                                           bool makeVisible);
    // avoidDuplicates is on here, although the field behind it isn't given a default of true.
    static std::shared_ptr<ActionMenuState> CreateNew_AddJournalPage(
        const std::string& menuName, const std::string& journalElementName, const std::string& newPageText,
        int newPageTranslationID = -1, int pageIndexToInsertInto = -1, bool avoidDuplicates = true);
    // pageIndexToRemove matters only for RemoveSinglePage.
    static std::shared_ptr<ActionMenuState> CreateNew_RemoveJournalPage(const std::string& menuName,
                                                                        const std::string& journalElementName,
                                                                        RemoveJournalPageMethod removalMethod,
                                                                        int pageIndexToRemove = -1);

    // Returns a waiting time only for a fade that is to be waited for, otherwise 0.
    float Run() override;
    void Skip() override;

    // The journal text is the only translatable text of this action, so the index is ignored here
    // and in the two methods below.
    std::string GetTranslatableString(int /*index*/) const override { return journalText; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::JournalEntry; }

private:
    // Handles the changes that can't fade, for both Run and Skip.
    void RunInstant(Menu& menu);
    void ShowElement(Menu& menu, bool isShown);
    void ChangeJournal();
    void AddPage(MenuElement* element);
    MenuJournal* AsJournal(MenuElement* element) const;
};

// Asks for one state of a menu or element. If the menu can't be found, the answer is false for
// each of the check types.
class ActionMenuCheck final : public ActionCheck {
public:
    ACTION(ActionMenuCheck, Menu, "Check state",
           "Queries the visibility of menu elements, and the enabled or locked state of menus.")
    INNER_ENUMERATION(MenuCheckType, MenuIsVisible, MenuIsLocked, ElementIsVisible)

    FIELD(MenuCheckType, checkType, MenuCheckType::MenuIsVisible);
    TEXT(menuToCheck, menuToCheckParameterID, _menuToCheck);
    // Read only for ElementIsVisible.
    TEXT(elementToCheck, elementToCheckParameterID, _elementToCheck);

    static std::shared_ptr<ActionMenuCheck> CreateNew_MenuIsOn(const std::string& menuToCheck);
    static std::shared_ptr<ActionMenuCheck> CreateNew_MenuIsLocked(const std::string& menuToCheck);
    static std::shared_ptr<ActionMenuCheck> CreateNew_ElementIsVisible(const std::string& menuToCheck,
                                                                       const std::string& elementToCheck);

    bool CheckCondition() override;
};

// Selects either a named element or the first visible one. Does nothing if the menu name is empty
// or unknown.
class ActionMenuSelect final : public Action {
public:
    ACTION(ActionMenuSelect, Menu, "Select element", "Selects an element within an enabled menu.")
    TEXT(menuName, menuNameParameterID, runtimeMenuName);
    TEXT(elementName, elementNameParameterID, runtimeElementName);
    // Goes with the named element and is ignored with selectFirstVisible.
    INPUT(int, slotIndex, slotIndexParameterID);
    FIELD(bool, selectFirstVisible);  // instead of the named element
    // selectFirstVisible isn't among the arguments, so it has to be set on the action after
    // creating it.
    FACTORY(CreateNew, menuName, elementName, slotIndex)

    float Run() override;
};

// Opens a page of a journal element. The page is kept within the existing ones, and an empty
// journal isn't changed.
class ActionMenuJournal final : public Action {
public:
    ACTION(ActionMenuJournal, Menu, "Set Journal page", "Set which page of a Journal is currently open.")
    INNER_ENUMERATION(SetJournalPage, FirstPage, LastPage, SetHere)

    TEXT(menuToChange, menuToChangeParameterID, runtimeMenuToChange);
    TEXT(elementToChange, elementToChangeParameterID, runtimeElementToChange);
    FIELD(SetJournalPage, setJournalPage, SetJournalPage::FirstPage);
    // Used only with SetHere. FirstPage and LastPage find their page without it.
    INPUT(int, pageNumber, pageNumberParameterID, 1);  // counted from 1

    /// Pages count from 1. 0 also means the first one, -1 the last.
    static std::shared_ptr<ActionMenuJournal> CreateNew(const std::string& menuName,
                                                        const std::string& journalElementName, int pageIndexNumber);

    float Run() override;
};

// Puts a text into an input box, either the one entered here or the value of a global variable at
// the time the action runs.
class ActionMenuSetInputBox final : public Action {
public:
    ACTION(ActionMenuSetInputBox, Menu, "Set Input box text", "Replaces the text within an Input box element.")
    INNER_ENUMERATION(SetMenuInputBoxSource, EnteredHere, FromGlobalVariable)

    TEXT(menuName, menuNameParameterID, runtimeMenuName);
    TEXT(elementName, elementNameParameterID, runtimeElementName);
    FIELD(SetMenuInputBoxSource, setMenuInputBoxSource, SetMenuInputBoxSource::EnteredHere);
    // Read only with EnteredHere, just as varID is read only with FromGlobalVariable.
    INPUT(std::string, newLabel, newLabelParameterID);
    FIELD(int, varID);  // of a global String variable
    FIELD(int, varParameterID, -1);

    static std::shared_ptr<ActionMenuSetInputBox> CreateNew_SetDirectly(const std::string& menuName,
                                                                        const std::string& inputBoxElementName,
                                                                        const std::string& newText);
    static std::shared_ptr<ActionMenuSetInputBox> CreateNew_SetFromVariable(const std::string& menuName,
                                                                            const std::string& inputBoxElementName,
                                                                            int globalStringVariableID);

    // Needed because varID is a plain field with its own parameter ID, which this override
    // resolves after the base class has done its part.
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
};

// Compares an element's number of slots with numToCheck. A missing element fails the check,
// whichever comparison is chosen.
class ActionMenuSlotCheck final : public ActionCheck {
public:
    ACTION(ActionMenuSlotCheck, Menu, "Check num slots", "Queries the number of slots on a given menu element.")
    TEXT(menuToCheck, menuToCheckParameterID, _menuToCheck);
    TEXT(elementToCheck, elementToCheckParameterID, _elementToCheck);
    INPUT(int, numToCheck, numToCheckParameterID);
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FACTORY(CreateNew, menuToCheck, elementToCheck, numToCheck, intCondition)

    bool CheckCondition() override;
};

}
