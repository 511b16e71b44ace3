#include "game/ui/CustomVerticalLayoutGroup.h"

using namespace Engine;

Length CustomVerticalLayoutGroup::measure(int axis, std::span<LayoutItem> items) {
    if (axis == 0) return {};
    for (const LayoutItem& item : items) item.rect->setSizeDelta({item.rect->sizeDelta().x, childHeight});
    // On purpose with a spacing below the last one.
    const float height = padding.top + float(items.size()) * (childHeight + spacing) + padding.bottom;
    return {height, height};
}

void CustomVerticalLayoutGroup::arrange(int axis, std::span<LayoutItem> items) {
    if (axis == 0) return;
    float y = padding.top;
    for (LayoutItem& item : items) {
        place(item, axis, y);
        y += item.rect->size().y + spacing;
    }
}
