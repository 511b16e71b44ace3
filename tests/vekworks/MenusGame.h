/*
 * Runs a scene whose menus come from the JSON that a test passes in. The constructor places them
 * in managers/menu.json beside the canvas "board", fixes the screen size, opens the room and lets
 * three frames pass. After that a test fetches menus by title, changes them, runs frames and
 * compares `state`, which puts a menu's condition into a short text.
 */
#pragma once
#include "VekGame.h"
#include "engine/platform/Screen.h"
#include "engine/play/Look.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

/// A running scene with menus from the test. They can all use the canvas "board", whose boundary has the id 100,
/// its button 101 and its label 102.
class MenusGame : public VekGame {
public:
    explicit MenusGame(const std::string& menus, const std::string& settings = "", Content more = {},
                       const std::string& objects = "")
        : VekGame(with(menus, std::move(more), objects), settings) {
        Engine::Screen::setSize(1280, 720);
        open("Room");
        frames(3);
    }

    PlayerMenus& all() { return KickStarter::playerMenus(); }
    // Throws for an unknown title, so a misspelt one ends the test with its name instead of a null
    // pointer being used.
    Menu& menu(const std::string& title) {
        Menu* found = PlayerMenus::GetMenuWithName(title);
        if (!found) throw std::runtime_error("there is no menu " + title);
        return *found;
    }
    /// "on", "off", "in 50" or "out 50" with the progress of the fade in percent.
    std::string state(const std::string& title) {
        const Menu& found = menu(title);
        const std::string progress = std::to_string(int(std::lround(found.transitionProgress * 100)));
        // The fades are asked about first, so "on" and "off" stand for a menu at rest. A progress
        // of 0.496 is rounded, which gives "in 50" while fading in.
        if (found.IsFadingIn()) return "in " + progress;
        if (found.IsFadingOut()) return "out " + progress;
        return found.IsOn() ? "on" : "off";
    }

    // A menu finds its parts by these ConstantIDs, so they have to agree with the rectTransformID
    // and linkedUiID that tests write.
    static constexpr const char* board = R"({"class": "Template", "object": {"name": "Board",
        "components": [{"class": "Canvas"}, {"class": "CanvasGroup"}, {"class": "GraphicRaycaster"}],
        "children": [{"name": "Edge", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]},
                                                     {"class": "ConstantID", "constantID": 100}], "children": [
            {"name": "Press", "components": [{"class": "RectTransform", "sizeDelta": [200, 50]}, {"class": "Image"},
                {"class": "Button"}, {"class": "ConstantID", "constantID": 101}]},
            {"name": "Words", "components": [{"class": "RectTransform", "anchoredPosition": [0, 100], "sizeDelta": [200, 50]}, {"class": "Label"},
                {"class": "ConstantID", "constantID": 102}]}]}]}})";

private:
    static Content with(const std::string& menus, Content more, const std::string& objects) {
        Content content{
            {"board.json", board},
            {"managers/menu.json",
             filled(R"({"class": "MenuManager", "hasUpgraded": true, "menus": [$1]})", menus)},
            {"scenes/Room.json",
             scene(objects, R"({"class": "Dialog"}, {"class": "MenuSystem"}, {"class": "PlayerQTE"})")}};
        // The test's own files go after those of the fixture.
        content.insert(content.end(), more.begin(), more.end());
        return content;
    }
};

}
