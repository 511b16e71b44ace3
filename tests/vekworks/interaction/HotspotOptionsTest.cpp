/*
 * Checks how a hotspot, its highlight and the cursor icons obey the options set on them. The tests
 * build a scene from JSON text in a HotspotGame, act on it with taps, mouse input or direct calls,
 * run frames so that walking, lists and fades can progress, and then look at the result. What
 * action lists say lands in game.messages, which is how a test knows which list ran; tests that
 * compare the whole text clear it first. In the tests with a table of options each row goes
 * through a game of its own, so nothing carries over between rows.
 */
#include "engine/core/Split.h"
#include "engine/input/Input.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/CursorIcon.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/scenery/Marker.h"

using namespace Vek;

namespace {

/// A list asset that says something.
std::pair<std::string, std::string> saying(const std::string& name, const std::string& text) {
    // The path ends in .json, while buttons name the same asset without it, as in "lists/first".
    // The text goes into a JSON string as it is, so it must hold no quotes or backslashes.
    return {"lists/" + name + ".json",
            filled(R"({"class": "ActionListAsset", "actions": [{"class": "ActionComment", "commentText": "$1"}]})",
                   text)};
}

// Measured in the x and y plane: the conversion to Vector2 drops the depth, so a difference in z
// between Mara and the Clock doesn't count.
float distance(const HotspotGame& game) {
    const Engine::Vector3 way = game.mara().transform().position() - game.hotspot("Clock").transform().position();
    return glm::length(Engine::Vector2(way));
}

}

// Covers three things for each button: its list runs, Mara ends at the right distance, and she
// turns to the Clock only if the button makes her walk.
TEST(HotspotOptions, PlayerStopsAtTheGivenDistance) {
    // A proximity counts only together with setProximity, so the third row falls back to the usual
    // 2. The 6.3 is where Mara stands at the start: with a proximity of 50 she is already close
    // enough, and with DoNothing she has no reason to move.
    const struct {
        const char* button;
        float distance;
    } cases[] = {{R"("playerAction": "WalkTo")", 2},
                 {R"("playerAction": "WalkTo", "setProximity": true, "proximity": 4)", 4},
                 {R"("playerAction": "WalkTo", "proximity": 4)", 2},
                 {R"("playerAction": "WalkTo", "setProximity": true, "proximity": 0)", 0},
                 {R"("playerAction": "WalkTo", "setProximity": true, "proximity": 50)", 6.3f},
                 {R"("playerAction": "DoNothing", "setProximity": true, "proximity": 4)", 6.3f}};
    for (const auto& one : cases) {
        HotspotGame game(HotspotGame::thing("Clock", 0, "", one.button));
        // Has to be read before the tap, since the walk changes it. Its sign tells on which side
        // of the Clock, at x = 0, she began.
        const float side = game.mara().transform().position().x;
        game.tap("Clock");
        game.frames(300);
        EXPECT_NE(game.said("Clock is used"), "") << one.button;
        EXPECT_NEAR(distance(game), one.distance, 0.3f) << one.button;
        const bool turns = std::string(one.button).find("WalkTo") != std::string::npos;
        // Facing the Clock means looking against the side she came from. Standing at x = -6 and
        // looking along +1 gives -6, which is below -0.5; looking away gives +6. The row with
        // proximity 50 must turn her too, although she takes no step.
        EXPECT_EQ(game.mara().TransformForward().x * side < -0.5f, turns) << one.button;
    }
}

// Each choice is checked at two moments: right after the second tap, when the choices differ, and
// after the walk, when they must all have led to the same end.
TEST(HotspotOptions, SecondTapHurriesThePlayerAsChosen) {
    // The two flags describe the moment after the second tap. Running only shortens the way, so in
    // that row the list hasn't run yet; the instant choice has run it by then without making her
    // run.
    const struct {
        const char* choice;
        bool runs, isThere;
    } cases[] = {{"MakesPlayerRun", true, false},
                 {"TriggersInteractionInstantly", false, true},
                 {"DoesNothing", false, false},
                 {"IsRequiredToUse", false, false}};
    for (const auto& one : cases) {
        HotspotGame game(HotspotGame::thing("Clock", 0, filled(R"("doubleClickingHotspot": "$1")", one.choice)));
        game.tap("Clock");
        // One tap must not make her run under any choice, otherwise the check after the second tap
        // would prove nothing.
        EXPECT_FALSE(game.mara().isRunning);
        game.tap("Clock");
        EXPECT_EQ(game.mara().isRunning, one.runs) << one.choice;
        EXPECT_EQ(game.said("Clock is used") != "", one.isThere) << one.choice;
        // Long enough for her to arrive even at walking pace, so the slow choices are held to the
        // same result as the quick ones.
        game.frames(300);
        EXPECT_NE(game.said("Clock is used"), "") << one.choice;
        EXPECT_NEAR(game.mara().transform().position().x, 0, 0.4f) << one.choice;
    }
}

// The Clock is at x = 0 and its centre point, the Bell, at x = -8. Each choice moves the facing
// position, the icon position or both over to the Bell, and the two checks tell these apart.
TEST(HotspotOptions, CentrePointReplacesTheChosenPositions) {
    const struct {
        const char* overrides;
        bool facing, icon;
    } cases[] = {{"FacingAndIconPosition", true, true},
                 {"FacingPositionOnly", true, false},
                 {"IconPositionOnly", false, true}};
    for (const auto& one : cases) {
        HotspotGame game(
            listed({R"({"name": "Bell", "position": [-8, 0, 0]})",
                    HotspotGame::thing(
                        "Clock", 0, filled(R"("centrePoint": "Bell", "centrePointOverrides": "$1")", one.overrides),
                        R"("playerAction": "TurnToFace")")}));
        game.tap("Clock");
        game.frames(60);
        EXPECT_NE(game.said("Clock is used"), "") << one.overrides;
        // Mara stands between the two objects, so the sign of her forward direction is enough:
        // negative means that she turned to the Bell, otherwise she looks towards the Clock.
        EXPECT_EQ(game.mara().TransformForward().x < 0, one.facing) << one.overrides;
        // The Clock itself doesn't appear left of x = 640 on the screen, but the Bell does, so
        // this shows which of them the icon is placed on.
        EXPECT_EQ(game.hotspot("Clock").GetIconScreenPosition().x < 640, one.icon) << one.overrides;
    }
}

// Both the use buttons and the inventory buttons go through the same four rows, as the rules for
// choosing among them are the same.
TEST(HotspotOptions, FirstEnabledInteractionAnswers) {
    // The two buttons in each list share one ID, so only their order and their isDisabled decide
    // between them. $1 and $2 occur once in each list, which keeps use and inventory in step.
    const std::string clock = R"({"name": "Clock", "components": [{"class": "BoxShape", "size": [2, 2]},
        {"class": "Hotspot", "interactionSource": "AssetFile", "provideUseInteraction": true, "useButtons": [
            {"iconID": 4, "assetFile": "lists/first", "isDisabled": $1}, {"iconID": 4, "assetFile": "lists/second", "isDisabled": $2}],
        "provideInvInteraction": true, "invButtons": [
            {"invID": 1, "assetFile": "lists/first", "isDisabled": $1}, {"invID": 1, "assetFile": "lists/second", "isDisabled": $2}],
        "provideUnhandledUseInteraction": true, "unhandledUseButton": {"assetFile": "lists/unhandled"},
        "provideUnhandledInvInteraction": true, "unhandledInvButton": {"assetFile": "lists/unhandled"}}]})";
    // The third row is silent on purpose: when buttons match but are all disabled, the unhandled
    // interaction doesn't step in. It answers only if no button has the ID at all, as in the last
    // row with icon 5 and item 2.
    const struct {
        const char *first, *second;  // whether they are disabled
        int icon, item;
        const char* answer;
    } cases[] = {{"false", "false", 4, 1, "the first time"},
                 {"true", "false", 4, 1, "the second time"},
                 {"true", "true", 4, 1, ""},
                 {"false", "false", 5, 2, "that does not help"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.first) + one.second + std::to_string(one.icon));
        HotspotGame game(
            filled(clock, one.first, one.second), R"("interactionMethod": "ChooseInteractionThenHotspot")",
            {{"managers/cursor.json", R"({"class": "CursorManager", "cursorIcons": [{"id": 4}, {"id": 5}]})"},
             {"managers/inventory.json",
              R"({"class": "InventoryManager", "items": [{"id": 1, "label": "key"}, {"id": 2, "label": "fish"}]})"},
             saying("first", "the first time"),
             saying("second", "the second time"),
             saying("unhandled", "that does not help")});
        // Gives what was said since the last call and empties the messages, so each answer is
        // compared alone. The three frames give a list that has just been started the time to
        // speak.
        const auto heard = [&] {
            game.frames(3);
            std::string all = Engine::joined(game.messages, "");
            game.messages.clear();
            return all;
        };
        // Throws away whatever was said while the scene started.
        heard();
        KickStarter::playerCursor()->SetCursorFromID(one.icon);
        game.tap("Clock");
        EXPECT_EQ(heard(), one.answer);
        // Held here until the end of the round, since the call below gets only a bare pointer and
        // the list runs on in the frames of heard().
        const auto item = std::make_shared<InvInstance>(one.item, 1);
        game.interaction().UseInventoryOnHotspot(&game.hotspot("Clock"), item.get());
        EXPECT_EQ(heard(), one.answer);
    }
}

// Passing a button to RunInteraction picks exactly that one. The use buttons share icon 4 and the
// inventory buttons share item 0, so a search by ID would find the first of each pair and the
// second and fourth rows would fail.
TEST(HotspotOptions, CodeRunsTheInteractionThatItNames) {
    HotspotGame game(
        R"({"name": "Girl", "components": [{"class": "BoxShape", "size": [2, 2]},
        {"class": "Hotspot", "interactionSource": "AssetFile",
        "provideUseInteraction": true, "useButtons": [
            {"iconID": 4, "assetFile": "lists/greet"}, {"iconID": 4, "assetFile": "lists/ask"}],
        "provideInvInteraction": true, "invButtons": [
            {"invID": 0, "assetFile": "lists/use"},
            {"invID": 0, "assetFile": "lists/give", "selectItemMode": "Give"}],
        "provideUnhandledInvInteraction": true, "unhandledInvButton": {"assetFile": "lists/refuse"}}]})",
        R"("interactionMethod": "ChooseInteractionThenHotspot")",
        {{"managers/inventory.json", R"({"class": "InventoryManager", "items": [{"id": 0, "label": "key"}]})"},
         saying("greet", "good evening"),
         saying("ask", "have you seen my kite"),
         saying("use", "what should I open"),
         saying("give", "thank you"),
         saying("refuse", "keep it")});
    Hotspot& girl = game.hotspot("Girl");
    // These point into the hotspot's own buttons, so its lists must not grow or shrink while the
    // table is in use.
    const std::pair<Button*, const char*> cases[] = {{&girl.useButtons[0], "good evening"},
                                                     {&girl.useButtons[1], "have you seen my kite"},
                                                     {&girl.invButtons[0], "what should I open"},
                                                     {&girl.invButtons[1], "thank you"},
                                                     {&girl.unhandledInvButton, "keep it"}};
    for (const auto& [button, answer] : cases) {
        game.messages.clear();
        girl.RunInteraction(button);
        game.frames(3);
        EXPECT_EQ(Engine::joined(game.messages, " "), answer);
    }

    // A frame that is ignored is over in the next, even if the player can't use anything then.
    KickStarter::stateHandler().SetInteractionSystem(false);
    // Comes after the interaction system is switched off, so that the end of the ignored frame
    // can't depend on that system being on.
    game.interaction().IgnoreInputThisFrame();
    // The first call falls into the ignored frame and stays silent. Three frames later the same
    // call works again, and as it names no button, the first use button answers.
    for (const char* answer : {"", "good evening"}) {
        game.messages.clear();
        girl.RunUseInteraction();
        game.frames(3);
        EXPECT_EQ(Engine::joined(game.messages, " "), answer);
    }
}

// The Clock has two use buttons with different icons. Disabling the first must bring up the icon
// of the second while the game is running.
TEST(HotspotOptions, IconFollowsTheInteractionThatIsEnabled) {
    // The pictures differ in width, 1 and 2 pixels, so the width of the sprite tells which of them
    // is shown.
    const Engine::Bitmap small{1, 1, {0, 0, 0, 255}}, large{2, 1, {0, 0, 0, 255, 0, 0, 0, 255}};
    HotspotGame game(HotspotGame::thing("Clock", 0, "", R"("iconID": 1)", R"({"iconID": 2})"),
                     R"("hotspotIconDisplay": "Always", "hotspotIcon": "UseIcon", "hotspotDrawing": "WorldSpace")",
                     {{"managers/cursor.json", R"({"class": "CursorManager", "cursorIcons": [
                          {"id": 1, "texture": "small"}, {"id": 2, "texture": "large"}]})"},
                      {"small.png", small.png()},
                      {"large.png", large.png()}});
    // Looks the icon up anew on each call, after two frames in which it can take over a changed
    // button.
    const auto width = [&] {
        game.frames(2);
        return Engine::Scenes::findObject("Clock - icon")->get<Engine::SpriteRenderer>()->sprite->size().x;
    };
    EXPECT_EQ(width(), 1);
    Hotspot& clock = game.hotspot("Clock");
    clock.SetButtonState(&clock.useButtons[0], false);
    EXPECT_EQ(width(), 2);
}

// All four ways to use the Clock run the same list, which says its parameter 2. That is "no" by
// default and "hush" when SetInteractionParameters has filled it in, so the position of "hush" in
// the result shows which interaction got the value.
TEST(HotspotOptions, ListsGetValuesForTheChosenInteractionOnly) {
    // Without options the value goes to the first use button. There is only that one, so a
    // buttonIndex of 1 matches nothing and "no" is heard four times.
    const struct {
        const char *options, *heard;  // when it is used, examined, and tried with the key and the fish
    } cases[] = {{"", "hush no no no"},
                 {R"("buttonIndex": 1)", "no no no no"},
                 {R"("interactionType": "Examine")", "no hush no no"},
                 {R"("interactionType": "Inventory")", "no no hush no"},
                 {R"("interactionType": "UnhandledInventory")", "no no no hush"}};
    for (const auto& one : cases) {
        // parameterIDs links the list's parameter 2 to an entry whose own ID is 0, so the two IDs
        // needn't agree. The list goes back to its defaults after each run; otherwise a "hush"
        // would be heard again in the interactions that follow.
        HotspotGame game(
            filled(
                R"({"name": "Clock", "components": [{"class": "BoxShape"}, {"class": "Hotspot", "interactionSource": "AssetFile",
                "provideUseInteraction": true, "useButtons": [{"assetFile": "lists/say"}],
                "provideLookInteraction": true, "lookButton": {"assetFile": "lists/say"},
                "provideInvInteraction": true, "invButtons": [{"invID": 1, "assetFile": "lists/say"}],
                "provideUnhandledInvInteraction": true, "unhandledInvButton": {"assetFile": "lists/say"}},
            {"class": "SetInteractionParameters", "hotspot": "Clock", "initialGUIData": {"parameterIDs": [2], "fromParameters": [
                {"ID": 0, "parameterType": "String", "stringValue": "hush"}]}, $1}]})",
                one.options),
            "",
            {{"managers/inventory.json",
              R"({"class": "InventoryManager", "items": [{"id": 1, "label": "key"}, {"id": 2, "label": "fish"}]})"},
             {"lists/say.json",
              R"({"class": "ActionListAsset", "useParameters": true, "revertToDefaultParametersAfterRunning": true,
                                 "parameters": [{"ID": 2, "parameterType": "String", "stringValue": "no"}], "actions": [
                                 {"class": "ActionComment", "commentText": "[param:2]"}]})"}});
        game.messages.clear();
        Hotspot& clock = game.hotspot("Clock");
        clock.RunUseInteraction();
        game.frames(3);
        clock.RunExamineInteraction();
        game.frames(3);
        // Item 1, the key, has a button of its own. Item 2, the fish, has none and so ends in the
        // unhandled interaction, which is why the last two words can differ.
        clock.RunInventoryInteraction(1);
        game.frames(3);
        clock.RunInventoryInteraction(2);
        game.frames(3);
        EXPECT_EQ(Engine::joined(game.messages, " "), one.heard) << one.options;
    }
}

// Brightening and calling events are separate options, but both depend on the highlight reacting
// to the selection, so the third row expects neither, even with callEvents set.
TEST(Highlights, DoOnlyWhatTheyAreSetTo) {
    const struct {
        const char* options;
        bool isBright;  // while the hotspot is selected
        const char* calls;
    } cases[] = {{"", true, ""},
                 {R"("brightenMaterials": false)", false, ""},
                 {R"("highlightWhenSelected": false, "callEvents": true)", false, ""},
                 {R"("callEvents": true)", true, "it shines it fades"}};
    for (const auto& one : cases) {
        HotspotGame game(filled(
            R"({"name": "Shines", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "it shines"}]}]},
            {"name": "Fades", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "it fades"}]}]},
            {"name": "Clock", "components": [{"class": "BoxShape"}, {"class": "SpriteRenderer"}, {"class": "Hotspot", "highlight": "Clock"},
                {"class": "Highlight", "fadeTime": 0.1, "onHighlightOn": [{"object": "Shines", "operation": "Interact"}],
                 "onHighlightOff": [{"object": "Fades", "operation": "Interact"}], $1}]})",
            one.options));
        game.messages.clear();
        game.hotspot("Clock").Select();
        // Ten frames are a sixth of a second, more than the fadeTime of 0.1, so the fade is
        // complete before the tint is read.
        game.frames(10);
        // A tint above 1 is brighter than the plain material. After Deselect it must be exactly 1
        // again, in the rows that stay dark as well.
        EXPECT_EQ(game.hotspot("Clock").get<Engine::Renderer>()->ownMaterial().tint.r > 1, one.isBright)
            << one.options;
        game.hotspot("Clock").Deselect();
        game.frames(10);
        EXPECT_EQ(game.hotspot("Clock").get<Engine::Renderer>()->ownMaterial().tint.r, 1) << one.options;
        EXPECT_EQ(Engine::joined(game.messages, " "), one.calls) << one.options;
    }
}

// The event for going off may follow only an event for going on, however the highlight was
// started.
TEST(Highlights, TellThatTheyAreOffOnlyAfterTheyWereOn) {
    HotspotGame game(
        R"({"name": "Shines", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "on"}]}]},
        {"name": "Fades", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [{"class": "ActionComment", "commentText": "off"}]}]},
        {"name": "Clock", "components": [{"class": "Highlight", "callEvents": true,
            "onHighlightOn": [{"object": "Shines", "operation": "Interact"}], "onHighlightOff": [{"object": "Fades", "operation": "Interact"}]}]})");
    // One highlight serves all rows, so each row begins with the state that the one before has
    // left. The order of the rows is thus part of the test.
    auto& clock = *Engine::Scenes::findObject("Clock")->get<Highlight>();
    // A flash alone doesn't count as being on, so HighlightOff tells nothing after it. A pulse
    // does count, and a pulse on a highlight that is already on must not tell "on" a second time.
    const struct {
        std::vector<void (Highlight::*)()> calls;
        const char* told;
    } cases[] = {{{&Highlight::Flash}, ""},
                 {{&Highlight::Pulse}, "on off"},
                 {{&Highlight::HighlightOn, &Highlight::Pulse}, "on off"},
                 {{&Highlight::Flash, &Highlight::HighlightOn}, "on off"}};
    for (const auto& one : cases) {
        game.messages.clear();
        for (const auto call : one.calls) (clock.*call)();
        clock.HighlightOff();
        // Half a second, in which the highlight can settle before the messages are compared and
        // the next row starts.
        game.frames(30);
        EXPECT_EQ(Engine::joined(game.messages, " "), one.told) << &one - cases;
    }
}

// Each of the first two things is held back for another reason: the Clock belongs to the camera
// Far while Near is active, and the Bell is out of view. The Lamp has no such limit and shows that
// the flash took place.
TEST(Highlights, FlashOnlyOnWhatCanBeFound) {
    HotspotGame game(listed({R"({"name": "Near", "components": [{"class": "GameCamera2D"}]},
                                {"name": "Far", "components": [{"class": "GameCamera2D"}]})",
                             HotspotGame::thing("Clock", -3, R"("_limitToCamera": "Far")"),
                             HotspotGame::thing("Bell", 0), HotspotGame::thing("Lamp", 3)}));
    KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject("Near")->get<_Camera>());
    game.hotspot("Bell").SetOutOfView(true);
    KickStarter::playerInput()->FlashHotspots();
    game.frames(5);
    for (const std::string name : {"Clock", "Bell", "Lamp"})
        EXPECT_EQ(game.hotspot(name).highlight->GetHighlightIntensity() > 0, name == "Lamp") << name;
}

// The setting playerFacesHotspots is on in both rounds, so the hotspot's own playerTurnsHead alone
// makes the difference.
TEST(HotspotOptions, PlayerLooksAtThemUnlessSetOtherwise) {
    for (const bool looks : {true, false}) {
        HotspotGame game(
            HotspotGame::thing("Clock", 0, filled(R"("playerTurnsHead": $1)", looks ? "true" : "false")),
            R"("inputMethod": "MouseAndKeyboard", "playerFacesHotspots": true)");
        Engine::Input::feedMouse(game.hotspot("Clock").GetIconScreenPosition());
        game.frames(3);
        EXPECT_EQ(game.mara().headFacing == HeadFacing::Hotspot, looks);
        // A corner away from the Clock. Her head must be free again in both rounds, so a look that
        // lasts after the pointer has left would fail here.
        Engine::Input::feedMouse({5, 5});
        game.frames(3);
        EXPECT_EQ(game.mara().headFacing, HeadFacing::None);
    }
}

// Each digit is the number of the frame shown in one tenth of a second, eight tenths in all.
TEST(CursorIcons, ShowTheirFramesInTurn) {
    // At speed 5 a frame lasts 0.2 seconds, two digits, so three frames and a new start give
    // 00112200. With frameSpeeds [10] frame 0 lasts only one digit and the others keep their two:
    // 0, 11, 22, 0, 11. An icon that isn't active stays on frame 0 unless alwaysAnimate is set.
    const struct {
        const char* options;
        bool isActive;
        const char* frames;  // ten times a second
    } cases[] = {{R"("animSpeed": 5)", true, "00112200"},
                 {R"("animSpeed": 5, "endAnimOnLastFrame": true)", true, "00112222"},
                 {R"("animSpeed": 5, "skipFirstFrameWhenLooping": true)", true, "00112211"},
                 {R"("animSpeed": 10)", true, "01201201"},
                 {R"("animSpeed": 0)", true, "00000000"},
                 {R"("animSpeed": 5, "frameSpeeds": [10])", true, "01122011"},
                 {R"("animSpeed": 5)", false, "00000000"},
                 {R"("animSpeed": 5, "alwaysAnimate": true)", false, "00112200"}};
    for (const auto& one : cases) {
        // The sheet is 3 pixels wide and 1 high, 4 bytes each, hence the 12. With three columns a
        // frame is one pixel wide, so the x of its area is also its number.
        HotspotGame game("", "",
                         {{"sheet.png", Engine::Bitmap{3, 1, std::vector<uint8_t>(12, 255)}.png()},
                          {"managers/cursor.json", filled(R"({"class": "CursorManager", "cursorIcons": [
                {"texture": "sheet", "isAnimated": true, "numFrames": 3, "numCols": 3, $1}]})",
                                                          one.options)}});
        CursorIcon& icon = KickStarter::cursorManager().cursorIcons.at(0);
        std::string seen;
        for (int i = 0; i < 48; ++i, game.frames()) {
            const Engine::Sprite* frame = icon.GetAnimatedSprite(one.isActive);
            // A second has 60 frames, so every sixth gives ten digits a second. Taking i = 3, 9,
            // 15 and so on hits the middle of each tenth, away from the moments when the icon
            // changes.
            if (i % 6 == 3) seen += std::to_string(int(frame->area.x));
        }
        EXPECT_EQ(seen, one.frames) << one.options;
    }
}
