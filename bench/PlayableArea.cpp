// The cost of drawing a street through the playable area, with its border at the sides, compared with drawing it
// directly. The difference to `withoutBorder` is the border's share; its yardstick is borderChain in Picture.cpp.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Picture.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/Classes.h"
#include "game/screen/SafeAreaManager.h"
#include "vekworks/Classes.h"

using namespace Engine;

namespace {

struct Street {
    Street(int width, int height) : loop(settings(own.path, width, height)) {}
    static Settings settings(const std::string& data, int width, int height) {
        Vek::registerClasses();
        registerGame();
        return {.content = SOURCE_DIR "/content", .data = data, .width = width, .height = height, .headless = true};
    }
    void begin() {
        Scenes::open("1_1_EndOfTheLine_Search");
        loop.frames(60);
        glFinish();  // the driver has deferred most of the work
    }
    void measure(benchmark::State& state) {
        for (auto _ : state) {
            loop.frame();
            glFinish();
        }
    }
    OwnFolder own;
    Loop loop;
};

void throughPlayableArea(benchmark::State& state) {
    Street street(int(state.range(0)), int(state.range(1)));
    Qarn::SafeAreas::SafeAreaManager::OnAfterSceneLoadRuntimeMethod();
    street.begin();
    street.measure(state);
}
void withoutBorder(benchmark::State& state) {
    Street street(int(state.range(0)), int(state.range(1)));
    Qarn::SafeAreas::SafeAreaManager::OnAfterSceneLoadRuntimeMethod();
    street.begin();
    Scenes::findObject("_fillerCamera")->get<Camera>()->renderer = 0;
    street.measure(state);
}
/// The same street, with two full-screen pictures on top.
void directlyWithTwoPictures(benchmark::State& state) {
    Street street(int(state.range(0)), int(state.range(1)));
    street.begin();
    RenderTexture clear(int(state.range(0)), int(state.range(1)));
    SceneObject& page = SceneObject::make("Page");
    page.add<Canvas>();
    for (int i = 0; i < 2; ++i) {
        auto& image = SceneObject::make("Picture", &page).add<RawImage>();
        image.texture = &clear;
        image.rectTransform().setAnchors({0, 0}, {1, 1});
        image.rectTransform().setSizeDelta({0, 0});
    }
    street.measure(state);
}
void directly(benchmark::State& state) {
    Street street(int(state.range(0)), int(state.range(1)));
    street.begin();
    street.measure(state);
}
#define SIZES \
    Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Args({1280, 720})->Args({2400, 1080})
BENCHMARK(directly)->SIZES;
BENCHMARK(directlyWithTwoPictures)->SIZES;
BENCHMARK(throughPlayableArea)->SIZES;
BENCHMARK(withoutBorder)->SIZES;

}
