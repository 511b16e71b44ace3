#pragma once
#include <functional>

namespace Engine {
class ListView;
}

namespace Lists {

/// For rows of different heights: builds each row once so that it can measure itself while `isMeasuring` is set,
/// then shows the list from its start.
void ReloadMeasured(Engine::ListView& list, bool& isMeasuring);
/// Scrolls the row to the middle, or to the start of one that is taller than the view. If there is no such row, it does
/// nothing and doesn't call `onEnd`.
void JumpToMiddle(Engine::ListView* list, int row, float seconds, std::function<void()> onEnd);
/// For keys: scrolls on up or down (-1 or 1) in a row that is taller than the view. False if it ends in sight.
bool ReadOn(Engine::ListView* list, int row, int way);

}
