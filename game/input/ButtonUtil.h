#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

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

/// The group that fades the control in and out, on the object above it. Null if there is none.
inline const Engine::CanvasGroup* GroupAbove(const Engine::Selectable* control) {
    const Engine::SceneObject* parent = control ? control->object().parent() : nullptr;
    return parent ? parent->get<Engine::CanvasGroup>() : nullptr;
}

}
