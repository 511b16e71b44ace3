#pragma once
#include "engine/picture/Texture.h"

namespace Engine {

/// A texture that cameras and passes can draw into: {"class": "RenderTexture", "authoredSize": [640, 360]}.
class RenderTexture : public Texture {
public:
    OBJECT_CLASS(RenderTexture)

    struct Quality {
        TextureFormat format = TextureFormat::Colour;
        int depthBits = 32;  // 32 for depth and masks, 16 for depth only, 0 for neither
        int samples = 1;     // per pixel; more give smooth edges
    };
    RenderTexture() = default;
    RenderTexture(int width, int height);
    RenderTexture(int width, int height, const Quality& quality);
    ~RenderTexture() override;
    void finish() override;

    /// If the size changes, the present pixels are lost.
    void resize(int width, int height);
    void clear(Colour colour);

    // For drawing code only.
    unsigned framebuffer() const { return framebuffer_; }
    /// Makes sure there is a depth buffer, and clears it if forgetDepth() was called.
    void needDepth();
    void forgetDepth() { depthIsOld = true; }
    /// Resolves the samples to pixels; call it before reading the texture.
    void endDrawing();

private:
    FIELD(Vector2, authoredSize, 256, 256);
    void release();
    unsigned makeBuffer(unsigned format, unsigned attachment) const;
    Quality quality;
    unsigned framebuffer_ = 0, depth = 0;
    // For multisampling: the buffer with the samples, and the framebuffer of the texture itself.
    unsigned samples = 0, whole = 0;
    bool depthIsOld = true;
};

}
