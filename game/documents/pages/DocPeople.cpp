#include "game/documents/pages/DocPeople.h"

#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/ZevCommonFunc.h"

using namespace Engine;

DocPeopleModel DocPeopleModel::Of(Vek::InvItem& person) {
    return {.invId = person.id,
            .name = ZevCommonFunc::CustomTagReplace(ItemValues::Name(person)),
            .age = ItemValues::Shown(person, ItemProperty::Text),
            .job = ItemValues::Shown(person, ItemProperty::Job),
            .memo = ItemValues::Shown(person, ItemProperty::Person),
            .picture = person.tex,
            .order = ItemValues::Number(person, ItemProperty::Order)};
}

void DocPeopleIndexCellView::SetView(const std::string& title, bool selected, bool showUpperLine) {
    if (buttonLabel) buttonLabel->text = title;
    Show(line_upper, showUpperLine);
    ChangeSelectedState(selected);
}

void DocPeopleIndexCellView::ChangeSelectedState(bool selected) {
    if (buttonLabel) buttonLabel->bold = selected;
    if (!selectedCursor) return;
    if (selected)
        selectedCursor->ShowCursor();
    else
        selectedCursor->HideCursor();
}

void DocPeopleIndexScroller::SetContent() {
    models.clear();
    for (Vek::InvItem* person : HeldDocuments::OfKind(DocumentKind::Person))
        models.push_back(DocPeopleModel::Of(*person));
    Show();
}

void DocPeopleIndexScroller::Translate() {
    const int row = selected();
    SetContent();
    if (row >= int(models.size())) return;
    Mark(row);
    onChosen.raise(models[size_t(row)]);
}

void DocPeopleIndexScroller::Fill(DocPeopleIndexCellView& cell, int row) {
    cell.SetView(models[size_t(row)].name, row == selected(), row == 0);
}

void DocPeopleIndexScroller::Open(int row) {
    onChosen.raise(models[size_t(row)]);
    VekSoundSupporter::PlayCue("DocSelect");
}

void DocPeopleDetail::ShowDetail(const DocPeopleModel& person) {
    const std::pair<Label*, const std::string*> texts[] = {
        {nameText, &person.name}, {jobText, &person.job}, {ageText, &person.age}, {memoText, &person.memo}};
    for (const auto& [label, text] : texts)
        if (label) label->text = *text;
    if (!pictureImage) return;
    pictureImage->texture = person.picture;
    pictureImage->setEnabled(person.picture);
}

void DocPeople::Init() {
    if (!indexScroller) return;
    indexScroller->Init();
    indexScroller->onChosen.add(this, [this](const DocPeopleModel& person) { ShowDetail(person); });
}

void DocPeople::ShowDetail(const DocPeopleModel& person) {
    if (detail) detail->ShowDetail(person);
}

void DocPeople::ShowTab() {
    if (!indexScroller) return;
    object().setActive(true);
    indexScroller->SetContent();
    const auto& people = indexScroller->Models();
    if (!people.empty()) ShowDetail(people.front());
    if (detailGroup) detailGroup->alpha = people.empty() ? 0 : 1;
    Show(true);
}
