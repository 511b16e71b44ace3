#pragma once
#include "engine/picture/Camera.h"
#include "engine/picture/Material.h"

namespace Engine {

/// What a pass works on: the finished picture of one camera.
struct PassTarget {
    const Camera& camera;
    RenderTexture& colour;  // the whole target, even if the camera's viewport is smaller
};

/// A step of a feature, which owns it. All passes are set up before the first one is executed, and each is cleaned
/// up right after it.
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

}
