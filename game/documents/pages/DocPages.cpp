#include "game/documents/pages/DocPages.h"

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

// ---- Pictures

void DocPictureCellView::SetView(const std::string& pictureKey, const std::string& body) {
    Label* words = LabelOfLanguage(bodyText, bodyTextAR);
    if (!words) return;
    words->text = body;
    picture.Show(*this, pictureImage, pictureKey);
    SetLayout(*words);
}

void DocPictureCellView::SetLayout(Label& words) {
    constexpr float margins = 54;  // above, between and below the two
    const float above = pictureImage ? pictureImage->rectTransform().size().y : 0, text = words.preferredHeight();
    words.rectTransform().setHeight(text);
    rectTransform().setHeight(above + text + margins);
}

void DocPictureScroller::SetContent() {
    models.clear();
    for (Vek::InvItem* item : HeldDocuments::OfKind(DocumentKind::Picture, true))
        models.push_back({.pictureKey = ItemValues::Stored(*item, ItemProperty::Title),
                          .body = ItemValues::Text(*item, ItemProperty::Body),
                          .order = ItemValues::Number(*item, ItemProperty::Order)});
    if (listView) Lists::ReloadMeasured(*listView, calcurateCellSize);
}

void DocPictureScroller::Fill(DocPictureCellView& cell, int row) {
    DocPictureModel& model = models[size_t(row)];
    cell.SetView(model.pictureKey, model.body);
    if (calcurateCellSize) model.cellSize = cell.rectTransform().size().y;
}

void DocPicture::Init() {
    if (scroller) scroller->Init();
}

void DocPicture::ShowTab() {
    object().setActive(true);
    if (scroller) scroller->SetContent();
    Show(true);
}

// ---- The diary

void DocDiaryCellView::SetView(const std::string& title, const std::string& body) {
    if (Label* label = LabelOfLanguage(titleText, titleTextAR)) label->text = title;
    if (Label* label = LabelOfLanguage(bodyText, bodyTextAR)) label->text = body;
}

void DocDiaryScroller::SetView() {
    models.clear();
    for (Vek::InvItem* item : HeldDocuments::OfKind(DocumentKind::Diary, true))
        models.push_back({.title = ItemValues::Shown(*item, ItemProperty::Title),
                          .body = ItemValues::Shown(*item, ItemProperty::Body),
                          .order = ItemValues::Number(*item, ItemProperty::Order)});
    Reload();
}

void DocDiaryScroller::Fill(DocDiaryCellView& cell, int row) {
    const DocDiaryModel& page = models[size_t(row)];
    cell.SetView(page.title, page.body);
}

void DocDiary::Init() {
    if (scroller) scroller->Init();
}

void DocDiary::ShowTab() {
    object().setActive(true);
    if (scroller) scroller->SetView();
    Show(true);
}
