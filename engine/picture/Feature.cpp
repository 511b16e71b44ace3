#include "engine/picture/Feature.h"

#include "engine/core/Log.h"

namespace Engine {

namespace {

/// An exception ends only this one step.
template <class Step>
void run(const Step& step) {
    try {
        step();
    } catch (const std::exception& error) {
        Log::error(error.what());
    }
}

}

void Pipeline::finish() {
    for (const CameraRenderer& renderer : renderers)
        for (const auto& feature : renderer.features)
            if (feature) run([&] { feature->onCreated(); });
}

void Pipeline::finishPicture(const PassTarget& target) {
    const size_t number = size_t(target.camera.renderer);
    if (number >= renderers.size()) return;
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

}
