#include "engine/picture/GraphicsDevice.h"

#include <GLES3/gl3.h>

#include <memory>

#include "engine/picture/Material.h"
#include "engine/picture/Pages.h"
#include "engine/picture/RenderTexture.h"
#include "engine/platform/Window.h"

namespace Engine::GraphicsDevice {

namespace {
std::unique_ptr<Texture> whiteTexture;
unsigned fillArray = 0, fillBuffer = 0;
}

void end() {
    whiteTexture.reset();
    Shader::end();
    Pages::end();
    glDeleteVertexArrays(1, &fillArray);
    glDeleteBuffers(1, &fillBuffer);
    fillArray = fillBuffer = 0;
}

void clear(unsigned buffers) {
    if (fillsPixels) glClear(buffers);
}

void deleteTexture(unsigned handle) {
    if (Window::isOpen()) glDeleteTextures(1, &handle);
}

const Texture& white() {
    if (!whiteTexture) whiteTexture = std::make_unique<Texture>(Bitmap{4, 4, std::vector<uint8_t>(64, 255)});
    return *whiteTexture;
}

Reading::Reading(unsigned texture) {
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

Reading::~Reading() {
    glDeleteFramebuffers(1, &framebuffer);
}

void makeTransparent(unsigned texture) {
    GLint before = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    const bool isCut = glIsEnabled(GL_SCISSOR_TEST);
    unsigned framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glDisable(GL_SCISSOR_TEST);
    constexpr float nothing[4] = {};
    glClearBufferfv(GL_COLOR, 0, nothing);
    if (isCut) glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, static_cast<unsigned>(before));
    glDeleteFramebuffers(1, &framebuffer);
}

void copy(const Texture& from, RenderTexture& to) {
    const Reading reading(from.handle());
    glBindTexture(GL_TEXTURE_2D, to.handle());
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, to.width(), to.height());
}

namespace {

/// A triangle strip over the whole target, or a ring around the spared part. Each corner has its place and its uv.
struct Strip {
    Vector4 corners[10];
    int count = 0;

    Strip(Rect uv, Rect spared) {
        const auto add = [&](float x, float y) {
            corners[count++] = {2 * x - 1, 2 * y - 1, uv.x + x * uv.width, uv.y + y * uv.height};
        };
        if (spared.width > 0 && spared.height > 0) {
            for (const int corner : {0, 1, 2, 3, 0}) {
                const float x = corner == 1 || corner == 2, y = corner > 1;
                add(x, y);
                add(spared.x + x * spared.width, spared.y + y * spared.height);
            }
        } else {
            for (const int corner : {0, 1, 2, 3}) add(float(corner % 2), float(corner / 2));
        }
    }
};

}

void fill(RenderTexture& to, const Texture& from, const Material& material, Rect uv, bool onTop, Rect spared) {
    if (!fillArray) {
        glGenVertexArrays(1, &fillArray);
        glGenBuffers(1, &fillBuffer);
    }
    glBindVertexArray(fillArray);
    glBindBuffer(GL_ARRAY_BUFFER, fillBuffer);
    const Strip strip(uv, spared);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(strip.count * sizeof(Vector4)), strip.corners, GL_STREAM_DRAW);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, 16, nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, 16, reinterpret_cast<const void*>(8));
    glVertexAttrib4f(2, 1, 1, 1, 1);

    glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer());
    glViewport(0, 0, to.width(), to.height());
    for (const GLenum test : {GL_SCISSOR_TEST, GL_DEPTH_TEST, GL_STENCIL_TEST, GL_CULL_FACE}) glDisable(test);
    if (onTop) {
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    } else {
        glDisable(GL_BLEND);
    }
    material.use(from);
    if (fillsPixels) glDrawArrays(GL_TRIANGLE_STRIP, 0, strip.count);
    to.endDrawing();
}

}
