#include "engine/picture/RenderTexture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/picture/GraphicsDevice.h"
#include "engine/platform/Window.h"

namespace Engine {

RenderTexture::RenderTexture(int width, int height) : RenderTexture(width, height, Quality()) {}
RenderTexture::RenderTexture(int width, int height, const Quality& quality) : quality(quality) {
    resize(width, height);
}
RenderTexture::~RenderTexture() {
    release();
}

void RenderTexture::finish() {
    constexpr float longestSide = 8192;  // the limit of most devices for render targets
    if (!(std::max(authoredSize.x, authoredSize.y) <= longestSide))
        throw std::runtime_error("its size is too large");
    resize(int(authoredSize.x), int(authoredSize.y));
}

void RenderTexture::release() {
    if (framebuffer_ && Window::isOpen()) {
        for (const unsigned* one : {&framebuffer_, &whole}) glDeleteFramebuffers(1, one);
        for (const unsigned* one : {&depth, &samples}) glDeleteRenderbuffers(1, one);
    }
    framebuffer_ = depth = samples = whole = 0;
}

void RenderTexture::resize(int width, int height) {
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width == this->width() && height == this->height()) return;
    release();
    allocate(width, height, quality.format, nullptr);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle(), 0);
    if (quality.samples <= 1) return;
    whole = std::exchange(framebuffer_, 0);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    samples = makeBuffer(quality.format == TextureFormat::Fine ? GL_RGBA16F : GL_RGBA8, GL_COLOR_ATTACHMENT0);
    clear({0, 0, 0, 0});
}

/// Binds a new buffer to the framebuffer, with the same number of samples.
unsigned RenderTexture::makeBuffer(unsigned format, unsigned attachment) const {
    unsigned made = 0;
    glGenRenderbuffers(1, &made);
    glBindRenderbuffer(GL_RENDERBUFFER, made);
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    const int samples = quality.samples > 1 ? std::min(quality.samples, most) : 0;
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width(), height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, made);
    return made;
}

void RenderTexture::endDrawing() {
    if (!whole) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, whole);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width(), height(), 0, 0, width(), height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTexture::needDepth() {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    if (quality.depthBits <= 0) return;
    if (!depth) {
        const bool isSmall = quality.depthBits <= 16;
        depth = makeBuffer(isSmall ? GL_DEPTH_COMPONENT16 : GL_DEPTH24_STENCIL8,
                           isSmall ? GL_DEPTH_ATTACHMENT : GL_DEPTH_STENCIL_ATTACHMENT);
        depthIsOld = true;
    }
    if (!depthIsOld) return;
    depthIsOld = false;
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    GraphicsDevice::clear(GL_DEPTH_BUFFER_BIT);
}

void RenderTexture::clear(Colour colour) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    GraphicsDevice::clear(GL_COLOR_BUFFER_BIT);
    endDrawing();
}

}
