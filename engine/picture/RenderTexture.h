#pragma once
#include "engine/picture/Texture.h"

namespace Engine {

/// A texture that cameras and passes draw into: {"class": "RenderTexture", "authoredSize": [640, 360]}.
class RenderTexture : public Texture {
public:
    OBJECT_CLASS(RenderTexture)

    struct Quality {
        TextureFormat format = TextureFormat::Colour;
        int depthBits = 32;  // 16 have no room for masks, 0 none for distances either
        int samples = 1;     // of each pixel; more make smooth edges
    };
    RenderTexture() = default;
    RenderTexture(int width, int height);
    RenderTexture(int width, int height, const Quality& quality);
    ~RenderTexture() override;
    void finish() override;

    /// Its pixels are lost when that changes the size.
    void resize(int width, int height);
    void clear(Colour colour);

    // For drawing alone.
    unsigned framebuffer() const { return framebuffer_; }
    /// Makes room for distances and masks, and forgets old distances if they are no longer of use.
    void needDepth();
    void forgetDepth() { depthIsOld = true; }
    /// Makes one pixel of its samples, for whoever looks at the texture now.
    void endDrawing();

private:
    FIELD(Vector2, authoredSize, 256, 256);
    void release();
    unsigned makeBuffer(unsigned format, unsigned attachment) const;
    Quality quality;
    unsigned framebuffer_ = 0, depth = 0;
    // With several samples: where they are kept, and the framebuffer of the texture itself.
    unsigned samples = 0, whole = 0;
    bool depthIsOld = true;
};

}
