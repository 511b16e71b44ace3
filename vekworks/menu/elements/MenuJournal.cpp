#include "vekworks/menu/elements/MenuJournal.h"

#include <algorithm>

namespace Vek {

void MenuJournal::AddPage(const JournalPage& page, bool onlyAddNew, int index) {
    if (onlyAddNew && std::ranges::find(pages, page.text, &JournalPage::text) != pages.end()) return;
    const bool isPlace = index >= 0 && index < int(pages.size());
    pages.insert(isPlace ? pages.begin() + index : pages.end(), page);
}

void MenuJournal::RemovePage(int index) {
    if (pages.empty()) return;
    const bool isPlace = index >= 0 && index < int(pages.size());
    pages.erase(isPlace ? pages.begin() + index : pages.end() - 1);
    showPage = std::max(std::min(showPage, int(pages.size())), 1);
}

void MenuJournal::RemoveAllPages() {
    pages.clear();
    showPage = 1;
}

void MenuJournal::TurnPages(Vek_ShiftInventory shiftType, int amount, bool doLoop) {
    const int count = int(pages.size());
    if (count == 0) return;
    const int page = showPage - 1 + (shiftType == Vek_ShiftInventory::ShiftNext ? amount : -amount);
    showPage = 1 + (doLoop ? (page % count + count) % count : std::clamp(page, 0, count - 1));
}

}
