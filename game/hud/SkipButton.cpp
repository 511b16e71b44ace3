#include "game/hud/SkipButton.h"

#include "engine/frame/Stream.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"

void SkipButton::onStart() {
    auto* button = get<Engine::Button>();
    if (!button) return;
    Engine::Stream(button->onClick).throttle(1).listen(this, [] {
        if (Vek::ActionListManager* lists = Vek::KickStarter::actionListManager()) lists->EndCutscene();
    });
}

void SkipIndicator::onStart() {
    Show(IsSet(Variable::WasReadBefore) || IsSet("IsClear", true));
}

/// The setting applies only to one scene.
void SkipIndicator::onDestroyed() {
    SetFlag(Variable::WasReadBefore, false);
}

void SkipIndicator::Show(bool isOffered) {
    if (!_button) return;
    _button->object().setActive(isOffered);
    _button->setEnabled(isOffered);
}
