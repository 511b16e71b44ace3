#include "game/hud/HeldButtons.h"

#include <utility>

#include "game/hud/InGameInfoCell.h"
#include "vekworks/core/Hold.h"

using Engine::Button;

void HeldButtons::Update(const Engine::SceneObject& hud) {
    if (!Vek::Hold::isAny()) {
        for (Button* button : std::exchange(off, {}))
            if (button) button->setEnabled(true);
    } else if (off.empty()) {
        for (Button* button : hud.getAllBelow<Button>(true))
            if (button->isEnabled() && !button->object().getAbove<InGameInfoCell>()) off.emplace_back(button);
        for (Button* button : off) button->setEnabled(false);
    }
}
