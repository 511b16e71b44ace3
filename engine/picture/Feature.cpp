#include "engine/picture/Feature.h"

#include "engine/core/Log.h"
#include "engine/picture/GraphicsDevice.h"

namespace Engine {

void Pipeline::finish() {
    for (const CameraRenderer& renderer : renderers)
        for (const auto& feature : renderer.features)
            if (feature) feature->onCreated();
}

void Pipeline::finishPicture(const PassTarget& target) {
    const size_t number = size_t(target.camera.renderer);
    if (number >= renderers.size()) return;
    const auto run = [](const auto& step) {  // an exception ends only this one step
        try {
            step();
        } catch (const std::exception& error) {
            Log::error(error.what());
        }
    };
    passes.clear();
    const auto& features = renderers[number].features;
    for (const auto& feature : features)
        if (feature) run([&] { feature->addPasses(target, passes); });
    for (const auto& feature : features)
        if (feature) run([&] { feature->setUpPasses(target); });
    for (Pass* pass : passes) run([&] { pass->setUp(target); });
    for (Pass* pass : passes) {
        run([&] { pass->execute(target); });
        run([&] { pass->cleanUp(target); });
    }
}

void Passes::copy(const Texture& from, RenderTexture& to, Vector2 scale, Vector2 offset) {
    if (scale == Vector2(1) && offset == Vector2(0) && from.width() == to.width() && from.height() == to.height())
        return GraphicsDevice::copy(from, to);
    static const Material plain;
    GraphicsDevice::fill(to, from, plain, {offset.x, offset.y, scale.x, scale.y}, false);
}

void Passes::draw(const Texture& from, RenderTexture& to, const Material& material, Rect spared) {
    GraphicsDevice::fill(to, from, material, {0, 0, 1, 1}, false, spared);
}

void Passes::drawOver(RenderTexture& to, const Material& material) {
    GraphicsDevice::fill(to, GraphicsDevice::white(), material, {0, 0, 1, 1}, true);
}

void Passes::setGlobal(std::string_view name, float value) {
    Shader::globals().set(name, value);
}
void Passes::setGlobal(std::string_view name, Vector4 value) {
    Shader::globals().set(name, value);
}
void Passes::setGlobal(std::string_view name, Texture* value) {
    Shader::globals().set(name, Ref<Texture>(value));
}

void Passes::prepare(std::unique_ptr<RenderTexture>& texture, int width, int height, Texture::Filter filter) {
    if (!texture) texture = std::make_unique<RenderTexture>();
    texture->resize(width, height);
    texture->setFilter(filter);
}

}
