#include "engine/picture/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Material.h"
#include "engine/picture/RenderTexture.h"

namespace Engine {

Texture::Texture(int width, int height, TextureFormat format, const void* pixels) {
    allocate(width, height, format, pixels);
}

void Texture::allocate(int width, int height, TextureFormat newFormat, const void* pixels) {
    width_ = width;
    height_ = height;
    format = newFormat;
    onDevice.reserveOwn(width, height, format);
    if (pixels)
        update(0, 0, width, height, pixels);
    else
        GraphicsDevice::makeTransparent(handle());
}

void Texture::update(int x, int y, int width, int height, const void* pixels) {
    glBindTexture(GL_TEXTURE_2D, handle());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format == TextureFormat::Alpha ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels);
}

void Texture::setFilter(Filter filter) {
    onDevice.setSmooth(filter == Filter::Linear);
}

DevicePixels::Place Texture::place() const {
    return needed().onDevice.place();
}

unsigned Texture::handle() const {
    Texture& self = needed();
    if (decoding.isValid()) awaitPixels();
    return self.onDevice.texture();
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
