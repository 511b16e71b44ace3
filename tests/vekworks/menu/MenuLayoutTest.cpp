/*
 * Builds small menus from JSON text, lets a test game run them for a number of frames and compares
 * the rectangles they report with positions worked out by hand. Each test follows the same path:
 * fill in the JSON, create the game, turn the menu on or let it start enabled, then measure before
 * and after a change. The order matters, because sizes and transitions are read after a set number
 * of frames. Variables, language, pointer and allocator settings are changed through calls that do
 * not go through the game object.
 */
#include <malloc.h>

#include "engine/input/Input.h"
#include "vekworks/MenusGame.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

// Menus that the framework draws itself, on a screen of 1280 by 720 pixels.
using namespace Vek;
using Engine::Rect;

namespace {

// Treats the four numbers as one vector, so the combined error has to stay under 1.5 pixels. That
// absorbs fractions such as 527.2 against 527, while a single value that is two pixels off fails.
void expectAt(Rect seen, Rect expected) {
    const auto values = [](Rect rect) { return Engine::Vector4(rect.x, rect.y, rect.width, rect.height); };
    EXPECT_LT(glm::distance(values(seen), values(expected)), 1.5f)
        << seen.x << ", " << seen.y << ", " << seen.width << ", " << seen.height;
}

}

TEST(MenuLayout, PlacesTheMenuAndItsElements) {
    // Both buttons stacked need 200 by 100 pixels, so centring gives x = 640 - 100 = 540 and y =
    // 360 - 50 = 310. Spacing of 1 percent is 12.8 pixels, taken from the screen width in both
    // directions: width 200 + 2 * 12.8 = 225.6, height 100 + 3 * 12.8 = 138.4. A manual position
    // of 100 percent puts the menu's centre on the right edge, x = 1180, and fitting it within the
    // screen moves it back to 1080.
    const struct {
        const char* spacing;  // in percent
        const char* menu;
        // Goes into the second button alone. With [50, 25] in a 640 by 360 menu at 320, 180, the
        // relative form gives 320 + 320 and 180 + 90, the pixel form 320 + 50 and 180 + 25.
        const char* second;  // element
        Rect whole, firstAt, secondAt;
    } cases[] = {
        {"0", "", "", {540, 310, 200, 100}, {540, 310, 100, 50}, {540, 360, 200, 50}},
        {"1", "", "", {527, 291, 226, 138}, {540, 304, 100, 50}, {540, 366, 200, 50}},
        {"0", R"("orientation": "Horizontal")", "", {490, 335, 300, 50}, {490, 335, 100, 50}, {590, 335, 200, 50}},
        {"0",
         R"("positionType": "Aligned", "alignment": "LowerRight")",
         "",
         {1080, 620, 200, 100},
         {1080, 620, 100, 50},
         {1080, 670, 200, 50}},
        {"0",
         R"("positionType": "Manual", "manualPosition": [100, 50])",
         "",
         {1080, 310, 200, 100},
         {1080, 310, 100, 50},
         {1080, 360, 200, 50}},
        {"0",
         R"("positionType": "Manual", "manualPosition": [100, 50], "fitWithinScreen": false)",
         "",
         {1180, 310, 200, 100},
         {1180, 310, 100, 50},
         {1180, 360, 200, 50}},
        {"0",
         R"("sizeType": "Manual", "manualSize": [50, 50])",
         R"("positionType": "RelativeToMenuSize", "relativePosition": [50, 25])",
         {320, 180, 640, 360},
         {320, 180, 100, 50},
         {640, 270, 200, 50}},
        {"0",
         R"("sizeType": "Manual", "manualSize": [50, 50])",
         R"("positionType": "AbsolutePixels", "relativePosition": [50, 25])",
         {320, 180, 640, 360},
         {320, 180, 100, 50},
         {370, 205, 200, 50}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.spacing) + one.menu + one.second);
        MenusGame game(filled(R"({"class": "Menu", "title": "Desk", "spacing": $1, $2, "elements": [
            {"class": "MenuButton", "title": "One", "sizeType": "AbsolutePixels", "slotSize": [100, 50]},
            {"class": "MenuButton", "title": "Two", "sizeType": "AbsolutePixels", "slotSize": [200, 50], $3}]})",
                              one.spacing, one.menu, one.second));
        Menu& menu = game.menu("Desk");
        // No frame runs before the checks, so the layout has to be complete when this call
        // returns.
        menu.TurnOn(false);
        expectAt(menu.GetRect(), one.whole);
        // The expected slots are screen positions, with the menu's own corner included.
        expectAt(menu.elements[0]->GetSlotRectRelative(0), one.firstAt);
        expectAt(menu.elements[1]->GetSlotRectRelative(0), one.secondAt);
        EXPECT_TRUE(menu.IsPointInside({one.whole.x + 1, one.whole.y + 1}));
    }
}

TEST(MenuLayout, MovesOrGrowsIntoPlace) {
    // The settled place is 440, 260, 400, 200. Panning left by a distance of 1 shifts by a screen
    // width of 1280, so halfway 640 remain: 440 - 640 = -200. Zooming halves the size, around the
    // centre by default or with the upper left corner held still.
    const std::pair<const char*, Rect> halfway[] = {
        {R"("transitionType": "Pan", "panDirection": "Up")", {440, 80, 400, 200}},
        {R"("transitionType": "FadeAndPan", "panDirection": "Left", "panDistance": 1)", {-200, 260, 400, 200}},
        {R"("transitionType": "Zoom")", {540, 310, 200, 100}},
        {R"("transitionType": "Zoom", "zoomAnchor": "UpperLeft")", {440, 260, 200, 100}},
    };
    for (const auto& [options, place] : halfway) {
        SCOPED_TRACE(options);
        MenusGame game(filled(R"({"class": "Menu", "title": "Desk", "fadeSpeed": 1, "sizeType": "AbsolutePixels",
            "manualSize": [400, 200], $1})",
                              options));
        Menu& menu = game.menu("Desk");
        menu.TurnOn();
        game.frames(30);
        // Stops the test here if the transition is not halfway, since the rectangles below would
        // then mean nothing.
        ASSERT_EQ(game.state("Desk"), "in 50");
        expectAt(menu.ZoomRect(menu.GetRect()), place);
        // Together with the first 30 frames this passes the end of the transition, so the menu has
        // to rest at its full place.
        game.frames(40);
        expectAt(menu.ZoomRect(menu.GetRect()), {440, 260, 400, 200});
        menu.TurnOff();
        // Turning off has to run back along the same path, hence the same halfway rectangle.
        game.frames(30);
        expectAt(menu.ZoomRect(menu.GetRect()), place);
    }
}

TEST(MenuLayout, FollowsThePointerAtOnceOrSmoothly) {
    for (const bool isSmooth : {false, true}) {
        MenusGame game(filled(R"({"class": "Menu", "title": "Hint", "positionType": "FollowCursor",
            "sizeType": "AbsolutePixels", "manualSize": [100, 100], "positionSmoothing": $1})",
                              isSmooth ? "0.9" : "0"),
                       R"("inputMethod": "MouseAndKeyboard")");
        // Fed again in each pass, because the previous one left the pointer at 600.
        Engine::Input::feedMouse({300, 300});
        game.frames(2);
        Menu& menu = game.menu("Hint");
        menu.TurnOn(false);
        game.frames();
        // The menu is centred on the pointer horizontally, 300 - 50 = 250, and its top lies 70
        // pixels below it.
        expectAt(menu.GetRect(), {250, 370, 100, 100});
        Engine::Input::feedMouse({600, 300});
        game.frames(4);
        // 400 is the midpoint between 250 and 550. After four frames a smoothed menu is still in
        // the first half, one without smoothing has passed it.
        EXPECT_EQ(menu.GetRect().x < 400, isSmooth);
        game.frames(90);
        expectAt(menu.GetRect(), {550, 370, 100, 100});
    }
}

TEST(MenuLayout, GrowsWithTheValueItShows) {
    for (const char* element : {"MenuLabel", "MenuButton"})
        for (const bool everyFrame : {false, true}) {
            SCOPED_TRACE(element);
            MenusGame game(filled(R"({"class": "Menu", "title": "Note", "autoSizeEveryFrame": $1, "elements": [
                {"class": "$2", "title": "Words", "label": "[var:1]"}]})",
                                  everyFrame ? "true" : "false", element),
                           "", {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                               {"id": 1, "label": "Words", "type": "String", "textVal": "one"}]})"}});
            Menu& menu = game.menu("Note");
            menu.TurnOn(false);
            game.frames(2);
            const float before = menu.GetRect().height;
            GlobalVariables::SetStringValue(1, "one\ntwo\nthree");
            game.frames(2);
            // Checks both directions: three lines have to more than double the height with the
            // option on, and must not do so with it off. The factor of 2 leaves room for parts of
            // the height that do not grow with the text.
            EXPECT_EQ(menu.GetRect().height > 2 * before, everyFrame);
        }
}

TEST(MenuLayout, IsDoneAfterTextsHaveChangedWhileTheyWereDrawn) {
    MenusGame game(R"({"class": "Menu", "title": "Score", "enabledOnStart": true, "elements": [
        {"class": "MenuLabel", "ID": 0, "title": "Coins", "labelType": "GlobalVariable", "variableID": 1},
        {"class": "MenuLabel", "ID": 1, "title": "Hours", "labelType": "GlobalVariable", "variableID": 2}]})",
                   "", {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
        {"label": "Coins", "id": 1, "type": "String", "textVal": "one"},
        {"label": "Hours", "id": 2, "type": "String", "textVal": "one"}]})"}});
    game.frames(5);
    // With glibc, a label still reading its old text would now meet overwritten bytes instead of
    // the former words.
    mallopt(M_PERTURB, 0xA5);  // overwrites memory that is given back
    Menu& score = game.menu("Score");
    const float before = score.GetRect().height;
    // Both labels change before the next draw, so a single draw has to cope with more than one new
    // text. The menu does not set autoSizeEveryFrame, yet it has to grow.
    for (const int coinsOrHours : {1, 2}) GlobalVariables::SetStringValue(coinsOrHours, "one\ntwo");
    score.Draw();
    game.frames(2);
    // The setting holds for the whole process, so it is switched off for the tests that follow.
    mallopt(M_PERTURB, 0);
    const Rect seen = score.GetRect();
    EXPECT_GT(seen.height, before);
    // A forced new layout must change nothing, which shows that the size was already final.
    score.Recalculate();
    expectAt(score.GetRect(), seen);
}

TEST(MenuLayout, FitsTheTextsOfANewLanguage) {
    MenusGame game(
        R"({"class": "Menu", "title": "Options", "enabledOnStart": true, "elements": [
        {"class": "MenuButton", "title": "Close", "label": "Close", "lineID": 4}]})",
        "", {{"managers/speech.json", R"({"class": "SpeechManager", "languages": [{"name": "en"}, {"name": "de"}],
        "lines": [{"lineID": 4, "text": "Close", "textType": "MenuElement", "translationText": ["Zu\nmachen"]}]})"}});
    game.frames(2);
    const float before = game.menu("Options").GetRect().height;
    // Index 1 is the second language, whose translation breaks into two lines and so needs a
    // taller button.
    Options::SetLanguage(1);
    game.frames(2);
    EXPECT_GT(game.menu("Options").GetRect().height, before);
    // Puts the first language back for later tests. The check above is an EXPECT, so this line is
    // reached even when it fails.
    Options::SetLanguage(0);
}
