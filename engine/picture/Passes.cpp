#include "engine/picture/Passes.h"

#include "engine/picture/GraphicsDevice.h"

namespace Engine::Passes {

void copy(const Texture& from, RenderTexture& to, Vector2 scale, Vector2 offset) {
    if (scale == Vector2(1) && offset == Vector2(0) && from.width() == to.width() && from.height() == to.height())
        return GraphicsDevice::copy(from, to);
    static const Material plain;
    GraphicsDevice::fill(to, from, plain, {offset.x, offset.y, scale.x, scale.y}, false);
}

void draw(const Texture& from, RenderTexture& to, const Material& material, Rect spared) {
    GraphicsDevice::fill(to, from, material, {0, 0, 1, 1}, false, spared);
}

void drawOver(RenderTexture& to, const Material& material, const Texture* picture) {
    GraphicsDevice::fill(to, picture ? *picture : GraphicsDevice::white(), material, {0, 0, 1, 1}, true);
}

void setGlobal(std::string_view name, float value) {
    Shader::globals().set(name, value);
}
void setGlobal(std::string_view name, Vector4 value) {
    Shader::globals().set(name, value);
}
void setGlobal(std::string_view name, Texture* value) {
    Shader::globals().set(name, Ref<Texture>(value));
}

void prepare(std::unique_ptr<RenderTexture>& texture, int width, int height, Texture::Filter filter) {
    if (!texture) texture = std::make_unique<RenderTexture>();
    texture->resize(width, height);
    texture->setFilter(filter);
}

}
