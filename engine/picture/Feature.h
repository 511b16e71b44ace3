#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Material.h"

namespace Engine {

/// What a pass works on: the picture of one camera, complete with post-processing.
struct PassTarget {
    const Camera& camera;
    RenderTexture& colour;  // the whole target, even if the camera's viewport is smaller
};

class Pass {
public:
    virtual ~Pass() = default;
    virtual void setUp(const PassTarget&) {}
    virtual void execute(const PassTarget& target) = 0;
    virtual void cleanUp(const PassTarget&) {}
};

/// An effect on the pictures of all cameras that use its renderer.
class Feature : public Object {
public:
    OBJECT_CLASS(Feature)

    virtual void onCreated() {}  // called once its settings have been read
    /// Called for each camera. Add the passes in the order they should run; setUpPasses() is called before they do.
    virtual void addPasses(const PassTarget& target, std::vector<Pass*>& passes) = 0;
    virtual void setUpPasses(const PassTarget&) {}
};

/// The renderers that cameras choose by index, with their features: content/pipeline.json,
///     {"class": "Pipeline", "renderers": [{"name": "Default"}, {"name": "Bordered", "features": [{"class": …}]}]}
class Pipeline : public Asset {
public:
    OBJECT_CLASS(Pipeline)
    struct CameraRenderer {
        FIELD(std::string, name);
        FIELD(std::vector<std::shared_ptr<Feature>>, features);
    };
    FIELD(std::vector<CameraRenderer>, renderers);

    void finish() override;
    /// Runs the passes of this camera's renderer.
    void finishPicture(const PassTarget& target);

private:
    std::vector<Pass*> passes;
};

/// Helpers for passes. Parts of a texture are given as fractions, from its bottom left corner.
namespace Passes {

/// Replaces all of `to` with the part of `from` that begins at `offset` and has the size `scale`.
void copy(const Texture& from, RenderTexture& to, Vector2 scale = {1, 1}, Vector2 offset = {0, 0});
/// Replaces `to` with `from`, drawn with a material. The area `spared` is left out.
void draw(const Texture& from, RenderTexture& to, const Material& material, Rect spared = {});
/// Draws a material over all of `to`, on top of its present content.
void drawOver(RenderTexture& to, const Material& material);

// Uniforms for every shader whose material doesn't set them.
void setGlobal(std::string_view name, float value);
void setGlobal(std::string_view name, Vector4 value);
void setGlobal(std::string_view name, Texture* value);

/// Makes a texture to use between passes, unless the present one already has these settings.
void prepare(std::unique_ptr<RenderTexture>& texture, int width, int height, Texture::Filter filter);

}

}
