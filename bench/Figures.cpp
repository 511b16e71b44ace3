// The cost of walking characters, compared with characters that are moved by hand.
#include "Allocations.h"
#include "Stage.h"
#include "engine/motion/Animator.h"
#include "vekworks/character/NPC.h"

using namespace Vek;

namespace {

// A hundred NPCs that share one controller. Each has its Animator on a child object, and both
// states play the same looping clip.
struct Walkers : Stage {
    std::vector<NPC*> list;

    Walkers()
        : Stage({{"walk.json", R"({"class": "AnimationClip", "loops": true})"},
                 {"figure.json", R"({"class": "AnimationController", "layers": [{"states": [
                     {"name": "idle_R", "clip": "walk"}, {"name": "walk_R", "clip": "walk"}]}]})"}},
                R"("cameraPerspective": "TwoD")") {
        auto* controller = Engine::Assets::load<Engine::AnimationController>("figure");
        for (int i = 0; i < 100; ++i) {
            Engine::SceneObject& object = Engine::SceneObject::make("Figure");
            // Inactive until the picture, the sprite child and the flipping are set, so that the
            // NPC doesn't start half configured.
            object.setActive(false);
            Engine::SceneObject& picture = Engine::SceneObject::make("Picture", &object);
            picture.add<Engine::Animator>().setController(controller);
            NPC& figure = object.add<NPC>();
            figure.spriteChild = &picture.transform();
            figure.frameFlipping = Vek_2DFrameFlipping::LeftMirrorsRight;
            object.setActive(true);
            list.push_back(&figure);
        }
        loop->frames(3);
    }
};

/// One frame with a hundred walking characters. Must not allocate.
void walkingFigures(benchmark::State& state) {
    Walkers walkers;
    // Too far away for a figure to arrive while the benchmark runs.
    for (NPC* figure : walkers.list) figure->MoveToPoint({1e9f, 0, 0});
    walkers.loop->frames(60);
    // Counts from here on, so what the figures allocate while they set off in the 60 frames before
    // isn't reported.
    const Allocations allocations(state);
    for (auto _ : state) walkers.loop->frame();
}
void walkingFiguresYardstick(benchmark::State& state) {
    Walkers walkers;
    // The objects and their Animators stay in the scene. Only the NPC's own work is gone, and the
    // loop below moves the figures instead.
    for (NPC* figure : walkers.list) figure->setEnabled(false);
    walkers.loop->frames(60);
    for (auto _ : state) {
        // 0.03 per frame is 1.8 units per second at 60 frames per second.
        for (NPC* figure : walkers.list)
            figure->transform().setPosition(figure->transform().position() + Engine::Vector3(0.03f, 0, 0));
        walkers.loop->frame();
    }
}
BENCHMARK(walkingFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK(walkingFiguresYardstick)->Unit(benchmark::kMicrosecond);

}
