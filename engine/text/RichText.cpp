/*
 * Keeps the quads of a text and builds them again only when something they depend on has changed.
 * `paint` asks for the number of visible characters, which brings the layout up to date through
 * `layout` and marks the quads as stale if it changed. It then compares scale, count, atlas
 * generation and colour with those of the last build, calls `build` if one differs, and draws the
 * shape.
 */
#include "engine/text/RichText.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/text/GlyphAtlas.h"

namespace Engine {

const TextLayout& RichText::layout() const {
    if (layout_.update(text, *this, textBox())) {
        isStale = true;
        // Looks are stored by character, so they outlive a new layout of the same shaping, such as
        // for another box, but not a new shaping.
        if (shapings != layout_.shapings()) looks.clear();
        shapings = layout_.shapings();
        onLayoutChanged.raise();
    }
    return layout_;
}

const RichText::Look& RichText::look(int character) const {
    static const Look plain;
    // The cast turns a negative index into a huge one, so this test covers both ends.
    return static_cast<size_t>(character) < looks.size() ? looks[character] : plain;
}

void RichText::setLook(int character, const Look& look) {
    // Updates the layout first. That may clear `looks`, so it has to happen before they are
    // resized and written.
    const int count = this->count();
    if (character < 0 || character >= count) return;
    if (looks.empty()) looks.resize(count);
    looks[character] = look;
    isStale = true;
}

void RichText::resetLooks() {
    isStale = isStale || !looks.empty();
    looks.clear();
}

void RichText::paint(Painter& painter, const Matrix& place, Colour colour, Colour tint, Material* material) {
    const int count = shownCount();
    if (count == 0) return;

    // The pixel positions of the origin and of one unit to the right and up give the scale and
    // show whether the text is rotated.
    const Vector2 origin = painter.pixelOf(Vector3(place[3]));
    const Vector2 right = painter.pixelOf(Vector3(place[3] + place[0])) - origin;
    const Vector2 up = painter.pixelOf(Vector3(place[3] + place[1])) - origin;
    const float scale = glm::length(up);
    if (!(scale > 0) || !std::isfinite(scale)) return;
    const bool isResting = origin == lastOrigin && scale == lastScale;
    const bool keepsSize = std::abs(scale - lastScale) < scale * 0.001f;
    lastOrigin = origin;
    lastScale = scale;

    // While the scale changes, stretch the existing letters; then draw them at the exact size.
    const float stretch = scale / builtScale;
    // Built at 20 pixels per unit, a growing text is stretched at 25 (1.25) and built again at 27
    // (1.35). When the scale is the same in two successive paints, it is built for exactly that
    // scale.
    const bool needsSize =
        builtScale == 0 || stretch > 1.3f || stretch < 0.6f || (keepsSize && std::abs(stretch - 1) > 0.001f);
    // The generation has to be asked for before `build`, since the first call in a frame may drop
    // the pictures that new quads would point to. The colour is compared without its alpha, so
    // fading a text builds nothing.
    if (isStale || needsSize || count != builtCount || GlyphAtlas::generation() != builtGeneration ||
        withAlpha(colour, 1) != builtColour) {
        if (needsSize) builtScale = scale;
        builtCount = count;
        builtGeneration = GlyphAtlas::generation();
        builtColour = withAlpha(colour, 1);
        isStale = false;
        build(builtScale);
    }

    Matrix snapped = place;
    const bool isUpright = std::abs(up.x) < 0.001f * scale && std::abs(right.y) < 0.001f * scale && right.x > 0;
    if (isResting && isUpright) {  // align to whole pixels, where glyphs are sharpest
        // Pixels are converted to text units: an origin at 100.4 with 2 pixels per unit moves by
        // -0.2. A moving text is not aligned, as it would advance in jumps.
        const Vector2 move = (glm::round(origin) - origin) / Vector2(right.x, up.y);
        snapped = glm::translate(place, Vector3(move, 0));
    }
    tint.a *= colour.a;
    painter.draw(shape, snapped, tint, material);
}

void RichText::build(float pixelsPerUnit) {
    shape.clear();
    for (const TextLayout::Stroke& stroke : layout_.strokes()) addStroke(stroke, builtCount);
    // A glyph for several characters, such as a letter with an accent, appears once the last of
    // them is visible.
    for (const TextLayout::Glyph& glyph : layout_.glyphs())
        if (glyph.end <= builtCount) addGlyph(glyph, pixelsPerUnit);
}

Colour RichText::colourOf(int character, int span) const {
    const Markup::Span& tags = layout_.markup().spans[span];
    // A look's colour replaces that of a tag, while its opacity multiplies whichever applies.
    Colour result = tags.isColoured ? tags.colour : builtColour;
    if (!looks.empty()) {
        const Look& look = looks[character];
        if (look.isColoured) result = look.colour;
        result.a *= look.opacity;
    }
    return result;
}

void RichText::addGlyph(const TextLayout::Glyph& glyph, float pixelsPerUnit) {
    const float wanted = glyph.size * pixelsPerUnit, drawn = GlyphAtlas::roundedSize(wanted);
    // Makes up for the difference between the two sizes: if 300 pixels per em are wanted and 256
    // drawn, the picture is enlarged by 300 / 256.
    const float unitsPerPixel = wanted / drawn / pixelsPerUnit;

    // Snap the pen to the atlas's subpixel steps, and the baseline to whole pixels.
    const float x = std::round(glyph.x * pixelsPerUnit / GlyphAtlas::shiftStep) * GlyphAtlas::shiftStep;
    // Rounding comes before the split: 10.6 becomes 10.5, thus column 10 and shift 0.5, while 10.9
    // becomes column 11 and shift 0.
    const float column = std::floor(x);
    const bool isItalic = italic || layout_.markup().spans[glyph.span].isItalic;
    const GlyphAtlas::Picture& picture =
        GlyphAtlas::find(*glyph.face, glyph.id, {drawn, x - column, glyph.emboldened, isItalic});
    if (!picture.texture) return;
    const Vector2 pen{column / pixelsPerUnit, std::round(glyph.y * pixelsPerUnit) / pixelsPerUnit};
    const Vector2 low = Vector2(picture.place.x, picture.place.y) * unitsPerPixel;
    const Vector2 high = low + Vector2(picture.place.width, picture.place.height) * unitsPerPixel;

    Vector2 corners[4] = {low, {low.x, high.y}, high, {high.x, low.y}};
    for (Vector2& corner : corners) corner += pen;
    if (!looks.empty()) {
        const Look& look = looks[glyph.character];
        const Vector2 middle = layout_.cell(glyph.character).centre();
        const float angle = glm::radians(look.rotation), cosine = std::cos(angle), sine = std::sin(angle);
        for (Vector2& corner : corners) {
            // Scales first, then rotates, then moves, so that the offset is not affected by the
            // other two.
            const Vector2 arm = (corner - middle) * look.scale;
            corner = middle + look.offset + Vector2(arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine);
        }
    }
    const PackedColour colour = packed(colourOf(glyph.character, glyph.span));
    const Rect& uv = picture.uv;
    shape.quad(picture.texture, {{Vector3(corners[0], 0), {uv.x, uv.y}, colour},
                                 {Vector3(corners[1], 0), {uv.x, uv.y + uv.height}, colour},
                                 {Vector3(corners[2], 0), {uv.x + uv.width, uv.y + uv.height}, colour},
                                 {Vector3(corners[3], 0), {uv.x + uv.width, uv.y}, colour}});
}

// Covers the cells of the visible characters, so it grows as they appear. Minimum and maximum are
// needed because cells may run from right to left. If none is visible, `left` stays above `right`
// and nothing is drawn.
void RichText::addStroke(const TextLayout::Stroke& stroke, int count) {
    float left = INFINITY, right = -INFINITY;
    for (int i = stroke.start; i < stroke.end && layout_.unitEnd(i) <= count; ++i) {
        const Rect cell = layout_.cell(i);
        left = std::min(left, cell.x);
        right = std::max(right, cell.x + cell.width);
    }
    if (left < right)
        shape.quad(nullptr, {left, stroke.y - stroke.thickness / 2, right - left, stroke.thickness}, {0, 0, 1, 1},
                   colourOf(stroke.start, stroke.span));
}

}
