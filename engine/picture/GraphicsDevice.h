#pragma once
#include "engine/core/Math.h"

namespace Engine {
class Material;
class RenderTexture;
class Texture;
}

/// What all drawing shares of the graphics device.
namespace Engine::GraphicsDevice {

void end();  // before the window closes

/// Off while nobody will see the picture: all is prepared, but no pixel is filled. In software that is most of the work.
inline bool fillsPixels = true;
void clear(unsigned buffers);  // of what is drawn to now

void deleteTexture(unsigned handle);  // harmless once the device is gone
const Texture& white();

/// Reads from a texture for as long as it stands.
class Reading {
public:
    explicit Reading(unsigned texture);
    ~Reading();
    Reading(const Reading&) = delete;

private:
    unsigned framebuffer = 0;
};

void makeTransparent(unsigned texture);

/// Textures of the same size.
void copy(const Texture& from, RenderTexture& to);
/// Fills `to`, but for a part that is spared, with the part `uv` of a texture: on top of what is there or in its
/// place.
void fill(RenderTexture& to, const Texture& from, const Material& material, Rect uv, bool onTop, Rect spared = {});

}
