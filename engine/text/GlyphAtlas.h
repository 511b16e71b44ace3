#pragma once
#include "engine/core/Math.h"
#include "engine/text/FontFace.h"

namespace Engine {
class Texture;
}

/// Glyph pictures, rendered once for each size in which they are shown.
namespace Engine::GlyphAtlas {

struct Picture {
    const Texture* texture = nullptr;  // null for a blank
    Rect uv;                           // the height is negative, since rows go from top to bottom here
    Rect place;                        // in pixels, relative to the pen
};

/// Sizes and subpixel shifts are rounded to these steps, so that fewer pictures are needed.
constexpr float sizeStep = 0.25f, shiftStep = 0.25f;
constexpr float largest = 256;  // pixels per em; larger text is scaled up from this
float roundedSize(float pixelsPerEm);

const Picture& find(FontFace& face, uint32_t glyph, const GlyphForm& form);

/// Changes when old pictures have been dropped, which happens only at the first call in a frame.
int generation();
void end();

}
