#pragma once
#include "vekworks/documents/JournalPage.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/elements/CachedTranslation.h"

namespace Engine {
class Label;
}

namespace Vek {

class ActionListAsset;

ENUMERATION(JournalType, NewJournal, DisplayExistingJournal, DisplayActiveDocument)

/// Pages of text, of which one is shown. They are its own, those of another journal, or the open document's.
class MenuJournal : public MenuElement {
public:
    OBJECT_CLASS(MenuJournal)

    FIELD(std::vector<JournalPage>, pages);
    FIELD(int, showPage, 1);     // counted from 1
    FIELD(bool, startFromPage);  // it opens at its first page each time, not where it was left
    FIELD(JournalType, journalType, JournalType::NewJournal);
    FIELD(std::string, otherJournalTitle);  // in the same menu, for DisplayExistingJournal
    FIELD(int, pageOffset);                 // it shows the page so many after that one's
    FIELD(Engine::Ref<ActionListAsset>, actionListOnAddPage);

    /// At its end, unless the index names a place. With `onlyAddNew` not when its text is there already.
    void AddPage(const JournalPage& page, bool onlyAddNew = false, int index = -1);
    void RemovePage(int index = -1);  // the last one, unless the index names another
    void RemoveAllPages();
    void TurnPages(Vek_ShiftInventory shiftType, int amount, bool doLoop);
    int GetNumPages() const;

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    std::string GetLabel(int /*slot*/, int languageNumber) override { return PageText(languageNumber); }

private:
    MenuJournal* OtherJournal() const;
    const std::vector<JournalPage>& ShownPages() const;
    const std::string& PageText(int languageNumber);
    void TellOfPage(JournalPage page, int index, bool wasAdded);

    Engine::Ref<Engine::Label> uiText;
    CachedTranslation pageText;
};

}
