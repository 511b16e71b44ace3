#include "engine/picture/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Material.h"
#include "engine/picture/Pages.h"
#include "engine/picture/RenderTexture.h"

namespace Engine {

Texture::Texture(int width, int height, TextureFormat format, const void* pixels) {
    allocate(width, height, format, pixels);
}

void Texture::reserve(int width, int height, TextureFormat newFormat) {
    if (handle_) GraphicsDevice::deleteTexture(handle_);
    width_ = width;
    height_ = height;
    format = newFormat;
    const bool isAlpha = format == TextureFormat::Alpha;
    glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    GLenum storage = GL_RGBA8;
    if (isAlpha) storage = GL_R8;
    if (format == TextureFormat::Fine) storage = GL_RGBA16F;
    glTexStorage2D(GL_TEXTURE_2D, 1, storage, width, height);
    if (isAlpha)
        for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    applySampling();
}

void Texture::allocate(int width, int height, TextureFormat newFormat, const void* pixels) {
    reserve(width, height, newFormat);
    if (pixels)
        update(0, 0, width, height, pixels);
    else
        GraphicsDevice::makeTransparent(handle_);
}

void Texture::update(int x, int y, int width, int height, const void* pixels) {
    glBindTexture(GL_TEXTURE_2D, handle());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format == TextureFormat::Alpha ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels);
}

void Texture::applySampling() {
    const GLint smooth = filter == Filter::Linear ? GL_LINEAR : GL_NEAREST;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Texture::setFilter(Filter to) {
    if (filter == to) return;
    filter = to;
    if (hasRoom() && handle()) applySampling();
}

Texture::Place Texture::place() const {
    loadable().need();
    if (slot < 0) return {handle_, {1, 1}, {0, 0}};
    const Pages::Spot& spot = Pages::spot(slot);
    const float pixel = 1.0f / float(spot.side);
    return {spot.texture,
            {float(spot.width) * pixel, float(spot.height) * pixel},
            {float(spot.x) * pixel, float(spot.y) * pixel}};
}

unsigned Texture::handle() const {
    loadable().need();
    if (decoding.isValid()) awaitPixels();
    if (slot >= 0) loadable().leavePage();
    return handle_;
}

void Texture::leavePage() {
    const Pages::Spot spot = Pages::spot(slot);
    const GraphicsDevice::Reading reading(spot.texture);
    reserve(spot.width, spot.height, TextureFormat::Colour);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, spot.x, spot.y, spot.width, spot.height);
    Pages::remove(std::exchange(slot, -1));
}

Bitmap Texture::read() const {
    if (format != TextureFormat::Colour) {  // only drawing can convert it
        RenderTexture shown(width_, height_);
        GraphicsDevice::fill(shown, *this, Material(), {0, 0, 1, 1}, false);
        return shown.read();
    }
    Bitmap image{width_, height_, std::vector<uint8_t>(size_t(width_) * height_ * 4)};
    const GraphicsDevice::Reading reading(handle());
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (size_t at = 0; at < image.pixels.size(); at += 4) {
        const unsigned alpha = image.pixels[at + 3];
        if (alpha == 255 || alpha == 0) continue;
        for (size_t part = at; part < at + 3; ++part)
            image.pixels[part] = uint8_t(std::min(255u, (image.pixels[part] * 255 + alpha / 2) / alpha));
    }
    return image;
}

}
