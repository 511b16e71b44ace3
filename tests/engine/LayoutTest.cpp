#include "UiGame.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroups.h"

using namespace Engine;

namespace {

std::string frame(const std::string& layout, const std::string& children) {
    return filled(R"({"name": "Canvas", "components": [{"class": "Canvas"}], "children": [
        {"name": "Box", "components": [{"class": "RectTransform", "sizeDelta": [300, 200]}, $1],
         "children": [$2]}]})",
                  layout, children);
}

/// "left top width height" of each child, relative to the box's top left corner and rounded.
std::string places(UiGame& game) {
    std::string result;
    const auto& box = static_cast<RectTransform&>(game.object("Canvas/Box").transform());
    for (const SceneObject* child : box.object().children()) {
        const auto& rect = static_cast<RectTransform&>(child->transform());
        const Rect area = rect.rect(), room = box.rect();
        const Vector3 at = rect.localPosition();
        for (const float value :
             {at.x + area.x - room.x, room.y + room.height - at.y - area.y - area.height, area.width, area.height})
            result += std::to_string(int(std::lround(value))) + " ";
        result.back() = ';';
    }
    return result;
}

constexpr const char* twoItems = R"(
    {"components": [{"class": "RectTransform", "sizeDelta": [50, 20]}]},
    {"components": [{"class": "RectTransform", "sizeDelta": [70, 30]},
                    {"class": "LayoutElement", "minWidth": 40, "preferredWidth": 100, "preferredHeight": 60}]})";
constexpr const char* flexibleItems = R"(
    {"components": [{"class": "RectTransform"}, {"class": "LayoutElement", "preferredWidth": 50, "flexibleWidth": 1}]},
    {"components": [{"class": "RectTransform"}, {"class": "LayoutElement", "preferredWidth": 50, "flexibleWidth": 3,
                     "preferredHeight": 20, "flexibleHeight": 1}]})";
constexpr const char* itemsThatFitThemselves = R"(
    {"components": [{"class": "RectTransform"}, {"class": "LayoutElement", "preferredWidth": 60},
                    {"class": "SizeFitter", "horizontal": "Preferred"}]},
    {"components": [{"class": "RectTransform", "sizeDelta": [50, 20]},
                    {"class": "AspectFitter", "mode": "HeightControlsWidth", "aspectRatio": 2}]},
    {"components": [{"class": "RectTransform", "sizeDelta": [30, 10]}]})";
constexpr const char* fiveItems =
    R"({"components": [{"class": "RectTransform"}]}, {"components": [{"class": "RectTransform"}]},
       {"components": [{"class": "RectTransform"}]}, {"components": [{"class": "RectTransform"}]},
       {"components": [{"class": "RectTransform"}]})";

}

TEST(Layout, ArrangesItemsInLinesAndGrids) {
    struct Case {
        const char *layout, *items, *places;
    };
    for (
        const Case& c : std::initializer_list<Case>{
            {R"({"class": "HorizontalLayout", "spacing": 10, "padding": {"left": 5, "top": 7}})", twoItems,
             "5 7 50 20;65 7 100 60;"},
            {R"({"class": "HorizontalLayout", "alignment": "LowerRight", "setsWidth": false})", twoItems,
             "180 180 50 20;230 140 70 60;"},
            {R"({"class": "HorizontalLayout", "fillsWidth": true, "fillsHeight": true})", twoItems,
             "0 0 100 200;100 0 200 200;"},
            {R"({"class": "HorizontalLayout"})", flexibleItems, "0 0 100 100;100 0 200 200;"},
            {R"({"class": "HorizontalLayout", "setsWidth": false, "setsHeight": false})", itemsThatFitThemselves,
             "0 0 60 100;60 0 40 20;100 0 30 10;"},
            {R"({"class": "GridLayout", "cellSize": [80, 40], "columns": 2, "fromRight": true})", fiveItems,
             "220 0 80 40;140 0 80 40;220 40 80 40;140 40 80 40;220 80 80 40;"},
            {R"({"class": "HorizontalLayout", "padding": {"left": 180}})", twoItems, "180 0 50 20;230 0 70 60;"},
            {R"({"class": "VerticalLayout", "spacing": 10, "alignment": "Middle"})", twoItems,
             "125 55 50 20;100 85 100 60;"},
            {R"({"class": "GridLayout", "cellSize": [80, 40], "spacing": [20, 10]})", fiveItems,
             "0 0 80 40;100 0 80 40;200 0 80 40;0 50 80 40;100 50 80 40;"},
            {R"({"class": "GridLayout", "cellSize": [80, 40], "columns": 2, "byColumns": true, "alignment": "LowerLeft"})",
             fiveItems, "0 120 80 40;0 160 80 40;80 120 80 40;80 160 80 40;160 120 80 40;"},
        }) {
        UiGame game(frame(c.layout, c.items));
        EXPECT_EQ(places(game), c.places) << c.layout;
        EXPECT_EQ(game.log, std::vector<std::string>());
    }
}

TEST(Layout, ResizesToFitItsContent) {
    UiGame game(
        frame(R"({"class": "VerticalLayout"}, {"class": "SizeFitter", "vertical": "Preferred"})", twoItems));
    auto& box = static_cast<RectTransform&>(game.object("Canvas/Box").transform());
    EXPECT_EQ(box.size(), Vector2(300, 80));
    box.object().children()[1]->get<LayoutElement>()->preferredHeight = 100;
    EXPECT_EQ(box.size(), Vector2(300, 80));
    game.frames();
    EXPECT_EQ(box.size(), Vector2(300, 120));
    box.object().children()[0]->setActive(false);
    Canvas::updateAll();
    EXPECT_EQ(box.size(), Vector2(300, 100));
    EXPECT_EQ(box.get<VerticalLayout>()->preferredHeight(), 100);
}

TEST(Layout, KeepsMovedItemsUntilTheNextRebuild) {
    UiGame game(frame(R"({"class": "VerticalLayout"})", twoItems));
    const auto& items = game.object("Canvas/Box").children();
    auto& second = static_cast<RectTransform&>(items[1]->transform());
    const Vector2 home = second.anchoredPosition();
    second.setAnchoredPosition({500, 500});
    SceneObject::make("Elsewhere", &game.object("Canvas"));
    game.frames(2);
    EXPECT_EQ(second.anchoredPosition(), Vector2(500, 500));
    Layouts::rebuild(game.object("Canvas"));
    EXPECT_EQ(second.anchoredPosition(), home);
    static_cast<RectTransform&>(items[0]->transform()).setHeight(50);
    game.frames();
    EXPECT_EQ(second.anchoredPosition(), home - Vector2(0, 30));
}

TEST(Layout, RestoresPlacesWhenAnItemIsReactivated) {
    UiGame game(frame(R"({"class": "VerticalLayout"})", twoItems));
    const std::string before = places(game);
    SceneObject& first = *game.object("Canvas/Box").children()[0];
    for (const bool isThere : {false, true}) {
        first.setActive(isThere);
        game.frames(2);
    }
    EXPECT_EQ(places(game), before);
}

TEST(Layout, KeepsAspectRatio) {
    struct Case {
        const char* mode;
        Vector2 size;
    };
    for (const Case& c : std::initializer_list<Case>{{"WidthControlsHeight", {50, 25}},
                                                     {"HeightControlsWidth", {40, 20}},
                                                     {"FitInParent", {300, 150}},
                                                     {"EnvelopeParent", {400, 200}}})
        for (const char* ratio :
             {R"("aspectRatio": 2)", R"("aspectRatio": 0}, {"class": "Image", "sprite": "wide")"}) {
            UiGame game(frame(R"({"class": "Image"})", filled(R"({"name": "Inner", "components": [
                {"class": "RectTransform", "sizeDelta": [50, 20]}, {"class": "AspectFitter", "mode": "$1", $2}]})",
                                                              c.mode, ratio)),
                        {{"wide.png", Bitmap{2, 1, std::vector<uint8_t>(8, 255)}.png()}});
            EXPECT_EQ(static_cast<RectTransform&>(game.object("Canvas/Box/Inner").transform()).size(), c.size)
                << c.mode << ratio;
        }
}
