#pragma once
#include "engine/picture/Texture.h"

namespace Engine {

/// A texture that cameras and passes draw into: {"class": "RenderTexture", "authoredSize": [640, 360]}.
class RenderTexture : public Texture {
public:
    OBJECT_CLASS(RenderTexture)

    RenderTexture() = default;
    RenderTexture(int width, int height);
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

private:
    FIELD(Vector2, authoredSize, 256, 256);
    void release();
    unsigned framebuffer_ = 0, depth = 0;
    bool depthIsOld = true;
};

}
