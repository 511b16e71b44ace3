/*
 * Plays through the menus that offer the interactions of a hotspot or an item as icons: how they
 * open, change over to another target, get cancelled and run the chosen interaction. MenuGame
 * supplies the scene, the settings and one menu with two icons. The tests feed taps, mouse moves
 * or simulated buttons, let frames pass and then look at the menu's target, the visible icons and
 * the logged comments. Fades, walking and double clicks take time, so the numbers of frames
 * between the steps matter.
 */
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInteraction.h"

using namespace Vek;

namespace {

/// A clock that can be wound up (icon 0) and looked at (1), a bell that can only be rung (0), and their icons.
struct MenuGame : HotspotGame {
    // The settings are put behind the fixed ones and menu goes into the menu's own entry, both as
    // JSON fields. Elements find their objects by number: linkedUiID 2 and 3 are the constantIDs
    // that icon() writes, and rectTransformID 1 is the panel around them. The iconID of an element
    // in turn ties it to the hotspot button or item interaction with the same icon.
    explicit MenuGame(const std::string& settings = "", const std::string& menu = "")
        : HotspotGame(
              listed({thing("Clock", -3, "", use), thing("Bell", 3, "", use),
                      thing("Lamp", 0, R"("oneClick": true)"),
                      R"({"name": "UI", "components": [{"class": "EventSystem"}, {"class": "InputModule"}]})"}),
              listed({R"("interactionMethod": "ChooseHotspotThenInteraction",
                      "closeInteractionMenuIfTapHotspot": false)",
                      settings}),
              {{"managers/cursor.json",
                R"({"class": "CursorManager", "cursorIcons": [{"id": 0, "label": "Use"}, {"id": 1, "label": "Look"}]})"},
               {"managers/inventory.json",
                R"({"class": "InventoryManager", "items": [{"id": 1, "label": "key", "interactions": [
                            {"idPlusOne": 1, "icon": {"id": 1}}]}]})"},
               {"menus/icons.json", filled(R"({"class": "Template", "object": {"name": "Icons",
                            "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [{"name": "All", "components": [
                                {"class": "RectTransform", "sizeDelta": [200, 100]}, {"class": "ConstantID", "constantID": 1}], "children": [
                                $1, $2]}]}})",
                                           icon(2, -50), icon(3, 50))},
               {"managers/menu.json", filled(
                                          R"({"class": "MenuManager", "hasUpgraded": true, "menus": [
                            {"class": "Menu", "id": 1, "title": "Icons", "appearType": "OnInteraction",
                            "menuSource": "CanvasTemplate", "canvas": "menus/icons", "rectTransformID": 1,
                            "uiPositionType": "OnHotspot", $1, "elements": [
                                {"class": "MenuInteraction", "title": "Use", "iconID": 0, "linkedUiID": 2},
                                {"class": "MenuInteraction", "title": "Look", "iconID": 1, "linkedUiID": 3}]}]})",
                                          menu)}}) {
        // The scene data gives each of the two a single button, for icon 0. The second is a
        // changed copy, so it acts like the first but carries icon 1. For the bell it is disabled,
        // which is why only "Use" is offered there.
        for (const std::string name : {"Clock", "Bell"}) {
            Button look = hotspot(name).useButtons[0];
            look.iconID = 1;
            look.isDisabled = name == "Bell";
            hotspot(name).useButtons.push_back(look);
        }
    }

    // With DoNothing the player needn't walk first, so using the clock or the bell shows within a
    // few frames. The lamp lacks this, and she has to get there.
    static constexpr const char* use = R"("playerAction": "DoNothing", "iconID": 0)";

    // The ID serves as part of the name and as constantID. With positions of -50 and 50 and a
    // width of 80, the two icons leave a gap of 20.
    static std::string icon(int id, int x) {
        return filled(
            R"({"name": "Icon$1", "components": [{"class": "RectTransform", "anchoredPosition": [$2, 0],
                "sizeDelta": [80, 80]}, {"class": "ConstantID", "constantID": $1}, {"class": "Image"},
                {"class": "Button"}]})",
            id, x);
    }

    static Menu& menu() { return *PlayerMenus::GetMenuWithName("Icons"); }
    static bool shows(const char* icon) { return menu().GetElementWithName(icon)->IsVisible(); }
};

}

TEST(InteractionMenus, TapShowsTheIconsOfTheTappedHotspot) {
    MenuGame game;
    EXPECT_FALSE(game.menu().IsOn());
    game.tap("Clock");
    game.frames(20);  // so that the next tap isn't a double click
    EXPECT_TRUE(game.menu().IsOn());
    EXPECT_EQ(game.menu().TargetHotspot(), &game.hotspot("Clock"));
    EXPECT_TRUE(game.shows("Use") && game.shows("Look"));
    EXPECT_EQ(game.said("is used"), "");

    // The clock's menu is still open here. As closeInteractionMenuIfTapHotspot is off, the tap
    // moves the menu to the bell instead of just closing it.
    game.tap("Bell");
    game.frames(10);
    EXPECT_TRUE(game.menu().IsOn());
    EXPECT_EQ(game.menu().TargetHotspot(), &game.hotspot("Bell"));
    EXPECT_TRUE(game.shows("Use"));
    EXPECT_FALSE(game.shows("Look"));

    // The element gets the click directly, so the position of the icon on the screen plays no
    // part.
    game.menu().GetElementWithName("Use")->ProcessClick(&game.menu(), 0, MouseState::SingleClick);
    game.frames(5);
    EXPECT_NE(game.said("Bell is used"), "");
    EXPECT_FALSE(game.menu().IsOn());
}

TEST(InteractionMenus, StayClosedIfClosedWhileSwitchingHotspots) {
    MenuGame game("", R"("uiTransitionType": "CanvasGroupFade", "transitionType": "Fade", "fadeSpeed": 0.3)");
    game.tap("Clock");
    game.frames(40);
    ASSERT_TRUE(game.menu().IsOn());
    // Three frames later the change from the clock to the bell is still under way because of the
    // fade. Closing at that moment has to cancel the bell's icons too, or the menu would be back
    // within the 60 frames.
    game.tap("Bell");
    game.frames(3);
    KickStarter::playerMenus().CloseInteractionMenus();
    game.frames(60);
    EXPECT_FALSE(game.menu().IsEnabled());
}

TEST(InteractionMenus, QuickSecondTapOpensThem) {
    MenuGame game;
    // The tap on the floor comes right before the one on the clock, so the second could pass for
    // half of a double click. It must open the menu all the same.
    game.tap(Engine::Vector2(0, -4));
    game.tap("Clock");
    game.frames(5);
    EXPECT_TRUE(game.menu().IsOn());
}

TEST(InteractionMenus, TapOutsideClosesThem) {
    MenuGame game;
    game.tap("Clock");
    game.frames(20);
    ASSERT_TRUE(game.menu().IsOn());
    game.tap(Engine::Vector2(0, -4));
    game.frames(10);
    EXPECT_FALSE(game.menu().IsEnabled());
}

TEST(InteractionMenus, HotspotWithoutMenuClosesThemAtOnce) {
    MenuGame game;
    game.tap("Clock");
    game.frames(20);
    ASSERT_TRUE(game.menu().IsOn());
    game.tap("Lamp");
    // No further frames pass after the tap, so the menu has to be gone by then. The lamp is a
    // oneClick hotspot: the tap starts its interaction without icons, and it runs when she
    // arrives.
    EXPECT_FALSE(game.menu().IsEnabled());
    EXPECT_EQ(game.said("Lamp is used"), "") << "she is on her way";
    game.frames(200);
    EXPECT_NE(game.said("Lamp is used"), "");
}

TEST(InteractionMenus, KeysCycleIconsAndAClickRunsTheSelectedOne) {
    MenuGame game(R"("inputMethod": "MouseAndKeyboard", "selectInteractions": "CyclingMenuAndClickingHotspot")");
    // The button stays down for two frames so that press and release are noticed separately. The
    // 20 frames afterwards keep two clicks from becoming a double click.
    const auto click = [&] {
        Engine::Input::feedMouseButton(0, true);
        game.frames(2);
        Engine::Input::feedMouseButton(0, false);
        game.frames(20);
    };
    // The menu opens at the hotspot with a panel 100 high. Pointing 60 higher keeps the pointer on
    // the hotspot but off the icons, so that a click goes to the hotspot.
    Engine::Input::feedMouse(game.hotspot("Clock").GetIconScreenPosition() + Engine::Vector2(0, 60));
    game.frames(20);
    click();
    ASSERT_TRUE(game.menu().IsOn());
    // No icon is selected at first, so one step to the right gives icon 0 and the next gives icon
    // 1. Cycling alone runs nothing.
    KickStarter::playerInput()->SimulateInputButton("CycleInteractionsRight");
    game.frames(3);
    EXPECT_EQ(game.interaction().GetActiveUseButtonIconID(), 0);
    KickStarter::playerInput()->SimulateInputButton("CycleInteractionsRight");
    game.frames(3);
    EXPECT_EQ(game.interaction().GetActiveUseButtonIconID(), 1);
    EXPECT_EQ(game.said("Clock is used"), "");
    click();
    EXPECT_NE(game.said("Clock is used"), "");
    EXPECT_FALSE(game.menu().IsEnabled());
}

TEST(InteractionMenus, FollowTheMouseAsConfigured) {
    // Each result has nine pairs, one for each step below. In the first case "-C CC -B" reads:
    // pointing at the clock only selects it, the click opens its icons, and moving to the bell
    // closes them while the bell becomes selected.
    const struct {
        const char *see, *cancel, *select;
        /// After each step: whose icons are open, and which hotspot is selected; "!" once one has been used.
        const char* seen;
    } cases[]{
        {"ClickOnHotspot", "CursorLeavesMenuOrHotspot", "ClickingMenu", "-C CC -B BB -- -- -C -L -L"},
        {"ClickOnHotspot", "ClickOffMenu", "ClickingMenu", "-C CC CB BB B- -- -C -L -L"},
        {"ClickOnHotspot", "ViaScriptOnly", "ClickingMenu", "-C CC CB BB B- B- BC BL BL"},
        {"CursorOverHotspot", "CursorLeavesMenuOrHotspot", "ClickingMenu", "CC CC BB BB -- -- CC CL -L"},
        {"CursorOverHotspot", "ClickOffMenu", "ClickingMenu", "CC CC BB BB B- -- CC CL -L"},
        {"ClickOnHotspot", "ViaScriptOnly", "CyclingMenuAndClickingHotspot", "-C CC CB -B! --! --! -C! -L! -L!"},
        {"ClickOnHotspot", "CursorLeavesMenuOrHotspot", "CyclingCursorAndClickingHotspot",
         "-C -C! -B! -B! --! --! -C! -L! -L!"},
    };
    // A step with -1 only moves the pointer; 0 and 1 are passed on as button numbers.
    constexpr int none = -1, left = 0, right = 1;
    // An empty place is the floor. The steps build on each other: what is open after one is the
    // starting point of the next.
    const struct {
        const char* place;
        int click;
    } steps[]{{"Clock", none}, {"Clock", left},  {"Bell", none}, {"Bell", left}, {"", none},
              {"", left},      {"Clock", right}, {"Lamp", none}, {"Lamp", left}};
    for (const auto& one : cases) {
        // A new game for each case, so that no open menu and no message is left over from the one
        // before.
        MenuGame game(
            filled(R"("inputMethod": "MouseAndKeyboard", "seeInteractions": "$1", "cancelInteractions": "$2",
            "selectInteractions": "$3")",
                   one.see, one.cancel, one.select));
        // One letter is enough because Clock, Bell and Lamp begin differently.
        const auto initial = [](const Hotspot* hotspot) { return hotspot ? hotspot->object().name()[0] : '-'; };
        std::string seen;
        for (const auto& [place, button] : steps) {
            Engine::Input::feedMouse(*place ? game.hotspot(place).GetIconScreenPosition() + Engine::Vector2(0, 60)
                                            : Finger::onScreen({0, -4, 0}));
            game.frames(15);
            if (button != none) {
                Engine::Input::feedMouseButton(button, true);
                game.frames(2);
                Engine::Input::feedMouseButton(button, false);
                game.frames(20);
            }
            if (!seen.empty()) seen += ' ';
            // The menu's target counts only while the menu is on.
            seen += initial(game.menu().IsOn() ? game.menu().TargetHotspot() : nullptr);
            seen += initial(game.interaction().GetActiveHotspot());
            // Messages are kept, so the "!" stays from the first use up to the last step.
            if (!game.said("is used").empty()) seen += '!';
        }
        EXPECT_EQ(seen, one.seen) << one.see << ", " << one.cancel << ", " << one.select;
    }
}

TEST(InteractionMenus, SwitchToAnItemWhilePaused) {
    MenuGame game(R"("inventoryInteractions": "Multiple")",
                  R"("pauseWhenEnabled": true, "uiTransitionType": "CanvasGroupFade", "fadeSpeed": 0.1)");
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.EnableInteractionMenus(&game.hotspot("Clock"));
    game.frames(15);
    ASSERT_TRUE(game.menu().IsOn());
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Paused);
    // The menu is handed a plain pointer, so this one has to keep the item alive while the menu is
    // about it.
    const auto key = std::make_shared<InvInstance>(1, 1);
    menus.EnableInteractionMenus(key.get());
    // The menu itself pauses the game, but its fade has to go on regardless: the clock's icons
    // leave first, then the key's appear. Only "Look" is left then, since the key's one
    // interaction has icon 1.
    EXPECT_TRUE(game.menu().IsFadingOut());
    game.frames(30);
    EXPECT_TRUE(game.menu().IsOn());
    EXPECT_EQ(game.menu().TargetInvInstance(), key.get());
    EXPECT_EQ(game.menu().TargetHotspot(), nullptr);
    EXPECT_FALSE(game.shows("Use"));
    EXPECT_TRUE(game.shows("Look"));
}

TEST(InteractionMenus, FollowWhatTheyAreFor) {
    for (const bool isGone : {false, true}) {
        MenuGame game;
        Hotspot& clock = game.hotspot("Clock");
        game.tap("Clock");
        game.frames(20);
        ASSERT_TRUE(game.shows("Use") && game.shows("Look"));
        // Switching off a button updates the open menu at once, without a frame in between.
        clock.SetButtonState(&clock.useButtons[1], false);
        EXPECT_TRUE(game.shows("Use"));
        EXPECT_FALSE(game.shows("Look"));
        // Destroying the object and turning the hotspot off must end alike. After the first, clock
        // may no longer be used, so only the menu is asked from here on.
        if (isGone)
            Engine::destroy(&clock.object());
        else
            clock.TurnOff();
        game.frames(2);
        EXPECT_FALSE(game.menu().IsEnabled()) << isGone;
    }
}

TEST(InteractionMenus, TellAboutIconsOnceForAHotspot) {
    MenuGame game(R"("inputMethod": "MouseAndKeyboard")");
    // MenuGame sets another method in its JSON, so this is changed on the loaded settings.
    // Together with AppearType::OnHotspot, pointing at the clock is enough to open the menu.
    KickStarter::settingsManager().interactionMethod = Vek_InteractionMethod::ContextSensitive;
    game.menu().appearType = AppearType::OnHotspot;
    int shown = 0, hidden = 0;
    const auto shows = EventManager::OnMenuElementShow.add([&](MenuElement*) { ++shown; });
    const auto hides = EventManager::OnMenuElementHide.add([&](MenuElement*) { ++hidden; });
    Engine::Input::feedMouse(game.hotspot("Clock").GetIconScreenPosition());
    game.frames(20);
    EXPECT_TRUE(game.menu().IsOn());
    EXPECT_TRUE(game.shows("Use"));
    EXPECT_FALSE(game.shows("Look"));
    // The lambdas refer to this test's counters, so they have to go before it ends.
    EventManager::OnMenuElementShow.remove(shows);
    EventManager::OnMenuElementHide.remove(hides);
    // No icon is announced as shown, and the hiding of "Look" is told once although 20 frames
    // pass.
    EXPECT_EQ(shown, 0);
    EXPECT_EQ(hidden, 1);
}

TEST(InteractionMenus, CanKeepIconsThatTheHotspotHasNoUseFor) {
    // The bell's second button is disabled, so its icon would otherwise be hidden.
    MenuGame game(R"("autoHideInteractionIcons": false)");
    game.tap("Bell");
    game.frames(20);
    EXPECT_TRUE(game.shows("Use") && game.shows("Look"));
}

TEST(InteractionMenus, StopThePlayerAsConfigured) {
    const struct {
        const char* settings;
        bool walksOn;
    } cases[]{{"", true}, {R"("stopPlayerOnClickHotspot": true)", false}};
    for (const auto& one : cases) {
        MenuGame game(one.settings);
        game.tap("Lamp");
        game.frames(20);
        // She must already be on her way to the lamp, as the cases are about what opening a menu
        // does to that walk.
        ASSERT_TRUE(game.interaction().GetHotspotMovingTo());
        game.tap("Clock");
        game.frames(20);
        ASSERT_TRUE(game.menu().IsOn());
        // Her x grows on the way, so comparing it 20 frames apart tells whether she still walks.
        const float before = game.mara().transform().position().x;
        game.frames(20);
        EXPECT_EQ(game.mara().transform().position().x > before, one.walksOn) << one.settings;
        // Long enough for her to arrive. Even where she walks on, turning to the clock has
        // cancelled the use of the lamp.
        game.frames(300);
        EXPECT_EQ(game.said("Lamp is used"), "") << "she has something else to do now";
    }
}

TEST(InteractionMenus, KeysMoveThePlayerBehindThemAsConfigured) {
    for (const bool isAllowed : {true, false}) {
        // ViaScriptOnly keeps the menu open wherever the pointer is. The last setting forbids
        // movement, so $1 is the opposite of isAllowed.
        MenuGame game(filled(R"("movementMethod": "Direct", "inputMethod": "MouseAndKeyboard",
            "cancelInteractions": "ViaScriptOnly", "disableMovementWhenInterationMenusAreOpen": $1)",
                             isAllowed ? "false" : "true"));
        KickStarter::playerMenus().EnableInteractionMenus(&game.hotspot("Clock"));
        game.frames(3);
        // Acts like a key held to the right: 1 for the horizontal axis each time it is asked for,
        // 0 for other axes.
        KickStarter::playerInput()->InputGetAxisDelegate.add(
            [](std::string_view axis) { return axis == "Horizontal" ? 1.0f : 0.0f; });
        const float before = game.mara().transform().position().x;
        game.frames(30);
        EXPECT_EQ(game.mara().transform().position().x > before, isAllowed);
    }
}
