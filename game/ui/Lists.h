#pragma once
#include <functional>

namespace Engine {
class ListView;
}

namespace Lists {

/// For rows that differ in height: builds each of them once, so that it can note its own while `isMeasuring` says
/// so, and then shows the list from its start.
void ReloadMeasured(Engine::ListView& list, bool& isMeasuring);
/// Brings the row into the middle. One that the list doesn't have moves nothing and calls nobody.
void JumpToMiddle(Engine::ListView* list, int row, float seconds, std::function<void()> onEnd);

}
