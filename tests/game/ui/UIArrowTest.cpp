/*
 * Moves the EventSystem's selection between two buttons and compares the arrow's position with
 * that of the selected one. The steps build on each other: the arrow starts hidden, appears at its
 * offset, travels to the next target, and hides when nothing is selected.
 */
#include "engine/ui/EventSystem.h"
#include "game/LanguageRoom.h"
#include "game/ui/UIArrow.h"

using namespace Engine;

TEST(UIArrow, PointsAtTheSelection) {
    LanguageRoom game(R"({"name": "Near", "components": [{"class": "Button"}]},
        {"name": "Far", "components": [{"class": "RectTransform", "anchoredPosition": [300, 0]}, {"class": "Button"}]},
        {"name": "Arrow", "components": [{"class": "RectTransform"}, {"class": "UIArrow", "arrowOffset": [0, 40],
            "wavingAnimation": false, "arrowImage": "Page/Arrow/Tip"}], "children": [{"name": "Tip", "components": [{"class": "Image"}]}]},
        {"name": "Events", "components": [{"class": "EventSystem"}]})");
    const auto& arrow = game.the<UIArrow>("Arrow");
    const auto select = [&](const char* name, int frames) {
        EventSystem::current()->select(name ? Scenes::findObject(name) : nullptr);
        game.frames(frames);
        return name ? arrow.transform().position() - Scenes::findObject(name)->transform().position() : Vector3(0);
    };
    EXPECT_FALSE(arrow.arrowImage->isEnabled());
    EXPECT_EQ(select("Near", 1), Vector3(0, 40, 0));  // at once, since the arrow was hidden
    EXPECT_TRUE(arrow.arrowImage->isEnabled());
    // Two frames are too few to arrive: an x below -1 means that the arrow is still on its way
    // from Near at 0 to Far at 300.
    EXPECT_LT(select("Far", 2).x, -1);
    EXPECT_EQ(select("Far", 10), Vector3(0, 40, 0));
    select(nullptr, 1);
    EXPECT_FALSE(arrow.arrowImage->isEnabled());
}
