/*
 * Raises button events directly and checks fill, alpha, scale or position after a counted number
 * of frames. The title buttons sit under one group manager, and focusing one clears the other. The
 * press tests look at interrupted motion: a screen closed during a press, and taps that follow
 * each other quickly.
 */
#include "engine/core/Split.h"
#include "engine/ui/EventTrigger.h"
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
    // The group shows at once, while the fill is still on its way after 6 frames.
    EXPECT_EQ(shine("Go").first, 1);
    EXPECT_GT(shine("Go").second, 0);
    EXPECT_LT(shine("Go").second, 1);
    PointerEvent event;
    game.the<TitleButton>("Stay").onPointerEnter(event);
    game.frames(20);
    EXPECT_EQ(shine("Go"), std::pair(0.0f, 0.0f));
    EXPECT_EQ(shine("Stay"), std::pair(1.0f, 1.0f));
    game.the<TitleButton>("Stay").onDeselected();
    // No frame runs in between, so losing the focus must clear both values within the call itself.
    EXPECT_EQ(shine("Stay"), std::pair(0.0f, 0.0f));
}

/// Then no release comes.
TEST(ButtonOnClickAnimation, IsOverWhenItsScreenCloses) {
    LanguageRoom game(R"({"name": "Press", "components": [{"class": "Image"}, {"class": "Button"},
        {"class": "ButtonOnClickAnimation", "animationTargetTransform": "Page/Press", "button": "Page/Press"},
        {"class": "BackButtonOnClickAnimation", "animationTarget": "Page/Press", "button": "Page/Press", "targetPointerDownPos": [-16, 0]}]})");
    const auto& place = game.the<RectTransform>("Press");
    SceneObject& page = *Scenes::findObject("Page");
    PointerEvent event;
    // A press cut short after 3 frames and one held for 30 must both end at rest. The second pass
    // also shows that the button still answers after the first.
    for (const int held : {3, 30}) {
        EventTrigger::of(place.object()).onDown.raise(event);
        game.frames(held);
        EXPECT_LT(place.localScale().x, 1);
        EXPECT_LT(place.anchoredPosition().x, 0);
        page.setActive(false);
        game.frames(20);
        page.setActive(true);
        game.frames();
        EXPECT_EQ(place.localScale().x, 1);
        EXPECT_EQ(place.anchoredPosition().x, 0);
    }
}

TEST(BackButtonOnClickAnimation, ComesBackFromQuickTaps) {
    LanguageRoom game(R"({"name": "Back", "components": [{"class": "Image"}, {"class": "Button"},
        {"class": "BackButtonOnClickAnimation", "animationTarget": "Page/Back/Arrow", "button": "Page/Back", "targetPointerDownPos": [-16, 0]}],
        "children": [{"name": "Arrow", "components": [{"class": "RectTransform"}]}]})");
    EventTrigger& finger = EventTrigger::of(game.the<Button>("Back").object());
    const auto place = [&] { return game.the<RectTransform>("Arrow").anchoredPosition().x; };
    PointerEvent event;
    // Each pair is frames held and frames until the next tap. With 2 and 2 a press may catch the
    // arrow still moving; were that place taken as its rest, it would not settle at exactly 0.
    for (const auto& [held, apart] : {std::pair(5, 5), {3, 5}, {2, 2}, {2, 2}}) {
        finger.onDown.raise(event);
        game.frames(held);
        EXPECT_LT(place(), 0);
        finger.onUp.raise(event);
        game.frames(apart);
    }
    game.seconds(1);
    EXPECT_EQ(place(), 0);
    // A long hold reaches exactly -16, so the taps before it have not shifted the far end either.
    finger.onDown.raise(event);
    game.seconds(1);
    EXPECT_EQ(place(), -16);
}
