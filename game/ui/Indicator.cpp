/*
 * Lights the dot of the current page. Dots are copied from a template as more pages need them and
 * hidden, not destroyed, when fewer do.
 */
#include "game/ui/Indicator.h"
#include "game/common/Show.h"

using namespace Engine;

void IndicatorDot::ChangeDotState(bool isOn) {
    Show(onObject, isOn);
    if (!onSprite) return;
    // Without an assigned bodyImage, the sprite found at the first change becomes the unlit one.
    if (!bodyImage) {
        bodyImage = get<Image>();
        if (bodyImage) offSprite = bodyImage->sprite;
    }
    if (bodyImage) bodyImage->sprite = isOn ? onSprite : offSprite;
}

void Indicator::SetIndcatorDisplay(int currentPage, int total) {
    // Going from 3 pages to 5 copies two dots; going on to 2 hides three.
    if (std::exchange(totalPage, total) != total) {
        while (dotTemplate && dotParent && int(dotInstances.size()) < total)
            dotInstances.emplace_back(SceneObject::copy(dotTemplate->object(), dotParent).get<IndicatorDot>());
        for (size_t i = 0; i < dotInstances.size(); ++i) Show(dotInstances[i], int(i) < total);
    }
    for (int i = 0; i < std::min(total, int(dotInstances.size())); ++i)
        if (dotInstances[size_t(i)]) dotInstances[size_t(i)]->ChangeDotState(currentPage == i + 1);
}
