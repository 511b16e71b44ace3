#pragma once
#include "engine/core/Math.h"

namespace Engine {
class Material;
class RenderTexture;
class Texture;
}

/// Functions that all drawing code shares.
namespace Engine::GraphicsDevice {

void end();  // call it before the window closes

/// False while nobody will see the picture: shaders are compiled, so that their faults are told, but nothing is drawn
/// and pictures stay in their files. With a software renderer, that is most of the work.
inline bool fillsPixels = true;
void clear(unsigned buffers);  // of the current target

void deleteTexture(unsigned handle);  // does nothing once the device is gone
const Texture& white();

/// Makes a texture the source of copies for as long as it lives.
class Reading {
public:
    explicit Reading(unsigned texture);
    ~Reading();
    Reading(const Reading&) = delete;

private:
    unsigned framebuffer = 0;
};

void makeTransparent(unsigned texture);

/// The textures must have the same size.
void copy(const Texture& from, RenderTexture& to);
/// Fills `to`, except the area `spared`, with the part `uv` of a texture: on top of its present content, or
/// replacing it.
void fill(RenderTexture& to, const Texture& from, const Material& material, Rect uv, bool onTop, Rect spared = {});

}
