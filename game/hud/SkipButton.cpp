#include "game/hud/SkipButton.h"

#include "engine/frame/Stream.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/variables/GlobalVariables.h"

using Vek::GlobalVariables;

namespace {
constexpr int wasReadBefore = 33;  // variable
}

void SkipButton::onStart() {
    auto* button = get<Engine::Button>();
    if (!button) return;
    Engine::Stream(button->onClick).throttle(1).listen(this, [] {
        if (Vek::ActionListManager* lists = Vek::KickStarter::actionListManager()) lists->EndCutscene();
    });
}

void SkipIndicator::onStart() {
    show(GlobalVariables::GetBooleanValue(wasReadBefore, true) || IsSet("IsClear", true));
}

/// For one scene alone.
void SkipIndicator::onDestroyed() {
    GlobalVariables::SetBooleanValue(wasReadBefore, false, true);
}

void SkipIndicator::show(bool isOffered) {
    if (!_button) return;
    _button->object().setActive(isOffered);
    _button->setEnabled(isOffered);
}
