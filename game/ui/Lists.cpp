/*
 * Loads and scrolls lists whose rows differ in height. The two scrolling functions turn the length
 * of a row and the height of the view into offsets for jumpTo.
 */
#include "game/ui/Lists.h"

#include <algorithm>
#include <limits>

#include "engine/ui/ListView.h"

using namespace Engine;

/// In an endless view, reload() builds each row once.
void Lists::ReloadMeasured(ListView& list, bool& isMeasuring) {
    auto& view = rectOf(list);
    const Vector2 size = view.sizeDelta();
    view.setHeight(std::numeric_limits<float>::max());
    isMeasuring = true;
    list.reload();
    // The old size must be back before the second reload, or that would build all rows again.
    view.setSizeDelta(size);
    isMeasuring = false;
    list.reload();
}

namespace {

float lengthOf(const ListView& list, int row) {
    // The last row has no next one to measure against, so the end of the content without its
    // margin counts.
    const bool isLast = row + 1 == list.count();
    const float end = isLast ? rectOf(*list.content).size().y - list.margins.y : list.start(row + 1) - list.spacing;
    return end - list.start(row);
}

}

void Lists::JumpToMiddle(ListView* list, int row, float seconds, std::function<void()> onEnd) {
    if (!list || row < 0 || row >= list->count()) return;
    const float place = lengthOf(*list, row) > rectOf(*list).size().y ? 0 : 0.5f;
    list->jumpTo(row, {.cellOffset = place,
                       .viewOffset = place,
                       .seconds = seconds,
                       .ease = Ease::InQuad,
                       .onEnd = std::move(onEnd)});
}

bool Lists::ReadOn(ListView* list, int row, int way) {
    const ListCell* cell = list ? list->cell(row) : nullptr;
    if (!cell) return false;
    const float height = cell->rectTransform().size().y, view = rectOf(*list).size().y;
    // In a row of 1000 with a view of 400, scrolled in by 100, 500 remain below. The step is 320,
    // so cellOffset becomes 0.42. Upwards only 100 remain, which gives 0.
    const float past = list->scroll() - list->start(row), rest = way < 0 ? past : height - past - view;
    if (height <= view || rest < 1) return false;
    const float step = std::min(rest, 0.8f * view);
    list->jumpTo(row, {.cellOffset = (past + float(way) * step) / height, .withSpacing = false, .seconds = 0.1f});
    return true;
}
