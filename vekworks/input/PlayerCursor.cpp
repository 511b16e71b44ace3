#include "vekworks/input/PlayerCursor.h"

namespace Vek {

int PlayerCursor::GetSelectedCursorID() const {
    return -1;
}
void PlayerCursor::setSelectedCursor(int value) {
    selectedCursor = value;
}
bool PlayerCursor::IsInWalkMode() const {
    return false;
}
void PlayerCursor::UpdateCursor() {}
void PlayerCursor::DrawCursor() {}
void PlayerCursor::onEnabled() {}
void PlayerCursor::onStart() {}
void PlayerCursor::onDisabled() {}

}
