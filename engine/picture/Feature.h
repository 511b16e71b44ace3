#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Material.h"

namespace Engine {

/// What a pass works on: one camera's picture, once everything and the post-processing is in it.
struct PassTarget {
    const Camera& camera;
    RenderTexture& colour;  // the whole target, whatever the camera's viewport
};

class Pass {
public:
    virtual ~Pass() = default;
    virtual void setUp(const PassTarget&) {}
    virtual void execute(const PassTarget& target) = 0;
    virtual void cleanUp(const PassTarget&) {}
};

/// Something that is done to every picture of the cameras that use its renderer.
class Feature : public Object {
public:
    OBJECT_CLASS(Feature)

    virtual void onCreated() {}  // its settings have been read
    /// For each camera, in turn: the passes it wants, in their order; then a word before they run.
    virtual void addPasses(const PassTarget& target, std::vector<Pass*>& passes) = 0;
    virtual void setUpPasses(const PassTarget&) {}
};

/// The renderers that cameras choose from by number, with their features: content/pipeline.json,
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
    /// Runs the passes of the camera's renderer.
    void finishPicture(const PassTarget& target);

private:
    std::vector<Pass*> passes;
};

/// What passes do. Parts of a texture are in fractions of it, from its lower left.
namespace Passes {

/// Replaces all of `to` by the part of `from` that begins at `offset` and is `scale` large.
void copy(const Texture& from, RenderTexture& to, Vector2 scale = {1, 1}, Vector2 offset = {0, 0});
/// Replaces `to` by `from`, shown with a material: all of it, but for a part that is spared.
void draw(const Texture& from, RenderTexture& to, const Material& material, Rect spared = {});
/// Draws a material over all of `to`, on what is there.
void drawOver(RenderTexture& to, const Material& material);

// What every shader may read that does not get it from its material.
void setGlobal(std::string_view name, float value);
void setGlobal(std::string_view name, Vector4 value);
void setGlobal(std::string_view name, Texture* value);

/// A texture for use between passes: made anew only when its description has changed.
void prepare(std::unique_ptr<RenderTexture>& texture, int width, int height, Texture::Filter filter);

}

}
