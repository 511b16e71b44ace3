#include "game/ui/Lists.h"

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
    view.setSizeDelta(size);
    isMeasuring = false;
    list.reload();
}

void Lists::JumpToMiddle(ListView* list, int row, float seconds, std::function<void()> onEnd) {
    if (!list || row < 0 || row >= list->count()) return;
    list->jumpTo(row, {.cellOffset = 0.5f,
                       .viewOffset = 0.5f,
                       .seconds = seconds,
                       .ease = Ease::InQuad,
                       .onEnd = std::move(onEnd)});
}
