#include "engine/ui/Button.h"

namespace Engine {

void Button::click() {
    const std::vector<Call> present = calls;  // a listener may destroy this button
    onClick.raise();
    for (const Call& call : present) call.run();
    onAnyClick.raise();
}

void Button::onPointerClick(PointerEvent& event) {
    if (event.button == 0 && isInteractable()) click();
}

void Button::onSubmit() {
    if (!isInteractable()) return;
    flash();
    click();
}

}
