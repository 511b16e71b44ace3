#include "engine/picture/DrawCalls.h"

#include <GLES3/gl3.h>

#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Material.h"
#include "engine/picture/RenderTexture.h"

namespace Engine {

namespace {

using Use = PaintStyle::Use;

int drawn = 0;

const Shader::Program& programOf(const PaintStyle& style) {
    if (style.material) return style.material->program();
    if (style.use != Use::Paint) return Shader::find("Mask").program();
    return Shader::find(style.clip.fade.z > 0 ? "Fading" : "Plain").program();
}

void prepare(RenderTexture& target, std::span<const Batches::Batch> list) {
    bool hasMasks = false, hasSolids = false;
    for (const Batches::Batch& batch : list) {
        hasMasks = hasMasks || batch.style.clip.masks > 0 || batch.style.use != Use::Paint;
        hasSolids = hasSolids || batch.style.solid;
    }
    if (hasMasks || hasSolids) target.needDepth();
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer());
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_CULL_FACE);
    if (hasSolids) {
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
    } else {
        glDisable(GL_DEPTH_TEST);
    }
    if (hasMasks) {
        glDisable(GL_SCISSOR_TEST);  // it would limit the clearing
        glStencilMask(255);
        GraphicsDevice::clear(GL_STENCIL_BUFFER_BIT);
        glEnable(GL_STENCIL_TEST);
    } else {
        glDisable(GL_STENCIL_TEST);
    }
    glEnable(GL_SCISSOR_TEST);
}

/// Sets up the device for one draw call. Its corners go from -1 to 1 within `shown`.
void apply(const PaintStyle& style, const PixelArea& shown) {
    const PixelArea& area = style.clip.area;
    glViewport(shown.left, shown.bottom, shown.right - shown.left, shown.top - shown.bottom);
    glScissor(area.left, area.bottom, area.right - area.left, area.top - area.bottom);
    glDepthMask(style.solid);
    const bool paints = style.use == Use::Paint;
    glColorMask(paints, paints, paints, paints);
    // A mask must count each pixel once, even if several of its triangles cover it: the first one changes the
    // stencil value, so the others fail the test.
    const int masks = style.clip.masks;
    glStencilFunc(GL_EQUAL, style.use == Use::Unmask ? masks + 1 : masks, 255);
    const GLenum marks = style.use == Use::Mask ? GL_INCR : GL_DECR;
    glStencilOp(GL_KEEP, GL_KEEP, paints ? GL_KEEP : marks);

    if (style.material) return style.material->use(*style.picture);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, style.texture);
    const Shader::Program& program = programOf(style);
    glUseProgram(program.handle);
    const Vector3 fade = style.clip.fade;
    for (const auto& uniform : program.uniforms) {
        if (uniform.name == "_Cutoff") glUniform1f(uniform.location, style.leastAlpha);
        if (uniform.name == "_Fade") glUniform3f(uniform.location, fade.x, fade.y, fade.z);
        if (uniform.name == "tint") glUniform4f(uniform.location, 1, 1, 1, 1);
    }
}

}

DrawCalls::DrawCalls() {
    using Corner = Batches::Corner;
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    for (unsigned part = 0; part < 3; ++part) glEnableVertexAttribArray(part);
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, colour)));
}

DrawCalls::~DrawCalls() {
    glDeleteVertexArrays(1, &vertexArray);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

int DrawCalls::count() {
    return drawn;
}

void DrawCalls::draw(Batches& batches, RenderTexture& target, const PixelArea& viewport) {
    // Compile all shaders before loading pictures, which can then reuse the compiler's memory.
    const auto list = batches.list();
    if (!list.empty()) Shader::find("Plain").program();
    for (const Batches::Batch& batch : list) programOf(batch.style);
    Shader::releaseCompiler();
    Texture::awaitPixels();
    if (list.empty()) return;
    upload(batches);
    prepare(target, list);

    const PixelArea whole{0, 0, target.width(), target.height()};
    size_t start = 0;
    for (const Batches::Batch& batch : list) {
        if (batch.count == 0) continue;
        apply(batch.style, batch.style.clip.isWhole ? whole : viewport);
        glDrawElements(GL_TRIANGLES, GLsizei(batch.count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(start * sizeof(uint32_t)));
        ++drawn;
        start += batch.count;
    }
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    target.endDrawing();
    batches.clear();
}

void DrawCalls::upload(Batches& batches) const {
    const auto fill = [](unsigned kind, unsigned buffer, const auto& list) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(list.size() * sizeof(list[0])), list.data(), GL_STREAM_DRAW);
    };
    glBindVertexArray(vertexArray);
    fill(GL_ARRAY_BUFFER, vertexBuffer, batches.corners());
    fill(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, batches.indices());
}

}
