#include "game/sns/SNSSelectButton.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void SNSSelectButton::onCreated() {
    defaultRightPos = rectOf(*rightButtonGroup).anchoredPosition();
    defaultLeftPos = rectOf(*leftButtonGroup).anchoredPosition();
    HideButtons();
}

void SNSSelectButton::SetShown(bool isShown) const {
    bodyGroup->alpha = isShown;
    bodyGroup->interactable = bodyGroup->blocksPointer = isShown;
}

void SNSSelectButton::ShowButtons(bool right, bool left, bool endTimelineViewed) {
    showSequence.kill(true);
    SetShown(true);
    const Sequence showing;
    const auto comeFromMiddle = [&showing](CanvasGroup& button, bool isThere, Vector2 place, float way) {
        button.object().setActive(isThere);
        button.alpha = 0;
        auto& rect = rectOf(button);
        rect.setAnchoredPosition({place.x - way, place.y});
        showing.join(fadeTo(button, 1, 0.4f)).join(anchorTo<0>(rect, place.x, 0.4f).ease(Ease::OutCubic));
    };
    comeFromMiddle(*rightButtonGroup, right, defaultRightPos, 50);
    comeFromMiddle(*leftButtonGroup, left, endTimelineViewed && !right ? completeLeftPos : defaultLeftPos, -50);
    showSequence = showing.unscaled().boundTo(this);
}
