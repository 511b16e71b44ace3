/*
 * Shows a research note in a cell that has a part for every kind of line and turns on just the one
 * it needs. SetView picks the part by the model's tag, fills it from the fields of the body and,
 * on request, writes the resulting height back into the model.
 */
#include "game/documents/research/DocResearchCellView.h"

#include <algorithm>

#include "game/common/Show.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/loading/LoadImageDelay.h"

using namespace Engine;

SceneObject* DocResearchCellView::LineOf(const std::string& kind) const {
    if (kind == "ti") return titleLine;
    if (kind == "sp") return specificLine;
    if (kind == "img") return imgLine;
    // Unknown kinds are shown as plain text.
    return txtLine;
}

void DocResearchCellView::SetView(DocResearchModel& model, bool calcurateSize) {
    // The cell may have shown another kind before, so all parts are hidden first. A model with
    // isView off leaves it blank.
    for (SceneObject* line : {titleLine.get(), specificLine.get(), txtLine.get(), imgLine.get()}) Show(line, false);
    SceneObject* line = model.isView ? LineOf(model.tag) : nullptr;
    if (!line) return;
    line->setActive(true);
    const bool isPicture = model.tag == "img";
    // In a picture's body field 1 is the address, so its words come from field 2.
    if (auto* label = line->getBelow<Label>()) label->text = ResearchNotes::Field(model.body, isPicture ? 2 : 1);
    if (isPicture) ShowPicture(*line, ResearchNotes::Field(model.body, 1));
    if (!calcurateSize || !bodyRectTr) return;
    // The new text changes the layout, so the size is right only after a rebuild.
    Layouts::rebuild(object());
    model.cellSize = bodyRectTr->size().y;
}

void DocResearchCellView::ShowPicture(const SceneObject& line, const std::string& address) {
    if (auto* image = line.getBelow<LoadImageDelay>()) image->LoadSprite(address);
    auto* info = line.getBelow<DocResearchSendPictureInfo>();
    if (!info) return;
    info->_pictureName = address;
    // Filling the cell again must not list the same info twice.
    if (std::ranges::find(_Infos, info, &Ref<DocResearchSendPictureInfo>::get) == _Infos.end())
        _Infos.emplace_back(info);
}

void DocResearchCellView::ViewSelected() {
    if (auto* focus = object().getBelow<DocResearchFocus>(); focus && focus->Selectable())
        focus->Selectable()->select();
}
