#pragma once
#include "engine/core/Math.h"
#include "engine/text/FontFace.h"

namespace Engine {
class Texture;
}

/// Pictures of glyphs, drawn once at each size they are seen in.
namespace Engine::GlyphAtlas {

struct Picture {
    const Texture* texture = nullptr;  // none for a blank
    Rect uv;                           // its height is negative, as texture rows go down here
    Rect place;                        // in pixels, from the pen
};

/// Sizes and shifts come in steps, so that few pictures serve all places.
constexpr float sizeStep = 0.25f, shiftStep = 0.25f;
constexpr float largest = 256;  // pixels an em; beyond it the largest is stretched
float roundedSize(float pixelsPerEm);

const Picture& find(FontFace& face, uint32_t glyph, const GlyphForm& form);

/// Changes when earlier pictures are gone, at most at the first call in a frame.
int generation();
void end();

}
