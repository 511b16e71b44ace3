#include "game/settings/BootupUtil.h"

#include "engine/platform/Screen.h"

void Qarn::Bootup::BootupUtil::setTargetFrameRate() {
    const bool isSlow = Engine::Screen::refreshRate().value() <= 62;  // an unknown rate counts as fast
    Engine::Screen::setVerticalSync(isSlow ? 1 : 0);
    Engine::Screen::setFrameRate(60);
}
