#include "game/documents/research/DocResearchJampButton.h"

#include "engine/core/Split.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/research/ResearchNotes.h"
#include "vekworks/core/EventManager.h"

using namespace Engine;

void DocResearchJampButton::onEnabled() {
    hear(Vek::EventManager::OnInventoryAdd, &DocResearchJampButton::OnInventoryAdd);
}

void DocResearchJampButton::onStart() {
    for (Vek::InvItem* item : ResearchNotes::Held()) Assign(*item);
    if (_newButton) JumpOnClick(*_newButton, [] { return int(ResearchNotes::Held().size()) - 1; });
}

void DocResearchJampButton::OnInventoryAdd(Vek::InvItem* item, int /*amount*/) {
    if (item) Assign(*item);
}

Button* DocResearchJampButton::UnusedButton() const {
    for (Button* button : _jumpButtons)
        if (button && !button->object().isActiveSelf()) return button;
    return nullptr;
}

void DocResearchJampButton::JumpOnClick(Button& button, std::function<int()> row) {
    Stream(button.onClick).throttle(2).listen(this, [this, row = std::move(row)] {
        if (_researchScroller) _researchScroller->JumpToDataIndex(row(), {});
        if (docResearchInputOld) docResearchInputOld->SetSelectNum(row());
    });
}

/// If the item is a heading, assigns a button to each row that quotes it.
void DocResearchJampButton::Assign(Vek::InvItem& item) {
    const std::string heading = ItemValues::Text(item, ItemProperty::Body);
    if (!_researchScroller || ResearchNotes::KindOf(heading) != "ti") return;
    const std::vector<DocResearchModel>& rows = _researchScroller->GetModels();
    for (int row = 0; row < int(rows.size()); ++row) {
        const std::vector<std::string_view> parts = split(rows[size_t(row)].body, '|');
        Button* button = std::ranges::find(parts, heading) == parts.end() ? nullptr : UnusedButton();
        if (!button) continue;
        button->object().setActive(true);
        if (auto* label = button->object().getBelow<Label>()) label->text = ResearchNotes::Field(heading, 1);
        JumpOnClick(*button, [row] { return row; });
    }
}
