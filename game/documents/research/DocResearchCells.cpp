#include "game/documents/research/DocResearchCells.h"

#include <algorithm>

#include "engine/text/Utf.h"
#include "engine/ui/LayoutGroups.h"
#include "game/common/Show.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/loading/LoadImageDelay.h"
#include "game/text/FontChangers.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/LocalizeFontSizeChanger.h"
#include "game/text/ZevCommonFunc.h"

using namespace Engine;

// ---- Rows

void DocResearchCellViewTitle::SetView(DocResearchModel& model, bool /*calcurateSize*/) {
    if (Label* label = LabelOfLanguage(_rubyText, _textAR))
        label->text = ZevCommonFunc::CustomTagReplace(ResearchNotes::Field(model.body, 1));
}

Label* DocResearchCellViewTxt::Write(const std::string& text) {
    Label* label = LabelOfLanguage(_rubyText, _textAR);
    if (!label) return nullptr;
    if (auto* font = label->get<LocalizeFontChanger>()) font->StartProc();
    if (auto* size = label->get<LocalizeFontSizeChanger>()) size->StartProc();
    label->text = text;
    return label;
}

void DocResearchCellViewTxt::Measure(DocResearchModel& model) const {
    const auto* layout = _cellRectTransform ? _cellRectTransform->get<LayoutGroup>() : nullptr;
    if (!layout) return;
    Layouts::rebuild(_cellRectTransform->object());
    model.cellSize = layout->preferredHeight();
}

void DocResearchCellViewTxt::SetView(DocResearchModel& model, bool calcurateSize) {
    Write(ZevCommonFunc::CustomTagReplace(ResearchNotes::Behind(model.body, 1)));
    if (calcurateSize) Measure(model);
}

void DocResearchCellViewTxt::SetNewIconVisible(bool visible) {
    Show(newIcon, visible);
}

void DocResearchCellViewTxt::ViewSelected() {
    if (_docResearchFocus && _docResearchFocus->Selectable()) _docResearchFocus->Selectable()->select();
}

void DocResearchCellViewTxt::onDisabled() {
    for (Label* label : {_rubyText.get(), _textAR.get()})
        if (label) label->text.clear();
}

void DocResearchCellViewSp::SetView(DocResearchModel& model, bool calcurateSize) {
    const Label* label = Write(ResearchNotes::Field(model.body, 1));
    if (!label) return;
    struct Size {
        Vector2 text, plate;
    };
    constexpr Size oneLine{{730, 83.45f}, {780, 124}}, severalLines{{730, 105}, {780, 144}};
    if (_textRectTransform) _textRectTransform->setSize(oneLine.text);  // the lines depend on its width
    const Size& size = label->layout().lines().size() < 2 ? oneLine : severalLines;
    if (_textRectTransform) _textRectTransform->setSize(size.text);
    if (_cellRectTransform) _cellRectTransform->setSize(size.plate);
    if (calcurateSize) model.cellSize = size.plate.y;
}

void DocResearchCellViewImg::SetView(DocResearchModel& model, bool calcurateSize) {
    const std::string address = ResearchNotes::Field(model.body, 1);
    Write(ZevCommonFunc::CustomTagReplace(ResearchNotes::Behind(model.body, 2)));
    if (_info) _info->_pictureName = model.tag == "img" ? address : "";
    if (calcurateSize)
        Measure(model);
    else
        picture.Show(*this, pictureImage, address);
}

void DocResearchCellView::SetView(DocResearchModel& model, bool calcurateSize) {
    for (SceneObject* line : {titleLine.get(), specificLine.get(), txtLine.get(), imgLine.get()}) Show(line, false);
    if (!model.isView) return;
    const std::pair<const char*, SceneObject*> lines[] = {
        {"ti", titleLine}, {"sp", specificLine}, {"img", imgLine}};
    SceneObject* line = txtLine;
    for (const auto& [kind, one] : lines)
        if (model.tag == kind) line = one;
    if (!line) return;
    line->setActive(true);
    const bool isPicture = model.tag == "img";
    if (auto* label = line->getBelow<Label>()) label->text = ResearchNotes::Field(model.body, isPicture ? 2 : 1);
    if (isPicture) {
        const std::string address = ResearchNotes::Field(model.body, 1);
        if (auto* image = line->getBelow<LoadImageDelay>()) image->LoadSprite(address);
        if (auto* info = line->getBelow<DocResearchSendPictureInfo>()) {
            info->_pictureName = address;
            if (std::ranges::find(_Infos, info, &Ref<DocResearchSendPictureInfo>::get) == _Infos.end())
                _Infos.emplace_back(info);
        }
    }
    if (!calcurateSize || !bodyRectTr) return;
    Layouts::rebuild(object());
    model.cellSize = bodyRectTr->size().y;
}

void DocResearchCellView::ViewSelected() {
    if (auto* focus = object().getBelow<DocResearchFocus>(); focus && focus->Selectable())
        focus->Selectable()->select();
}

// ---- Decorations

int CellLines::CheckLine(const std::string& text) const {
    return Utf::length(text) > _current ? 1 : 0;
}

void CellLines::onCreated() {
    const size_t kept = 1 + size_t(_tmp ? CheckLine(_tmp->text) : 0);
    for (size_t line = 0; line < _lines.size(); ++line) Show(_lines[line], line < kept);
}

void SetLayoutElement::onCreated() {
    if (_layoutElement && _rectTransform) _layoutElement->minHeight = _rectTransform->size().y;
}
