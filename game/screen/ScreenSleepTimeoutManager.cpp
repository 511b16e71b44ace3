/*
 * Runs a short countdown that keeps the screen awake. RequestAntiSleep restarts it, and onFrame
 * counts it down and passes the result to the platform. onFrame also makes a request of its own
 * while action lists block gameplay and no subtitle menu is on.
 */
#include "game/screen/ScreenSleepTimeoutManager.h"

#include <algorithm>

#include "engine/platform/Screen.h"
#include "game/glasses/IntractIconManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Qarn {

using Vek::KickStarter;

void ScreenSleepTimeoutManager::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject::make("ScreenSleepTimeoutManager").add<ScreenSleepTimeoutManager>();
}

void ScreenSleepTimeoutManager::RequestAntiSleep(const std::string& /*reason*/) {
    frames = 2;
}

void ScreenSleepTimeoutManager::GetMenus(std::vector<Vek::Menu*>& outList) {
    outList = Vek::PlayerMenus::GetMenus(true);
    if (Vek::Menu* window = IntractIconManager::SpeechWindow()) outList.push_back(window);
}

namespace {

/// Subtitles make their own requests.
bool areSubtitlesOn() {
    std::vector<Vek::Menu*> menus;
    ScreenSleepTimeoutManager::GetMenus(menus);
    return std::ranges::any_of(menus, [](const Vek::Menu* menu) {
        return (menu->title == "SubtitlesBG" || menu->title == "Subtitles") && menu->IsOn();
    });
}

}

void ScreenSleepTimeoutManager::onFrame() {
    const Vek::ActionListManager* lists = KickStarter::actionListManager();
    if (lists && lists->IsGameplayBlocked() && !areSubtitlesOn()) RequestAntiSleep("ScreenSleepTimeoutManager_1");
    // After a request, the next call makes this 1 and forbids sleep, and the one after makes it 0
    // and allows it. Requests in every frame keep it from reaching 0.
    if (frames > 0) Engine::Screen::setMaySleep(--frames == 0);
}

void ScreenSleepTimeoutManager::onDestroyed() {
    // No later frame would finish the countdown and allow sleep again.
    if (frames > 0) Engine::Screen::setMaySleep(true);
    PersistentSingleton::onDestroyed();
}

}
