#include "game/hud/AwayInPause.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/menu/FrontScreen.h"

bool AwayInPause::IsCovered() const {
    return Vek::Present::state() == Vek::GameState::Paused || Vek::FrontScreen::Covers(*this);
}

void AwayInPause::onEnabled() {
    isAway = IsCovered();
    if (auto* group = get<Engine::CanvasGroup>()) group->alpha = isAway ? 0 : 1;
}

void AwayInPause::onFrame() {
    const bool wasAway = std::exchange(isAway, IsCovered());
    auto* group = get<Engine::CanvasGroup>();
    if (group && isAway != wasAway) Engine::fadeTo(*group, isAway ? 0 : 1, 0.15f).unscaled();
}
