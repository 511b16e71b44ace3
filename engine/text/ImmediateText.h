#pragma once
#include "engine/text/TextLayout.h"

/// Text for immediate-mode drawing (engine/picture/Immediate.h). A text that is the same as in the last frame is
/// not laid out again.
namespace Engine::Immediate {

/// In pixels from the top left of the screen.
void text(Rect place, const std::string& text, const TextStyle& style, Colour colour = {});
/// The size it needs, wrapped at `maxWidth`.
Vector2 sizeOfText(const std::string& text, const TextStyle& style, float maxWidth);

void endTexts();  // for the loop

}
