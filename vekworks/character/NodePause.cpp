/*
 * Counts a pause down against the clock, then starts its list once and waits for it.
 */
#include "vekworks/character/NodePause.h"

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionList.h"

namespace Vek {

void NodePause::Start(float seconds, List newList) {
    End();
    isOn = true;
    end = Engine::Time::now() + seconds;
    runList = std::move(newList);
    // Without time to wait, the list starts within this call.
    if (seconds <= 0) Update();
}

bool NodePause::Update() {
    if (Engine::Time::now() < end) return false;
    if (runList) list = std::exchange(runList, nullptr)();
    return isOn && (!list || !list->IsRunning());  // the list may have ended the pause
}

}
