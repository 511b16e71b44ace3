#pragma once
#include "engine/picture/Bitmap.h"
#include "engine/picture/Sprite.h"

namespace Engine {

enum class TextureFormat : uint8_t {
    Colour,  // premultiplied RGBA, one byte per channel
    Alpha,   // one byte; drawn as white with that opacity, so it can be tinted with any colour
    Fine,    // like Colour, but with two bytes per channel; for render targets
};

/// The pixels of one picture on the graphics device: in a texture of their own, or on a page that small pictures share,
/// so that sprites of many pictures fit into one draw call.
class DevicePixels {
public:
    DevicePixels() = default;
    DevicePixels(const DevicePixels&) = delete;
    ~DevicePixels() { release(); }

    bool isEmpty() const { return slot < 0 && !own; }
    /// Makes room for a whole picture, on a page if it is small enough. What it holds then is undefined.
    void reserve(int width, int height);
    void reserveOwn(int width, int height, TextureFormat format);
    void release();
    void write(const CompactBitmap& premultiplied);

    bool isSmooth() const { return smooth; }
    void setSmooth(bool to);

    /// The texture with only this picture. If it was on a page, it leaves that.
    unsigned texture();
    struct Place {
        unsigned texture;
        Vector2 scale, offset;  // transforms texture coordinates
    };
    Place place() const;

private:
    unsigned own = 0;  // the texture
    int slot = -1;     // on the pages; -1 for none
    bool smooth = true;
};

}
