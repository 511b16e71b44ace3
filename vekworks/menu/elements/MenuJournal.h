#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

ENUMERATION(JournalType, NewJournal, DisplayExistingJournal, DisplayActiveDocument)

class JournalPage {
public:
    JournalPage() = default;
    JournalPage(int lineID, std::string text) : lineID(lineID), text(std::move(text)) {}

    FIELD(int, lineID, -1);
    FIELD(std::string, text);
};

/// Pages of text, of which one is shown.
class MenuJournal : public MenuElement {
public:
    OBJECT_CLASS(MenuJournal)

    FIELD(std::vector<JournalPage>, pages);
    FIELD(int, showPage, 1);  // counted from 1
    FIELD(JournalType, journalType, JournalType::NewJournal);

    /// At its end, unless the index names a place. With `onlyAddNew` not when its text is there already.
    void AddPage(const JournalPage& page, bool onlyAddNew = false, int index = -1);
    void RemovePage(int index = -1);  // the last one, unless the index names another
    void RemoveAllPages();
    void TurnPages(Vek_ShiftInventory shiftType, int amount, bool doLoop);
};

}
