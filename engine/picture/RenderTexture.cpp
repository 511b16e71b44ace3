#include "engine/picture/RenderTexture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <stdexcept>

#include "engine/platform/Window.h"

namespace Engine {

RenderTexture::RenderTexture(int width, int height) {
    resize(width, height);
}
RenderTexture::~RenderTexture() {
    release();
}

void RenderTexture::finish() {
    constexpr float longestSide = 8192;  // what most devices can draw into
    if (!(std::max(authoredSize.x, authoredSize.y) <= longestSide))
        throw std::runtime_error("its size is too large");
    resize(int(authoredSize.x), int(authoredSize.y));
}

void RenderTexture::release() {
    if (framebuffer_ && Window::isOpen()) {
        glDeleteFramebuffers(1, &framebuffer_);
        glDeleteRenderbuffers(1, &depth);
    }
    framebuffer_ = depth = 0;
}

void RenderTexture::resize(int width, int height) {
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width == this->width() && height == this->height()) return;
    release();
    allocate(width, height, TextureFormat::Colour, nullptr);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle(), 0);
}

void RenderTexture::needDepth() {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    if (!depth) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width(), height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
        depthIsOld = true;
    }
    if (!depthIsOld) return;
    depthIsOld = false;
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void RenderTexture::clear(Colour colour) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

}
