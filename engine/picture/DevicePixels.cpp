/*
 * Stores a picture on the graphics device, either in a slot on a shared page or in a texture of
 * its own, never in both. Room must be reserved before write(), which fills whichever was chosen.
 * place() tells where to draw from and leaves the picture there, while texture() moves it off its
 * page for good.
 */
#include "engine/picture/DevicePixels.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Pages.h"

namespace Engine {

namespace {

void setSampling(bool isSmooth) {
    const GLint filter = isSmooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

}

void DevicePixels::reserve(int width, int height) {
    // Filtering belongs to a whole texture, so a picture without smoothing can't share one.
    if (!smooth || std::max(width, height) > Pages::longestPicture)
        return reserveOwn(width, height, TextureFormat::Colour);
    release();
    slot = Pages::add(width, height);
}

void DevicePixels::reserveOwn(int width, int height, TextureFormat format) {
    // Storage from glTexStorage2D can't be resized, so each call starts with a new texture.
    release();
    glGenTextures(1, &own);
    glBindTexture(GL_TEXTURE_2D, own);
    const bool isAlpha = format == TextureFormat::Alpha;
    GLenum storage = GL_RGBA8;
    if (isAlpha) storage = GL_R8;
    if (format == TextureFormat::Fine) storage = GL_RGBA16F;
    glTexStorage2D(GL_TEXTURE_2D, 1, storage, width, height);
    // All four channels read the single stored one: 0.5 becomes (0.5, 0.5, 0.5, 0.5), which is
    // half opaque white, premultiplied.
    if (isAlpha)
        for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    setSampling(smooth);
}

void DevicePixels::release() {
    // The handles are reset as they are given up, so releasing twice does no harm.
    if (slot >= 0) Pages::remove(std::exchange(slot, -1));
    if (own) GraphicsDevice::deleteTexture(std::exchange(own, 0));
}

void DevicePixels::write(const CompactBitmap& image) {
    std::vector<uint8_t> room;
    if (slot >= 0) return Pages::write(slot, image.rows(0, image.height, room));
    glBindTexture(GL_TEXTURE_2D, own);
    constexpr int atOnce = 64;  // rows per upload; converting a large picture in one go would need twice the memory
    // A height of 150 is sent as 64, 64 and 22 rows. The image must have the size that was
    // reserved.
    for (int y = 0; y < image.height; y += atOnce) {
        const int count = std::min(atOnce, image.height - y);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, image.width, count, GL_RGBA, GL_UNSIGNED_BYTE,
                        image.rows(y, count, room));
    }
}

void DevicePixels::setSmooth(bool to) {
    // While there are no pixels, noting the choice is enough, since reserving applies it.
    if (std::exchange(smooth, to) == to || isEmpty()) return;
    glBindTexture(GL_TEXTURE_2D, texture());
    setSampling(smooth);
}

unsigned DevicePixels::texture() {
    if (slot < 0) return own;
    // Cleared first, because reserveOwn() calls release(), which would give up the slot before its
    // pixels are copied.
    const int left = std::exchange(slot, -1);
    const Pages::Spot spot = Pages::spot(left);
    const GraphicsDevice::Reading reading(spot.texture);
    reserveOwn(spot.width, spot.height, TextureFormat::Colour);
    // Copies from the page that `reading` has attached into the texture that reserveOwn() has just
    // bound.
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, spot.x, spot.y, spot.width, spot.height);
    Pages::remove(left);
    return own;
}

DevicePixels::Place DevicePixels::place() const {
    if (slot < 0) return {own, {1, 1}, {0, 0}};
    const Pages::Spot& spot = Pages::spot(slot);
    // On a page with a side of 1024, a picture 64 wide at x = 256 gets scale 0.0625 and offset
    // 0.25, so its middle lies at 0.28125.
    const float pixel = 1.0f / float(spot.side);
    return {spot.texture,
            {float(spot.width) * pixel, float(spot.height) * pixel},
            {float(spot.x) * pixel, float(spot.y) * pixel}};
}

}
