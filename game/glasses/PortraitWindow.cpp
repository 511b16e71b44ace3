#include "game/glasses/PortraitWindow.h"

#include "game/glasses/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "vekworks/menu/Menu.h"

Vek::Menu* PortraitWindow::SpeechWindow() {
    const IntractIconManager* manager = IntractIconManager::s_Instance();
    return manager && manager->speechbuf && manager->speechbuf->runtimeCanvas ? manager->speechbuf.get() : nullptr;
}

void PortraitWindow::RemoveSpeechWindow() {
    const auto old = std::exchange(speechbuf, nullptr);
    if (old && old->runtimeCanvas) Engine::destroyNow(&old->runtimeCanvas->object());
}

bool PortraitWindow::IsSpeechWindowOn() {
    const Vek::Menu* window = SpeechWindow();
    return (window && window->IsOn()) || IsMenuOn("SubtitlesBG");
}
