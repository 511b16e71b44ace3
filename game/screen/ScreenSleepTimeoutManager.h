#pragma once
#include <string>
#include <vector>

#include "game/common/Singleton.h"

namespace Vek {
class Menu;
}

namespace Qarn {

/// Keeps the screen on while there is something to read or watch. Whoever shows it must request this in every
/// frame.
class ScreenSleepTimeoutManager : public PersistentSingleton<ScreenSleepTimeoutManager> {
public:
    COMPONENT(ScreenSleepTimeoutManager)

    static void OnAfterSceneLoadRuntimeMethod();

    /// For this frame and the next. `reason` tells readers of the code who asks.
    void RequestAntiSleep(const std::string& reason);
    /// All menus, and the portrait window while it is open.
    static void GetMenus(std::vector<Vek::Menu*>& outList);

    void onFrame() override;
    void onDestroyed() override;

private:
    int frames = 0;  // in which the screen stays on
};

}
