/*
 * Tests the components that turn actions of the enabled key map into button presses or runs of an
 * action list on the various screens. A test describes its screen in JSON, waits until the right
 * map is on, presses keys or taps, and then looks at the result. Button presses are collected by
 * name in a Pressed object, and take() returns those since the last call. Runs of a list are
 * counted in a game variable that runs() reads. Many checks depend on the number of frames
 * stepped, at 60 a second, because fades, pauses and held keys are measured in time.
 */
#include "game/ScreenInputsGame.h"

#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/data/Variables.h"
#include "game/finds/ItemGetInput.h"
#include "game/input/AndroidBackKeyBehaviour.h"
#include "game/input/MenuInput.h"
#include "game/input/MovieInputs.h"
#include "game/input/SystemInput.h"
#include "game/speech/SpeechInputs.h"
#include "game/title/CardSelectInput.h"
#include "game/title/TitleInput.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Words = std::vector<std::string>;

namespace {

// The label of variable 67 is the name that SetFlag uses below to switch automatic messages on and
// off.
constexpr const char* variables = R"({"class": "VariablesManager", "vars": [
    {"id": 13, "type": "Boolean", "val": 1}, {"id": 14, "type": "Boolean"}, {"id": 67, "type": "Boolean", "label": "IsMessageAuto"}]})";

// Builds one canvas "Screen" with a button for each name, so "Skip" is found as "Screen/Skip". The
// extra components sit on the canvas itself and can refer to the buttons by these paths.
std::string buttons(const Words& names, const std::string& components = "") {
    std::string children;
    for (const std::string& name : names)
        children = listed(
            {children, filled(R"({"name": "$1", "components": [{"class": "Image"}, {"class": "Button"}]})", name)});
    return filled(
        R"({"name": "Screen", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}, $1],
            "children": [$2]})",
        components, children);
}

/// A list that counts its runs.
constexpr const char* list = R"({"name": "List", "components": [
    {"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionVarSet", "variableID": 1, "setVarMethod": "IncreaseByValue", "intValue": 1}]}]})";
// Declares the integer with ID 1 that "List" raises by 1 per run. The two IDs must stay the same,
// as runs() reads this one.
constexpr const char* oneNumber = R"({"class": "VariablesManager", "vars": [{"id": 1, "type": "Integer"}]})";
int runs() {
    return Vek::GlobalVariables::GetIntegerValue(1);
}

}

namespace {

/// Two menus with the same content. "Slow" fades in for half a second, "Quick" is open at once.
struct TwoMenus : ScreenInputsGame {
    // The title serves as menu name, canvas name and root object at once, so "Slow" needs a file
    // Slow.json.
    TwoMenus()
        : ScreenInputsGame(listed({textOf("Slow", "Fade"), textOf("Quick", "None")}), "",
                           {{"Slow.json", canvas("Slow")}, {"Quick.json", canvas("Quick")}}) {}

private:
    // The placeholders are in capitals so that replacing them leaves keys such as "title" and
    // "transitionType" alone.
    static std::string textOf(const std::string& title, const std::string& transition) {
        std::string text = R"({"class": "Menu", "title": "TITLE", "menuSource": "CanvasTemplate", "canvas": "TITLE",
            "rectTransformID": 100, "uiTransitionType": "CanvasGroupFade", "fadeSpeed": 0.5,
            "transitionType": "TRANSITION"})";
        replaceAll(text, "TITLE", title);
        replaceAll(text, "TRANSITION", transition);
        return text;
    }
    // "Gone" is inactive and stands first among the elements to select, so the focus has to pass
    // on to "First". "Edge" carries the ID that the menu's rectTransformID looks for.
    static std::string canvas(const std::string& title) {
        std::string text = R"({"class": "Template", "object": {"name": "TITLE", "components": [
                {"class": "Canvas"}, {"class": "CanvasGroup"},
                {"class": "MenuInput", "menuName": "TITLE", "firstSelectableObjects": ["TITLE/Gone", "TITLE/First"],
                 "closeButton": "TITLE/Close", "submitButton": "TITLE/First"}],
            "children": [
                {"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 100}]},
                {"name": "Gone", "active": false, "components": [{"class": "Image"}, {"class": "Button"}]},
                {"name": "First", "components": [{"class": "Image"}, {"class": "Button"}]},
                {"name": "Close", "components": [{"class": "Image"}, {"class": "Button"}]}]}})";
        replaceAll(text, "TITLE", title);
        return text;
    }
};

}

TEST(MenuInput, TakesKeysOnceItsMenuHasFadedIn) {
    TwoMenus game;
    game.menu("Slow").TurnOn();
    // The fade takes 0.5 seconds, or 30 frames. After 25 the menu must not have its keys yet, and
    // after 33 it must.
    game.frames(25);
    EXPECT_EQ(game.keymap(), "Default");
    game.frames(8);
    EXPECT_EQ(game.keymap(), "Default, Menu");
}

TEST(MenuInput, KeepsItsKeysWhileALineIsSpokenBehindIt) {
    TwoMenus game;
    game.menu("Quick").TurnOn();
    // The remark asks for "InGame" when it becomes active, but the open menu keeps its own map.
    SceneObject& remark = SceneObject::make("Remark");
    remark.add<SubtitleInput>();
    EXPECT_EQ(game.keymap(), "Default, Menu");
    // Switching the remark off and on again makes it repeat its request, this time with no menu
    // open, so it is granted.
    remark.setActive(false);
    game.menu("Quick").TurnOff(false);
    remark.setActive(true);
    EXPECT_EQ(game.keymap(), "Default, InGame");
    game.menu("Quick").TurnOn();
    EXPECT_EQ(game.keymap(), "Default, Menu");
}

TEST(MenuInput, FocusesAnElementAgainWhenADirectionIsHeld) {
    TwoMenus game;
    game.menu("Quick").TurnOn();
    game.frames(2);
    EXPECT_EQ(game.selected(), "Quick/First");
    // Losing the focus isn't repaired by waiting. Only a held direction brings one back, and the
    // test leaves open which element gets it.
    EventSystem::current()->select(nullptr);
    game.frames(5);
    EXPECT_EQ(game.selected(), "");
    game.hold("down");
    game.frames(30);
    EXPECT_NE(game.selected(), "");
}

TEST(MenuInput, ClosesRatherThanSubmitsIfBothArePressed) {
    TwoMenus game;
    game.menu("Quick").TurnOn();
    game.frames(2);
    Pressed pressed;
    // Without a focus, return can't press "First" as the selected element. The component alone
    // then decides between its close and submit buttons, and closing wins.
    EventSystem::current()->select(nullptr);
    game.press({"escape", "return"});
    EXPECT_EQ(pressed.take(), Words{"Close"});
}

TEST(InGameInput, PressesAvailableButtonsDuringPlay) {
    ScreenInputsGame game(
        "",
        buttons(
            {"Doc", "Glasses", "Options"},
            R"({"class": "InGameInput", "OpenDocButton": "Screen/Doc", "GlassesButton": "Screen/Glasses", "optionButton": "Screen/Options"})"),
        {{"managers/variables.json", variables}});
    game.changeMap("InGame");
    Pressed pressed;
    // Both keys arrive in the same frame and just one button may react; the document comes before
    // the options.
    game.press({"i", "o"});
    EXPECT_EQ(pressed.take(), Words{"Doc"});
    game.press("g");  // the item hasn't been found yet
    EXPECT_EQ(pressed.take(), Words{});
    game.press("o");
    EXPECT_EQ(pressed.take(), Words{"Options"});
    EXPECT_TRUE(Qarn::Inputs::AndroidBackKeyBehaviour::IsBlocked());

    // Outside of play the InGame keys do nothing, and the back key is no longer blocked.
    Vek::KickStarter::stateHandler().setEnforceCutsceneMode(true);
    game.frames(4);
    game.press("i");
    EXPECT_EQ(pressed.take(), Words{});
    EXPECT_FALSE(Qarn::Inputs::AndroidBackKeyBehaviour::IsBlocked());
}

TEST(SubtitlesBGInput, PressesOneButtonAtATime) {
    ScreenInputsGame game(
        "",
        buttons(
            {"Skip", "Log", "Auto"},
            R"({"class": "SubtitlesBGInput", "_skipButton": "Screen/Skip", "_logButton": "Screen/Log", "_autoButton": "Screen/Auto"})"),
        {{"managers/variables.json", variables}});
    // One set of keys pressed together, the single button expected from it, and the state of
    // skipping and automatic play beforehand.
    struct Case {
        std::initializer_list<std::string_view> keys;
        Words expected;
        const char* category = "InGame";
        bool isSkip = false, isAuto = false;
    };
    Pressed pressed;
    // Skip together with another key presses nothing, while Log wins over Auto in the timeline.
    // The key "k" means Auto in the timeline alone. Escape ends a running mode by pressing its
    // button, and if both run, it picks Skip.
    for (const Case& c : {Case{{"z"}, {"Skip"}},
                          {{"t"}, {"Auto"}},
                          {{"l"}, {"Log"}},
                          {{"z", "t"}, {}},
                          {{"z", "l"}, {}},
                          {{"k"}, {}},
                          {{"k"}, {"Auto"}, "SNSTimeline"},
                          {{"l", "k"}, {"Log"}, "SNSTimeline"},
                          {{"escape"}, {}},
                          {{"escape"}, {"Skip"}, "InGame", true, false},
                          {{"escape"}, {"Auto"}, "InGame", false, true},
                          {{"escape"}, {"Skip"}, "InGame", true, true}}) {
        game.changeMap(c.category);
        Vek::KickStarter::dialog()->isSkip = c.isSkip;
        SetFlag("IsMessageAuto", c.isAuto);
        // After a press the component ignores keys for a short while. These 20 frames let that
        // pass, so a case isn't spoilt by the one before.
        game.frames(20);
        game.press(c.keys);
        game.frames(2);
        EXPECT_EQ(pressed.take(), c.expected) << *c.keys.begin() << " of " << c.keys.size() << c.isSkip << c.isAuto;
        // While a mode is running, the back key is needed to stop it and is therefore blocked for
        // other uses.
        EXPECT_EQ(Qarn::Inputs::AndroidBackKeyBehaviour::IsBlocked(), c.isSkip || c.isAuto);
    }
    Vek::KickStarter::dialog()->isSkip = false;
    SetFlag("IsMessageAuto", false);
    game.frames(20);
    // Eleven presses start at frames 0, 2 and so on up to 20. The first counts, the pause swallows
    // those that follow, and one more gets through before the end, which makes two.
    for (int i = 0; i < 11; ++i) game.press("z");  // 22 frames
    EXPECT_EQ(pressed.take(), (Words{"Skip", "Skip"}));
}

TEST(SystemInput, StartsOnlyWhenEnabled) {
    ScreenInputsGame game(
        "", listed({list, R"({"name": "Start", "components": [{"class": "SystemInput", "interaction": "List"}]})"}),
        {{"managers/variables.json", oneNumber}});
    // The component is in the scene but idle, so neither a key nor a tap may start the list until
    // SetInput(true).
    game.press("return");
    game.tap({10, 10});
    EXPECT_EQ(runs(), 0);
    game.the<SystemInput>("Start").SetInput(true);
    game.press("return");
    EXPECT_EQ(runs(), 1);
    // A tap works as well as the key, and the input stays enabled after the first run.
    game.tap({10, 10});
    EXPECT_EQ(runs(), 2);
}

TEST(MovieSkipInput, SkipsWhenHeldLongEnough) {
    ScreenInputsGame game("", listed({list, R"({"name": "Page", "components": [{"class": "Canvas"}], "children": [
        {"name": "Bar", "components": [{"class": "Image"}]},
        {"name": "Film", "components": [{"class": "CanvasGroup"}, {"class": "MovieSkipInput", "interaction": "List",
            "barImage": "Page/Bar", "canvasGroup": "Page/Film"}]}]})"}),
                          {{"managers/variables.json", oneNumber}});
    // The request is remembered but not carried out, because the film holds the keys as long as
    // its page exists. It takes effect at the end of the test, once the page is destroyed.
    game.changeMap("InGame");  // the category of the screen behind
    EXPECT_EQ(game.keymap(), "Default");
    const Image& bar = game.the<Image>("Page/Bar");
    const CanvasGroup& group = game.the<CanvasGroup>("Page/Film");
    game.hold("return");
    // At 60 frames a second this is about 2.9 of the 3 seconds needed, so the bar is nearly full
    // and the list hasn't run.
    game.frames(173);
    EXPECT_NEAR(bar.filled, 2.9f / 3, 0.01f);
    EXPECT_EQ(group.alpha, 1);
    // Letting go early starts over: within 15 frames the bar is empty and the hint has faded out.
    game.hold("return", false);
    game.frames(15);
    EXPECT_EQ(bar.filled, 0);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_EQ(runs(), 0);
    game.hold("return");
    // 180 frames make 3 seconds, and one more is stepped to be past the limit.
    game.frames(181);
    EXPECT_EQ(runs(), 1);
    // The key is still down, and the time is counted anew after a run, so another 3 seconds run
    // the list again.
    game.frames(181);
    EXPECT_EQ(runs(), 2);
    game.hold("return", false);
    // With a duration of 0 a short press is enough.
    game.the<MovieSkipInput>("Page/Film").skipHoldDuration = 0;
    game.press("return");
    EXPECT_EQ(runs(), 3);
    destroy(Scenes::findObject("Page"));
    game.frames();
    EXPECT_EQ(game.keymap(), "Default, InGame");
}

namespace {

/// An episode's card. Its list adds 1 to what runs() returns, and opening the options adds 10.
struct CardGame : ScreenInputsGame {
    // The sums in runs() tell the two lists apart: 20 means that the options were opened twice and
    // the episode never started. The list "open" also turns on the menu, as the real options
    // button would.
    CardGame()
        : ScreenInputsGame(
              R"({"class": "Menu", "title": "Options_InGame_Mobile", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100})",
              listed({list,
                      R"({"name": "Page", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"},
            {"class": "CardSelectInput",
            "card_select": "Page/Card", "plane_transform": "Page/Card/Plane", "interaction": "List", "text_CanvasGroup": "Page/Title",
            "text_CanvasGroupAR": "Page/TitleAR", "option_cg": "Page/ButtonOption", "option_button": "Page/ButtonOption", "optionActionList": "open"}],
         "children": [
            {"name": "Card", "components": [{"class": "RectTransform", "anchoredPosition": [0, -300]}, {"class": "CanvasGroup"}],
             "children": [{"name": "Plane", "components": [{"class": "RectTransform"}]}]},
            {"name": "Title", "components": [{"class": "CanvasGroup", "alpha": 0}]},
            {"name": "TitleAR", "components": [{"class": "CanvasGroup", "alpha": 0}]},
            {"name": "ButtonOption", "components": [{"class": "RectTransform", "sizeDelta": [100, 100]},
            {"class": "Image"}, {"class": "Button"}, {"class": "CanvasGroup"}]}]})"}),
              {{"managers/variables.json", oneNumber},
               {"open.json", R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "IncreaseByValue", "intValue": 10},
            {"class": "ActionMenuState", "changeType": "TurnOnMenu", "menuToChange": "Options_InGame_Mobile"}]})"}}) {
    }
    // The card waits at y = -300 and has arrived once it is at 0.
    bool isTurned() { return the<RectTransform>("Page/Card").anchoredPosition().y == 0; }
};

}

TEST(CardSelectInput, OpensTheOptionsUntilTheCardIsTurned) {
    CardGame game;
    EXPECT_EQ(game.keymap(), "Default, InGame");
    game.tap({640, 360});  // the options button
    game.frames(5);
    EXPECT_EQ(runs(), 10);
    EXPECT_EQ(game.state("Options_InGame_Mobile"), "on");
    // While the options are open, neither a tap beside the button nor the key may turn the card.
    game.tap({1, 1});
    game.press("e");
    game.menu("Options_InGame_Mobile").TurnOff(false);
    // Leaves the map of the options behind, so the check below shows that the card's screen takes
    // "InGame" back by itself after a delay.
    game.changeMap("Menu");
    game.frames(20);
    game.tap({1, 1});  // this still belongs to the options
    game.frames(15);
    EXPECT_EQ(game.keymap(), "Default, InGame");
    // Time enough for the card to move if the early tap had merely been put off; it must have been
    // dropped.
    game.frames(25);
    EXPECT_FALSE(game.isTurned());
    // The first press opens the options, and the second finds them open and is ignored. The sum
    // therefore grows from 10 to 20, not to 30.
    game.press("o");
    game.press("o");
    EXPECT_EQ(runs(), 20);
    game.menu("Options_InGame_Mobile").TurnOff(false);
    // Twice the wait of the tap that was ignored above, so this one is accepted and turns the
    // card.
    game.frames(40);
    game.tap({1, 1});
    game.frames(40);
    EXPECT_TRUE(game.isTurned());
}

TEST(CardSelectInput, ShowsTheTitleAndThenRunsTheEpisode) {
    CardGame game;
    EXPECT_FALSE(Scenes::findObject("Page/TitleAR"));
    // One tap starts the whole sequence. After 10 seconds the title is fully visible and the
    // episode hasn't begun; after 16 seconds the list has run exactly once.
    game.tap({1, 1});
    game.frames(60 * 10);
    EXPECT_EQ(game.the<CanvasGroup>("Page/Title").alpha, 1);
    EXPECT_EQ(runs(), 0);
    game.frames(60 * 6);
    EXPECT_EQ(runs(), 1);
}

// ---- The pop-up and the title

TEST(ItemGetInput, WaitsUntilThePopUpHasOpened) {
    // The InGame menu appears by itself during play, so there is a map to return to when the
    // pop-up closes.
    constexpr const char* menus = R"(
        {"class": "Menu", "title": "InGame", "menuSource": "CanvasTemplate", "canvas": "InGame", "rectTransformID": 100,
         "appearType": "DuringGameplay"},
        {"class": "Menu", "title": "ItemGet", "menuSource": "CanvasTemplate", "canvas": "ItemGet", "rectTransformID": 100})";
    // Wraps the given components in a canvas whose "Close" button also carries ID 100, the one
    // both menus name as their rectTransformID.
    const auto canvas = [](const std::string& components) {
        return filled(
            R"({"class": "Template", "object": {"name": "PopUp", "components": [{"class": "Canvas"}, $1],
                "children": [{"name": "Close", "components": [{"class": "Image"}, {"class": "Button"},
                {"class": "ConstantID", "constantID": 100}]}]}})",
            components);
    };
    ScreenInputsGame game(
        menus, "",
        {{"InGame.json", canvas(R"({"class": "InGameInput"})")},
         {"ItemGet.json",
          canvas(
              R"({"class": "ItemGetUIManage"}, {"class": "ItemGetInput", "_button": "PopUp/Close", "_itemGetUIManage": "PopUp"})")}});
    game.menu("ItemGet").TurnOn();
    game.frames();
    // The open pop-up already holds back the HUD's keys but takes none itself until OnShow.
    EXPECT_EQ(game.keymap(), "No Map Enabled");
    Pressed pressed;
    // Pressed too early on purpose. OnShow is then raised by hand, and the frame after it proves
    // that the early key isn't kept and used later.
    game.press("return");
    Scenes::findFirst<ItemGetUIManage>()->OnShow.raise();
    EXPECT_EQ(game.keymap(), "Default, ItemGet");
    game.frames();
    EXPECT_EQ(pressed.take(), Words{});
    game.press("return");
    EXPECT_EQ(pressed.take(), Words{"Close"});
    game.menu("ItemGet").TurnOff();
    EXPECT_EQ(game.keymap(), "Default, InGame");
}

TEST(TitleInput, KeepsItsKeyMapAndASelection) {
    ScreenInputsGame game(
        R"({"class": "Menu", "title": "Any", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100})",
        buttons(
            {"Start", "Load", "Before", "Next"},
            R"({"class": "TitleInput", "start": "Screen/Start", "load": "Screen/Load", "titleSelect_Prev": "Screen/Before", "titleSelect_Next": "Screen/Next"})"));
    EXPECT_EQ(game.keymap(), "Default, Title");
    // "Load" is preferred to "Start" as long as it is active. Once it is hidden, a tap on an empty
    // place makes the component select again and fall back to "Start".
    EXPECT_EQ(game.selected(), "Screen/Load");
    game.the<Button>("Screen/Load").object().setActive(false);
    game.tap({1, 1});
    EXPECT_EQ(game.selected(), "Screen/Start");
    game.menu("Any").TurnOn();
    // Stands for a menu that changes the map while it is open. Closing it must bring "Title" back.
    game.changeMap("Menu");
    game.menu("Any").TurnOff();
    EXPECT_EQ(game.keymap(), "Default, Title");
    game.frames(30);

    Pressed pressed;
    // "Next" is pressed through its own action and doesn't take the focus, so return still presses
    // "Start".
    game.press("e");
    game.press("return");
    EXPECT_EQ(pressed.take(), (Words{"Next", "Start"}));
    game.the<TitleInput>("Screen").DisableAllFocus();
    EXPECT_FALSE(game.the<Button>("Screen/Start").isInteractable());
}
