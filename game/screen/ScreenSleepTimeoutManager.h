#pragma once
#include <string>
#include <vector>

#include "game/common/Singleton.h"

namespace Vek {
class Menu;
}

namespace Qarn {

/// Keeps the screen from going dark while there is something to read or to watch. Whoever shows it asks anew each
/// frame.
class ScreenSleepTimeoutManager : public PersistentSingleton<ScreenSleepTimeoutManager> {
public:
    COMPONENT(ScreenSleepTimeoutManager)

    static void OnAfterSceneLoadRuntimeMethod();

    /// For this frame and the next.
    void RequestAntiSleep(const std::string& reason);
    static void GetMenus(std::vector<Vek::Menu*>& outList);

    void onFrame() override;

private:
    struct Item {
        std::string key;  // the frame it was asked in, and why
        int frame;        // how many more it lasts
    };
    std::vector<Item> requestedItems;
};

}
