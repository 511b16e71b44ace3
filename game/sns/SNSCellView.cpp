/*
 * Shows a post in a row of the older screen and measures how high the row must be. SetData fills
 * in the content, lays it out and fits the panels; with calculateLayout it also writes the height
 * back into the data. A refresh repeats only the fitting and the selection image.
 */
#include "game/sns/SNSCellView.h"

#include "engine/ui/Canvas.h"
#include "game/common/Show.h"

using namespace Engine;

namespace {

/// Sets the panel's height to that of its visible content.
void fit(RectTransform* panel) {
    if (!panel) return;
    float height = 0;
    for (const SceneObject* child : panel->object().children())
        if (child->isActiveSelf())
            if (auto* rect = dynamic_cast<RectTransform*>(&child->transform())) height += rect->size().y;
    panel->setHeight(height);
}

}

void SNSCellView::SetData(SNSData& data, bool calculateLayout) {
    // Only the address is kept, so the data must outlive its use by this cell.
    _data = &data;
    tweet->text = data.someText;
    if (account && !data.isReply) account->text = data.name;
    if (photo) {
        photo->object().setActive(data.photo);
        photo->sprite = data.photo;
    }
    Show(talk, data.isTalk);
    Layouts::rebuild(object());  // its text may have just grown
    RefreshCellView();
    if (!calculateLayout) return;
    // The panels have just changed their heights, so the layout is done again before measuring.
    Layouts::rebuild(object());
    // A text of 40, an offset of -10 and children of 20 and 30 give 40 + 10 + 50 = 100.
    data.cellSize = tweet->preferredHeight() - rectOffset;
    if (cellTrans)
        for (const SceneObject* child : cellTrans->object().children())
            if (auto* rect = dynamic_cast<RectTransform*>(&child->transform())) data.cellSize += rect->size().y;
}

void SNSCellView::RefreshCellView() {
    if (!_data) return;
    fit(body_panel);
    fit(image_panel);
    if (backgroundImage) backgroundImage->sprite = _data->isSelected ? selectedImage : unselectedImage;
}
