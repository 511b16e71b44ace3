// The cost of finding the hotspot under the pointer, compared with plain shape queries.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Stage.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"

using namespace Vek;
using Engine::Vector2;

namespace {

/// Five hundred hotspots, so that one or two are under the pointer wherever it is.
struct Room : Stage {
    std::vector<Vector2> points;
    size_t next = 0;

    Room() : Stage({}, R"("hotspotLayer": "Hotspot", "cameraPerspective": "TwoD")") {
        // The settings above and the masks in the yardstick refer to these layers by name.
        Engine::Layers::setNames({"Default", "Untouchable", "Hotspot", "DistantHotspot"});
        Engine::SceneObject& eye = Engine::SceneObject::make("Eye");
        eye.transform().setPosition({0, 0, -10});
        eye.setTag("MainCamera");
        eye.add<Engine::Camera>();
        for (int i = 0; i < 500; ++i) {
            // With 24 characters the name is too long for the buffer inside a std::string in the
            // common libraries, so copying it would show up as an allocation.
            Engine::SceneObject& object = Engine::SceneObject::make("A thing with a long name");
            // 25 columns, 0.7 apart, and 20 rows, 0.5 apart: x runs from -8.4 to 8.4 and y from -5
            // to 4.5.
            object.transform().setPosition({float(i % 25) * 0.7f - 8.4f, float(i / 25) * 0.5f - 5, 0});
            object.add<Engine::BoxShape>();
            object.add<Hotspot>();
        }
        // Spread over the 1280 x 720 picture, and the same in every run. Point 8 is (296, 88),
        // since 808 wraps around at 720.
        for (int i = 0; i < 1024; ++i) points.emplace_back(i * 37 % 1280, i * 101 % 720);
        loop->frames(3);
    }
    // Goes round through the points. It starts with the second one, and 1024 leads back to the
    // first.
    Vector2 point() { return points[++next % points.size()]; }
    // Makes sure that queries find something, since missing everything would be measured as well.
    // If this returns false, the benchmark is already marked as failed and has to return without
    // entering its loop.
    bool isReady(benchmark::State& state) {
        KickStarter::playerInput()->mousePosition = {640, 360};
        const bool finds = KickStarter::playerInteraction()->IsMouseOverHotspot();
        if (!finds) state.SkipWithError("there is no hotspot under the pointer");
        return finds;
    }
};

/// Should take at most three times as long as its yardstick.
void hotspotUnderPointer(benchmark::State& state) {
    Room room;
    if (!room.isReady(state)) return;
    PlayerInput& input = *KickStarter::playerInput();
    const PlayerInteraction& interaction = *KickStarter::playerInteraction();
    for (auto _ : state) {
        // Set directly, so that no frame has to pass between two queries.
        input.mousePosition = room.point();
        benchmark::DoNotOptimize(interaction.IsMouseOverHotspot());
    }
}
// Two queries per point, one for each hotspot layer. The points are turned into places in the
// world beforehand, so that conversion isn't part of the yardstick.
void hotspotUnderPointerYardstick(benchmark::State& state) {
    Room room;
    if (!room.isReady(state)) return;
    const uint32_t hotspots = Engine::Layers::mask({"Hotspot"}), distant = Engine::Layers::mask({"DistantHotspot"});
    std::vector<Vector2> places;
    // 10 is the distance from the eye at z = -10 to the hotspots at z = 0.
    for (const Vector2 point : room.points)
        places.emplace_back(KickStarter::CameraMain()->screenToWorld({point, 10}));
    for (auto _ : state) {
        const Vector2 place = places[++room.next % places.size()];
        benchmark::DoNotOptimize(Engine::Shapes::at(place, distant));
        benchmark::DoNotOptimize(Engine::Shapes::at(place, hotspots));
    }
}
BENCHMARK(hotspotUnderPointer);
BENCHMARK(hotspotUnderPointerYardstick);

/// The mouse rests over a hotspot. Must not allocate.
void frameOverHotspot(benchmark::State& state) {
    Room room;
    // Goes in through the engine's input, unlike in isReady, because here whole frames are run.
    // The 60 frames give the hotspot time to be selected.
    Engine::Input::feedMouse({640, 360});
    room.loop->frames(60);
    // Without a selected hotspot, the frames would cost less than what is to be measured.
    if (!KickStarter::playerInteraction()->GetActiveHotspot()) return state.SkipWithError("no hotspot is selected");
    const Allocations allocations(state);
    for (auto _ : state) room.loop->frame();
}
BENCHMARK(frameOverHotspot)->Unit(benchmark::kMicrosecond);

}
