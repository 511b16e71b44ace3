/*
 * Checks which cursor is shown for what lies under the mouse, what the player holds and what the
 * settings allow. Three games build up the ground: one with an almost empty scene for choosing
 * icons, one with a single lamp for the ways of rendering, and one with lamp, bell and floor for
 * what a click would do. Each feeds mouse input, runs a few frames and then asks the PlayerCursor
 * for its current texture. The pictures have different widths, so the width tells which one is
 * showing.
 */
#include "vekworks/input/PlayerCursor.h"

#include "engine/input/Cursor.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/input/CanvasCursor.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

// There is no hotspot in this scene, so no icon is chosen by what lies under the mouse.
const std::string engine = R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
    {"class": "MultiSceneChecker"}, {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"},
    {"class": "PlayerInteraction"}, {"class": "PlayerCursor"}, {"class": "ActionListManager"},
    {"class": "LocalVariables"}]},
    {"name": "Camera", "tag": "MainCamera", "components": [{"class": "Camera"},
        {"class": "MainCamera", "fadeTexture": "curtain"}]}]})";

/// Icons: use (5), a hidden one (6) that is skipped, and look (7).
std::string manager(const std::string& more) {
    return filled(R"({"class": "CursorManager", "pointerIcon": {"texture": "curtain"}, "cursorIcons": [
        {"id": 5, "label": "Use"}, {"id": 6, "label": "Look up", "dontCycle": true}, {"id": 7}], $1})",
                  more);
}

class Pointed : public VekGame {
public:
    explicit Pointed(const std::string& cursors, const std::string& settings = "")
        : VekGame({{"scenes/Room.json", engine}, {"managers/cursor.json", manager(cursors)}}, settings) {
        open("Room");
        frames(5);
    }
    // The frames in the constructor have run by the time a test gets the cursor, so its first
    // update is over.
    PlayerCursor& cursor() const { return *KickStarter::playerCursor(); }
};

}

TEST(PlayerCursor, CyclesThroughIcons) {
    Pointed game("", R"("interactionMethod": "ChooseInteractionThenHotspot")");
    // -1 stands for no icon and takes its own place in the cycle. Forward from there come 5, 7, -1
    // and 5 again, with 6 left out; four steps back from 5 give -1, 7, 5 and -1.
    std::vector<int> forth, back;
    for (int i = 0; i < 4; ++i) {
        game.cursor().CycleCursors();
        forth.push_back(game.cursor().GetSelectedCursorID());
    }
    for (int i = 0; i < 4; ++i) {
        game.cursor().CycleCursorsBack();
        back.push_back(game.cursor().GetSelectedCursorID());
    }
    EXPECT_EQ(forth, (std::vector{5, 7, -1, 5}));
    EXPECT_EQ(back, (std::vector{-1, 7, 5, -1}));
}

TEST(PlayerCursor, EachIconHasItsOwnButton) {
    Pointed game("", R"("interactionMethod": "ChooseInteractionThenHotspot")");
    // The button's name is Icon_ and the label without its space, so "Look up" becomes
    // Icon_Lookup. The icon left out of the cycle can still be chosen in this way.
    KickStarter::playerInput()->InputGetButtonDownDelegate.add(
        [](std::string_view name) { return name == "Icon_Lookup"; });
    game.frames();
    EXPECT_EQ(game.cursor().GetSelectedCursorID(), 6);
}

TEST(PlayerCursor, SystemCursorShowsUnlessTheGameDrawsOne) {
    const std::string own = R"("allowMainCursor": true)", touch = R"("inputMethod": "TouchScreen")",
                      steered = R"("inputMethod": "KeyboardOrController")";
    // With neither a main cursor nor a controller, the system cursor stays and the game has no
    // texture to draw. Allowing a main cursor or steering without a mouse turns this round.
    for (const auto& [cursors, settings, isShown] : std::vector<std::tuple<std::string, std::string, bool>>{
             {"", "", true}, {"", touch, true}, {own, "", false}, {"", steered, false}}) {
        Pointed game(cursors, settings);
        EXPECT_EQ(Engine::Cursor::isVisible(), isShown);
        EXPECT_EQ(game.cursor().GetCurrentCursorTexture() != nullptr, !isShown) << "one or the other";
        // Hiding the cursor must take away both kinds, whichever was in use.
        game.cursor().SetCursorVisibility(false);
        game.frames(3);
        EXPECT_FALSE(Engine::Cursor::isVisible());
        EXPECT_FALSE(game.cursor().GetCurrentCursorTexture());
        // The system cursor's visibility is kept in the engine and not in this game, so it is set
        // back for what runs next.
        Engine::Cursor::setVisible(true);
    }
}

namespace {

std::string picture(int width, int height = 1) {
    // Every byte is 255, with four bytes for each pixel, so all pictures are plain white and
    // differ only in size.
    return Engine::Bitmap{width, height, std::vector<uint8_t>(size_t(width * height) * 4, 255)}.png();
}

/// A lamp in the middle, and the mouse. Icons are identified by the width of their picture.
class Hovered : public HotspotGame {
public:
    // The lamp asks for icon 7, the animated sheet. It is 12 by 2 pixels in 3 columns and 2 rows,
    // so a single frame is 12 / 3 = 4 wide and 2 / 2 = 1 high. The arrow is 2 wide and the hand 3,
    // so no width is used twice.
    explicit Hovered(const std::string& cursors, const std::string& item = "")
        : HotspotGame(
              thing("Lamp", 0, "", R"("iconID": 7)"), R"("inputMethod": "MouseAndKeyboard")",
              {{"arrow.png", picture(2)},
               {"hand.png", picture(3)},
               {"sheet.png", picture(12, 2)},
               {"managers/inventory.json",
                filled(R"({"class": "InventoryManager", "items": [{"id": 1, "label": "Stone", $1}]})", item)},
               {"managers/cursor.json",
                filled(R"({"class": "CursorManager", "cursorIcons": [{"id": 5, "texture": "arrow"},
                    {"id": 7, "texture": "sheet", "isAnimated": true, "numFrames": 6, "numCols": 3, "numRows": 2}],
                    $1})",
                       cursors)},
               {"cursor.json",
                R"({"class": "Template", "object": {"name": "Cursor", "components": [{"class": "Canvas"},
                    {"class": "CanvasCursor", "rawImageToControl": "Cursor/Picture", "rectTransformToPosition": "Cursor/Picture"}],
                    "children": [{"name": "Picture", "components": [{"class": "RectTransform"}, {"class": "RawImage"}]}]}})"}}) {
    }

    /// The width of the cursor's picture at a place; 0 if there is none.
    int over(Engine::Vector2 place) {
        // The mouse is fed in screen coordinates, so the place in the world has to go through the
        // camera first. The frames after it let the hotspot under the mouse be found and the
        // cursor follow.
        Engine::Input::feedMouse(Engine::Vector2(KickStarter::CameraMain()->worldToScreen({place, 0})));
        frames(3);
        const Engine::Texture* shown = KickStarter::playerCursor()->GetCurrentCursorTexture();
        return shown ? shown->width() : 0;
    }
};

constexpr Engine::Vector2 lamp{0, 2}, beside{4, -2};

}

TEST(PlayerCursor, ShowsTheInteractionIconInEachRenderMode) {
    // Three sources of a picture are combined: one picture for all hotspots, the icon of the
    // hotspot's interaction, and the plain pointer. Without a pointer there is nothing to show
    // beside the lamp, hence the 0 in the first case.
    const std::string hand = R"("mouseOverIcon": {"texture": "hand"})", icons = R"("allowInteractionCursor": true)",
                      own = R"("allowMainCursor": true, "pointerIcon": {"texture": "arrow"})";
    for (const std::string rendering : {"Software", "Hardware", "UIImage"}) {
        // A frame of the sheet is 4 wide, but in Software mode the whole sheet is set and cropped when drawn.
        const int icon = rendering == "Software" ? 12 : 4;
        for (const auto& [cursors, overLamp, overNothing] : std::vector<std::tuple<std::string, int, int>>{
                 {hand, 3, 0}, {listed({hand, own}), 3, 2}, {listed({icons, own}), icon, 2}}) {
            Hovered game(listed({filled(R"("uiCursor": "cursor", "cursorRendering": "$1")", rendering), cursors}));
            EXPECT_EQ(game.over(lamp), overLamp) << rendering << cursors;
            // The lamp's icon is selected even if the general mouse-over picture is shown in its
            // place.
            EXPECT_EQ(KickStarter::playerCursor()->GetSelectedCursorID(), 7);
            EXPECT_EQ(game.over(beside), overNothing) << rendering << cursors;
            // Coming back must show the picture again, so leaving the lamp can't have used it up.
            EXPECT_EQ(game.over(lamp), overLamp) << rendering << cursors;
        }
    }
}

TEST(PlayerCursor, ShowsTheSelectedItem) {
    // An item's own cursor picture goes before its inventory picture: with both set, the arrow (2)
    // is shown and not the hand (3).
    const std::pair<const char*, int> items[] = {{R"("tex": "hand")", 3},
                                                 {R"("tex": "hand", "cursorIcon": {"texture": "arrow"})", 2},
                                                 {R"("cursorIcon": {"texture": "arrow"})", 2},
                                                 {"", 1}};  // it has no picture, so the pointer stays
    for (const auto& [item, width] : items) {
        Hovered game(R"("allowMainCursor": true, "pointerIcon": {"texture": "curtain"})", item);
        // The curtain used as the pointer is 1 wide. Reading it before the item is selected shows
        // that the change comes from the item.
        EXPECT_EQ(game.over(beside), 1);
        KickStarter::runtimeInventory().Add(1);
        KickStarter::runtimeInventory().SelectItemByID(1);
        EXPECT_EQ(game.over(beside), width) << item;
    }
}

namespace {

/// Pictures, told apart by their width.
enum Shown { Nothing, Arrow = 2, Glove, Foot, Clock, Fist, Use, Look, DullKey, BrightKey };

/// A lamp that can be used, looked at and opened with a key, a bell that can only be used, and a floor below them.
struct Choosing : HotspotGame {
    // The lamp has a use, a look and a key interaction, the bell only a use. Both use icon 5, and
    // the look cursor is icon 6. The key is carried from the start and has a second picture for
    // when it is active, so the tests can tell the two states apart.
    Choosing(const std::string& cursors, const std::string& settings)
        : HotspotGame(
              listed({thing("Lamp", 0, R"("provideLookInteraction": true, "lookButton": {"interaction": "Lamp"},
                  "provideInvInteraction": true, "invButtons": [{"invID": 1, "interaction": "Lamp"}])",
                            R"("iconID": 5, "playerAction": "DoNothing")"),
                      thing("Bell", 4, "", R"("iconID": 5, "playerAction": "DoNothing")"),
                      R"({"name": "Floor", "layer": "NavMesh", "components": [{"class": "NavigationMesh"},
                          {"class": "PolygonShape", "paths": [[[-7, -2], [7, -2], [7, 0], [-7, 0]]]}]})",
                      R"({"name": "View", "position": [0, 0, -10], "components": [{"class": "Camera"},
                          {"class": "GameCamera2DDrag"}]},
                         {"name": "Box", "components": [{"class": "Moveable_Drag"}]})"}),
              listed({R"("inputMethod": "MouseAndKeyboard", "navMeshLayer": "NavMesh")", settings}),
              {{"arrow.png", picture(Arrow)},
               {"hand.png", picture(Glove)},
               {"foot.png", picture(Foot)},
               {"clock.png", picture(Clock)},
               {"fist.png", picture(Fist)},
               {"use.png", picture(Use)},
               {"look.png", picture(Look)},
               {"key.png", picture(DullKey)},
               {"bright.png", picture(BrightKey)},
               {"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                   {"id": 1, "label": "key", "carryOnStart": true, "count": 1, "tex": "key", "activeTex": "bright"}]})"},
               {"managers/cursor.json", filled(R"({"class": "CursorManager", "cursorRendering": "Hardware",
                   "allowMainCursor": true, "pointerIcon": {"texture": "arrow"}, "walkIcon": {"texture": "foot"},
                   "lookCursor_ID": 6, "cursorIcons": [{"id": 5, "texture": "use"}, {"id": 6, "texture": "look"}], $1})",
                                               cursors)}}) {
        // The floor exists only once the scene is open, so it is made the scene's navigation mesh
        // here and not in the JSON.
        KickStarter::sceneSettings()->SetNavMesh(*findObject("Floor")->get<NavigationMesh>());
    }

    // The number of frames can be chosen because some effects depend on how long the mouse stays.
    void point(Engine::Vector2 place, int count = 3) {
        Engine::Input::feedMouse(Finger::onScreen({place, 0}));
        frames(count);
    }
    // Frames run after each change, so a press and its release are seen as two events and not lost
    // in one.
    void press(int button, bool isDown) {
        Engine::Input::feedMouseButton(button, isDown);
        frames(3);
    }
    static Shown shown() {
        const Engine::Texture* texture = KickStarter::playerCursor()->GetCurrentCursorTexture();
        // The cast works because each picture was made as wide as the value of its name. A new
        // name needs a picture of that width.
        return texture ? Shown(texture->width()) : Nothing;
    }
};

// The floor reaches from y = -2 to 0, so (3, -1) lies on it, while (3, 4.5) is above it and off
// both hotspots.
constexpr Engine::Vector2 bell{4, 2}, floorPlace{3, -1}, air{3, 4.5f};

}

TEST(PlayerCursor, ShowsWhatAClickWillDo) {
    const auto rightClick = [](Choosing& game) { game.press(1, true), game.press(1, false); };
    const auto waitInCutscene = [](Choosing&) { KickStarter::stateHandler().setEnforceCutsceneMode(true); };
    // The button stays down, because the camera counts as dragged only while it is held.
    const auto dragView = [](Choosing& game) {
        KickStarter::mainCamera()->SetGameCamera(findObject("View")->get<_Camera>());
        game.press(0, true);
    };
    // The grab is reported through the event alone; the box isn't really dragged with the mouse.
    const auto dragBox = [](Choosing&) {
        EventManager::Call_OnGrabMoveable(findObject("Box")->get<Moveable_Drag>());
    };
    const auto chooseLook = [](Choosing&) { KickStarter::playerCursor()->SetCursorFromID(6); };
    const auto nothing = [](Choosing&) {};
    const std::string icons = R"("allowInteractionCursor": true)",
                      chosen = R"("interactionMethod": "ChooseInteractionThenHotspot")";
    // The walk icon shows everywhere unless it is tied to the floor. In a cutscene or while a
    // moveable is dragged there is no cursor, unless an icon or a setting provides one. A right
    // click changes use to look only if the setting asks for it and the hotspot can be looked at,
    // so the bell keeps its use icon. A chosen icon is drawn only where interaction icons are
    // allowed.
    const struct {
        std::string cursors, settings;
        Engine::Vector2 place;
        std::function<void(Choosing&)> act;
        Shown shown;
    } cases[]{
        {"", "", air, nothing, Arrow},
        {R"("allowWalkCursor": true)", "", air, nothing, Foot},
        {R"("allowWalkCursor": true, "onlyWalkWhenOverNavMesh": true)", "", air, nothing, Arrow},
        {R"("allowWalkCursor": true, "onlyWalkWhenOverNavMesh": true)", "", floorPlace, nothing, Foot},
        {R"("mouseOverIcon": {"texture": "hand"})", "", bell, nothing, Glove},
        {R"("waitIcon": {"texture": "clock"})", "", bell, waitInCutscene, Clock},
        {"", "", bell, waitInCutscene, Nothing},
        {R"("cameraDragIcon": {"texture": "fist"})", "", air, dragView, Fist},
        {"", "", air, dragBox, Nothing},
        {R"("hideCursorWhenDraggingMoveables": false)", "", air, dragBox, Arrow},
        {icons, "", lamp, nothing, Use},
        {icons, "", lamp, rightClick, Use},
        {listed({icons, R"("lookUseCursorAction": "RightClickCyclesModes")"}), "", lamp, rightClick, Look},
        {listed({icons, R"("lookUseCursorAction": "RightClickCyclesModes")"}), "", bell, rightClick, Use},
        {icons, chosen, bell, chooseLook, Look},
        {"", chosen, bell, chooseLook, Arrow},
    };
    for (const auto& one : cases) {
        // A new game for each case keeps a cutscene, a held button or a grabbed box from reaching
        // the next one.
        Choosing game(one.cursors, one.settings);
        game.point(one.place);
        // The action comes after the mouse is in place, so a right click is meant for the hotspot
        // already found there.
        one.act(game);
        game.frames(3);
        EXPECT_EQ(game.shown(), one.shown) << one.cursors << one.settings << " at " << one.place.x;
    }
}

TEST(PlayerCursor, TellsOnlyOnceThatAnIconIsCycledTo) {
    // With this way of interacting the cursor itself cycles through what the hotspot offers. The
    // bell offers only its use, so the icon is chosen without a click.
    Choosing game("", R"("interactionMethod": "ChooseHotspotThenInteraction",
        "selectInteractions": "CyclingCursorAndClickingHotspot")");
    int told = 0;
    EventManager::OnChangeCursorMode.add(KickStarter::playerCursor(), [&](int) { ++told; });
    game.point(bell, 10);
    EXPECT_EQ(KickStarter::playerCursor()->GetSelectedCursorID(), 5);
    EXPECT_EQ(game.shown(), Use);
    // Ten frames over the same hotspot choose the same icon again and again, but only the change
    // itself may be reported.
    EXPECT_EQ(told, 1);
}

TEST(PlayerCursor, ShowsWhereAnItemFits) {
    // The key turns bright with the Simple effect where it can be used, which is the lamp, or on
    // any hotspot if unhandled uses count. Over empty air it stays dull. Pulse goes by time, so it
    // needs the frame count: still dull after 20 frames, bright after 50, and with a speed of 3
    // bright after only 15. If only the hotspot's label may change, the pointer stays.
    const struct {
        const char *cursors, *settings;
        Engine::Vector2 place;
        int frames;
        Shown shown;
    } cases[]{
        {"", "", lamp, 3, DullKey},
        {"", R"("interactionMethod": "CustomScript")", lamp, 3, DullKey},
        {"", R"("inventoryActiveEffect": "Simple")", lamp, 3, BrightKey},
        {"", R"("inventoryActiveEffect": "Simple")", bell, 3, DullKey},
        {"", R"("inventoryActiveEffect": "Simple", "activeWhenUnhandled": true)", bell, 3, BrightKey},
        {R"("inventoryHandling": "ChangeCursorAndHotspotLabel")",
         R"("inventoryActiveEffect": "Simple", "activeWhenUnhandled": true)", air, 3, DullKey},
        {"", R"("inventoryActiveEffect": "Pulse")", lamp, 20, DullKey},
        {"", R"("inventoryActiveEffect": "Pulse")", lamp, 50, BrightKey},
        {"", R"("inventoryActiveEffect": "Pulse", "inventoryPulseSpeed": 3)", lamp, 15, BrightKey},
        {R"("inventoryHandling": "ChangeHotspotLabel")", "", lamp, 3, Arrow},
    };
    for (const auto& one : cases) {
        Choosing game(one.cursors, one.settings);
        // The item is selected before the mouse moves, so the frames counted over the place all
        // pass with the key in hand.
        KickStarter::runtimeInventory().SelectItemByID(1, SelectItemMode::Use);
        game.point(one.place, one.frames);
        EXPECT_EQ(game.shown(), one.shown) << one.cursors << one.settings << " at " << one.place.x;
    }
}

TEST(CanvasCursor, FollowsThePointer) {
    Hovered game(R"("uiCursor": "cursor", "cursorRendering": "UIImage", "mouseOverIcon": {"texture": "hand"})");
    ASSERT_TRUE(findObject("Cursor"));
    // Both components belong to the object that the CanvasCursor controls: one shows the texture
    // and the other places it.
    const auto& picture = *findObject("Cursor/Picture")->get<Engine::RawImage>();
    const auto& place = *findObject("Cursor/Picture")->get<Engine::RectTransform>();
    game.over(beside);
    // No main cursor is allowed here, so away from the lamp there is nothing to draw and the
    // picture is switched off, not left with an old texture.
    EXPECT_FALSE(picture.isEnabled());
    game.over(lamp);
    EXPECT_TRUE(picture.isEnabled());
    // The rectangle takes the size of the hand's picture, 3 by 1, whatever size it had in the
    // template.
    EXPECT_EQ(place.size(), Engine::Vector2(3, 1));
    // The place (0, 2) in the world comes out 144 above the anchor, which makes 72 on the canvas
    // for each unit of the world.
    EXPECT_EQ(place.anchoredPosition(), Engine::Vector2(0, 144));
    // The mouse is still over the lamp, so only the visibility can switch the picture off now.
    KickStarter::playerCursor()->SetCursorVisibility(false);
    game.frames(2);
    EXPECT_FALSE(picture.isEnabled());
}
