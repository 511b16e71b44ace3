#include "game/hud/IntractIconManager.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

void IntractIconManager::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject::make("IntractIconManager").add<IntractIconManager>();
}

IntractIconManager& IntractIconManager::Instance() {
    if (!s_Instance()) OnAfterSceneLoadRuntimeMethod();
    return *s_Instance();
}

Vek::Menu* IntractIconManager::SpeechWindow() {
    const IntractIconManager* manager = s_Instance();
    return manager && manager->speechbuf && manager->speechbuf->runtimeCanvas ? manager->speechbuf.get() : nullptr;
}

bool IntractIconManager::IsSpeechWindowOn() {
    const Vek::Menu* window = SpeechWindow();
    bool isOn = window && window->IsOn();
    if (const Vek::PlayerMenus* menus = Vek::KickStarter::playerMenus())
        menus->EachMenu(
            [&](const Vek::Menu& menu) { isOn = isOn || (menu.title == "SubtitlesBG" && menu.IsOn()); });
    return isOn;
}
