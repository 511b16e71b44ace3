#pragma once
#include "engine/picture/Batches.h"

namespace Engine {

class RenderTexture;

/// Draws batches with the graphics device.
class DrawCalls {
public:
    DrawCalls();
    ~DrawCalls();
    DrawCalls(const DrawCalls&) = delete;

    /// `viewport` is that of the camera.
    void draw(Batches& batches, RenderTexture& target, const PixelArea& viewport);
    static int count();  // since the game started

private:
    void upload(Batches& batches) const;
    unsigned vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
};

}
