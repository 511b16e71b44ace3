#pragma once
#include "engine/ui/Button.h"

namespace ButtonUtil {

/// True if it is visible, whether it reacts or not. False for null.
inline bool IsVisible(const Engine::Selectable* button) {
    return button && button->isActive();
}

// These do nothing for null.
inline void Click(Engine::Button* button) {
    if (button) button->click();
}
inline void Focus(Engine::Selectable* control) {
    if (control) control->select();
}

}
