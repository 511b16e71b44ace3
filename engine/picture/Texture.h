#pragma once
#include "engine/picture/Sprite.h"

namespace Engine {

enum class TextureFormat : uint8_t {
    Colour,  // premultiplied RGBA, a byte each
    Alpha,   // one byte; reads as white of that opacity, so it takes any colour it is painted with
};

/// Pixels on the graphics device: a picture file, one made at run time, or one that cameras draw into. Stands
/// wherever a sprite is asked for, as the sprite that shows all of it.
class Texture : public Sprite {
public:
    OBJECT_CLASS(Texture)

    INNER_ENUMERATION(Filter, Point, Linear)
    INNER_ENUMERATION(Wrap, Clamp, Repeat)

    Texture() = default;
    /// Rows from the bottom up; without pixels it starts transparent.
    Texture(int width, int height, TextureFormat format = TextureFormat::Colour, const void* pixels = nullptr);
    ~Texture() override;

    int width() const { return width_; }
    int height() const { return height_; }
    /// Replaces a part of the pixels, whose rows follow each other without gaps.
    void update(int x, int y, int width, int height, const void* pixels);

private:
    int width_ = 0, height_ = 0;
};

}
