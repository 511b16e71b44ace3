/*
 * Checks that a request for an input category turns on the right key maps, and that using another
 * device changes the glyph, the guide and the cursor. A test builds a small game from JSON, asks
 * for a category through changeMap, sends keys, taps or virtual pad buttons, and steps frames so
 * that the game notices them. Results are read back as the text of the enabled maps, as click
 * counts or as the sprite's address. The device tests also record the changes that
 * InputSourceSeeker announces, so that their order and number can be compared.
 */
#include "engine/core/Labels.h"
#include "engine/input/InputMaps.h"
#include "engine/picture/Sprite.h"
#include "engine/play/VirtualPad.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/ScreenInputsGame.h"
#include "game/input/InputSourceSeeker.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Engine;
using enum InputSourceType;

namespace {

// The canvas "hud" is loaded from hud.json below, and rectTransformID 100 has to match the
// ConstantID of its child "All".
const std::string hudMenu = R"({"class": "Menu", "title": "InGame", "menuSource": "CanvasTemplate", "canvas": "hud",
    "rectTransformID": 100, "appearType": "DuringGameplay"})";
const TestGame::Content hud{{"hud.json", R"({"class": "Template", "object": {"name": "HUD",
    "components": [{"class": "Canvas"}, {"class": "InGameInput"}], "children": [
        {"name": "All", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 100}]}]}})"}};

// The raycaster lets a tap reach "Press", so the same button can be tried by pad and by touch.
const std::string button = R"({"name": "Screen", "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}],
    "children": [{"name": "Press", "components": [{"class": "Image"}, {"class": "Button"}]}]})";

}

/// A misspelt name in the maps would make a button impossible to press.
TEST(InputBridge, MapsDefineTheActionsOfEveryScreen) {
    // Pairs a category with the actions that must be bound in it, once for the keyboard and once
    // for the pad.
    const std::vector<std::pair<std::string, std::vector<std::string>>> readBy{
        {"Default",
         {"Start", "Skip", "Auto", "OpenLog", "OnKeyword", "InteractionA", "SkipSpeech", "Setting", "ResetGame1",
          "ResetGame2", "ResetGame4", "ResetGameSubmit", "ResetGameLongPress"}},
        {"Title", {"UIHorizontal", "UIVertical", "UISubmit", "TitleSelectPrev", "TitleSelectNext"}},
        {"Debug", {"UIHorizontal", "UIVertical", "UISubmit"}},
        {"Menu", {"UIHorizontal", "UIVertical", "UISubmit", "UICancel", "Prev", "Next", "OpenDoc"}},
        {"InGame", {"OpenDoc", "SelectTODO", "Glasses", "Horizontal", "Vertical", "FlashHotspots"}},
        {"Doc", {"DocPrev", "DocNext", "DocVertical", "DocHorizontal", "DocSubmit", "DocCancel", "ZEVVertical"}},
        {"ItemGet", {"ItemGetSubmit"}},
        {"TODO", {"TODOVertical", "TODOHorizontal", "TODOSubmit", "TODOCancel"}},
        {"SNSTimeline", {"TimelineVertical", "TimelineHorizontal", "TimelineSubmit", "OpenSNSDoc", "SNSGlasses"}},
        {"SNSSearchWindow", {"SearchVertical", "SearchSubmit"}},
        {"SNSPopup", {"PopupSubmit"}}};
    const ScreenInputsGame game;
    const InputMaps& maps = *InputMaps::ofPlayer(0);
    // An action passes if some map has the right category and the right device and binds it.
    // "Menu" with "Prev" on the keyboard alone would therefore still fail for the pad.
    for (const ControllerKind kind : {ControllerKind::Keyboard, ControllerKind::Pad})
        for (const auto& [category, actions] : readBy)
            for (const std::string& action : actions)
                EXPECT_TRUE(std::ranges::any_of(maps.maps,
                                                [&](const InputMap& map) {
                                                    return map.category == category && map.controller == kind &&
                                                           std::ranges::any_of(map.bindings, [&](const auto& one) {
                                                               return one.action == action;
                                                           });
                                                }))
                    << category << " lacks " << action << " of " << labelOf(kind);
    // At the start "Default" alone is enabled. UISubmit presses the focused button, so a category
    // with a submit action of its own, such as DocSubmit, must not bind it too, or one key would
    // count twice.
    for (const InputMap& map : maps.maps) {
        EXPECT_EQ(map.enabled, map.category == "Default") << map.category;
        const bool pressesTheFocus = map.category == "Menu" || map.category == "Title" || map.category == "Debug";
        for (const InputBinding& one : map.bindings)
            EXPECT_TRUE(one.action != "UISubmit" || pressesTheFocus) << "twice in " << map.category;
    }
    EXPECT_EQ(game.log, std::vector<std::string>());
}

TEST(InputBridge, EnablesOneMapBesideDefault) {
    ScreenInputsGame game;
    EXPECT_EQ(game.keymap(), "Default");
    // The later request replaces the earlier one, so SNSPopup is off again by the time the text is
    // read.
    game.changeMap("SNSPopup");
    game.changeMap("InGame");
    EXPECT_EQ(game.keymap(), "Default, InGame");
    // "In" begins the name of an enabled map, which shows that whole names are compared.
    EXPECT_FALSE(VekInputBridge::IsEnabledMap("SNSPopup") || VekInputBridge::IsEnabledMap("In"));
    game.changeMap("Default");
    EXPECT_EQ(game.keymap(), "Default");
    // An unknown category leaves just "Default" on and raises no error.
    game.changeMap("Nowhere");
    EXPECT_EQ(game.keymap(), "Default");

    VekInputBridge& bridge = *VekInputBridge::instance;
    // Calls that disable input are counted: after two of them the first enabling call changes
    // nothing, and the second brings the maps back.
    bridge.InputEnabled(false);
    bridge.InputEnabled(false);
    bridge.InputEnabled(true);
    EXPECT_EQ(game.keymap(), "No Map Enabled");
    bridge.InputEnabled(true);
    EXPECT_EQ(game.keymap(), "Default");
    VekInputBridge::OnAfterSceneLoadRuntimeMethod();  // one exists already
    EXPECT_EQ(Scenes::findAll<VekInputBridge>().size(), 1u);
}

TEST(InputBridge, PadWorksOnlyOnTheCurrentScreen) {
    ScreenInputsGame game("", button);
    int clicks = 0;
    Button& press = game.the<Button>("Screen/Press");
    press.onClick.add([&] { ++clicks; });
    // The pad has no pointer, so its A button can click "Press" only while that has the focus.
    press.select();
    game.changeMap("Menu", "Screen");
    VirtualPad pad;
    // Makes one full press and release. GetAnyButtonDown is read between the two, since it has to
    // see the button while it is down.
    const auto push = [&] {
        pad.press(SDL_CONTROLLER_BUTTON_A, true);
        game.frames();
        const bool isNoticed = VekInputBridge::GetAnyButtonDown();
        pad.press(SDL_CONTROLLER_BUTTON_A, false);
        game.frames();
        return isNoticed;
    };
    game.frames();
    EXPECT_EQ(game.keymap(), "Default, Menu");
    EXPECT_TRUE(push());
    EXPECT_EQ(clicks, 1);

    // In "Doc" the pad is still noticed, but no UISubmit is bound there, so the focused button
    // isn't clicked and the count stays at 1.
    game.changeMap("Doc", "Screen");
    game.frames();
    EXPECT_TRUE(push());
    EXPECT_EQ(clicks, 1);

    // An empty category turns the maps off for this screen, so the pad isn't noticed at all. Taps
    // don't go through the maps and still click, which makes the count 2.
    game.changeMap("", "Screen");
    game.frames();
    EXPECT_FALSE(push());
    game.tap({640, 360});
    EXPECT_EQ(clicks, 2);

    // Without the pad no map is enabled. The next pad gets "Doc", the last category that was
    // named, and not the empty request that followed it.
    pad.unplug();
    game.frames();
    EXPECT_EQ(game.keymap(), "No Map Enabled");
    const VirtualPad another;
    game.frames();
    EXPECT_EQ(game.keymap(), "Default, Doc");
}

TEST(InputBridge, PlayerInputUsesTheMapsInEveryScene) {
    TestGame::Content content = hud;
    content.emplace_back("scenes/Next.json",
                         Vek::VekGame::scene("", R"({"class": "Dialog"}, {"class": "MenuSystem"})"));
    ScreenInputsGame game(hudMenu, "", content);
    // Asks for the action while the key is still held, then lets go so that the next call starts
    // with a fresh press.
    const auto sees = [&game](const char* action, const char* key) {
        game.hold(key);
        const bool isSeen = Vek::KickStarter::playerInput()->InputGetButtonDown(action);
        game.hold(key, false);
        return isSeen;
    };
    // The first round ends by opening the scene "Next", and the second repeats the same checks
    // there. A player input still tied to the maps of the old scene would fail in round 1.
    for (int room = 0; room < 2; ++room) {
        EXPECT_EQ(game.keymap(), "Default, InGame");
        EXPECT_TRUE(sees("FlashHotspots", "h")) << room;
        game.changeMap("Menu", "HUD");
        game.frames();
        EXPECT_FALSE(sees("FlashHotspots", "h"));
        game.changeMap("", "HUD");
        game.frames();
        // SkipSpeech belongs to "Default", which is off here as well, while EndCutscene is seen
        // without any map.
        EXPECT_FALSE(sees("SkipSpeech", "space"));
        EXPECT_TRUE(sees("EndCutscene", "end"));
        game.changeMap("InGame", "HUD");
        if (room == 0) game.open("Next");
        game.frames(5);
    }
}

/// The latest request must also wait until no other screen is in front.
TEST(InputBridge, UsesTheMapOfTheFrontScreen) {
    ScreenInputsGame game(hudMenu, R"({"name": "Card", "components": [{"class": "Canvas", "sortingOrder": 9}]})",
                          hud);
    // Enforced cutscene mode hides the HUD, whose menu appears during gameplay, and takes its
    // request away. Three frames give the menu time to follow.
    const auto block = [&](bool isOn) {
        Vek::KickStarter::stateHandler().setEnforceCutsceneMode(isOn);
        game.frames(3);
        EXPECT_EQ(game.menu("InGame").IsOn(), !isOn);
        return game.keymap();
    };
    EXPECT_EQ(game.keymap(), "Default, InGame");
    EXPECT_EQ(block(true), "No Map Enabled");
    // This request names no screen and holds while the HUD is hidden. The returning HUD then asks
    // for "InGame" again and replaces it.
    game.changeMap("Doc");
    EXPECT_EQ(game.keymap(), "Default, Doc");
    EXPECT_EQ(block(false), "Default, InGame");

    game.changeMap("ItemGet", "Card");
    game.changeMap("TODO", "HUD");
    EXPECT_EQ(game.keymap(), "Default, ItemGet");
    game.changeMap("", "Card");
    EXPECT_EQ(game.keymap(), "No Map Enabled");
    Scenes::findObject("Card")->setActive(false);
    EXPECT_EQ(game.keymap(), "Default, TODO");
}

// ---- Devices

namespace {

// One black pixel is enough for all four glyphs, because the tests compare addresses and not
// pictures.
const std::string dot = Bitmap{1, 1, {0, 0, 0, 255}}.png();

/// A footer with a glyph for the device, and a guide that only touch players see.
struct DeviceGame : ScreenInputsGame {
    using Change = std::pair<InputSourceType, InputSourceType>;  // to and from

    DeviceGame()
        : ScreenInputsGame("", R"({"name": "Page", "components": [{"class": "Canvas"}], "children": [
            {"name": "Footer", "components": [{"class": "FooterIndicate", "_footerBand": "Page/Footer/Band",
                "_images": ["Page/Footer/Band/Glyph"], "_keyboardImages": ["keys"], "_XInputImages": ["x"], "_switchImages": ["switch"], "_PSImages": ["ps"]}],
             "children": [{"name": "Band", "children": [{"name": "Glyph", "components": [{"class": "Image"}]}]}]},
            {"name": "Guide", "components": [{"class": "GuideIndicate", "_closeCanvasGroup": "Page/Guide/Close"}],
             "children": [{"name": "Close", "components": [{"class": "CanvasGroup"}]}]}]})",
                           {{"keys.png", dot}, {"x.png", dot}, {"switch.png", dot}, {"ps.png", dot}}) {}
    // The listener holds a pointer to this game, while the event is static and outlives it.
    ~DeviceGame() { InputSourceSeeker::OnInputSourceChanged.remove(listener); }

    Image& image() const { return *band.find("Glyph")->get<Image>(); }
    // Gives an empty text both when the band is hidden, as for touch, and when the image has no
    // sprite.
    std::string glyph() const {
        const Sprite* sprite = band.isActive() ? image().sprite.get() : nullptr;
        return sprite ? sprite->address() : "";
    }
    // The cursor setting, the cursor display and the guide's opacity must agree, so each call
    // checks all three before it answers.
    bool isTouch() {
        const bool hasCursor = !Vek::KickStarter::playerCursor()->forceOffCursor;
        EXPECT_EQ(!hasCursor, Vek::KickStarter::cursorManager().cursorDisplay == Vek::CursorDisplay::Never);
        EXPECT_EQ(the<CanvasGroup>("Page/Guide/Close").alpha == 1, hasCursor);
        return hasCursor;
    }
    void push(VirtualPad& pad) {
        for (const bool isDown : {true, false}) {
            pad.press(SDL_CONTROLLER_BUTTON_A, isDown);
            frames(2);
        }
    }

    SceneObject& band = *Scenes::findObject("Page/Footer")->find("Band");
    // Declared before the listener, which writes here, so the vector exists by the time the first
    // change can arrive.
    std::vector<Change> changes;
    const int listener = InputSourceSeeker::OnInputSourceChanged.add(
        [this](InputSourceType now, InputSourceType before) { changes.emplace_back(now, before); });
};

}

TEST(InputSource, ChangesGlyphsAndCursorWithTheDeviceType) {
    DeviceGame game;
    game.tap({10, 10});
    EXPECT_EQ(game.glyph(), "");
    game.press("z");
    game.press("left");  // has no action here, but counts as a key
    EXPECT_EQ(game.glyph(), "keys");
    constexpr Uint16 microsoft = 0x045e, xbox = 0x02ea, sony = 0x054c, dualSense = 0x0ce6;
    // Plugging in a pad isn't yet a change of device; a button must be pressed. The frames between
    // let the pads be found one after another.
    VirtualPad first(microsoft, xbox);
    game.frames();
    VirtualPad second(microsoft, xbox);
    game.frames();
    VirtualPad third(sony, dualSense);
    game.frames();
    game.push(first);
    game.push(first);
    EXPECT_EQ(game.glyph(), "x");
    EXPECT_FALSE(game.isTouch());
    // Clearing the sprite reveals whether the footer sets it again. The second pad is of the same
    // type, so a change is announced but the image stays empty.
    game.image().sprite = nullptr;
    game.push(second);
    EXPECT_EQ(game.glyph(), "");  // the device hasn't been used yet
    game.push(third);
    EXPECT_EQ(game.glyph(), "ps");
    game.tap({10, 10});
    game.tap({10, 10});
    EXPECT_EQ(game.glyph(), "");
    EXPECT_TRUE(game.isTouch());
    // Repeated use of one device adds nothing: two keys, two pushes of the first pad and two taps
    // give one entry each. XInput to XInput is the step from the first pad to the second.
    EXPECT_EQ(game.changes, (std::vector<DeviceGame::Change>{{Keybord, MouseOrTap},
                                                             {XInput, Keybord},
                                                             {XInput, XInput},
                                                             {SonyPS5Controller, XInput},
                                                             {MouseOrTap, SonyPS5Controller}}));
}

TEST(InputSource, KnowsTheSignsOfEachMaker) {
    struct {
        Uint16 vendor, product;
        std::string glyph;
    } const pads[] = {{0x045e, 0x02ea, "x"},
                      {0x054c, 0x0268, "ps"},
                      {0x054c, 0x09cc, "ps"},
                      {0x057e, 0x2009, "switch"},
                      {0, 0, "x"}};
    for (const auto& [vendor, product, glyph] : pads) {
        // A new game for each pad starts without a glyph, so nothing is left over from the pad
        // before.
        DeviceGame game;
        VirtualPad pad(vendor, product);
        game.frames();
        game.push(pad);
        EXPECT_EQ(game.glyph(), glyph) << vendor << " " << product;
    }
}

TEST(InputSource, CountsThePhonesBackKeyAsTouch) {
    DeviceGame game;
    game.hold("escape");  // on a computer it is an ordinary key
    game.frames(2);
    EXPECT_FALSE(game.isTouch());
    game.hold("escape", false);
    game.frames(2);
    // With the keyboard turned off in the maps, as on a phone, the same key counts as touch. It
    // was released above so that this is a new press.
    InputMaps::ofPlayer(0)->controller(ControllerKind::Keyboard)->isEnabled = false;
    game.hold("escape");
    game.frames(2);
    EXPECT_TRUE(game.isTouch());
}

TEST(InputSource, KeepsACursorThatKeysMove) {
    DeviceGame game;
    Vek::KickStarter::settingsManager().inputMethod = Vek::InputMethod::KeyboardOrController;
    game.press("z");
    // Makes sure that the change to the keyboard did take place, as the cursor would also stay if
    // nothing had happened.
    EXPECT_EQ(game.changes.back().first, Keybord);
    EXPECT_FALSE(Vek::KickStarter::playerCursor()->forceOffCursor);
}
