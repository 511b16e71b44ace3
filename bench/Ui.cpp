// A screen with 200 elements and 2,000 characters of text: its cost while nothing changes, and the additional cost
// of one changed label. The yardstick draws the same without checking for changes.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "OwnFolder.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/InputModule.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"

using namespace Engine;

namespace {

constexpr int rows = 20;

struct Screenful {
    OwnFolder own;
    Loop loop{{.content = SOURCE_DIR "/content", .data = own.path, .headless = true}};
    // In the order of creation, three per row: labels[7] is in the third row, in the middle cell.
    std::vector<Label*> labels;

    Screenful() {
        Canvas& canvas = SceneObject::make("Canvas").add<Canvas>();
        auto& column = canvas.object().add<VerticalLayout>();
        column.fillsWidth = true;
        for (int row = 0; row < rows; ++row) addRow(canvas.object());
        // Lets the first layouts happen here, so that the benchmarks start with a settled screen.
        loop.frames(3);
    }
    void addRow(SceneObject& canvas) {  // ten elements
        SceneObject& row = SceneObject::make("Row", &canvas);
        row.add<HorizontalLayout>().spacing = 4;
        row.add<Image>().colour = {0.1f, 0.1f, 0.2f, 1};
        // Three cells, each with a mark and a label, make nine elements, and the row itself is the
        // tenth.
        for (int column = 0; column < 3; ++column) {
            SceneObject& cell = SceneObject::make("Cell", &row);
            cell.add<Image>().colour = {0.2f, 0.2f, 0.3f, 1};
            cell.add<Button>();
            cell.add<HorizontalLayout>().setsHeight = false;
            SceneObject& mark = SceneObject::make("Mark", &cell);
            mark.add<Image>();
            // The cast is not checked, so the mark must already have a RectTransform here.
            static_cast<RectTransform&>(mark.transform()).setSize({16, 16});
            auto& label = SceneObject::make("Label", &cell).add<Label>();
            label.text = "After midnight there is one more stop.";
            // Cuts the sentence after the space that follows "more". Sixty labels with 33
            // characters give 1,980.
            label.text.resize(33);
            label.size = 16;
            label.wraps = false;
            labels.push_back(&label);
        }
    }
};

void updateUnchangedScreen(benchmark::State& state) {
    Screenful screen;
    // Created after the screen, so the allocations for building it are not counted.
    const Allocations allocations(state);
    for (auto _ : state) Canvas::updateAll();
}
BENCHMARK(updateUnchangedScreen)->Unit(benchmark::kMicrosecond);

void drawUnchangedScreen(benchmark::State& state) {
    Screenful screen;
    const Allocations allocations(state);
    for (auto _ : state) {
        Canvas::updateAll();
        Picture::draw();
    }
}
BENCHMARK(drawUnchangedScreen)->Unit(benchmark::kMicrosecond);

void drawUnchangedScreenYardstick(benchmark::State& state) {
    Screenful screen;
    const Allocations allocations(state);
    // Leaves out only Canvas::updateAll, so the difference from drawUnchangedScreen is the cost of
    // looking for changes.
    for (auto _ : state) Picture::draw();
}
BENCHMARK(drawUnchangedScreenYardstick)->Unit(benchmark::kMicrosecond);

/// With a selected control, the mouse over it, and everything else that a frame does.
void frameOfUnchangedScreen(benchmark::State& state) {
    Screenful screen;
    SceneObject& events = SceneObject::make("EventSystem");
    events.add<EventSystem>();
    events.add<InputModule>();
    Canvas::all().front()->object().add<GraphicRaycaster>();
    Input::feedMouse({300, 600});
    screen.loop.frames(3);
    // The button sits on the cell, which is the parent of the label.
    screen.labels[7]->object().parent()->get<Button>()->select();
    // Lets the effects of the selection and the mouse settle before anything is measured.
    screen.loop.frames(30);
    const Allocations allocations(state);
    for (auto _ : state) screen.loop.frame();
}
BENCHMARK(frameOfUnchangedScreen)->Unit(benchmark::kMicrosecond);

void changeOneLabel(benchmark::State& state) {
    Screenful screen;
    Label& label = *screen.labels[7];
    for (bool odd = false; auto _ : state) {
        // Writes 'a' and 'b' in turn, so the label differs in every iteration while its length
        // stays 33.
        label.text.back() = (odd = !odd) ? 'a' : 'b';
        Canvas::updateAll();
    }
}
BENCHMARK(changeOneLabel)->Unit(benchmark::kMicrosecond);

void changeOneLabelYardstick(benchmark::State& state) {
    Screenful screen;
    Label& label = *screen.labels[7];
    for (bool odd = false; auto _ : state) {
        label.text.back() = (odd = !odd) ? 'a' : 'b';
        // Asks only this label for its layout and leaves the canvas alone. What changeOneLabel
        // needs beyond this is the canvas's share.
        benchmark::DoNotOptimize(label.layout().count());
    }
}
BENCHMARK(changeOneLabelYardstick)->Unit(benchmark::kMicrosecond);

/// Elements appear and disappear as in a list, so the canvas must rebuild its tree.
void switchOneElement(benchmark::State& state) {
    Screenful screen;
    SceneObject& element = screen.labels[7]->object();
    for (auto _ : state) {
        // Hides the label in one iteration and shows it in the next, so the reported time is the
        // mean of both directions.
        element.setActive(!element.isActive());
        Canvas::updateAll();
    }
}
BENCHMARK(switchOneElement)->Unit(benchmark::kMicrosecond);

}
