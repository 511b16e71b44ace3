#pragma once
#include "vekworks/core/CachedTranslation.h"
#include "vekworks/documents/JournalPage.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
}

namespace Vek {

class ActionListAsset;
class Document;

ENUMERATION(JournalType, NewJournal, DisplayExistingJournal, DisplayActiveDocument)

/// Shows one of several pages of text. The pages are its own, another journal's or those of the open document.
class MenuJournal : public MenuElement {
public:
    OBJECT_CLASS(MenuJournal)

    FIELD(std::vector<JournalPage>, pages);
    FIELD(int, showPage, 1);     // from 1
    FIELD(bool, startFromPage);  // resets to the first page each time the menu opens
    FIELD(JournalType, journalType, JournalType::NewJournal);
    FIELD(std::string, otherJournalTitle);  // in the same menu, for DisplayExistingJournal
    FIELD(int, pageOffset);                 // added to the other journal's page number
    FIELD(Engine::Ref<ActionListAsset>, actionListOnAddPage);

    /// Adds a page at the end or at the given index. With `onlyAddNew`, ignores a text that is already there.
    void AddPage(const JournalPage& page, bool onlyAddNew = false, int index = -1);
    void RemovePage(int index = -1);  // -1 for the last page
    void RemoveAllPages();
    void TurnPages(Vek_ShiftInventory shiftType, int amount, bool doLoop);
    int GetNumPages() const;

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    std::string GetLabel(int /*slot*/, int languageNumber) override { return PageText(languageNumber); }

private:
    MenuJournal* OtherJournal() const;
    bool ShowsDocument() const;  // itself, or by the other journal
    const std::vector<JournalPage>& ShownPages() const;
    const std::string& PageText(int languageNumber);
    void RaisePageEvent(JournalPage page, int index, bool wasAdded);
    void OnOpenDocument(Document* document);

    Engine::Ref<Engine::Label> uiText;
    CachedTranslation pageText;
};

}
