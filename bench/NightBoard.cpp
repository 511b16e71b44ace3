// A timeline of 1,000 posts: the cost of opening it, compared with only laying out its texts, and of scrolling it.
#include <benchmark/benchmark.h>

#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/data/ItemProperty.h"
#include "game/sns/SNSTabInput.h"
#include "game/sns/SNSTabScroller.h"
#include "vekworks/Classes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

namespace {

// `timeline` is the number that ties both ends together: each post carries it in its Timeline
// property, and open() builds the model for it.
constexpr int posts = 1000, timeline = 50;

struct Board {
    OwnFolder own;
    // Takes its data path from `own`, which therefore has to be declared first.
    Loop loop{{.content = SOURCE_DIR "/content", .data = own.path, .headless = true}};
    SNSTimelineView* page = nullptr;

    Board() {
        Vek::registerClasses();
        registerGame();
        Qarn::Bootup::Bootup::PassBy();
        const Ref<Vek::InventoryManager> manager = Assets::load<Vek::InventoryManager>("managers/inventory");
        auto& items = manager->items;
        // A copy and not a reference, since push_back() below can move the elements of the list
        // and would leave a reference into it dangling.
        const Vek::InvItem original = *manager->GetItem(103);  // a post of the case
        for (int i = 0; i < posts; ++i) {
            Vek::InvItem copy = original;
            // The posts get the ids 10000 to 10999, so that they differ from each other and from
            // the original, 103.
            copy.id = 10000 + i;
            copy.GetProperty(ItemProperty::Timeline)->val = timeline;
            copy.GetProperty(ItemProperty::Text)->textVal =
                std::to_string(i) + ": Somebody waits at the stop, and nobody knows for how long.";
            copy.GetProperty(ItemProperty::Text)->textValLineID = -1;
            // `items` refers to the manager's own list, so the posts are in place before the scene
            // opens below.
            items.push_back(copy);
        }
        Scenes::open("1_3_NightBoard_SNS");
        loop.frames(30);
        page = Scenes::findFirst<SNSTabScroller>()->GetTimelineView();
    }
    void open() {
        // Each call drops the old page first and then passes a new model, so that repeated calls
        // measure opening and not a page that is already there.
        page->Forget();
        page->CreateTimeline(std::make_shared<SNSTimelineModel>(timeline));
    }
};

void openTimeline(benchmark::State& state) {
    Board board;
    for (auto _ : state) board.open();
}
BENCHMARK(openTimeline)->Unit(benchmark::kMillisecond);

void openTimelineYardstick(benchmark::State& state) {
    Board board;
    // The cell read below, whose label supplies the style and width for the layout, needs an open
    // timeline.
    board.open();
    const auto* cell = static_cast<SNSPostGroupView*>(board.page->TimelineScroller()->scrollRect->cell(0));
    const Label& label = *cell->postView->bodyText;
    TextLayout layout;
    for (auto _ : state)
        for (int i = 0; i < posts; ++i) {
            layout.update(std::to_string(i) + ": Somebody waits at the stop, and nobody knows for how long.", label,
                          label.rect());
            // Asks for the height, as a list of rows has to, and keeps the compiler from dropping
            // the result.
            benchmark::DoNotOptimize(layout.heightAt(label.rect().width));
        }
}
BENCHMARK(openTimelineYardstick)->Unit(benchmark::kMillisecond);

void scrollTimeline(benchmark::State& state) {
    Board board;
    board.open();
    ListView& list = *board.page->TimelineScroller()->scrollRect;
    for (const float place : {500, 1000, 1500}) list.setScroll(place);  // at its top there are no rows above
    // Counted after the three jumps above, so cells made while warming up are left out. The
    // counter at the end is the growth since then: 0 means that scrolling added no cells to the
    // list.
    const size_t cells = list.content->object().children().size();
    float place = 0;
    constexpr float step = 90, end = 100'000;  // both in pixels
    // Moves 90 pixels per iteration. The last place is 1112 * 90 = 100080, the first one beyond
    // `end`, and the next iteration jumps back to 0.
    for (auto _ : state) list.setScroll(place = place > end ? 0 : place + step);
    state.counters["new cells"] = double(list.content->object().children().size() - cells);
}
BENCHMARK(scrollTimeline)->Unit(benchmark::kMicrosecond);

}
