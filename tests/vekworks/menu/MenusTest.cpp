/*
 * Runs the menu system inside small simulated games and checks what a player or a script would
 * notice: fades, pausing, clicks, subtitles, saving, crossfades and scene changes. A test
 * describes its menus, managers and scenes as JSON, hands them to a game object, and steps time
 * with frames(n). It then reads a menu's condition as text from state(), such as "in 50" for a
 * fade in that is half done. Sixty frames make up one unit of fadeSpeed, so the frame counts
 * follow from the speeds in the JSON. Listeners are added to static event lists that outlive a
 * single game, so whoever adds one has to remove it before its captured variables go.
 */
#include "vekworks/HotspotGame.h"
#include "vekworks/MenusGame.h"

#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "vekworks/Finger.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/menu/elements/MenuButton.h"
#include "vekworks/menu/elements/MenuJournal.h"
#include "vekworks/menu/elements/MenuTimer.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/Speech.h"

using namespace Vek;

namespace {

/// The menu events, in order.
struct Heard {
    // It is declared before the two listeners because members are initialised in order, and both
    // listeners append to this string.
    std::string all;
    // The listener captures this, so a copied or moved Heard would leave the event writing into
    // the old object. Create it in place and let it go out of scope there.
    int on = EventManager::OnMenuTurnOn.add([this](Menu* menu, bool isInstant) {
        all += menu->title + (isInstant ? " on at once, " : " on, ") + canvasOf(*menu);
    });
    int off = EventManager::OnMenuTurnOff.add([this](Menu* menu, bool isInstant) {
        all += menu->title + (isInstant ? " off at once, " : " off, ") + canvasOf(*menu);
    });
    // Both listeners must leave the static events here. Otherwise the next menu to open, even in a
    // later test, would append to a string that no longer exists.
    ~Heard() {
        EventManager::OnMenuTurnOn.remove(on);
        EventManager::OnMenuTurnOff.remove(off);
    }
    // Tells whether the canvas is active at the very moment the event fires. A menu with no canvas
    // at all also counts as unseen, which is why menus declared without a menuSource give "Bag off
    // at once, unseen, ".
    static std::string canvasOf(const Menu& menu) {
        return menu.runtimeCanvas && menu.runtimeCanvas->object().isActive() ? "" : "unseen, ";
    }
    // Hands over the record and empties it in one step, so each expectation covers only the events
    // since the previous take().
    std::string take() { return std::exchange(all, ""); }
};

// The shared sample menu. The numbers 100, 101 and 102 must match objects on the "board" canvas,
// and id 3 reappears as the key in the save strings further down. With a fadeSpeed of 1 a full
// fade lasts 60 frames, and pauseWhenEnabled makes the game state show whether the menu still
// counts as open.
constexpr const char* pauseMenu = R"({"class": "Menu", "id": 3, "title": "Pause", "menuSource": "CanvasTemplate",
    "canvas": "board", "rectTransformID": 100, "pauseWhenEnabled": true, "uiTransitionType": "CanvasGroupFade",
    "fadeSpeed": 1, "elements": [
        {"class": "MenuButton", "ID": 0, "title": "Go on", "linkedUiID": 101, "doFade": true},
        {"class": "MenuLabel", "ID": 1, "title": "Words", "linkedUiID": 102, "label": "Hush"}]})";

// Runs an action a single time, with no parameters to fill in. AssignValues goes first, since it
// prepares the values for the Run that follows. For the menu actions here the result is the time
// still to wait: 1 while a fade of one unit begins, 0 when there is nothing to wait for.
float runAction(Action& action) {
    action.AssignValues(nullptr);
    return action.Run();
}

}

TEST(Menus, PauseMenuFadesInPausesAndCanReverse) {
    MenusGame game(pauseMenu);
    Heard heard;
    Menu& menu = game.menu("Pause");
    EXPECT_EQ(game.state("Pause"), "off");
    EXPECT_FALSE(menu.runtimeCanvas);

    // TurnOn returns true when the fade starts, and the event fires right then rather than when
    // the fade ends. Until it ends the menu is enabled, yet it is neither on, nor visible, nor
    // off.
    EXPECT_TRUE(menu.TurnOn(true));
    EXPECT_EQ(heard.take(), "Pause on, ");
    EXPECT_TRUE(menu.IsEnabled() && !menu.IsOn() && !menu.IsVisible() && !menu.IsOff());
    game.frames(30);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Paused);
    EXPECT_EQ(game.state("Pause"), "in 50");
    const auto& group = *menu.runtimeCanvas->get<Engine::CanvasGroup>();
    EXPECT_NEAR(group.alpha, 0.5f, 0.02f);

    // Asking again for the direction the menu already takes returns true but fires no event. That
    // is why the record below holds just one "off" and one "on" after four calls.
    EXPECT_TRUE(menu.TurnOn(true));  // it is already fading in
    EXPECT_TRUE(menu.TurnOff(true));
    // Reversing goes on from the present amount instead of starting over: 50 less 15 of 60 frames
    // is 25, and another 15 frames after the next TurnOn bring it back to 50.
    game.frames(15);
    EXPECT_EQ(game.state("Pause"), "out 25");
    EXPECT_TRUE(menu.TurnOff(true));
    EXPECT_TRUE(menu.TurnOn(true));
    game.frames(15);
    EXPECT_EQ(game.state("Pause"), "in 50");
    // The remaining half needs 30 frames, and one more lets the menu settle as "on".
    game.frames(31);
    EXPECT_EQ(game.state("Pause"), "on");
    EXPECT_EQ(heard.take(), "Pause off, Pause on, ");
    // A menu that is fully on refuses TurnOn with false, unlike one that is still fading in.
    EXPECT_FALSE(menu.TurnOn(true));

    // A locked menu reports itself as off even while its canvas is up, so TurnOff finds nothing to
    // do and returns false. ForceOff ignores the lock and really closes it. The missing "unseen"
    // in the record shows that the canvas is still active while that event fires.
    menu.isLocked = true;
    EXPECT_TRUE(menu.IsOff());
    EXPECT_FALSE(menu.TurnOff(true));
    menu.ForceOff();
    EXPECT_TRUE(menu.TurnOn(true));  // but it stays off
    EXPECT_EQ(heard.take(), "Pause off at once, ");
    EXPECT_EQ(game.state("Pause"), "off");
    // The game state follows on a later frame, not inside ForceOff, so frames must pass before the
    // pause is seen to end.
    game.frames(2);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
    EXPECT_FALSE(menu.runtimeCanvas->object().isActive());
}

TEST(Menus, ComeBackAfterAScreenshotIfTheyAreStillOn) {
    // The second round closes the menu between the two screenshot calls. The restoring call must
    // look at the menu's state by then, not just bring back whatever it hid, or a closed menu
    // would reappear.
    for (const bool isClosed : {false, true}) {
        MenusGame game(R"({"class": "Menu", "title": "Save", "menuSource": "CanvasTemplate", "canvas": "board",
            "hideDuringSaveScreenshots": true})");
        Menu& menu = game.menu("Save");
        menu.TurnOn(false);
        PlayerMenus::PreScreenshotBackup();
        EXPECT_FALSE(menu.runtimeCanvas->object().isActive());
        if (isClosed) menu.TurnOff(false);
        PlayerMenus::PostScreenshotBackup();
        game.frames(3);
        EXPECT_EQ(menu.runtimeCanvas->object().isActive(), !isClosed);
    }
}

// The menu asks for "CustomCurve" but supplies no curve, so the fade has to fall back to a
// straight line. A fadeSpeed of 0.5 lasts 30 frames, so 15 frames give an alpha of about 0.5.
TEST(Menus, FadeEvenlyWithoutTheCurveThatTheyNeed) {
    MenusGame game(R"({"class": "Menu", "title": "Map", "menuSource": "CanvasTemplate", "canvas": "board",
        "uiTransitionType": "CanvasGroupFade", "fadeSpeed": 0.5, "panMovement": "CustomCurve"})");
    game.menu("Map").TurnOn(true);
    game.frames(15);
    EXPECT_NEAR(game.menu("Map").runtimeCanvas->get<Engine::CanvasGroup>()->alpha, 0.5f, 0.05f);
}

// Plays the same tap twice, with the menu closed and then open. Closed, the tap must reach the
// hotspot; open, it must stop at the button. The closed round proves that the hotspot really lies
// under the tap, without which the open round would show nothing.
TEST(Menus, ButtonBlocksTapsOnTheHotspotBehindIt) {
    for (const bool isThere : {false, true}) {
        HotspotGame game(
            HotspotGame::thing("Clock", 0), "",
            {{"board.json", MenusGame::board},
             {"managers/menu.json",
              R"({"class": "MenuManager", "hasUpgraded": true, "menus": [{"class": "Menu", "title": "Tools",
                "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 101, "appearType": "Manual",
                "elements": [{"class": "MenuButton", "title": "Press", "linkedUiID": 101, "buttonClickType": "CustomScript"}]}]})"}});
        game.hotspot("Clock").transform().setPosition({0, 0, 0});
        if (isThere) PlayerMenus::GetMenuWithName("Tools")->TurnOn(false);
        int clicks = 0;
        const int listener = EventManager::OnMenuElementClick.add([&](Menu*, MenuElement*, int, int) { ++clicks; });
        game.frames(2);
        game.tap(Engine::Vector2(0, 0));
        // The bool converts to 0 or 1, so an open menu must report exactly one click, not merely
        // some.
        EXPECT_EQ(clicks, isThere);
        EXPECT_EQ(game.interaction().GetHotspotMovingTo() != nullptr, !isThere);
        // The character first walks to the hotspot, so its reaction comes long after the tap. The
        // wait also shows in the open round that no late reaction turns up.
        game.frames(300);
        EXPECT_EQ(game.said("Clock is used") != "", !isThere);
        EventManager::OnMenuElementClick.remove(listener);
    }
}

// Follows a single touch from press to release and expects one SingleClick, although the finger is
// seen over several frames. The click also turns the menu off with a fade, as doFade is set on the
// button.
TEST(Menus, EachClickReachesAnElementOnce) {
    MenusGame game(pauseMenu, R"("inputMethod": "TouchScreen")");
    Menu& menu = game.menu("Pause");
    menu.TurnOn(false);
    game.frames(2);
    std::vector<int> clicks;
    const int listener = EventManager::OnMenuElementClick.add(
        [&](Menu*, MenuElement*, int, int buttonPressed) { clicks.push_back(buttonPressed); });
    const Engine::Vector2 middle{640, 360};
    KickStarter::playerInput()->mousePosition = middle;
    Finger finger(game);
    finger.touch(middle, 1);
    EXPECT_TRUE(game.all().IsMouseOverMenu());
    finger.letGo(1);
    EXPECT_EQ(game.state("Pause").substr(0, 3), "out");
    EXPECT_EQ(clicks, (std::vector<int>{int(MouseState::SingleClick)}));

    // The fade out started by the click takes 60 frames, so 61 let it finish before the menu is
    // opened again.
    game.frames(61);
    menu.TurnOn(false);
    // A simulated click goes through the same event as a real one and brings the count to two. The
    // element ignores HeldDown and returns false, so holding a button down doesn't repeat its
    // click.
    PlayerMenus::SimulateClick("Pause", menu.GetElementWithName("Go on"));
    EXPECT_EQ(clicks.size(), 2u);
    EXPECT_FALSE(menu.GetElementWithName("Go on")->ProcessClick(&menu, 0, MouseState::HeldDown));
    EventManager::OnMenuElementClick.remove(listener);
}

// Four quick taps must turn four pages, from page 1 to page 5. The journal has six pages so that
// the last one can't cap the result and hide a surplus click.
TEST(Menus, QuickClicksAllCount) {
    MenusGame game(R"({"class": "Menu", "title": "Book", "elements": [
        {"class": "MenuJournal", "title": "Pages", "pages": [{}, {}, {}, {}, {}, {}]},
        {"class": "MenuButton", "title": "Next", "sizeType": "Manual", "slotSize": [10, 10],
         "buttonClickType": "OffsetJournal", "inventoryBoxTitle": "Pages", "shiftInventory": "ShiftNext"}]})",
                   R"("inputMethod": "TouchScreen")");
    Menu& menu = game.menu("Book");
    menu.TurnOn(false);
    game.frames(5);
    const Engine::Vector2 button = menu.GetElementWithName("Next")->GetSlotRectRelative(0).centre();
    // The slot rectangle is measured from the top of the screen and the finger's position from the
    // bottom, so y is turned over within the height of 720. A slot centre at y 100 is tapped at
    // 620.
    for (int i = 0; i < 4; ++i) Finger(game).tap({button.x, 720 - button.y}, 6);
    EXPECT_EQ(dynamic_cast<MenuJournal*>(menu.GetElementWithName("Pages"))->showPage, 5);
}

namespace {

/// A game whose lines wait for a tap, with one menu for them.
struct LinesGame : MenusGame {
    // displayForever keeps a line up until the player taps, and forceSubtitles is off so that the
    // player's subtitle option decides whether the menu appears. The flag becomes the JSON text
    // true or false in place of $1.
    explicit LinesGame(bool oneMenuPerSpeech)
        : MenusGame(filled(R"({"class": "Menu", "title": "Subtitles", "menuSource": "CanvasTemplate",
              "canvas": "board", "appearType": "WhenSpeechPlays", "oneMenuPerSpeech": $1})",
                           oneMenuPerSpeech ? "true" : "false"),
                    "", {{"managers/speech.json", R"({"class": "SpeechManager", "displayForever": true,
                             "forceSubtitles": false})"}}) {}
};

}

// With displayForever set, a line that no menu shows would hold up a cutscene with nothing on
// screen to tap away. So with subtitles off the line must end on its own within 400 frames, while
// with subtitles on it must still be there.
TEST(Menus, LineWithoutASubtitleMenuDoesNotWaitForATap) {
    for (const bool isShown : {true, false}) {
        LinesGame game(true);
        Options::optionsData->showSubtitles = isShown;
        KickStarter::stateHandler().setEnforceCutsceneMode(true);
        KickStarter::dialog()->StartDialog(nullptr, "Mind the rails.", false);
        game.frames(400);
        EXPECT_EQ(KickStarter::dialog()->NarrationIsPlaying(), isShown);
    }
}

TEST(Menus, NextLineReplacesAContinuedOneInASharedMenu) {
    LinesGame game(false);
    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    Char& ada = Engine::SceneObject::make("Ada").add<Char>();
    // The state is set to Continued by hand, as if the [continue] token had already let the script
    // go on. Both lines then compete for the one shared menu, and the first speaker must give way
    // to the narration.
    KickStarter::dialog()->StartDialog(&ada, "And then[continue]", false)->continueState =
        Speech::ContinueState::Continued;
    KickStarter::dialog()->StartDialog(nullptr, "the rails sing.", false);
    game.frames(5);
    EXPECT_FALSE(KickStarter::dialog()->CharacterIsSpeaking(&ada));
    EXPECT_TRUE(KickStarter::dialog()->NarrationIsPlaying());
}

// Key input and touch input are both active here, which could make one key press count twice. A
// second toggle would close the menu again, so "on" together with one click sound shows that it
// counted once.
TEST(Menus, KeyPressCountsOnceDuringATouchAndIsHeard) {
    MenusGame game(R"({"class": "Menu", "title": "Bag", "appearType": "OnInputKey", "toggleKey": "Bag"})",
                   R"("inputMethod": "TouchScreen")", {{"input/buttons.json", R"({"class": "InputMaps", "maps": [
                        {"controller": "Keyboard", "bindings": [{"action": "Bag", "input": "b"}]}]})"}});
    Finger finger(game);
    finger.touch({5, 5}, 3);
    int heard = 0;
    const int listener = Engine::Button::onAnyClick.add([&] { ++heard; });
    Engine::Input::feedKey("b", true);
    game.frames();
    Engine::Input::feedKey("b", false);
    game.frames();
    Engine::Button::onAnyClick.remove(listener);
    EXPECT_EQ(game.state("Bag"), "on");
    EXPECT_EQ(heard, 1);
    finger.letGo();
}

// Moves the pointer on, off and on again. Entering the button is announced once each time, even
// though the pointer rests there for four frames.
TEST(Menus, HoverEndsWhenThePointerLeaves) {
    MenusGame game(R"({"class": "Menu", "title": "Tools", "menuSource": "CanvasTemplate", "canvas": "board",
        "rectTransformID": 100, "appearType": "Manual", "enabledOnStart": true,
        "elements": [{"class": "MenuButton", "title": "Press", "linkedUiID": 101}]})");
    game.menu("Tools").TurnOn(false);
    int heard = 0;
    const int listener =
        EventManager::OnMouseOverMenu.add([&](Menu*, MenuElement* element, int) { heard += element != nullptr; });
    const auto point = [&](Engine::Vector2 at) {
        Engine::Input::feedMouse(at);
        game.frames(4);
        return game.all().MouseOverMenuElement() != nullptr;
    };
    EXPECT_TRUE(point({640, 360}));
    EXPECT_EQ(heard, 1);
    EXPECT_FALSE(point({20, 20}));
    EXPECT_EQ(heard, 1) << "leaving is no hovering";
    EXPECT_TRUE(point({640, 360}));
    EXPECT_EQ(heard, 2);
    EventManager::OnMouseOverMenu.remove(listener);
}

// With oneMenuPerSpeech each line gets a copy of the menu with its own canvas, while the menu it
// was copied from stays enabled and shows nothing. Twenty rounds make leftovers visible: a copy
// that stayed behind would raise the canvas count or the number of menus.
TEST(Menus, EachLineHasItsOwnSubtitleAndRemovesIt) {
    MenusGame game(R"({"class": "Menu", "title": "Subtitles", "menuSource": "CanvasTemplate", "canvas": "board",
        "appearType": "WhenSpeechPlays", "oneMenuPerSpeech": true, "uiTransitionType": "CanvasGroupFade",
        "fadeSpeed": 0.2, "elements": [
            {"class": "MenuLabel", "title": "Line", "linkedUiID": 102, "labelType": "DialogueLine",
             "hideScrollingCharacters": true}]})");
    Dialog& dialog = *KickStarter::dialog();
    const auto canvases = [] { return Engine::Scenes::findAll<Engine::Canvas>(true).size(); };
    const size_t before = canvases();
    for (int i = 0; i < 20; ++i) {
        Speech* line = dialog.StartDialog(nullptr, "Line " + std::to_string(i), true);
        ASSERT_TRUE(line);
        const std::vector<Menu*> menus = game.all().GetMenusAssignedToSpeech(line);
        ASSERT_EQ(menus.size(), 1u);
        EXPECT_NE(menus[0], &game.menu("Subtitles"));
        game.frames(2);
        const auto* label = menus[0]->runtimeCanvas->object().getBelow<Engine::Label>();
        ASSERT_TRUE(label);
        EXPECT_EQ(label->text, line->FullText());
        EXPECT_TRUE(game.menu("Subtitles").IsEnabled());
        dialog.KillDialog(line);
        // A fadeSpeed of 0.2 takes 12 frames, so 20 leave enough time for the copy to fade out and
        // be removed.
        game.frames(20);
    }
    EXPECT_EQ(canvases(), before) << "the menu they are copies of needs none";
    EXPECT_EQ(PlayerMenus::GetMenus(true).size(), 1u);
    EXPECT_TRUE(game.menu("Subtitles").IsOff());
}

TEST(Menus, MenuTurnsOnOnceItsCanvasHasLoaded) {
    std::string menu = pauseMenu;
    // Swaps the direct canvas reference for an asset key, so that the canvas is loaded by address
    // once the flag below is set. That flag must be set before the first TurnOn, which starts the
    // loading.
    Engine::replaceAll(menu, R"("canvas": )", R"("canvasAssetKey": )");
    MenusGame game(menu);
    KickStarter::menuManager().loadMenusByAddress = true;
    Heard heard;
    Menu& slow = game.menu("Pause");
    EXPECT_TRUE(slow.TurnOn(false));
    // Loading may finish at once or take some frames, so these checks apply only when the canvas
    // isn't there yet. While it loads, the menu isn't enabled, a second TurnOn is refused and no
    // event fires. TurnOff calls off the pending opening, so the canvas that arrives later doesn't
    // open the menu and a new TurnOn is needed.
    if (!slow.runtimeCanvas) {
        EXPECT_FALSE(slow.TurnOn(false));
        EXPECT_FALSE(slow.IsEnabled());
        EXPECT_EQ(heard.take(), "");
        EXPECT_TRUE(slow.TurnOff(false));  // it is already fading out
        for (int i = 0; i < 200 && !slow.runtimeCanvas; ++i) game.frames();
        EXPECT_TRUE(slow.IsOff());
        EXPECT_TRUE(slow.TurnOn(false));
    }
    // Whichever way the loading went, the opening must be announced once, when the canvas is
    // there.
    EXPECT_EQ(heard.take(), "Pause on at once, ");
    EXPECT_TRUE(slow.IsOn());
}

// Closes the menu from inside its own opening, either from a listener or from an action list, with
// and without a fade. The pause must end as well, or the game would stand still behind a closed
// menu.
TEST(Menus, CanBeClosedAsTheyOpen) {
    const std::string closing = R"({"class": "ActionListAsset", "actionListType": "RunInBackground", "actions": [
        {"class": "ActionMenuState", "changeType": "TurnOffMenu", "menuToChange": "Pause", "doFade": $1}]})";
    for (const bool isByList : {false, true})
        for (const bool fades : {false, true}) {
            SCOPED_TRACE(testing::Message() << "by a list: " << isByList << ", with a fade: " << fades);
            std::string menu = pauseMenu;
            if (isByList)
                Engine::replaceAll(menu, R"("fadeSpeed")", R"("actionListOnTurnOn": "closes", "fadeSpeed")");
            MenusGame game(menu, "", {{"closes.json", filled(closing, fades ? "true" : "false")}});
            const int listener = EventManager::OnMenuTurnOn.add([&](Menu* one, bool) { one->TurnOff(fades); });
            // In the rounds with a list the listener goes before the menu opens, so that the list
            // alone does the closing.
            if (isByList) EventManager::OnMenuTurnOn.remove(listener);
            game.menu("Pause").TurnOn(true);
            // Three frames are enough even with a fade, because a reversed fade starts from the
            // amount reached so far, which is close to nothing.
            game.frames(3);
            EXPECT_EQ(game.state("Pause"), "off");
            EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
            EventManager::OnMenuTurnOn.remove(listener);
        }
}

// Each menu closes the other when it turns off, which would never end if an already closing menu
// fired its event again. One event for each shows that a menu counts as off before its listeners
// run, with TurnOff as well as ForceOff.
TEST(Menus, CanCloseEachOther) {
    for (const bool isForced : {false, true}) {
        MenusGame game(R"({"class": "Menu", "id": 1, "title": "Bag"}, {"class": "Menu", "id": 2, "title": "Map"})");
        const auto close = [&](Menu& menu) {
            if (isForced)
                menu.ForceOff();
            else
                menu.TurnOff(false);
        };
        // Heard is created before the closing listener, so "Bag off" is noted before the nested
        // call closes Map. The other way round, Map would come first in the record.
        Heard heard;
        const int listener = EventManager::OnMenuTurnOff.add(
            [&](Menu* one, bool) { close(game.menu(one->title == "Bag" ? "Map" : "Bag")); });
        game.menu("Bag").TurnOn(false);
        game.menu("Map").TurnOn(false);
        // Drops the two opening events, so the comparison below starts with the closing.
        heard.take();
        close(game.menu("Bag"));
        EventManager::OnMenuTurnOff.remove(listener);
        EXPECT_EQ(heard.take(), "Bag off at once, unseen, Map off at once, unseen, ");
        EXPECT_EQ(game.state("Bag") + game.state("Map"), "offoff");
    }
}

// These menus open by themselves while a document or container is in use. When Pause takes over,
// the document or container must be closed too. Otherwise the old menu would come back as soon as
// Pause is turned off, which the last check in the loop watches for.
TEST(Menus, WhatTheyShowIsClosedWhenAnotherTakesTheirPlace) {
    MenusGame game(
        R"({"class": "Menu", "id": 1, "title": "Paper", "appearType": "OnViewDocument", "pauseWhenEnabled": true},
        {"class": "Menu", "id": 2, "title": "Chest", "appearType": "OnContainer", "pauseWhenEnabled": true},
        {"class": "Menu", "id": 3, "title": "Pause", "pauseWhenEnabled": true})",
        "",
        {{"managers/inventory.json",
          R"({"class": "InventoryManager", "documents": [{"ID": 1, "title": "Letter"}]})"}},
        R"({"name": "Chest", "components": [{"class": "Container"}]})");
    for (const char* shown : {"Paper", "Chest"}) {
        if (shown == std::string("Paper"))
            KickStarter::runtimeDocuments().OpenDocument(1);
        else
            Engine::Scenes::findObject("Chest")->get<Container>()->Interact();
        game.frames(3);
        ASSERT_EQ(game.state(shown), "on");
        game.all().CrossFade(&game.menu("Pause"));
        game.frames(3);
        EXPECT_EQ(game.state("Pause"), "on");
        EXPECT_EQ(game.state(shown), "off");
        game.menu("Pause").TurnOff(false);
        game.frames(3);
        EXPECT_EQ(game.state(shown), "off");
    }
}

// Saves a known state, changes all of it, loads, and compares. It then loads damaged records, and
// records that don't know one of the menus, over the same running game.
TEST(Menus, LoadingRestoresTheirStateEvenWhileOpen) {
    MenusGame game(listed({pauseMenu, R"({"class": "Menu", "id": 5, "title": "Notes", "elements": [
            {"class": "MenuJournal", "ID": 1, "title": "Book", "pages": [{"lineID": 7, "text": "Seven"}]},
            {"class": "MenuLabel", "ID": 2, "title": "Hint", "isVisible": false}]},
        {"class": "Menu", "id": 6, "title": "Clock", "appearType": "DuringGameplay"})"}),
                   "", {{"managers/speech.json", R"({"class": "SpeechManager", "lines": [
                            {"lineID": 7, "text": "Seven", "textType": "JournalEntry"}]})"}});
    auto& book = dynamic_cast<MenuJournal&>(*PlayerMenus::GetElementWithName("Notes", "Book"));
    // The text holds the characters that separate fields in the save string, and a pair of
    // asterisks that looks like the start of an escape.
    book.AddPage({-1, "Tram 25: 1|2~3 * *"});
    book.showPage = 2;
    game.menu("Clock").isLocked = true;
    game.menu("Notes").TurnOn(false);
    MainData saved;
    game.all().SaveMainData(saved);
    // Entries are parted by a bar, each with a menu id and its value. In the element record the
    // plus sign parts the elements of one menu.
    EXPECT_EQ(saved.menuLockData, "3:False|5:False|6:True");
    EXPECT_EQ(saved.menuVisibilityData, "3:False|5:True");
    EXPECT_EQ(saved.menuElementVisibilityData, "3:0=True+1=True|5:1=True+2=False");
    // The fields are menu 5, element 1, the pages, and the shown page 2. Page 7 is stored by its
    // line ID alone, as its text can be looked up. A page with ID -1 carries its text, in which
    // the separators become *COLON*, *PIPE* and *TILDE* while the lone asterisks stay as they are.
    EXPECT_EQ(saved.menuJournalData, "5:1:7~-1*Tram 25*COLON* 1*PIPE*2*TILDE*3 * *:2");

    // Everything the save covers is now set differently, including a menu that is open and pauses
    // the game. Nothing can pass below just because it was never changed.
    game.menu("Clock").isLocked = false;
    game.menu("Pause").TurnOn(false);
    game.menu("Notes").TurnOff(false);
    PlayerMenus::GetElementWithName("Notes", "Hint")->setIsVisible(true);
    book.RemoveAllPages();
    book.AddPage({-1, "Torn out"});
    game.frames(2);
    game.all().LoadMainData(saved);
    EXPECT_EQ(game.state("Pause"), "off");
    EXPECT_EQ(game.state("Notes"), "on");
    EXPECT_TRUE(game.menu("Clock").isLocked);
    EXPECT_FALSE(PlayerMenus::GetElementWithName("Notes", "Hint")->IsVisible());
    ASSERT_EQ(book.pages.size(), 2u);
    EXPECT_EQ(book.pages[0].text, "Seven");
    EXPECT_EQ(book.pages[1].text, "Tram 25: 1|2~3 * *");
    EXPECT_EQ(book.showPage, 2);

    // Loading locks a menu that is open. A damaged record changes nothing.
    saved.menuLockData = "x:True|5|3:oops|5:True";
    // In the lock record above, "x" is no id, "5" has no value and "oops" is neither True nor
    // False, so only the final "5:True" counts. It locks Notes, which closes it, while Pause keeps
    // its state.
    saved.menuVisibilityData = saved.menuElementVisibilityData = "";
    // No pages but a shown page of 4 doesn't describe an emptied journal, which is saved with 0,
    // so the two pages stay.
    saved.menuJournalData = "5:1::4";
    game.menu("Pause").TurnOn(false);
    game.all().LoadMainData(saved);
    EXPECT_EQ(game.state("Pause"), "on");
    EXPECT_EQ(game.state("Notes"), "off");
    EXPECT_FALSE(game.menu("Notes").IsEnabled());
    EXPECT_EQ(book.pages.size(), 2u);

    // A menu that came after the save was made doesn't stay open, nor locked.
    for (const bool isLocked : {false, true}) {
        // The lock record names menus 5 and 6 but not 3, and that gap is how loading recognises
        // Pause as newer than the save. It has to be closed and unlocked whether or not it was
        // locked before.
        game.menu("Pause").isLocked = isLocked;
        saved.menuLockData = "5:False|6:False";
        game.all().LoadMainData(saved);
        EXPECT_EQ(game.state("Pause"), "off");
        EXPECT_FALSE(game.menu("Pause").isLocked);
    }
}

TEST(Menus, WhatWasClosedOrEmptiedStaysSoOnceLoaded) {
    MenusGame game(
        R"({"class": "Menu", "id": 5, "title": "Notes", "transitionType": "Fade", "fadeSpeed": 1, "elements": [
        {"class": "MenuJournal", "ID": 1, "title": "Book", "pages": [{"text": "one"}, {"text": "two"}]},
        {"class": "MenuJournal", "ID": 2, "title": "New book"}]})");
    const auto pagesOf = [](const char* book) {
        return dynamic_cast<MenuJournal*>(PlayerMenus::GetElementWithName("Notes", book))->GetNumPages();
    };
    game.menu("Notes").TurnOn(false);
    // The fade out takes 60 frames and the save is made after 5, so the menu is still partly
    // visible at that time. It must be saved as closed, or loading would open it again.
    game.menu("Notes").TurnOff(true);
    dynamic_cast<MenuJournal*>(PlayerMenus::GetElementWithName("Notes", "Book"))->RemoveAllPages();
    game.frames(5);
    MainData saved;
    game.all().SaveMainData(saved);
    // Both journals have no pages, so the shown page tells them apart: 0 marks the one that was
    // emptied, 1 the one that never had any.
    EXPECT_EQ(saved.menuJournalData, "5:1::0|5:2::1");
    for (const char* shown : {"0", "1"}) {  // 1 is from older saves
        // The reset brings back the two original pages, so each round starts from the same
        // journal. With 0 the load must empty it, and with 1 it must leave both pages alone.
        game.all().ResetJournals();
        saved.menuJournalData = std::string("5:1::") + shown;
        game.all().LoadMainData(saved);
        game.frames(90);
        EXPECT_EQ(game.state("Notes"), "off");
        EXPECT_EQ(pagesOf("Book"), shown == std::string("0") ? 0 : 2);
    }
}

// A container menu depends on an open container, so a save made while it was open must not bring
// it back. No event may fire at all, since opening the menu for a moment and closing it again
// would be heard.
TEST(Menus, OpenChestIsClosedOnceLoadedWithoutASound) {
    MenusGame game(R"({"class": "Menu", "id": 2, "title": "Chest", "appearType": "OnContainer"})", "", {},
                   R"({"name": "Chest", "components": [{"class": "Container"}]})");
    Engine::Scenes::findObject("Chest")->get<Container>()->Interact();
    game.frames(3);
    MainData saved;
    game.all().SaveMainData(saved);
    game.menu("Chest").TurnOff(false);
    Heard heard;
    game.all().LoadMainData(saved);
    game.frames(3);
    EXPECT_EQ(heard.take(), "");
}

// After 5 of the 60 frames Pause is still fading out and Load waits for its turn. Loading must
// drop that waiting menu as well, or it would open later and pause the restored game. The 90
// frames give it ample time to show up.
TEST(Menus, LoadingCancelsAPendingCrossfade) {
    MenusGame game(listed({pauseMenu, R"({"class": "Menu", "id": 5, "title": "Load", "pauseWhenEnabled": true})"}));
    MainData saved;
    game.all().SaveMainData(saved);
    game.menu("Pause").TurnOn(false);
    game.frames(2);
    game.all().CrossFade(&game.menu("Load"));
    game.frames(5);
    game.all().LoadMainData(saved);
    game.frames(90);
    EXPECT_EQ(game.state("Load"), "off");
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
}

// The second call comes while Pause is still fading out, so the target can still change. Notes has
// no fade of its own, so it is fully on soon after Pause has gone, well within the 90 frames.
TEST(Menus, ASecondCrossfadeReplacesTheFirst) {
    MenusGame game(listed({pauseMenu, R"({"class": "Menu", "id": 5, "title": "Load", "pauseWhenEnabled": true},
        {"class": "Menu", "id": 6, "title": "Notes", "pauseWhenEnabled": true})"}));
    game.menu("Pause").TurnOn(false);
    game.frames(2);
    game.all().CrossFade(&game.menu("Load"));
    game.frames(5);
    ASSERT_TRUE(game.all().IsCrossfading());
    game.all().CrossFade(&game.menu("Notes"));
    game.frames(90);
    EXPECT_FALSE(game.all().IsCrossfading());
    EXPECT_EQ(game.state("Notes"), "on");
    EXPECT_EQ(game.state("Load"), "off");
}

// A locked menu reports itself as off and doesn't fade out. If the crossfade waited for Clock to
// finish fading, Pause would never open.
TEST(Menus, ALockedOneHoldsUpNoCrossfade) {
    MenusGame game(
        listed({pauseMenu, R"({"class": "Menu", "id": 6, "title": "Clock", "appearType": "DuringGameplay",
                                          "transitionType": "Fade", "fadeSpeed": 0.2})"}));
    game.frames(30);
    game.menu("Clock").isLocked = true;
    game.all().CrossFade(&game.menu("Pause"));
    game.frames(90);
    EXPECT_EQ(game.state("Pause"), "on");
}

TEST(Menus, ACutsceneCancelsACrossfadeFromTheGame) {
    MenusGame game(
        listed({pauseMenu, R"({"class": "Menu", "id": 6, "title": "Clock", "appearType": "DuringGameplay",
                                          "transitionType": "Fade", "fadeSpeed": 0.2})"}));
    // The undisturbed round comes first and shows that the crossfade does finish in the time
    // given: 12 frames for Clock to fade out and 60 for Pause to fade in, 72 of the 90. In the
    // second round the cutscene starts after 5 frames, while Clock is still fading, and Pause must
    // stay off.
    for (const bool isInterrupted : {false, true}) {
        game.frames(30);
        ASSERT_EQ(game.state("Clock"), "on");
        game.all().CrossFade(&game.menu("Pause"));
        game.frames(5);
        EXPECT_EQ(game.state("Pause"), "off");
        KickStarter::stateHandler().setEnforceCutsceneMode(isInterrupted);
        game.frames(90);
        EXPECT_EQ(game.state("Pause"), isInterrupted ? "off" : "on");
        // Pause has to be closed after the first round so that normal play resumes and Clock can
        // come back for the second.
        game.menu("Pause").TurnOff(false);
    }
    KickStarter::stateHandler().setEnforceCutsceneMode(false);
}

TEST(Menus, ActionsOpenLockAndCloseThem) {
    MenusGame game(
        listed({pauseMenu, R"({"class": "Menu", "id": 6, "title": "Clock", "appearType": "DuringGameplay"})"}));
    auto on = ActionMenuState::CreateNew_TurnOnMenu("Pause", false, true, true);
    // The first Run starts the fade and asks for a wait of 1, the menu's fadeSpeed. The second Run
    // on the same action ends the wait with 0. No frame has passed in between, so the fade still
    // stands at 0.
    EXPECT_EQ(runAction(*on), 1);
    EXPECT_EQ(on->Run(), 0);
    EXPECT_EQ(game.state("Pause"), "in 0");
    EXPECT_TRUE(runAction(*ActionMenuCheck::CreateNew_MenuIsOn("Pause")) == 0);
    game.frames(62);
    // The menu is already on by now, so the same action has nothing to wait for and returns 0 at
    // once.
    EXPECT_EQ(runAction(*ActionMenuState::CreateNew_TurnOnMenu("Pause", false, true, true)), 0);

    // Clears the selection first, so that what is selected afterwards can only come from the
    // action. The name read below is that of the linked object on the canvas, "Press", not the
    // element's title "Go on".
    Engine::EventSystem::current()->select(nullptr);
    runAction(*ActionMenuSelect::CreateNew("Pause", "Go on", 0));
    game.frames(2);
    ASSERT_TRUE(Engine::EventSystem::current()->selected());
    EXPECT_EQ(Engine::EventSystem::current()->selected()->name(), "Press");

    // The true locks the menu as it closes. Turning it on with true afterwards takes the lock off,
    // but the menu isn't enabled after that one Run.
    EXPECT_EQ(runAction(*ActionMenuState::CreateNew_TurnOffMenu("Pause", true, false)), 0);
    EXPECT_TRUE(game.menu("Pause").isLocked);
    EXPECT_FALSE(game.menu("Pause").IsEnabled());
    runAction(*ActionMenuState::CreateNew_TurnOnMenu("Pause", true));
    EXPECT_FALSE(game.menu("Pause").isLocked || game.menu("Pause").IsEnabled());

    // Clock opens by itself during gameplay, so turning it on by hand is answered with a hint
    // about unlocking instead.
    runAction(*ActionMenuState::CreateNew_TurnOnMenu("Clock"));
    EXPECT_NE(game.said("did you mean 'Unlock Menu'?"), "");
    runAction(*ActionMenuState::CreateNew_SetElementVisibility("Pause", "Words", false));
    auto isSeen = ActionMenuCheck::CreateNew_ElementIsVisible("Pause", "Words");
    isSeen->AssignValues(nullptr);
    EXPECT_FALSE(isSeen->CheckCondition());
}

namespace {

// Provides an empty journal, an input box, and a text variable with id 4 that holds "Mara", so
// that the actions can be tried on the right and on the wrong kind of element.
struct NotesGame : MenusGame {
    NotesGame()
        : MenusGame(R"({"class": "Menu", "id": 5, "title": "Notes", "elements": [
              {"class": "MenuJournal", "title": "Book"},
              {"class": "Vek.MenuInput", "title": "Name", "label": "Nobody"}]})",
                    "", {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                             {"id": 4, "label": "Player", "type": "String", "textVal": "Mara"}]})"}}) {}
};

}

TEST(Menus, ActionsAddAndTurnJournalPages) {
    NotesGame game;
    runAction(*ActionMenuState::CreateNew_AddJournalPage("Notes", "Book", "One", 4));
    runAction(*ActionMenuState::CreateNew_AddJournalPage("Notes", "Book", "One", 4));
    runAction(*ActionMenuState::CreateNew_AddJournalPage("Notes", "Book", "None", -1, 0));
    auto asItReads = ActionMenuState::CreateNew_AddJournalPage("Notes", "Book", "I am [var:4]", 4);
    asItReads->preprocessTextTokens = true;
    runAction(*asItReads);
    runAction(*ActionMenuState::CreateNew_AddJournalPage("Notes", "Name", "Two"));
    EXPECT_NE(game.said("Name is not a journal!"), "");
    // Emptied because the same message is expected again at the end, and the old one would satisfy
    // that check.
    game.messages.clear();
    const auto& book = dynamic_cast<MenuJournal&>(*PlayerMenus::GetElementWithName("Notes", "Book"));
    ASSERT_EQ(book.pages.size(), 3u);
    EXPECT_EQ(book.pages[0].text, "None");
    EXPECT_EQ(book.pages[2].text, "I am Mara");
    EXPECT_EQ(book.pages[2].lineID, -1) << "or a load would read its tokens anew";
    // The first entry is written out as std::pair because the bare braces after it can't give the
    // list its type. With three pages, -1 picks the last one, while other numbers are held within
    // 1 to 3: 0 and -7 give 1, and 9 gives 3.
    for (const auto& [page, shown] : {std::pair(-1, 3), {0, 1}, {9, 3}, {-7, 1}}) {
        runAction(*ActionMenuJournal::CreateNew("Notes", "Book", page));
        EXPECT_EQ(book.showPage, shown) << page;
    }
    runAction(*ActionMenuJournal::CreateNew("Notes", "Name", 1));
    EXPECT_NE(game.said("Name is not a journal!"), "");
}

TEST(Menus, ActionsFillInputBoxes) {
    NotesGame game;
    MenuElement& name = *PlayerMenus::GetElementWithName("Notes", "Name");
    runAction(*ActionMenuSetInputBox::CreateNew_SetDirectly("Notes", "Name", "Someone"));
    EXPECT_EQ(name.GetLabel(0, 0), "Someone");
    runAction(*ActionMenuSetInputBox::CreateNew_SetFromVariable("Notes", "Name", 4));
    EXPECT_EQ(name.GetLabel(0, 0), "Mara");
    // An element of the wrong kind is reported as not found, although a journal called Book does
    // exist in that menu.
    runAction(*ActionMenuSetInputBox::CreateNew_SetDirectly("Notes", "Book", "Nothing"));
    EXPECT_NE(game.said("Cannot find Element 'Book' within Menu 'Notes'"), "");
}

// Two menus share the title "Pause". A search for the menu returns the first, with id 3, but a
// search for an element goes on to the second, where "Deep" is. The key "pauseMenu" is no title
// and is reported as missing.
TEST(Menus, AreFoundByExactTitle) {
    MenusGame game(
        listed({pauseMenu,
                R"({"class": "Menu", "title": "Pause", "elements": [{"class": "MenuLabel", "title": "Deep"}]})"}));
    EXPECT_EQ(game.menu("Pause").id, 3);
    EXPECT_TRUE(PlayerMenus::GetElementWithName("Pause", "Deep"));
    EXPECT_FALSE(PlayerMenus::GetMenuWithName("pauseMenu"));
    EXPECT_NE(game.said("Couldn't find menu with the name 'pauseMenu'"), "");
}

TEST(Menus, CustomMenusAreRegisteredOnceAndNotFoundByTitle) {
    MenusGame game(pauseMenu);
    const auto own = std::make_shared<Menu>();
    own->title = "Own";
    own->id = 2;
    game.all().RegisterCustomMenu(own);
    game.all().RegisterCustomMenu(own);
    EXPECT_NE(game.said("Already registed custom menu 'Own'"), "");
    // Registering turns the id 2 into -2, which keeps custom menus apart from the ones in the
    // manager. The repeated call is only reported and neither adds the menu again nor flips the
    // sign back.
    EXPECT_EQ(own->id, -2);
    EXPECT_EQ(PlayerMenus::GetMenus(true).size(), 2u);
    EXPECT_FALSE(PlayerMenus::GetMenuWithName("Own"));
}

// Menus registered with true are dropped from the game once they turn off, and their canvases go
// with them. This must hold whether a menu was opened before or after it was registered.
TEST(Menus, CustomMenusGoWhenTheyAreTurnedOff) {
    for (const bool isOpenFirst : {true, false}) {
        MenusGame game("");
        // These shared pointers keep the menus alive after the game has let go of them, so they
        // can still be examined at the end.
        std::vector<std::shared_ptr<Menu>> own;
        for (const char* title : {"One", "Two", "Three"}) {
            const auto menu = own.emplace_back(std::make_shared<Menu>());
            menu->title = title;
            menu->menuSource = MenuSource::CanvasTemplate;
            menu->canvas = Engine::Assets::load<Engine::Template>("board");
            if (isOpenFirst) menu->TurnOn(false);
            game.all().RegisterCustomMenu(menu, true);
            if (!isOpenFirst) menu->TurnOn(false);
        }
        game.frames(3);
        for (const auto& menu : own) EXPECT_TRUE(menu->runtimeCanvas && menu->runtimeCanvas->object().isActive());
        // Menus may leave the list while it is being worked through. With three of them, a loop
        // that skipped the neighbour of a removed entry would leave one open.
        game.all().ForceOffAllMenus();
        game.frames(3);
        for (const auto& menu : own) EXPECT_FALSE(menu->IsEnabled() || menu->runtimeCanvas);
        EXPECT_TRUE(game.all().GetRegisteredCustomMenus().empty());
    }
}

// Both keys are bound to open the bag. While the input box has the focus, "b" is only text and
// "escape" only ends the typing, so neither may open it. Once typing has ended, the same "b" works
// again.
TEST(Menus, DontOpenByWhatThePlayerTypes) {
    MenusGame game(
        R"({"class": "Menu", "id": 1, "title": "Bag", "appearType": "OnInputKey", "toggleKey": "Bag"},
        {"class": "Menu", "id": 2, "title": "Form", "elements": [{"class": "Vek.MenuInput", "title": "Name"}]})",
        "", {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                        {"action": "Bag", "input": "b"}, {"action": "Bag", "input": "escape"}]}]})"}});
    const auto press = [&](const std::string& key) {
        Engine::Input::feedKey(key, true);
        game.frames(2);
        Engine::Input::feedKey(key, false);
        game.frames(2);
        return game.state("Bag");
    };
    Menu& form = game.menu("Form");
    form.TurnOn(false);
    // Clicking the input box starts the typing, and without this step the first "b" would open the
    // bag.
    form.elements[0]->ProcessClick(&form, 0, MouseState::SingleClick);
    game.frames(2);
    EXPECT_EQ(press("b"), "off");
    EXPECT_EQ(press("escape"), "off") << "it ends the typing";
    EXPECT_EQ(press("b"), "on");
}

// The menu's canvas, found by its ID 71, lives in the added scene and disappears when that scene
// is removed. The menu must then turn itself off and release the pause, although nobody closed it.
TEST(Menus, GoWithTheSceneOfTheirCanvas) {
    MenusGame game(R"({"class": "Menu", "title": "Lock", "menuSource": "CanvasInScene", "canvasID": 71,
        "pauseWhenEnabled": true})",
                   "", {{"scenes/Annexe.json", R"({"objects": [
            {"name": "Engine", "components": [{"class": "MultiSceneChecker"}]},
            {"name": "Own", "components": [{"class": "Canvas"}, {"class": "ConstantID", "constantID": 71}]}]})"}});
    KickStarter::sceneChanger().AddSubScene("Annexe");
    game.frames(5);
    game.menu("Lock").TurnOn(false);
    game.frames(3);
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Paused);
    KickStarter::sceneChanger().RemoveScene("Annexe");
    game.frames(5);
    EXPECT_EQ(game.state("Lock"), "off");
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal) << "or it would stand still for ever";
}

TEST(Menus, StayOpenWhenASubSceneIsAdded) {
    const auto canvas = [](int id) {
        return filled(
            R"({"name": "Own", "components": [{"class": "Canvas"}, {"class": "ConstantID", "constantID": $1}]})",
            id);
    };
    const auto menu = [](const char* title, int canvasID) {
        // The id and the canvasID are both filled from $2, so menu 70 looks for canvas 70 and menu
        // 71 for canvas 71.
        return filled(R"({"class": "Menu", "id": $2, "title": "$1", "menuSource": "CanvasInScene", "canvasID": $2,
            "enabledOnStart": true})",
                      title, canvasID);
    };
    MenusGame game(
        listed({menu("Room", 70), menu("Annexe", 71)}), "",
        {{"scenes/Annexe.json",
          filled(R"({"objects": [{"name": "Engine", "components": [{"class": "MultiSceneChecker"}]}, $1]})",
                 canvas(71))}},
        canvas(70));
    ASSERT_EQ(game.state("Room"), "on");
    // The menu is enabled on start, but its canvas belongs to a scene that isn't there yet. It
    // opens once the scene has been added, and Room must stay open through that change.
    EXPECT_FALSE(game.menu("Annexe").runtimeCanvas);
    KickStarter::sceneChanger().AddSubScene("Annexe");
    game.frames(5);
    EXPECT_EQ(game.state("Room"), "on");
    EXPECT_EQ(game.state("Annexe"), "on");
    EXPECT_TRUE(game.menu("Annexe").runtimeCanvas);
}

// With moveWithCharacter off, the menu is placed for a line and doesn't follow the speaker. As one
// menu serves both characters, it must be placed anew for each line. The two stand at x 2 and x
// -2, so a position left over from Girl would be far from Driver.
TEST(Menus, SharedSubtitleMenuAppearsAboveTheSpeaker) {
    MenusGame game(
        R"({"class": "Menu", "title": "Bubble", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100,
        "appearType": "WhenSpeechPlays", "speechMenuType": "CharactersOnly", "uiPositionType": "AboveSpeakingCharacter",
        "moveWithCharacter": false})",
        "", {}, R"({"name": "Girl", "position": [2, 1, 5], "components": [{"class": "NPC"}]},
                           {"name": "Driver", "position": [-2, 0, 5], "components": [{"class": "NPC"}]})");
    const Menu& bubble = game.menu("Bubble");
    const auto distance = [&](const char* name) {
        const auto& speaker = *Engine::Scenes::findObject(name)->get<Char>();
        // Takes the centre of the menu's rectangle into world coordinates and drops the depth,
        // which gives a point to compare with the speaker's speech position on screen.
        const Engine::Vector2 place(bubble.rectTransform->toWorld({bubble.rectTransform->rect().centre(), 0}));
        return glm::length(place - speaker.GetSpeechScreenPosition());
    };
    Dialog& dialog = *KickStarter::dialog();
    for (const char* name : {"Girl", "Driver"}) {
        Speech* line = dialog.StartDialog(Engine::Scenes::findObject(name)->get<Char>(), "Here", true);
        game.frames(3);
        EXPECT_LT(distance(name), 2) << name;
        dialog.KillDialog(line);
        game.frames(3);
        EXPECT_TRUE(bubble.IsOff());
    }
}

// With manual activation the loaded scene waits instead of taking over, which keeps the loading
// menu up long enough to read its bar. The menu closes only after ActivateLoadedScene has let Hall
// become the current scene.
TEST(Menus, LoadingBarFillsWhileASceneLoads) {
    MenusGame game(R"({"class": "Menu", "title": "Loading", "appearType": "WhileLoading", "elements": [
        {"class": "MenuTimer", "title": "Bar", "timerType": "LoadingProgress"}]})",
                   R"("useAsyncLoading": true, "manualSceneActivation": true)",
                   {{"scenes/Hall.json", VekGame::scene()}});
    EXPECT_EQ(game.state("Loading"), "off");
    ASSERT_TRUE(KickStarter::sceneChanger().ChangeScene("Hall", false));
    game.frames(20);  // it is ready and waits
    EXPECT_EQ(game.state("Loading"), "on");
    const auto* bar = dynamic_cast<MenuTimer*>(game.menu("Loading").GetElementWithName("Bar"));
    EXPECT_GT(bar->Progress(), 0.8f);
    KickStarter::sceneChanger().ActivateLoadedScene();
    game.frames(10);
    EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
    EXPECT_EQ(game.state("Loading"), "off");
}
