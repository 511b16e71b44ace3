#pragma once
#include "engine/ui/Button.h"

namespace ButtonUtil {

/// True if it is visible, whether it reacts or not. False for null.
inline bool IsVisible(const Engine::Selectable* button) {
    return button && button->isActive();
}

}
