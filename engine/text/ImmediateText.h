#pragma once
#include "engine/text/TextLayout.h"

/// Letters in the immediate pass (engine/picture/Immediate.h), among the rest of what is drawn there. A text that
/// is the same as in the last frame is not laid out again.
namespace Engine::Immediate {

/// In pixels from the upper left of the screen.
void text(Rect place, const std::string& text, const TextStyle& style, Colour colour = {});
/// What it takes, on lines no longer than that.
Vector2 sizeOfText(const std::string& text, const TextStyle& style, float maxWidth);

void endTexts();  // for the loop

}
