#pragma once
#include <string>

#include "engine/picture/Bitmap.h"
#include "engine/picture/Sprite.h"

namespace Engine {

enum class TextureFormat : uint8_t {
    Colour,  // premultiplied RGBA, a byte each
    Alpha,   // one byte; reads as white of that opacity, so it takes any colour it is painted with
    Fine,    // as Colour, two bytes each; for what is drawn into
};

/// Pixels on the graphics device: a picture file, one made at run time, or one that cameras draw into. Stands
/// wherever a sprite is asked for, as the sprite that shows all of it.
class Texture : public Sprite {
public:
    OBJECT_CLASS(Texture)

    enum class Filter : uint8_t { Point, Linear };
    enum class Wrap : uint8_t { Clamp, Repeat };

    Texture() = default;
    /// Rows from the bottom up and without gaps; without pixels it starts transparent.
    Texture(int width, int height, TextureFormat format = TextureFormat::Colour, const void* pixels = nullptr);
    explicit Texture(Bitmap image);
    ~Texture() override;

    int width() const { return width_; }
    int height() const { return height_; }
    void update(int x, int y, int width, int height, const void* pixels);
    void setFilter(Filter filter);
    Bitmap read() const;

    const Texture* picture() const override { return this; }
    void decode(const std::string& file) override;
    void loadAtOnce(const std::string& file) override;
    void finish() override;

    // For drawing alone. Small pictures share pages, so that sprites of many pictures are one draw call.
    struct Place {
        unsigned handle;
        Vector2 scale, offset;  // of texture coordinates
    };
    Place place() const;
    /// As a texture that holds nothing else. One that shared a page leaves it for good.
    unsigned handle() const;

protected:
    void allocate(int width, int height, TextureFormat format, const void* pixels);

private:
    void reserve(int width, int height, TextureFormat format);
    void store(const CompactBitmap& premultiplied);
    void need() const;  // its pixels, which may still wait in their file
    void leavePage() const;
    void applySampling() const;

    CompactBitmap decoded;  // from the worker thread until the device has it
    std::string fault;
    int width_ = 0, height_ = 0;
    TextureFormat format = TextureFormat::Colour;
    Filter filter = Filter::Linear;
    Wrap wrap = Wrap::Clamp;
    mutable unsigned handle_ = 0;
    mutable int slot = -1;  // in the shared pages
};

}
