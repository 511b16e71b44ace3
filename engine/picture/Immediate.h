#pragma once
#include "engine/frame/Event.h"
#include "engine/picture/Texture.h"

namespace Engine {
class Painter;
}

/// Immediate-mode drawing over the whole picture. Call these functions in a listener of onDraw, anew in each frame.
/// Later calls draw on top; coordinates are pixels from the top left of the screen.
///
/// You can call Dear ImGui's functions there too. Its windows lie on top of everything else, so they stay usable
/// while the picture fades. Add fonts only between frames.
namespace Engine::Immediate {

extern Event<> onDraw;

/// Stretches the sprite over `place`. One without a texture draws nothing.
void picture(Rect place, const Sprite& sprite, Colour tint = {});
void fill(Rect place, Colour colour);
void line(Vector2 from, Vector2 to, Colour colour, float width = 1);

/// For code that paints by itself; null outside onDraw.
Painter* painter();

/// True if an ImGui window lies at this point (pixels from the bottom left).
bool covers(Vector2 position);
bool hasKeyboard();  // the player is typing in an ImGui window

// For the pipeline
void draw(Painter& painter);
void end();

}
