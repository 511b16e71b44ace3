/*
 * Fills the cells for the separate kinds of research lines: titles, texts, highlighted lines and
 * pictures. Each SetView takes its words from the model's body and writes them to the label for
 * the present language. All but the title can also report their height in model.cellSize, which
 * stays unchanged if the label or layout they measure is missing.
 */
#include "game/documents/research/DocResearchCells.h"

#include "engine/ui/LayoutGroups.h"
#include "game/common/Show.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/text/FontChangers.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/LocalizeFontSizeChanger.h"
#include "game/text/ZevCommonFunc.h"

using namespace Engine;

void DocResearchCellViewTitle::SetView(DocResearchModel& model, bool /*calcurateSize*/) {
    if (Label* label = LabelOfLanguage(_rubyText, _textAR))
        label->text = ZevCommonFunc::CustomTagReplace(ResearchNotes::Field(model.body, 1));
}

Label* DocResearchCellViewTxt::Write(const std::string& text) {
    Label* label = LabelOfLanguage(_rubyText, _textAR);
    if (!label) return nullptr;
    // Font and size are settled before the text goes in. The caller gets the label back, or null
    // if there is none to write to.
    if (auto* font = label->get<LocalizeFontChanger>()) font->StartProc();
    if (auto* size = label->get<LocalizeFontSizeChanger>()) size->StartProc();
    label->text = text;
    return label;
}

void DocResearchCellViewTxt::Measure(DocResearchModel& model) const {
    const auto* layout = _cellRectTransform ? _cellRectTransform->get<LayoutGroup>() : nullptr;
    if (!layout) return;
    // The preferred height is read after a rebuild, so that it includes the text just written.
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
    // Both labels are emptied, whichever was in use, so the cell doesn't come back with old words.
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
    // A text of one line, or none, gives a cell 124 high. Two or more lines give 144, so a third
    // line adds no further height.
    const Size& size = label->layout().lines().size() < 2 ? oneLine : severalLines;
    if (_textRectTransform) _textRectTransform->setSize(size.text);
    if (_cellRectTransform) _cellRectTransform->setSize(size.plate);
    if (calcurateSize) model.cellSize = size.plate.y;
}

void DocResearchCellViewImg::SetView(DocResearchModel& model, bool calcurateSize) {
    const std::string address = ResearchNotes::Field(model.body, 1);
    Write(ZevCommonFunc::CustomTagReplace(ResearchNotes::Behind(model.body, 2)));
    // For another kind the name is emptied, or a cell that is filled again would still refer to
    // its former picture.
    if (_info) _info->_pictureName = model.tag == "img" ? address : "";
    // A call that only measures loads no picture; the height comes from the layout group alone.
    if (calcurateSize)
        Measure(model);
    else
        picture.Show(*this, pictureImage, address);
}
