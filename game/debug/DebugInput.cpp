/*
 * Focuses the start button on enabling, and SelectDefaultObject does so again from onFrame, which
 * retries until defaultSelectTarget is set.
 */
#include "game/debug/DebugInput.h"

#include "game/input/Focus.h"

void DebugInput::onEnabled() {
    BaseInput::onEnabled();
    if (start) SetFocus(&start->object());
}

void DebugInput::onFrame() {
    if (!defaultSelectTarget) SelectDefaultObject();
}

void DebugInput::SelectDefaultObject() {
    if (!start) return;
    defaultSelectTarget = &start->object();
    SetFocus(defaultSelectTarget);
}
