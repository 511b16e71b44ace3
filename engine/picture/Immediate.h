#pragma once
#include "engine/frame/Event.h"
#include "engine/picture/Texture.h"

namespace Engine {
class Painter;
}

/// Drawing without objects, over everything else in the picture. All of it is called inside onDraw, each frame
/// anew, and shows in the order of the calls; places are pixels from the upper left of the screen.
///
/// Dear ImGui's functions can be called there too. Its windows lie over the rest, so that they can be used while
/// the picture fades. Fonts may be added to it between frames.
namespace Engine::Immediate {

extern Event<> onDraw;

/// A texture shows all of itself. Nothing is drawn of a sprite whose texture is missing.
void picture(Rect place, const Sprite& sprite, Colour tint = {});
void fill(Rect place, Colour colour);
void line(Vector2 from, Vector2 to, Colour colour, float width = 1);

/// For what paints itself; none outside onDraw.
Painter* painter();

/// Whether one of those windows lies there, a place from the lower left, or somebody writes in one.
bool covers(Vector2 position);
bool hasKeyboard();

// For the pipeline.
void draw(Painter& painter);
void end();

}
