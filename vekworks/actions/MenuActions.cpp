/*
 * Carries out the actions that change, query and select menus and their elements. The factories
 * only fill in fields; the work happens when a list calls Run, Skip or CheckCondition, which look
 * the menu or element up by its runtime name at that moment and keep no pointer to it. A name that
 * finds nothing therefore ends the action quietly or with a warning, or makes a check false. Run
 * returns 0 when there is nothing to wait for. ActionMenuState is the one that waits: it starts a
 * fade, asks to be called again, and finishes on that second call.
 */
#include "vekworks/actions/MenuActions.h"

#include <algorithm>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInput.h"
#include "vekworks/menu/elements/MenuJournal.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

// ---- Change state

std::shared_ptr<ActionMenuState> ActionMenuState::CreateNew_TurnOnMenu(const std::string& menuToTurnOn,
                                                                       bool unlockMenu, bool doTransition,
                                                                       bool waitUntilFinish) {
    // The factories fill menuToChange, whereas Run and Skip look the menu up by
    // runtimeMenuToChange, so the runtime name must have been assigned before either of them is
    // called.
    auto made = std::make_shared<ActionMenuState>();
    made->changeType = unlockMenu ? MenuChangeType::UnlockMenu : MenuChangeType::TurnOnMenu;
    made->menuToChange = menuToTurnOn;
    made->doFade = doTransition;
    made->willWait = waitUntilFinish;
    return made;
}

std::shared_ptr<ActionMenuState> ActionMenuState::CreateNew_TurnOffMenu(const std::string& menuToTurnOff,
                                                                        bool lockMenu, bool doTransition,
                                                                        bool waitUntilFinish) {
    // The false for unlockMenu has no effect, because changeType is replaced on the next line. The
    // call is only there to fill the fields that both factories share.
    auto made = CreateNew_TurnOnMenu(menuToTurnOff, false, doTransition, waitUntilFinish);
    made->changeType = lockMenu ? MenuChangeType::LockMenu : MenuChangeType::TurnOffMenu;
    return made;
}

std::shared_ptr<ActionMenuState> ActionMenuState::CreateNew_SetElementVisibility(const std::string& menuName,
                                                                                 const std::string& elementName,
                                                                                 bool makeVisible) {
    auto made = std::make_shared<ActionMenuState>();
    made->changeType = makeVisible ? MenuChangeType::ShowMenuElement : MenuChangeType::HideMenuElement;
    made->menuToChange = menuName;
    made->elementToChange = elementName;
    return made;
}

std::shared_ptr<ActionMenuState> ActionMenuState::CreateNew_AddJournalPage(
    const std::string& menuName, const std::string& journalElementName, const std::string& newPageText,
    int newPageTranslationID, int pageIndexToInsertInto, bool avoidDuplicates) {
    // Borrowed for its two names. The visibility it sets in changeType is overwritten at once, so
    // adding a page doesn't show the element.
    auto made = CreateNew_SetElementVisibility(menuName, journalElementName, true);
    made->changeType = MenuChangeType::AddJournalPage;
    made->journalText = newPageText;
    made->lineID = newPageTranslationID;
    made->journalPageIndex = pageIndexToInsertInto;
    made->onlyAddNewJournal = avoidDuplicates;
    return made;
}

std::shared_ptr<ActionMenuState> ActionMenuState::CreateNew_RemoveJournalPage(const std::string& menuName,
                                                                              const std::string& journalElementName,
                                                                              RemoveJournalPageMethod removalMethod,
                                                                              int pageIndexToRemove) {
    auto made = CreateNew_SetElementVisibility(menuName, journalElementName, true);
    made->changeType = MenuChangeType::RemoveJournalPage;
    made->removeJournalPageMethod = removalMethod;
    made->journalPageIndex = pageIndexToRemove;
    return made;
}

// The first call makes the change and may ask for a second one, which does nothing but finish.
// With a fadeSpeed of 0.5 and both doFade and willWait set, turning on a menu returns Again(0.5),
// and the next call returns Done().
float ActionMenuState::Run() {
    if (isRunning) return Done();
    Menu* menu = PlayerMenus::GetMenuWithName(runtimeMenuToChange);
    if (!menu) return 0;
    // Stays 0 unless the menu both fades and is waited for, so a fade without willWait runs on
    // while the list continues.
    const float transition = doFade && willWait ? menu->fadeSpeed : 0;
    // A TurnOn or TurnOff that reports no change isn't waited for, whatever the fade time is.
    const auto turned = [&](bool hasChanged) { return hasChanged && transition > 0 ? Again(transition) : 0; };
    switch (changeType) {
        case MenuChangeType::TurnOnMenu:
            if (menu->IsManualControlled()) return turned(menu->TurnOn(doFade));
            LogWarning(
                "Can only turn on Menus with an Appear Type of Manual, OnInputKey, OnContainer or "
                "OnViewDocument - did you mean 'Unlock Menu'?");
            return 0;
        case MenuChangeType::TurnOffMenu:
            // A menu with the appear type OnInteraction may be turned off here even if it isn't
            // manually controlled. TurnOnMenu has no such exception.
            if (menu->IsManualControlled() || menu->appearType == AppearType::OnInteraction)
                return turned(menu->TurnOff(doFade));
            LogWarning(
                "Can only turn off Menus with an Appear Type of Manual, OnInputKey, OnContainer or "
                "OnViewDocument - did you mean 'Lock Menu'?");
            return 0;
        // Unlike turning off, locking has no condition on the appear type.
        case MenuChangeType::LockMenu:
            if (doFade)
                menu->TurnOff(true);
            else
                menu->ForceOff(false);
            menu->isLocked = true;
            // The result of TurnOff isn't looked at, so a faded lock with willWait waits for the
            // full fade time even if the menu was off already.
            return turned(true);
        default:
            RunInstant(*menu);
            return 0;
    }
}

// Brings the menu straight to the state that Run would lead to, without a fade. It may be called
// before Run or during the wait that Run asked for. An empty menu name is passed over without a
// warning.
void ActionMenuState::Skip() {
    Menu* menu = PlayerMenus::GetMenuWithName(runtimeMenuToChange);
    if (!menu) {
        if (!runtimeMenuToChange.empty())
            VekDebug::LogWarning("Could not find menu of name '" + runtimeMenuToChange + "'");
        return;
    }
    switch (changeType) {
        case MenuChangeType::TurnOnMenu:
            if (menu->IsManualControlled()) menu->TurnOn(false);
            break;
        case MenuChangeType::TurnOffMenu:
            if (!menu->IsManualControlled() && menu->appearType != AppearType::OnInteraction) break;
            // While isRunning is set, Run has already called TurnOff, so only the rest of the fade
            // has to be cut short.
            if (!isRunning) menu->TurnOff(false);
            menu->ForceOff(true);  // it may still be fading
            break;
        case MenuChangeType::LockMenu:
            menu->isLocked = true;
            menu->ForceOff(false);
            break;
        default:
            // The remaining changes take no time, so skipping them is the same as running them.
            RunInstant(*menu);
    }
}

// Both callers must deal with TurnOnMenu, TurnOffMenu and LockMenu themselves. The default branch
// takes whatever is left to be a journal change, so a new MenuChangeType needs a case of its own
// here or in both callers.
void ActionMenuState::RunInstant(Menu& menu) {
    switch (changeType) {
        case MenuChangeType::UnlockMenu:
            menu.isLocked = false;
            break;
        case MenuChangeType::HideMenuElement:
        case MenuChangeType::ShowMenuElement:
            ShowElement(menu, changeType == MenuChangeType::ShowMenuElement);
            break;
        default:
            ChangeJournal();
            menu.Recalculate();
    }
}

void ActionMenuState::ShowElement(Menu& menu, bool isShown) {
    MenuElement* element = PlayerMenus::GetElementWithName(runtimeMenuToChange, runtimeElementToChange);
    if (!element) {
        LogWarning("Could not find element of name '" + elementToChange + "' on menu '" + menuToChange + "'");
        return;
    }
    PlayerMenus& menus = KickStarter::playerMenus();
    // The order matters: visibility is set first because the next line asks the element for it,
    // and the layout is recalculated before a first selected element is looked for.
    element->setIsVisible(isShown);
    // Asks the element instead of using isShown, so what counts is whether it really is invisible
    // now. An input box that can't be seen must not stay selected.
    if (!element->IsVisible()) menus.DeselectInputBox(element);
    menu.Recalculate();
    menus.FindFirstSelectedElement();
}

// Adding goes to AddPage before any cast, so missing text is reported ahead of a wrong element
// type. Removing casts here, and AsJournal has then already given the warning if the element isn't
// a journal.
void ActionMenuState::ChangeJournal() {
    MenuElement* element = PlayerMenus::GetElementWithName(runtimeMenuToChange, runtimeElementToChange);
    if (!element)
        LogWarning("Could not find menu element of name '" + elementToChange + "' inside '" + menuToChange + "'");
    else if (changeType == MenuChangeType::AddJournalPage)
        AddPage(element);
    else if (MenuJournal* journal = AsJournal(element)) {
        // journalPageIndex plays no part when all pages are removed.
        if (removeJournalPageMethod == RemoveJournalPageMethod::RemoveAllPages)
            journal->RemoveAllPages();
        else
            journal->RemovePage(journalPageIndex);
    }
}

// The element must not be null, since its title is read for the warning. Returns null for any
// other kind of element, and callers then just stop.
MenuJournal* ActionMenuState::AsJournal(MenuElement* element) const {
    auto* journal = dynamic_cast<MenuJournal*>(element);
    if (!journal) VekDebug::LogWarning(element->title + " is not a journal!");
    return journal;
}

void ActionMenuState::AddPage(MenuElement* element) {
    // Checked before the element's type, so no empty page is ever added through this action.
    if (journalText.empty()) {
        VekDebug::LogWarning("No journal text to add!");
        return;
    }
    if (MenuJournal* journal = AsJournal(element)) {
        // Without preprocessing, the page gets the raw text together with its lineID, so tokens
        // and translation are still open when it is shown.
        if (!preprocessTextTokens)
            return journal->AddPage(JournalPage(lineID, journalText), onlyAddNewJournal, journalPageIndex);
        // The tokens' current values aren't part of any translation, so the page keeps the text in the current
        // language.
        const std::string text =
            RuntimeLanguages::Translated(journalText, lineID, Options::GetLanguage(), Vek_TextType::JournalEntry);
        // Tokens are converted after translating, so the ones replaced are those in the translated
        // text. The false switches the duplicate check off: running this twice adds two pages even
        // if onlyAddNewJournal is set.
        journal->AddPage(JournalPage(-1, ConvertTokens(text)), false, journalPageIndex);
    }
}

// ---- Check state

std::shared_ptr<ActionMenuCheck> ActionMenuCheck::CreateNew_MenuIsOn(const std::string& menuToCheck) {
    // checkType keeps its default, MenuIsVisible. The two factories below start from this one and
    // replace it.
    auto made = std::make_shared<ActionMenuCheck>();
    made->menuToCheck = menuToCheck;
    return made;
}

std::shared_ptr<ActionMenuCheck> ActionMenuCheck::CreateNew_MenuIsLocked(const std::string& menuToCheck) {
    auto made = CreateNew_MenuIsOn(menuToCheck);
    made->checkType = MenuCheckType::MenuIsLocked;
    return made;
}

std::shared_ptr<ActionMenuCheck> ActionMenuCheck::CreateNew_ElementIsVisible(const std::string& menuToCheck,
                                                                             const std::string& elementToCheck) {
    auto made = CreateNew_MenuIsOn(menuToCheck);
    made->checkType = MenuCheckType::ElementIsVisible;
    made->elementToCheck = elementToCheck;
    return made;
}

// False can mean either that the state doesn't hold or that the menu wasn't found. Asking whether
// a misspelt menu is locked gives the same answer as asking about an unlocked one.
bool ActionMenuCheck::CheckCondition() {
    const Menu* menu = PlayerMenus::GetMenuWithName(_menuToCheck);
    if (!menu) return false;
    if (checkType == MenuCheckType::MenuIsVisible) return menu->IsVisible();
    if (checkType == MenuCheckType::MenuIsLocked) return menu->isLocked;
    // Only ElementIsVisible is left by now. The menu has to exist for it, but its own visibility
    // isn't asked for, so an element can count as visible on a menu that is off.
    const MenuElement* element = PlayerMenus::GetElementWithName(_menuToCheck, _elementToCheck);
    return element && element->IsVisible();
}

// ---- Select element

float ActionMenuSelect::Run() {
    // An empty name is sorted out before the lookup.
    Menu* menu = runtimeMenuName.empty() ? nullptr : PlayerMenus::GetMenuWithName(runtimeMenuName);
    if (!menu) return 0;
    // The named element and slotIndex only count without selectFirstVisible. With it, a menu drawn
    // through a canvas has its scene object selected by PlayerMenus, while other menus select the
    // element themselves.
    if (!selectFirstVisible) {
        if (!runtimeElementName.empty()) menu->Select(runtimeElementName, slotIndex);
    } else if (!menu->IsCanvasUI()) {
        menu->Select(menu->GetFirstVisibleElement());
    } else if (Engine::SceneObject* object = menu->GetObjectToSelect()) {
        KickStarter::playerMenus().SelectUIElement(object);
    }
    return 0;
}

// ---- Set Journal page

std::shared_ptr<ActionMenuJournal> ActionMenuJournal::CreateNew(const std::string& menuName,
                                                                const std::string& journalElementName,
                                                                int pageIndexNumber) {
    // Turns one number into a mode and a page. 3 gives SetHere with page 3, 0 gives FirstPage and
    // -1 gives LastPage. Other negative numbers stay SetHere, and Run then raises them to page 1.
    auto made = std::make_shared<ActionMenuJournal>();
    made->menuToChange = menuName;
    made->elementToChange = journalElementName;
    made->pageNumber = pageIndexNumber;
    made->setJournalPage = SetJournalPage::SetHere;
    if (pageIndexNumber == 0) made->setJournalPage = SetJournalPage::FirstPage;
    if (pageIndexNumber == -1) made->setJournalPage = SetJournalPage::LastPage;
    return made;
}

float ActionMenuJournal::Run() {
    MenuElement* element = PlayerMenus::GetElementWithName(runtimeMenuToChange, runtimeElementToChange);
    auto* journal = dynamic_cast<MenuJournal*>(element);
    if (!element) {
        LogWarning("Could not find menu element of name '" + runtimeElementToChange + "' inside '" +
                   runtimeMenuToChange + "'");
    } else if (!journal) {
        LogWarning(element->title + " is not a journal!");
    } else if (const int count = journal->GetNumPages(); count > 0) {
        // Clamped to the existing pages: with 5 pages, 7 opens page 5 and 0 opens page 1. The two
        // lines after it override the result for FirstPage and LastPage, which ignore pageNumber.
        journal->showPage = std::clamp(pageNumber, 1, count);
        if (setJournalPage == SetJournalPage::FirstPage) journal->showPage = 1;
        if (setJournalPage == SetJournalPage::LastPage) journal->showPage = count;
    }
    return 0;
}

// ---- Set Input box text

std::shared_ptr<ActionMenuSetInputBox> ActionMenuSetInputBox::CreateNew_SetDirectly(
    const std::string& menuName, const std::string& inputBoxElementName, const std::string& newText) {
    auto made = std::make_shared<ActionMenuSetInputBox>();
    made->menuName = menuName;
    made->elementName = inputBoxElementName;
    made->newLabel = newText;
    return made;
}

std::shared_ptr<ActionMenuSetInputBox> ActionMenuSetInputBox::CreateNew_SetFromVariable(
    const std::string& menuName, const std::string& inputBoxElementName, int globalStringVariableID) {
    // With this source Run doesn't read newLabel, so the text passed here is never shown.
    auto made = CreateNew_SetDirectly(menuName, inputBoxElementName, "");
    made->setMenuInputBoxSource = SetMenuInputBoxSource::FromGlobalVariable;
    made->varID = globalStringVariableID;
    return made;
}

void ActionMenuSetInputBox::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // varID has no separate runtime field, so the resolved ID overwrites the one that was entered.
    // It is handed in as well, and the base class goes first.
    varID = AssignVariableID(parameters, varParameterID, varID);
}

float ActionMenuSetInputBox::Run() {
    if (runtimeMenuName.empty() || runtimeElementName.empty()) return 0;
    // A cast of null gives null, so a missing element and one that isn't an input box end in the
    // same warning.
    auto* input = dynamic_cast<MenuInput*>(PlayerMenus::GetElementWithName(runtimeMenuName, runtimeElementName));
    if (!input)
        LogWarning("Cannot find Element '" + runtimeElementName + "' within Menu '" + runtimeMenuName + "'");
    else
        input->SetLabel(setMenuInputBoxSource == SetMenuInputBoxSource::EnteredHere
                            ? newLabel
                            : GlobalVariables::GetStringValue(varID, true, 0));
    return 0;
}

// ---- Check num slots

bool ActionMenuSlotCheck::CheckCondition() {
    // A missing element makes the check false whatever intCondition asks, so a false result
    // doesn't prove that the opposite comparison would hold.
    const MenuElement* element = PlayerMenus::GetElementWithName(_menuToCheck, _elementToCheck);
    return element && holds(element->GetNumSlots(), intCondition, numToCheck);
}

}
