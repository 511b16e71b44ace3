#pragma once
#include "engine/picture/Texture.h"
#include "engine/ui/Graphic.h"

namespace Engine {

/// Shows a sprite, or a plain colour without one.
class Image : public Graphic {
public:
    COMPONENT(Image)
    /// Sliced keeps the size of the borders; Tiled also repeats what lies between them.
    INNER_ENUMERATION(Mode, Simple, Sliced, Tiled)
    INNER_ENUMERATION(Side, Left, Right, Bottom, Top)

    FIELD(Ref<Sprite>, sprite);
    FIELD(Mode, mode, Mode::Simple);
    FIELD(bool, keepsAspect, false);  // fits the sprite into the rectangle without distortion
    FIELD(float, filled, 1);          // shows only this fraction of it, from the side `filledFrom`
    FIELD(Side, filledFrom, Side::Left);
    FIELD(bool, flipX, false);
    FIELD(bool, flipY, false);
    FIELD(bool, isRound, false);     // it catches the pointer only within the ellipse in its rectangle
    FIELD(float, unitsPerPixel, 1);  // of the sprite

    Ref<Sprite> stateSprite;  // replaces the sprite while its control is in a state that has its own

    void setNativeSize();

    void draw(Painter& painter, const Matrix& place, Colour tint) override;
    const Shape* shape() override;
    bool covers(Vector2 point) const override;
    float preferredWidth() const override { return nativeSize().x; }
    float preferredHeight() const override { return nativeSize().y; }

private:
    /// Everything that affects the shape.
    struct Look {
        Ref<const Texture> texture;  // another one may get the memory of one that is gone
        Rect uv, place;
        Vector4 borders{0};
        Mode mode = Mode::Simple;
        float filled = -1, unitsPerPixel = 0;
        Side filledFrom = Side::Left;
        bool flipX = false, flipY = false;
        bool operator==(const Look&) const = default;
    };
    /// Below 0 if the image can be stretched.
    Vector2 nativeSize() const {
        return sprite && mode == Mode::Simple ? sprite->size() * unitsPerPixel : Vector2(-1, -1);
    }
    Rect place(const Sprite* shown) const;
    void build(const Sprite* shown);

    Look built;
    Shape shape_;
};

/// Shows a texture, or a part of it, in its rectangle.
class RawImage : public Graphic {
public:
    COMPONENT(RawImage)
    FIELD(Ref<Texture>, texture);
    FIELD(Rect, uv, 0, 0, 1, 1);  // as fractions of the texture

    void setNativeSize();

    void draw(Painter& painter, const Matrix& place, Colour tint) override;
    float preferredWidth() const override { return texture ? float(texture->width()) * uv.width : -1; }
    float preferredHeight() const override { return texture ? float(texture->height()) * uv.height : -1; }
};

}
