#include "game/hud/AwayInPause.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"

void AwayInPause::onEnabled() {
    hear(Vek::EventManager::OnEnterGameState, &AwayInPause::Fade);
    if (auto* group = get<Engine::CanvasGroup>())
        group->alpha = Vek::Present::state() == Vek::GameState::Paused ? 0 : 1;
}

void AwayInPause::Fade(Vek::GameState state) {
    auto* group = get<Engine::CanvasGroup>();
    if (!group) return;
    Engine::Tweens::kill(group);
    Engine::fadeTo(*group, state == Vek::GameState::Paused ? 0 : 1, 0.15f).unscaled();
}
