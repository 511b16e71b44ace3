// The notebook with 300 rumours in its library. The yardstick has ten, as many as fit on the page.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Allocations.h"
#include "Content.h"
#include "engine/core/Split.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/documents/DocZev.h"
#include "game/settings/SettingManager.h"
#include "vekworks/Classes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

namespace {

struct Library {
    Content content;
    // A pointer, because the loop may only start once the constructor has written the content
    // files.
    std::unique_ptr<Loop> loop;

    explicit Library(int entries) {
        // Works on a copy of the content, so that the scene and the inventory written below leave
        // the source folder as it is.
        std::filesystem::copy(SOURCE_DIR "/content", content.settings().content,
                              std::filesystem::copy_options::recursive);
        content.write("scenes/Bench.json", R"({"objects": [{"name": "Engine", "template": "templates/SceneEngine"},
            {"name": "Camera", "template": "templates/MainCamera"}]})");
        std::vector<std::string> items;
        // Id 7, for example, becomes the item labelled "r7" with the title "The lit tram 1007".
        for (int id = 1; id <= entries; ++id)
            items.push_back(filled(R"({"id": $1, "label": "r$1", "vars": {
                "title": "The lit tram $2", "body": "On some nights the bridge has more windows than the town."}})",
                                   id, 1000 + id));
        // Written after the copy, so that this inventory takes the place of the copied one and the
        // library holds just the generated rumours.
        content.write("managers/inventory.json", filled(R"({"class": "InventoryManager", "invVars": [
            {"id": 3, "type": "Integer"}, {"id": 5, "type": "Integer"}, {"id": 8, "type": "Integer"},
            {"id": 13, "type": "Integer"}, {"id": 18, "type": "String", "label": "title"},
            {"id": 19, "type": "String", "label": "body"}], "items": [$1]})",
                                                        joined(items, ", ")));
        loop = std::make_unique<Loop>(content.settings(64, 36));
        Vek::registerClasses();
        registerGame();
        Qarn::Bootup::Bootup::PassBy();
        Scenes::open("Bench");
        loop->frames(10);
        // Called by hand only if no instance exists yet. The next lines dereference it.
        if (!SettingManager::s_Instance()) SettingManager::OnAfterSceneLoadRuntimeMethod();
        loop->frames(20);
        // The same ids as in the inventory above, so that each rumour is in the library.
        for (int id = 1; id <= entries; ++id) SettingManager::s_Instance()->AddUrbanLegendId(id);
        menu().TurnOn(false);
        loop->frames(60);
        // The tab is chosen once here, after the menu has had time to appear. The frames that
        // follow let the page settle before anything is measured.
        Scenes::findObject("Doc/All/Tabs/Rumours")->get<Button>()->click();
        loop->frames(60);
    }
    static Vek::Menu& menu() { return *Vek::PlayerMenus::GetMenuWithName("Doc"); }
    static ListView& list() { return *Scenes::findObject("Doc/All/Inside/Rumours/Base/Index")->get<ListView>(); }
};

void open(benchmark::State& state, int entries) {
    Library library(entries);
    for (auto _ : state) {
        // Closing the menu and the three frames after it are not timed. Only turning it on and the
        // canvas update count.
        state.PauseTiming();
        Library::menu().TurnOff(false);
        library.loop->frames(3);
        state.ResumeTiming();
        Library::menu().TurnOn(false);
        // No frame runs in the timed part, so the canvases are updated by hand to include their
        // work in the cost of opening.
        Canvas::updateAll();
    }
}
void openNotebook(benchmark::State& state) {
    open(state, 300);
}
void openNotebookYardstick(benchmark::State& state) {
    open(state, 10);
}
// The count is fixed because the library would choose it by the timed part alone, and the untimed
// frames of each iteration would add up to a long run.
BENCHMARK(openNotebook)->Iterations(50)->Unit(benchmark::kMicrosecond);
BENCHMARK(openNotebookYardstick)->Iterations(50)->Unit(benchmark::kMicrosecond);

/// One row leaves the view and one enters it.
void scrollLibrary(benchmark::State& state) {
    Library library(300);
    ListView& list = Library::list();
    // Wraps before the end of the 300 rows: the last place is row 281, the first beyond `end`, and
    // then it returns to 0.
    constexpr float rowHeight = 144, end = 280 * rowHeight;
    float at = 0;
    const auto step = [&] {
        at = at > end ? 0 : at + rowHeight;
        list.setScroll(at);
        Canvas::updateAll();
    };
    // One round takes 282 steps, so 600 steps go through the list twice and a little more. What is
    // made only on the first visit to a row then exists before the allocations are counted.
    for (int row = 0; row < 600; ++row) step();
    const Allocations allocations(state);
    for (auto _ : state) step();
}
BENCHMARK(scrollLibrary)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}
