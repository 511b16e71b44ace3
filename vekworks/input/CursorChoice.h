#pragma once

namespace Engine {
class Texture;
}

namespace Vek {

class CursorIconBase;

/// What the cursor looks like: an icon, an item that has none, or nothing.
struct CursorPicture {
    CursorIconBase* icon = nullptr;
    CursorIconBase* lookIcon = nullptr;  // beside the other one
    bool isAnimated = true;
    Engine::Texture* item = nullptr;
    Engine::Texture* pulsing = nullptr;  // appears and vanishes over the item
    bool replacesPointer = false;        // the system's, which else is visible if the game has no main cursor

    explicit operator bool() const { return icon || item; }
};

/// Chooses PlayerCursor's icon by what the player does and points at. These only look and change nothing.
namespace CursorChoice {

/// What is selected now: see PlayerCursor::GetSelectedCursor.
int selection();
/// Tells the player what a click will do.
CursorPicture picture();

}

}
