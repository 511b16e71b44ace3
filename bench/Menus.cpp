// The cost per frame of thirty open menus in which nothing changes: time, allocations and text layouts. The
// yardstick has the same canvases without menus.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "Stage.h"
#include "engine/ui/Label.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

// How many menus are made, and how many must be open before frameOfOpenMenus measures anything.
constexpr int count = 30;

// The template for a menu's canvas. The label on the edge has the constant ID 100, and the
// controls follow in the order of the list: buttons 101 and 102, toggle 103, slider 104. The menus
// find their parts by these numbers, so a change here needs the same change in `linkedUiID` and
// `rectTransformID` below.
std::string canvas() {
    std::string controls;
    int id = 101;
    for (const char* kind : {"Button", "Button", "Toggle", "Slider"})
        controls = listed({controls, filled(R"({"name": "$1",
            "components": [{"class": "$1"}, {"class": "ConstantID", "constantID": $2}],
            "children": [{"name": "Text", "components": [{"class": "Label"}]}]})",
                                            kind, id++)});
    return filled(R"({"class": "Template", "object": {
        "name": "Menu", "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}], "children": [
            {"name": "Edge", "components": [{"class": "Label"}, {"class": "ConstantID", "constantID": 100}]}, $1]}})",
                  controls);
}

// The menus have the ids 0 to 29 and name the same canvas template. The cycle is linked to the
// second button, 102. The labels are too long for a std::string's own buffer, so copying one in a
// frame would be counted as an allocation.
std::string menus() {
    std::string all;
    for (int id = 0; id < count; ++id)
        all = listed({all, filled(R"({"class": "Menu", "id": $1, "menuSource": "CanvasTemplate", "canvas": "canvas",
            "rectTransformID": 100, "enabledOnStart": true, "elements": [
            {"class": "MenuLabel", "linkedUiID": 100, "label": "A label that is longer than what fits into a short string"},
            {"class": "MenuButton", "linkedUiID": 101, "label": "A button with a text of its own, and quite a long one"},
            {"class": "MenuCycle", "linkedUiID": 102, "label": "A language that the player has chosen", "cycleType": "CustomScript",
             "optionsArray": ["The one that it was written in", "Another"]},
            {"class": "MenuToggle", "linkedUiID": 103, "label": "Whether what is said is written as well"},
            {"class": "MenuSlider", "linkedUiID": 104, "label": "How loud the music is, from 0 to 1", "sliderType": "Music"}]})",
                                  id)});
    return filled(R"({"class": "MenuManager", "hasUpgraded": true, "menus": [$1]})", all);
}

// A stage with the menus turned on, which counts how often a label is laid out again. The texts
// have to be declared before `stage`, since it is built from pointers into them.
struct OpenMenus {
    const std::string canvasText = canvas(), menusText = menus();
    Stage stage{{"canvas.json", canvasText.c_str()}, {"menuManager.json", menusText.c_str()}};
    int laidOut = 0;

    OpenMenus() {
        for (Menu* menu : PlayerMenus::GetMenus()) menu->TurnOn(false);
        // The first layouts happen in these frames. The labels are only listened to afterwards, so
        // `laidOut` starts with what comes after the menus have settled.
        stage.loop->frames(5);
        // The callbacks hold `this`, so an OpenMenus must stay where it is while its labels exist.
        for (Engine::Label* label : Engine::Scenes::findAll<Engine::Label>())
            label->onLayoutChanged.add(label, [this] { ++laidOut; });
    }
    // IsOn counts as 0 or 1, so the sum is the number of open menus.
    int open() const {
        int open = 0;
        for (const Menu* menu : PlayerMenus::GetMenus()) open += menu->IsOn();
        return open;
    }
};

void frameOfOpenMenus(benchmark::State& state) {
    OpenMenus menus;
    if (menus.open() != count) return state.SkipWithError("the menus are not open");
    {
        // The block ends this object before the next counter is set. Adding an entry to
        // `state.counters` allocates too and would otherwise be counted.
        const Allocations allocations(state);
        for (auto _ : state) {
            // Menus and canvases are updated directly, without the rest of a frame.
            KickStarter::playerMenus().UpdateAllMenus();
            Engine::Canvas::updateAll();
        }
    }
    // The sum over all rounds, not per frame. As nothing changes in the menus, any number above 0
    // means needless work.
    state.counters["layouts"] = menus.laidOut;
}
BENCHMARK(frameOfOpenMenus)->Unit(benchmark::kMicrosecond);

// The menus are still made and turned on, so the canvases are the same. Only UpdateAllMenus is
// left out.
void frameOfOpenMenusYardstick(benchmark::State& state) {
    OpenMenus menus;
    for (auto _ : state) Engine::Canvas::updateAll();
}
BENCHMARK(frameOfOpenMenusYardstick)->Unit(benchmark::kMicrosecond);

/// Each line gets its own subtitle. `kept` is the number of allocations that are still in use after a hundred lines, not
/// counting those of the first three.
void hundredSubtitles(benchmark::State& state) {
    const std::string canvasText = canvas();
    Stage stage{{"canvas.json", canvasText.c_str()},
                {"menuManager.json", R"({"class": "MenuManager", "hasUpgraded": true, "menus": [
                    {"class": "Menu", "title": "Subtitles", "menuSource": "CanvasTemplate", "canvas": "canvas", "rectTransformID": 100,
                     "appearType": "WhenSpeechPlays", "oneMenuPerSpeech": true, "uiTransitionType": "CanvasGroupFade",
                     "fadeSpeed": 0.1, "elements": [{"class": "MenuLabel", "linkedUiID": 100, "labelType": "DialogueLine"}]}]})"}};
    Dialog& dialog = *KickStarter::dialog();
    // One line from beginning to end: it is started and killed at once, and the twenty frames are
    // there for its subtitle to fade and go.
    const auto speak = [&] {
        dialog.KillDialog(dialog.StartDialog(nullptr, "What is said, and then is gone again", true));
        stage.loop->frames(20);
        KickStarter::runtimeVariables().ClearSpeechLog();  // it keeps every line on purpose
    };
    for (auto _ : state) {
        // The first lines may allocate things that are kept for later ones, so they are spoken
        // before the count begins.
        for (int i = 0; i < 3; ++i) speak();
        const int64_t before = Allocations::kept;
        for (int i = 3; i < 100; ++i) speak();
        // Covers 97 lines: if each left one allocation behind, this would show 97.
        state.counters["kept"] = double(Allocations::kept - before);
    }
}
// One round is enough, and the counter is set anew in each, so more rounds would only show the
// last.
BENCHMARK(hundredSubtitles)->Unit(benchmark::kMillisecond)->Iterations(1);

}
