#pragma once
#include "engine/ui/Button.h"

namespace ButtonUtil {

/// It is there to be pressed, whether it reacts or not. False for none.
inline bool IsVisible(const Engine::Selectable* button) {
    return button && button->isActive();
}

}
