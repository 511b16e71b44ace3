#include "game/effects/JoViews.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/common/InPauses.h"

using namespace Engine;

void JoSortingChange::Change(std::string_view layer) const {
    if (auto* canvas = get<Canvas>()) canvas->sortingLayer = SortingLayer::find(layer);
}

void JoView::MoveCenter() {
    AlsoInPauses(anchorTo<1>(rectOf(*this), 0, 0.5f).ease(Ease::OutSine).snapped());
}
