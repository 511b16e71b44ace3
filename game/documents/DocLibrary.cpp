#include "game/documents/DocLibrary.h"

#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/GameLanguage.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/options/Options.h"

using namespace Engine;

namespace {

void keepAsRead(int itemId) {
    SettingManager& library = *SettingManager::s_Instance();
    if (library.IsItemRead(itemId)) return;
    library.MarkItemAsRead(itemId);
    library.libraryDataSave();
    Tasks::start(SettingManager::FlushSoon());  // the game may end before the notebook is closed
}

}

// ---- A row

void DocZevIndexCellView::SetView(const std::string& title, bool selected) {
    if (Label* label = LabelOfLanguage(buttonLabel, buttonLabelAR)) label->text = title;
    ChangeSelectedState(selected);
}

/// Only the Japanese font has a bold weight that is clearly visible.
void DocZevIndexCellView::ChangeSelectedState(bool selected) {
    if (buttonLabel)
        buttonLabel->bold = selected && GameLanguage::Of(Vek::Options::GetLanguage()) == LocalizeLanguage::Japanese;
    if (!focus) return;
    if (selected)
        focus->ShowFocus();
    else
        focus->HideFocus();
}

void DocZevIndexCellView::SetNewIconVisible(bool visible) {
    Show(newIcon, visible);
}

// ---- The index

void DocLibraryIndex::SetContent() {
    models.clear();
    const SettingManager* library = SettingManager::s_Instance();
    for (const int id : library ? Ids() : std::vector<int>())
        if (Vek::InvItem* item = Vek::InventoryManager::FindItem(id))
            models.push_back({.invId = id,
                              .pictIndex = ItemValues::Number(*item, ItemProperty::Episode),
                              .isRead = library->IsItemRead(id)});
    Show();
}

void DocLibraryIndex::Fill(DocZevIndexCellView& cell, int row) {
    DocZevModel& entry = models[size_t(row)];
    if (Vek::InvItem* item = entry.title.empty() ? Vek::InventoryManager::FindItem(entry.invId) : nullptr)
        entry.title = ItemValues::Shown(*item, ItemProperty::Title);
    cell.SetView(entry.title, row == selected());
    cell.SetNewIconVisible(!entry.isRead);
}

void DocLibraryIndex::Open(int row) {
    if (halvane) halvane->AnimeRootBox();
    VekSoundSupporter::PlayCue("DocSelect");
    DocZevModel& entry = models[size_t(row)];
    entry.isRead = true;
    if (auto* cell = static_cast<DocZevIndexCellView*>(listView->cell(row))) cell->SetNewIconVisible(false);
    keepAsRead(entry.invId);
    onChosen.raise(row);
}

// ---- The page

void DocLibraryDetail::Show(const std::string& title, const std::string& body, float above) {
    if (Label* label = LabelOfLanguage(titleText, titleTextAR)) label->text = title;
    Label* words = LabelOfLanguage(bodyText, bodyTextAR);
    if (!words) return;
    words->text = body;
    const float height = words->preferredHeight();
    words->rectTransform().setHeight(height);
    if (bodyContentRectTr) bodyContentRectTr->setHeight(paddingBottom + height + above);
    if (bodyScroller) bodyScroller->change(1);
}

void DocLibraryDetail::onAfterFrame() {
    if (bodyScroller) bodyScroller->value = clamp01(bodyScroller->value);
}

// ---- The tab

void DocLibraryTab::Init() {
    DocLibraryIndex* index = Index();
    if (!index) return;
    index->Init();
    index->onChosen.add(this, [this, index](int row) { Open(index->Models()[size_t(row)]); });
}

void DocLibraryTab::ShowTab(bool playAnim) {
    DocLibraryIndex* index = Index();
    if (!index) return;
    object().setActive(true);
    index->SetContent();
    OnShow();
    const auto& entries = index->Models();
    if (detailGroup) detailGroup->alpha = entries.empty() ? 0 : 1;
    if (!entries.empty()) {
        Open(entries.front());
        keepAsRead(entries.front().invId);  // its row is marked as new until the tab is shown again
        HeldDocuments::MarkAsRead(entries.front().invId);
    }
    Show(playAnim);
}
