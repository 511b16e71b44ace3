/*
 * Checks that a place for speech can be taken while a menu that has one is open, and not
 * otherwise. Two menus, each with its own canvas template holding a place, are opened one after
 * the other and closed in reverse order, with an attempt to take the place after every step.
 */
#include "game/ScreenInputsGame.h"
#include "game/speech/SpeechPlace.h"

namespace {

std::string canvasNamed(const std::string& name) {
    return filled(R"({"class": "Template", "object": {"name": "$1", "components": [{"class": "Canvas"},
        {"class": "CanvasGroup"}, {"class": "ConstantID", "constantID": 1}], "children": [
        {"name": "Place", "components": [{"class": "RectTransform"}, {"class": "SpeechPlace"}]}]}})",
                  name);
}

}

TEST(SpeechPlace, IsOnWhateverScreenIsOpen) {
    constexpr const char* menu = R"({"class": "Menu", "id": $1, "title": "$2", "menuSource": "CanvasTemplate",
        "canvas": "$2", "rectTransformID": 1, "appearType": "Manual"})";
    ScreenInputsGame game(
        listed({filled(menu, "1", "Letter"), filled(menu, "2", "Map")}),
        R"({"name": "Lines", "components": [{"class": "Canvas"}], "children": [{"name": "Box", "components": [{"class": "RectTransform"}]}]})",
        {{"Letter.json", canvasNamed("Letter")}, {"Map.json", canvasNamed("Map")}});
    const auto has = [&] {
        // Opening and closing need a moment to take effect before the place is asked for.
        game.frames(2);
        return SpeechPlace::Take(game.the<Engine::RectTransform>("Lines/Box"));
    };
    EXPECT_FALSE(has());
    for (const char* opened : {"Letter", "Map"}) {
        game.menu(opened).TurnOn(false);
        EXPECT_TRUE(has());
    }
    // The letter is still open underneath, so its place has to serve again after the map's has
    // gone.
    game.menu("Map").TurnOff(false);
    EXPECT_TRUE(has());
    game.menu("Letter").TurnOff(false);
    EXPECT_FALSE(has());
}
