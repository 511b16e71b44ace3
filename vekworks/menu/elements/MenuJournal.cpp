#include "vekworks/menu/elements/MenuJournal.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

// ---- Pages

void MenuJournal::AddPage(const JournalPage& page, bool onlyAddNew, int index) {
    if (onlyAddNew && std::ranges::find(pages, page.text, &JournalPage::text) != pages.end()) return;
    if (index < 0 || index >= int(pages.size())) index = int(pages.size());
    if (index < showPage && !pages.empty()) ++showPage;  // the same page stays open
    pages.insert(pages.begin() + index, page);
    RaisePageEvent(page, index, true);
    AdvGame::RunActionListAsset(actionListOnAddPage, -1, 0);
}

void MenuJournal::RemovePage(int index) {
    if (pages.empty()) return;
    if (index < 0 || index >= int(pages.size())) index = int(pages.size()) - 1;
    const JournalPage page = pages[size_t(index)];
    pages.erase(pages.begin() + index);
    if (index < showPage - 1) --showPage;
    showPage = std::max(std::min(showPage, int(pages.size())), 1);
    RaisePageEvent(page, index, false);
}

void MenuJournal::RemoveAllPages() {
    for (size_t left = pages.size(); left > 0; --left) RemovePage();  // a listener may put in another one
}

void MenuJournal::RaisePageEvent(JournalPage page, int index, bool wasAdded) {
    EventManager::Call_OnModifyJournalPage(this, &page, index, wasAdded);
}

// ---- Current page

MenuJournal* MenuJournal::OtherJournal() const {
    MenuElement* other = journalType == JournalType::DisplayExistingJournal && parentMenu
                             ? parentMenu->GetElementWithName(otherJournalTitle)
                             : nullptr;
    return other == this ? nullptr : dynamic_cast<MenuJournal*>(other);
}

bool MenuJournal::ShowsDocument() const {
    const MenuJournal* other = OtherJournal();
    return (other ? other : this)->journalType == JournalType::DisplayActiveDocument;
}

const std::vector<JournalPage>& MenuJournal::ShownPages() const {
    const Document* document = ShowsDocument() ? KickStarter::runtimeDocuments().ActiveDocument() : nullptr;
    if (document) return document->pages;
    const MenuJournal* other = OtherJournal();
    return other ? other->pages : pages;
}

int MenuJournal::GetNumPages() const {
    return int(ShownPages().size());
}

void MenuJournal::TurnPages(Vek_ShiftInventory shiftType, int amount, bool doLoop) {
    if (MenuJournal* other = OtherJournal()) return other->TurnPages(shiftType, amount, doLoop);
    const int count = GetNumPages();
    if (count == 0) return;
    const int page = showPage - 1 + (shiftType == Vek_ShiftInventory::ShiftNext ? amount : -amount);
    showPage = 1 + (doLoop ? (page % count + count) % count : std::clamp(page, 0, count - 1));
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    if (ShowsDocument() && documents.ActiveDocument())
        documents.SetLastOpenPage(*documents.ActiveDocument(), showPage);
}

void MenuJournal::OnMenuTurnOn(Menu* menu) {
    MenuElement::OnMenuTurnOn(menu);
    if (startFromPage) showPage = 1;
    if (journalType != JournalType::DisplayActiveDocument) return;
    // Another document can be opened while the menu is on.
    EventManager::OnOpenDocument.remove(this, &MenuJournal::OnOpenDocument);
    EventManager::OnOpenDocument.add(this, &MenuJournal::OnOpenDocument);
    OnOpenDocument(KickStarter::runtimeDocuments().ActiveDocument());
}

void MenuJournal::OnOpenDocument(Document* document) {
    if (!document) return;
    showPage = KickStarter::runtimeDocuments().GetLastOpenPage(*document);
    if (parentMenu) parentMenu->isLayoutDue = true;
}

const std::string& MenuJournal::PageText(int languageNumber) {
    static const std::string none;
    const MenuJournal* other = OtherJournal();
    const std::vector<JournalPage>& shown = ShownPages();
    const int page = other ? other->showPage + pageOffset : showPage;
    if (page < 1 || page > int(shown.size())) return none;
    const JournalPage& found = shown[size_t(page - 1)];
    return pageText.Get(found.text, found.lineID, languageNumber,
                        ShowsDocument() ? Vek_TextType::Document : Vek_TextType::JournalEntry);
}

void MenuJournal::LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* canvas, bool /*addEventListeners*/) {
    uiText = LinkUIElement<Engine::Label>(canvas);
    LinkSlot(uiText);
}

void MenuJournal::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    if (!uiText || (ShowsDocument() && parentMenu && parentMenu->IsFadingOut())) return;
    ShowText(*uiText, PageText(languageNumber));
    uiText->object().setActive(IsVisible());
}

}
