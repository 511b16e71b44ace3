#include "engine/core/ClassOf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ListView.h"

#include "UiGame.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"

using namespace Engine;

namespace {

// A list 300 units high. Its cells are copied from an inactive one.
constexpr const char* page =
    R"({"name": "Canvas", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}],
    "children": [
        {"name": "List", "components": [{"class": "RectTransform", "sizeDelta": [200, 300]}, {"class": "Image"},
                                        {"class": "Mask"}, {"class": "ListView"}]},
        {"name": "Cell", "active": false, "components": [{"class": "RectTransform"}, {"class": "Image"},
                                                         {"class": "ListCell"}]}]})";

class Rows : public Component, public ListSource {
public:
    COMPONENT(Rows)
    std::vector<float> sizes;
    ListCell* original = nullptr;
    std::string asked;
    std::function<void(ListCell&)> onFilled = [](ListCell&) {};

    int rowCount(ListView&) override {
        asked += "n";
        return int(sizes.size());
    }
    float rowSize(ListView&, int row) override {
        if (asked.back() != 's') asked += "s";
        return sizes.at(row);
    }
    ListCell& rowCell(ListView& list, int row) override {
        if (asked.back() != 'c') asked += "c";
        ListCell& cell = list.takeCell(*original);
        EXPECT_EQ(cell.row(), row);
        EXPECT_TRUE(cell.object().isActiveSelf());
        onFilled(cell);
        return cell;
    }
};

class ListViewTest : public testing::Test {
protected:
    ListViewTest() {
        Classes::all().add<Rows>();
        rows.original = game.the<RectTransform>("Canvas").object().find("Cell")->get<ListCell>();
        list.setSource(&rows);
        list.onCellCreated.add([this](ListCell&) { ++made; });
        list.onSnapped.add([this](int row, ListCell* cell) {
            ++snaps;
            snapped = row;
            EXPECT_EQ(cell ? cell->row() : -1, rows.sizes[row] > 0 ? row : -1);
        });
    }
    void fill(int count, float size) {
        rows.sizes.assign(count, size);
        list.reload();
    }
    /// The rows that have cells, in screen order.
    std::string shown() {
        std::map<float, int> byPlace;
        for (const auto& cell : list.cells()) byPlace[-cell->rectTransform().position().y] = cell->row();
        std::string result;
        for (const auto& [place, row] : byPlace) result += std::to_string(row) + " ";
        return result;
    }
    void settle() { game.frames(90); }

    UiGame game{page};
    ListView& list = game.the<ListView>("Canvas/List");
    Rows& rows = game.object("Canvas").add<Rows>();
    int made = 0, snaps = 0, snapped = -1;
};

}

TEST_F(ListViewTest, CreatesCellsOnlyForVisibleRows) {
    rows.sizes.resize(1000);
    float whole = 0;
    for (int row = 0; row < 1000; ++row) whole += rows.sizes[row] = 40 + float(row * 37 % 60);
    list.reload();
    EXPECT_EQ(rows.asked, "nsc");
    size_t most = 0;
    for (float at = 0; at < whole; at += 113) {
        list.setScroll(at);
        most = std::max(most, list.cells().size());
        const Rect view = static_cast<RectTransform&>(list.transform()).rect();
        float low = 0, high = 0;  // the cells must cover the whole view without gaps
        for (const auto& cell : list.cells()) {
            const auto corners = cell->rectTransform().worldCorners();
            low = std::min(low, list.transform().toLocal(corners[0]).y);
            high = std::max(high, list.transform().toLocal(corners[1]).y);
        }
        EXPECT_LE(low, view.y + 0.1f);
        EXPECT_GE(high, view.y + view.height - 0.1f);
    }
    EXPECT_LE(most, 300 / 40 + 2u);
    EXPECT_LE(made, 300 / 40 + 2);
    EXPECT_EQ(list.lastVisibleRow(), 999);
}

TEST_F(ListViewTest, KeysReachEveryRow) {
    rows.original->object().add<Selectable>();
    fill(9, 100);
    list.cell(0)->get<Selectable>()->select();
    game.frames();
    for (int row = 1; row < 9; ++row) {
        game.key("down");
        ASSERT_TRUE(list.cell(row) && list.cell(row)->get<Selectable>()->isSelected()) << row;
    }
    game.events().select(nullptr);
    game.frames();
    EXPECT_EQ(shown(), "6 7 8 ");
}

TEST_F(ListViewTest, ReportsCellsCreatedShownHiddenAndRecycled) {
    std::string told;
    const auto note = [&](const char* what) {
        return [&told, what](ListCell& cell) { told += what + std::to_string(cell.row()) + " "; };
    };
    list.onCellCreated.add(note("created"));
    list.onCellShown.add(note("shown"));
    list.onCellHidden.add(note("hidden"));
    list.onCellRecycled.add(note("recycled"));
    fill(5, 150);
    EXPECT_EQ(told, "created0 shown0 created1 shown1 ");
    told.clear();
    list.setScroll(150);
    EXPECT_EQ(told, "hidden0 recycled0 shown2 ");
    told.clear();
    list.reload(ListView::Reload::KeepPosition);
    EXPECT_EQ(told, "hidden2 recycled2 hidden1 recycled1 shown1 shown2 ");
    EXPECT_EQ(list.cell(1)->row(), 1);
    EXPECT_EQ(list.cell(0), nullptr);
}

TEST_F(ListViewTest, SurvivesListenersThatDestroyWhatItShows) {
    list.onCellHidden.add([](ListCell& cell) { destroyNow(&cell.object()); });
    fill(50, 100);
    list.setScroll(1000);
    EXPECT_EQ(shown(), "10 11 12 ");
    list.onCellShown.add([&](ListCell& cell) {
        if (cell.row() == 21) destroyNow(&rows);
    });
    list.setScroll(2000);
    EXPECT_EQ(shown(), "20 21 ");
    list.reload();
    game.frames(2);
}

TEST_F(ListViewTest, LeavesOutOnlyTheRowThatThrows) {
    expectWarning("there is no such row");
    rows.onFilled = [](ListCell& cell) {
        if (cell.row() == 1) throw std::runtime_error("there is no such row");
    };
    fill(5, 100);
    game.frames(3);
    EXPECT_EQ(shown(), "0 2 ");
    EXPECT_EQ(made, 3);
}

TEST_F(ListViewTest, UnboundedViewMeasuresEveryRow) {
    rows.sizes.assign(50, 0);
    auto& view = static_cast<RectTransform&>(list.transform());
    const Vector2 size = view.sizeDelta();
    view.setHeight(std::numeric_limits<float>::max());
    rows.onFilled = [&](ListCell& cell) {
        Canvas::updateAll();
        rows.sizes[cell.row()] = 100;
    };
    list.reload();
    int reloads = 0;
    list.onCellShown.add([&](ListCell&) {
        if (++reloads == 1) list.reload();  // has to wait
    });
    list.buildEach();
    rows.onFilled = [](ListCell&) {};
    view.setSizeDelta(size);
    list.reload();
    EXPECT_EQ(rows.sizes, std::vector<float>(50, 100));
    EXPECT_EQ(shown(), "0 1 2 ");
    EXPECT_LE(made, 4);
    list.jumpTo(49, {});
    EXPECT_EQ(list.scroll(), 4700);
}

TEST_F(ListViewTest, LoopsEndlessly) {
    list.loops = true;
    list.spacing = 20;
    fill(5, 100);
    EXPECT_EQ(shown(), "0 1 2 ");
    list.jumpTo(-1, {});
    EXPECT_EQ(shown(), "4 0 1 ");
    list.jumpTo(12, {.cellOffset = 0.5f, .viewOffset = 0.5f, .withSpacing = false});
    EXPECT_EQ(shown(), "1 2 3 ");
    list.jumpTo(3, {.way = ListView::Jump::Way::Up});
    EXPECT_EQ(shown(), "3 4 0 ");

    // A tween moves the content farther than one loop.
    RectTransform& content = *list.content;
    const int before = made;
    tween<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition>(content, {0, -1200}, 0.5f)
        .relative();
    game.frames(40);
    EXPECT_EQ(shown(), "3 4 0 ");
    EXPECT_LE(made, before + 1);

    list.loops = false;
    game.frames();
    EXPECT_EQ(shown(), "2 3 4 ");

    // If a row is visible twice, its cells stay with it in either direction.
    list.loops = true;
    fill(2, 50);
    int changes = 0;
    list.onCellShown.add([&](ListCell&) { ++changes; });
    for (const float way : {-7.0f, 7.0f})
        for (int step = 0; step < 100; ++step) list.setScroll(list.scroll() + way);
    EXPECT_LE(changes, 2 * 700 / 70 + 2);
}

TEST_F(ListViewTest, MarginsCentreFirstAndLastRow) {
    list.margins = {130, 130};
    list.spacing = 20;
    for (const bool loops : {false, true}) {
        list.loops = loops;
        fill(2, 40);  // in a looping list, a row can be visible twice: the middle one counts
        for (const int row : {0, 1, 1, 0, 1}) {
            list.snapTo(row);
            settle();
            EXPECT_EQ(list.cell(row)->rectTransform().position().y, list.transform().position().y);
        }
    }
}

TEST_F(ListViewTest, SnapsAfterDragsAndReportsEachSnap) {
    list.snaps = true;
    fill(10, 100);
    std::string scrolling;
    list.onScrolling.add([&](bool begun) { scrolling += begun ? "begun " : "ended "; });
    const Vector2 middle = game.middle("Canvas/List");
    game.drag(middle, middle + Vector2(0, 90));
    EXPECT_TRUE(list.isScrolling());
    settle();
    EXPECT_EQ(snaps, 1);
    EXPECT_EQ(scrolling, "begun ended ");
    EXPECT_GT(snapped, 1);
    EXPECT_EQ(std::fmod(list.scroll(), 100), 0);
    list.snapTo(snapped);
    EXPECT_EQ(snaps, 2);
    list.snap();
    EXPECT_EQ(snaps, 3);
    list.canDrag = false;  // this also disables the mouse wheel
    list.snapTo(7);
    EXPECT_TRUE(list.isTweening());
    Input::feedMouse(middle + Vector2(1, 0));
    Input::feedWheel({0, 3});
    settle();
    EXPECT_EQ(snapped, 7);
    EXPECT_EQ(snaps, 4);
}

TEST_F(ListViewTest, EachNotchOfTheWheelLeadsToTheNextRow) {
    list.snaps = true;
    fill(10, 200);
    Input::feedMouse(game.middle("Canvas/List"));
    Input::feedWheel({0, -1});
    settle();
    EXPECT_EQ(snapped, 1);
    Input::feedWheel({0, -1});
    game.frames(2);
    Input::feedWheel({0, -1});
    settle();
    EXPECT_EQ(snapped, 3);
}

TEST_F(ListViewTest, HeedsNoWheelWithoutRows) {
    list.snaps = true;
    list.margins = {200, 200};
    fill(0, 0);
    Input::feedMouse(game.middle("Canvas/List"));
    Input::feedWheel({0, -1});
    settle();
    EXPECT_EQ(list.firstVisibleRow(), -1);
    EXPECT_EQ(snaps, 0);
}

TEST_F(ListViewTest, StaysUnderTheFingerWhenItIsReloaded) {
    fill(100, 50);
    Vector2 finger = game.middle("Canvas/List");
    game.touch(Touch::Phase::Began, finger);
    for (const float expected : {50, 100}) {
        for (int step = 0; step < 5; ++step) game.touch(Touch::Phase::Moved, finger += Vector2(0, 10));
        EXPECT_NEAR(list.scroll(), expected, 1);
        rows.sizes.push_back(50);
        list.reload(ListView::Reload::KeepPosition);
    }
}

TEST_F(ListViewTest, StaysInHandUntilItsOwnButtonIsReleasedOrItCantBeDragged) {
    list.glide = 0;
    fill(100, 50);
    Vector2 mouse = game.middle("Canvas/List");
    const auto placeAfter = [&](float way) {
        Input::feedMouse(mouse += Vector2(0, way));
        game.frames(2);
        return std::round(list.scroll());
    };
    placeAfter(0);
    Input::feedMouseButton(0, true);
    game.frames(2);
    EXPECT_EQ(placeAfter(40), 40);
    Input::feedMouseButton(1, true);
    EXPECT_EQ(placeAfter(40), 80);
    Input::feedMouseButton(1, false);
    EXPECT_EQ(placeAfter(40), 120);
    list.canDrag = false;
    EXPECT_EQ(placeAfter(40), 120);
}

TEST_F(ListViewTest, ArrivesThoughWhatItGoesThroughChanges) {
    const std::function<void()> changes[] = {[&] {
                                                 rows.sizes.push_back(100);
                                                 list.reload(ListView::Reload::KeepPosition);
                                             },
                                             [&] { list.loops = false; }};
    for (const auto& change : changes) {
        list.loops = true;
        fill(50, 100);
        snaps = 0;
        list.snapTo(40);  // backwards
        game.frames(3);
        change();
        settle();
        EXPECT_EQ(snapped, 40);
        EXPECT_EQ(snaps, 1);
        bool hasArrived = false;
        list.loops = true;
        list.jumpTo(20, {.seconds = 0.3f, .onEnd = [&] { hasArrived = true; }});
        game.frames(3);
        change();
        EXPECT_FALSE(hasArrived);
        settle();
        EXPECT_TRUE(hasArrived);
        EXPECT_EQ(list.firstVisibleRow(), 20);
    }
}

TEST_F(ListViewTest, ArrivesThoughItChangesInEveryFrame) {
    list.snaps = true;
    fill(20, 100);
    list.snapTo(8);
    for (int frame = 0; frame < 40; ++frame) {
        static_cast<RectTransform&>(list.transform()).setHeight(300 + float(frame % 2));
        if (frame % 3 == 0) list.reload(ListView::Reload::KeepPosition);
        game.frames();
    }
    EXPECT_EQ(snapped, 8);
    EXPECT_FALSE(list.isTweening());
}

TEST_F(ListViewTest, ShowsTheSameRowsInLaterRoundsWhenOneIsAdded) {
    list.loops = true;
    fill(10, 100);
    for (const int row : {9, 2, 9, 2}) list.jumpTo(row, {.way = ListView::Jump::Way::Down});
    rows.sizes.push_back(100);
    list.reload(ListView::Reload::KeepPosition);
    EXPECT_EQ(shown(), "2 3 4 ");
}

TEST_F(ListViewTest, KeepsItsRowInTheMiddleOfAViewThatGrows) {
    list.snaps = true;
    auto& view = static_cast<RectTransform&>(list.transform());
    for (const bool loops : {false, true}) {
        list.loops = loops;
        fill(50, 100);
        list.snapTo(20);
        for (const float height : {300, 420, 260}) {
            game.frames(height == 300 ? 3 : 60);  // first in the middle of the way
            view.setHeight(height);
        }
        game.frames();
        ASSERT_TRUE(list.cell(20));
        EXPECT_NEAR(list.cell(20)->rectTransform().position().y, view.position().y, 0.1f);
    }
    EXPECT_EQ(snaps, 2);
}

TEST_F(ListViewTest, StaysWhereCodePutsItInTheMiddleOfASnap) {
    fill(50, 100);
    const struct {
        std::function<void()> put;
        float place;
    } cases[] = {{[&] { list.setScroll(230); }, 230},
                 {[&] { list.jumpTo(3, {.seconds = 0.1f}); }, 300},
                 {[&] { list.jumpTo(4, {}); }, 400},
                 {[&] { list.reload(); }, 0}};
    for (const auto& [put, place] : cases) {
        list.snapTo(10);
        game.frames(5);
        put();
        settle();
        EXPECT_EQ(list.scroll(), place);
    }
    EXPECT_EQ(snaps, 0);

    list.snaps = true;  // then it never rests between two rows
    list.snapTo(10);
    game.frames(5);
    list.setScroll(230);
    settle();
    EXPECT_EQ(std::fmod(list.scroll(), 100), 0);
    EXPECT_EQ(snaps, 1);
}

TEST_F(ListViewTest, SnapsToTheChosenPlaceInTheView) {
    fill(10, 100);
    const float room = static_cast<RectTransform&>(list.transform()).size().y;
    const struct {
        float cell, view, start;  // fractions of the row and the view, and where the row begins then
    } cases[] = {{0, 0, 0}, {0.5f, 0.5f, room / 2 - 50}, {1, 1, room - 100}};
    for (const auto& one : cases) {
        list.snapCell = one.cell;
        list.snapView = one.view;
        list.snapTo(5);
        settle();
        EXPECT_NEAR(list.start(5) - list.scroll(), one.start, 0.01f);
    }
}

TEST_F(ListViewTest, FollowsFastDragsAndFlicksByOneRow) {
    list.snaps = list.loops = true;
    list.glide = 0;
    fill(10, 100);
    const Vector2 middle = game.middle("Canvas/List");
    const auto swipe = [&](float way, int steps) {
        game.drag(middle, middle + Vector2(0, way), steps);
        settle();
        return snapped;
    };
    list.snapTo(0);
    settle();
    EXPECT_EQ(swipe(100, 2), 1);  // by the length of a row
    EXPECT_EQ(swipe(30, 3), 2);   // a flick
    EXPECT_EQ(swipe(-30, 3), 1);  // and back
    EXPECT_EQ(swipe(30, 60), 1);  // too slow to count as a flick
    EXPECT_EQ(swipe(100, 60), 2);
    EXPECT_EQ(swipe(220, 3), 4);  // a quick drag over rows stops at the nearest one

    list.snaps = false;
    swipe(30, 3);
    list.setScroll(list.start(7) - 100);
    list.snap();
    settle();
    EXPECT_EQ(snapped, 7) << "the flick before doesn't count any more";
}

TEST_F(ListViewTest, ReportsTheEndOfEveryJump) {
    list.snaps = true;
    fill(30, 70);
    std::map<int, int> ends;
    int jumps = 0, snapsWanted = 0;
    const Vector2 middle = game.middle("Canvas/List");
    bool isDown = false;
    for (int step = 0; step < 1500; ++step) {
        switch (Random::range(0, 9)) {
            case 0:
            case 1: {
                const int number = jumps++;
                list.jumpTo(Random::range(-40, 40),
                            {.seconds = Random::range(0, 3) * 0.1f, .onEnd = [&ends, &jumps, number, this] {
                                 ++ends[number];
                                 if (number % 5 == 0) {  // start another jump in the callback
                                     const int next = jumps++;
                                     list.jumpTo(3, {.seconds = 0.1f, .onEnd = [&ends, next] { ++ends[next]; }});
                                 }
                             }});
                break;
            }
            case 2:
                list.snap(), ++snapsWanted;
                break;
            case 3:
                rows.sizes.assign(size_t(Random::range(0, 3) ? Random::range(1, 60) : 0),
                                  float(Random::range(0, 200)));
                list.reload(Random::range(0, 2) ? ListView::Reload::ToStart : ListView::Reload::KeepPosition);
                break;
            case 4:
                list.loops = !list.loops;
                break;
            case 5:
                Input::feedTouch(0, isDown ? Touch::Phase::Ended : Touch::Phase::Began, middle);
                isDown = !isDown;
                break;
            case 6:
                list.object().setActive(!list.object().isActive());
                break;
            default:
                Input::feedTouch(0, Touch::Phase::Moved, middle + Vector2(0, float(Random::range(-140, 140))));
        }
        game.frames(Random::range(0, 4));
    }
    if (isDown) Input::feedTouch(0, Touch::Phase::Ended, middle);
    list.object().setActive(true);
    fill(30, 70);
    const int before = snaps;
    list.snap();
    settle();
    EXPECT_GT(snaps, before);
    EXPECT_EQ(int(ends.size()), jumps);
    for (const auto& [number, count] : ends) EXPECT_EQ(count, 1) << number;
    EXPECT_FALSE(list.isTweening());
    EXPECT_EQ(game.log, std::vector<std::string>());
}
