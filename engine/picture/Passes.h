#pragma once
#include "engine/picture/Material.h"
#include "engine/picture/RenderTexture.h"

/// Helpers for the passes of a Feature. Parts of a texture are given as fractions, from its bottom left corner.
namespace Engine::Passes {

/// Replaces all of `to` with the part of `from` that begins at `offset` and has the size `scale`.
void copy(const Texture& from, RenderTexture& to, Vector2 scale = {1, 1}, Vector2 offset = {0, 0});
/// Replaces `to` with `from`, drawn with a material. The area `spared` is left out.
void draw(const Texture& from, RenderTexture& to, const Material& material, Rect spared = {});
/// Draws a material over all of `to`, on top of its present content. Without a picture, the material gets a white one.
void drawOver(RenderTexture& to, const Material& material, const Texture* picture = nullptr);

// Uniforms for every shader whose material doesn't set them.
void setGlobal(std::string_view name, float value);
void setGlobal(std::string_view name, Vector4 value);
void setGlobal(std::string_view name, Texture* value);

/// Makes a texture to use between passes, unless the present one already has these settings.
void prepare(std::unique_ptr<RenderTexture>& texture, int width, int height, Texture::Filter filter);

}
