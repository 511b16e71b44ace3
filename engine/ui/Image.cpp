#include "engine/ui/Image.h"

#include "engine/picture/SpriteRenderer.h"

namespace Engine {

void Image::setNativeSize() {
    if (sprite) rectTransform().setSize(sprite->size() * unitsPerPixel);
}

Rect Image::place(const Sprite* shown) const {
    Rect area = rect();
    if (!keepsAspect || !shown || shown->size().y <= 0 || area.height <= 0) return area;
    const float aspect = shown->size().x / shown->size().y;
    const Vector2 middle = area.centre();
    if (area.width / area.height > aspect)
        area.width = area.height * aspect;
    else
        area.height = area.width / aspect;
    return {middle.x - area.width / 2, middle.y - area.height / 2, area.width, area.height};
}

bool Image::covers(Vector2 point) const {
    const Rect area = rect();
    if (!isRound) return area.contains(point);
    return glm::length((point - area.centre()) / Vector2(area.width, area.height)) <= 0.5f;
}

const Shape* Image::shape() {
    const Sprite* shown = stateSprite ? stateSprite.get() : sprite.get();
    Look look{.place = place(shown), .filled = clamp01(filled), .filledFrom = filledFrom};
    if (shown) {
        const Borders& edges = shown->borders;
        look.texture = shown->picture();
        look.uv = shown->uv();
        look.borders = {edges.left, edges.bottom, edges.right, edges.top};
        look.mode = mode;
        look.unitsPerPixel = unitsPerPixel;
        look.flipX = flipX;
        look.flipY = flipY;
    }
    if (!(look == built)) {
        built = look;
        build(shown);
    }
    return &shape_;
}

void Image::build(const Sprite* shown) {
    shape_.clear();
    const Rect& place = built.place;
    if (built.mode == Mode::Simple || !built.texture)
        shape_.quad(built.texture, place, built.uv);
    else
        addSliced(shape_, *shown, place, unitsPerPixel, {}, mode == Mode::Tiled);

    const Vector2 middle = place.centre();
    for (Vertex& vertex : shape_.vertices()) {
        if (flipX) vertex.position.x = 2 * middle.x - vertex.position.x;
        if (flipY) vertex.position.y = 2 * middle.y - vertex.position.y;
    }
    if (built.filled >= 1) return;
    if (built.filled <= 0) return shape_.clear();

    // Clip each quad at the edge of the visible part.
    const int axis = filledFrom == Side::Left || filledFrom == Side::Right ? 0 : 1;
    const float start = axis == 0 ? place.x : place.y, length = axis == 0 ? place.width : place.height;
    const bool fromStart = filledFrom == Side::Left || filledFrom == Side::Bottom;
    const float edge = start + length * (fromStart ? built.filled : 1 - built.filled);
    const auto vertices = shape_.vertices();
    for (size_t quad = 0; quad + 3 < vertices.size(); quad += 4) {
        const Vertex low = vertices[quad], high = vertices[quad + 2];
        const float from = low.position[axis], way = high.position[axis] - from;
        for (size_t corner = quad; corner < quad + 4; ++corner) {
            float& at = vertices[corner].position[axis];
            at = fromStart ? std::min(at, edge) : std::max(at, edge);
            const float part = way == 0 ? 0 : (at - from) / way;
            vertices[corner].uv[axis] = lerp(low.uv[axis], high.uv[axis], clamp01(part));
        }
    }
}

void Image::draw(Painter& painter, const Matrix& place, Colour tint) {
    // Without the picture that it had, it doesn't become a plain colour.
    const bool isGone = sprite.isLost() || (sprite && sprite->texture.isLost());
    tint = tint * colour;
    if (tint.a > 0 && !isGone) painter.draw(*shape(), place, tint, materialInUse());
}

void RawImage::setNativeSize() {
    if (texture) rectTransform().setSize({preferredWidth(), preferredHeight()});
}

void RawImage::draw(Painter& painter, const Matrix& place, Colour tint) {
    tint = tint * colour;
    if (tint.a <= 0 || texture.isLost()) return;
    const PackedColour packedTint = packed(tint);
    const Rect area = rect();
    const float right = area.x + area.width, top = area.y + area.height;
    const float uvRight = uv.x + uv.width, uvTop = uv.y + uv.height;
    painter.draw(texture,
                 {{{area.x, area.y, 0}, {uv.x, uv.y}, packedTint},
                  {{area.x, top, 0}, {uv.x, uvTop}, packedTint},
                  {{right, top, 0}, {uvRight, uvTop}, packedTint},
                  {{right, area.y, 0}, {uvRight, uv.y}, packedTint}},
                 place, materialInUse());
}

}
