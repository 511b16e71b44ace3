#include "engine/picture/Sprite.h"

#include "engine/picture/Texture.h"

namespace Engine {

const Texture* Sprite::picture() const {
    return texture;
}

Rect Sprite::pixels() const {
    if (area.width > 0 && area.height > 0) return area;
    const Texture* whole = picture();
    return whole ? Rect{0, 0, float(whole->width()), float(whole->height())} : Rect{};
}

Rect Sprite::uv() const {
    const Texture* whole = picture();
    if (!whole || area.width <= 0 || area.height <= 0) return {0, 0, 1, 1};
    const float width = float(whole->width()), height = float(whole->height());
    return {area.x / width, area.y / height, area.width / width, area.height / height};
}

Rect Sprite::bounds() const {
    const Vector2 units = size() / pixelsPerUnit;
    return {-pivot.x * units.x, -pivot.y * units.y, units.x, units.y};
}

}
