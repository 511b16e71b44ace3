#include "game/ui/CanvasPanelMove.h"

#include "engine/motion/Tweens.h"
#include "game/common/InPauses.h"

using namespace Engine;

namespace {

Tween closeAcross(RectTransform& panel, float seconds) {
    return AlsoInPauses(sizeTo<0>(panel, 0, seconds).ease(Ease::InSine).replacing("width"));
}

}

void CanvasPanelMove::MoveX() {
    AlsoInPauses(anchorTo<0>(rectOf(*this), move_x, duration).ease(Ease::Linear).snapped().replacing("x"));
}

void CanvasPanelMove::SizeXZero() {
    closeAcross(rectOf(*this), duration);
}

void CanvasPanelMoveY::MoveX() {
    AlsoInPauses(anchorTo<1>(rectOf(*this), move_y, duration).ease(Ease::Linear).snapped().replacing("y"));
}

void CanvasPanelMoveY::SizeXZero() {
    closeAcross(rectOf(*this), duration);
}
