#include "engine/core/Split.h"
#include "game/LanguageRoom.h"
#include "game/ui/ButtonAnimations.h"

using namespace Engine;

TEST(TitleButton, HighlightsOnlyTheFocusedButton) {
    const auto button = [](const std::string& name) {
        std::string text = R"({"name": "NAME", "components": [{"class": "Button"},
            {"class": "TitleButton", "clipping": "Page/Menu/NAME/Shine", "_onFocusGroup": "Page/Menu/NAME/Shine"}],
            "children": [{"name": "Shine", "components": [{"class": "Image"}, {"class": "CanvasGroup"}]}]})";
        replaceAll(text, "NAME", name);
        return text;
    };
    LanguageRoom game(
        filled(R"({"name": "Menu", "components": [{"class": "TitleButtonGroupManager"}], "children": [$1, $2]})",
               button("Go"), button("Stay")));
    const auto shine = [](const char* name) {
        const SceneObject* object = Scenes::findObject("Page/Menu")->find(std::string(name) + "/Shine");
        return std::pair(object->get<CanvasGroup>()->alpha, object->get<Image>()->filled);
    };
    game.the<TitleButton>("Go").onSelected();
    game.frames(6);
    EXPECT_EQ(shine("Go").first, 1);
    EXPECT_GT(shine("Go").second, 0);
    EXPECT_LT(shine("Go").second, 1);
    PointerEvent event;
    game.the<TitleButton>("Stay").onPointerEnter(event);
    game.frames(20);
    EXPECT_EQ(shine("Go"), std::pair(0.0f, 0.0f));
    EXPECT_EQ(shine("Stay"), std::pair(1.0f, 1.0f));
    game.the<TitleButton>("Stay").onDeselected();
    EXPECT_EQ(shine("Stay"), std::pair(0.0f, 0.0f));
}
