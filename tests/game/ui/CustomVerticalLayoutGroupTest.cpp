/*
 * Lays out three children in a column and checks the list's preferred height and the children's
 * places.
 */
#include "game/ui/CustomVerticalLayoutGroup.h"

#include "game/LanguageRoom.h"

TEST(CustomVerticalLayoutGroup, StacksRowsOfEqualHeight) {
    LanguageRoom game(R"({"name": "List", "components": [{"class": "RectTransform", "sizeDelta": [100, 100]},
            {"class": "CustomVerticalLayoutGroup", "spacing": 2}], "children": [
        {"name": "A", "components": [{"class": "RectTransform", "anchoredPosition": [7, 0]}]}, {"name": "B", "components": [{"class": "RectTransform"}]}, {"name": "C", "components": [{"class": "RectTransform"}]}]})");
    // A and C lie 24 apart, so a row takes 12, its spacing of 2 included; three such rows make 36,
    // the last one's spacing counted too.
    EXPECT_EQ(game.the<CustomVerticalLayoutGroup>("List").preferredHeight(), 36);
    EXPECT_EQ(game.the<Engine::RectTransform>("A").anchoredPosition().x, 7);
    EXPECT_EQ(game.the<Engine::RectTransform>("A").localPosition().y -
                  game.the<Engine::RectTransform>("C").localPosition().y,
              24);
}
