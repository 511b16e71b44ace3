/*
 * Drives menu elements on canvases written as JSON and compares what they show with the state
 * behind them. The first test makes a conversation active, which turns its menu on, then scrolls
 * the options and chooses one, which turns the menu off. The second lets a timed contest run and
 * reads two bars that follow it. Both depend on frames passing between a change and the check of
 * what is displayed.
 */
#include "MenusGame.h"

#include "engine/input/Input.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/menu/elements/MenuTimer.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;

namespace {

/// A canvas with so many buttons below the object 103, each with a label.
std::string rowsOf(int count) {
    // Row i lies 50 units below the one before it and is 40 high, so the rows don't overlap:
    // rowsOf(2) puts them at 0 and -50. The labels don't catch the pointer, which leaves it to the
    // buttons.
    std::string rows;
    for (int i = 0; i < count; ++i)
        rows += std::string(i ? "," : "") + R"({"name": "Row )" + std::to_string(i) +
                R"(", "components": [{"class": "RectTransform", "sizeDelta": [300, 40], "anchoredPosition": [0, )" +
                std::to_string(-50 * i) +
                R"(]}, {"class": "Image"}, {"class": "Button"}], "children": [{"name": "Text", "components": [
                    {"class": "Label", "catchesPointer": false}]}]})";
    return R"({"class": "Template", "object": {"name": "Rows", "components": [{"class": "Canvas"},
        {"class": "GraphicRaycaster"}], "children": [{"name": "Edge", "components": [
            {"class": "RectTransform", "sizeDelta": [400, 400]}, {"class": "ConstantID", "constantID": 103}],
            "children": [)" + rows + "]}]}}";
}

/// The texts of the rows that are to be seen, with "|" between them.
std::string seen(const Menu& menu) {
    std::string all;
    for (const Engine::SceneObject* row : menu.rectTransform->object().children())
        if (row->isActive()) all += (all.empty() ? "" : "|") + row->getBelow<Engine::Label>(true)->text;
    return all;
}

// Left open within the element so that a test can add fields. The text has to be closed with
// "}]}", for the element, the array and the menu.
constexpr const char* talkMenu = R"({"class": "Menu", "id": 1, "title": "Talk", "menuSource": "CanvasTemplate",
    "canvas": "rows", "rectTransformID": 103, "appearType": "DuringConversation", "elements": [
        {"class": "MenuDialogList", "title": "Options", "linkedUiID": 103, "showIndexNumbers": true)";

// The doubled backslash reaches the option as a backslash and an n, which the label shows as a
// line break.
constexpr const char* talk = R"({"name": "Talk", "components": [{"class": "Conversation", "options": [
    {"ID": 1, "label": "Who are you?"}, {"ID": 2, "label": "Never", "isOn": false}, {"ID": 3, "label": "Where is\\nit?"},
    {"ID": 4, "label": "It is [var:1]."}]}]})";

}

TEST(MenuElements, ADialogListShowsWhatCanBeSaidAndTakesOneChoice) {
    MenusGame game(std::string(talkMenu) + "}]}", R"(, "inputMethod": "TouchScreen")", {{"rows.json", rowsOf(2)}},
                   talk);
    auto& conversation = *Engine::Scenes::findObject("Talk")->get<Conversation>();
    PlayerInput& input = *KickStarter::playerInput();
    input.activeConversation = &conversation;
    game.frames(3);
    ASSERT_EQ(game.state("Talk"), "on");
    EXPECT_EQ(seen(game.menu("Talk")), "1. Who are you?|2. Where is\nit?");

    // Two rows are there for three options.
    MenuDialogList& list = *conversation.LinkedDialogList();
    EXPECT_FALSE(list.CanBeShifted(Vek_ShiftInventory::ShiftPrevious));
    // Options 1, 3 and 4 are on, so two rows can move on by one at most, and a shift by 5 stops
    // there.
    list.Shift(Vek_ShiftInventory::ShiftNext, 5);
    EXPECT_FALSE(list.CanBeShifted(Vek_ShiftInventory::ShiftNext));
    game.frames();
    // The numbers belong to the rows, so option 3 now has number 1. The first row's text is 15
    // characters long, line break included; what follows it isn't compared.
    EXPECT_EQ(seen(game.menu("Talk")).substr(0, 15), "1. Where is\nit?");

    // Two options are left for two rows, so the list goes back to its start.
    conversation.options[3].isOn = false;
    PlayerMenus::RefreshDialogueOptions();
    game.frames();
    EXPECT_EQ(seen(game.menu("Talk")), "1. Who are you?|2. Where is\nit?");

    int chosen = 0, choices = 0;
    // The listener refers to local variables, so it has to be removed before they are gone.
    const int listener = EventManager::OnClickConversation.add([&](Conversation*, int optionID) {
        chosen = optionID;
        ++choices;
    });
    // Row 1 holds option 3. One choice comes of three clicks: had the last one counted as well,
    // `chosen` would be 1.
    list.ProcessClick(&game.menu("Talk"), 1, MouseState::RightClick);
    list.ProcessClickUI(&game.menu("Talk"), 1, MouseState::SingleClick);
    list.ProcessClickUI(&game.menu("Talk"), 0, MouseState::SingleClick);
    EventManager::OnClickConversation.remove(listener);
    EXPECT_EQ(chosen, 3);
    EXPECT_EQ(choices, 1);
    game.frames(2);
    EXPECT_EQ(game.state("Talk"), "off");
}

TEST(MenuElements, ABarFollowsWhatItShowsAtOnceOrSlowly) {
    const auto timer = [](const std::string& more) {
        return R"({"class": "MenuTimer", "timerType": "QuickTimeEventRemaining", "linkedUiID": 104)" + more + "}";
    };
    MenusGame game(R"({"class": "Menu", "title": "Race", "menuSource": "CanvasTemplate", "canvas": "race",
                       "rectTransformID": 104, "elements": [)" + timer("") + ", " +
                       timer(R"(, "doInvert": true, "smoothingFactor": 1)") + "]}",
                   "", {{"race.json", R"({"class": "Template", "object": {"name": "Race", "components": [{"class": "Canvas"}],
                            "children": [{"name": "Bar", "components": [{"class": "Slider"}, {"class": "ConstantID", "constantID": 104}]}]}})"}});
    Menu& menu = game.menu("Race");
    // The elements keep the order of the JSON, and a cast to a reference throws if one has another
    // type.
    auto& atOnce = dynamic_cast<MenuTimer&>(*menu.elements[0]);
    auto& slowly = dynamic_cast<MenuTimer&>(*menu.elements[1]);
    PlayerQTE& contest = *KickStarter::playerQTE();
    contest.StartSinglePressQTE("InteractionA", 10, nullptr, false);
    menu.TurnOn(false);
    EXPECT_FALSE(menu.runtimeCanvas->object().getBelow<Engine::Slider>()->interactable);
    game.frames(5);
    EXPECT_FLOAT_EQ(atOnce.Progress(), contest.GetRemainingTimeFactor());
    // With the five frames before, this makes five of the ten seconds, so half the time remains.
    // The inverted bar is also bound for 0.5, but it comes from 0 and is smoothed, so it is still
    // below 0.45.
    game.frames(295);
    EXPECT_NEAR(atOnce.Progress(), 0.5f, 0.01f);
    EXPECT_GT(slowly.Progress(), 0.1f);
    EXPECT_LT(slowly.Progress(), 0.45f);
}
