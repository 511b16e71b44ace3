/*
 * Gathers checks of separate parts: title buttons, a fading sprite, scattered letters, a touch
 * spot on a walking character and a web request sent by a bug reporter. Each test builds its own
 * game and steps it by frames or seconds. The last one also changes the PATH of the whole process
 * and has to put it back, since that lasts beyond the test.
 */
#include <sys/stat.h>

#include "engine/input/Input.h"
#include "engine/motion/Tweens.h"
#include "engine/platform/WebRequest.h"
#include "game/LanguageRoom.h"
#include "game/debug/DiscordBugReporter.h"
#include "game/effects/TextBarabara.h"
#include "game/glasses/IntractIconManager.h"
#include "game/ui/ButtonAnimations.h"
#include "game/ui/Pictures.h"
#include "vekworks/FiguresGame.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

TEST(TitleButton, OneIsFocusedAndUncoveredFromTheLeft) {
    const auto button = [](const std::string& name) {
        return R"({"name": ")" + name + R"(", "components": [{"class": "Button"},
            {"class": "TitleButton", "clipping": "Page/Menu/)" +
               name + R"(/Shine", "_onFocusGroup": "Page/Menu/)" + name + R"(/Shine"}],
            "children": [{"name": "Shine", "components": [{"class": "Image"}, {"class": "CanvasGroup"}]}]})";
    };
    LanguageRoom game(R"({"name": "Menu", "components": [{"class": "TitleButtonGroupManager"}], "children": [)" +
                      button("Go") + "," + button("Stay") + "]}");
    const auto shine = [](const char* name) {
        const SceneObject* object = Scenes::findObject("Page/Menu")->find(std::string(name) + "/Shine");
        return std::pair(object->get<CanvasGroup>()->alpha, object->get<Image>()->filled);
    };
    game.the<TitleButton>("Go").onSelected();
    game.frames(6);
    EXPECT_EQ(shine("Go").first, 1);
    EXPECT_GT(shine("Go").second, 0);
    EXPECT_LT(shine("Go").second, 1);
    PointerEvent event;
    game.the<TitleButton>("Stay").onPointerEnter(event);
    game.frames(20);
    EXPECT_EQ(shine("Go"), std::pair(0.0f, 0.0f));
    EXPECT_EQ(shine("Stay"), std::pair(1.0f, 1.0f));
    game.the<TitleButton>("Stay").onDeselected();
    EXPECT_EQ(shine("Stay"), std::pair(0.0f, 0.0f));
}

TEST(SpriteFadeOuter, FadesInItsTimeAndStays) {
    LanguageRoom game(
        R"({"name": "Ghost", "components": [{"class": "SpriteRenderer"}, {"class": "SpriteFadeOuter"}]})");
    const auto& ghost = game.the<SpriteRenderer>("Ghost");
    // 58 frames bring alpha to about a half. The 90 after them go past the end, where it must rest
    // at exactly 0.
    game.frames(58);
    EXPECT_NEAR(ghost.colour.a, 0.5f, 0.02f);
    game.frames(90);
    EXPECT_EQ(ghost.colour.a, 0);
}

TEST(TextBarabara, LettersFallIntoPlace) {
    LanguageRoom game(
        R"({"name": "Name", "components": [{"class": "Label", "text": "x"}, {"class": "TextBarabara", "canvas": "Page"}]})",
        {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                            {"id": 8, "type": "String", "textVal": "Twenty-Five"}]})"}});
    auto& scattered = game.the<TextBarabara>("Name");
    const auto& label = game.the<Label>("Name");
    EXPECT_EQ(label.text, "");
    Scenes::findObject("Page")->add<CanvasScaler>();
    // The page has this scaler only from here on, so it is handed over by hand and the start
    // method is run with it.
    scattered.canvas = Scenes::findObject("Page")->get<CanvasScaler>();
    scattered.onStart();
    const RoutineHandle done = Tasks::start(scattered.Restart());
    game.frames(4);
    EXPECT_FALSE(done.isRunning());
    // The text comes from variable 8. A failure here ends the test, since the fourth letter is
    // looked at next.
    ASSERT_EQ(label.text, "Twenty-Five");
    const Vector2 home = label.look(3).offset;
    EXPECT_NE(home, Vector2(0));
    scattered.interest = 0.5f;
    game.frames(2);
    // interest scales the offset found after Restart: 0.5 gives half of it and 0 none. The scatter
    // is therefore kept and not drawn anew each frame.
    EXPECT_EQ(label.look(3).offset, home * 0.5f);
    EXPECT_NE(label.look(3).rotation, 0);
    scattered.interest = 0;
    game.frames(2);
    EXPECT_EQ(label.look(3).offset, Vector2(0));
}

TEST(IntractIconManager, WhoGoesToASpotCanBeTouchedThereUnlessTheOtherSideIsSeen) {
    registerGame();
    for (const bool isVirtual : {false, true}) {
        Vek::FiguresGame game(R"(, "partnerMarkerTransform": "Spots")",
                              R"({"name": "Mara", "components": [{"class": "Player"}]},
                              {"name": "Spots", "children": [{"name": "Near", "position": [3, 0, 0]}]})",
                              {{"game.json", R"({"layers": ["Default", "Ignore Raycast"]})"}});
        auto& hotspot = SceneObject::make("Touch", &game.ida.object()).add<Vek::Hotspot>();
        IntractIconManager::Instance();
        game.seconds(0.1f);
        // This switch decides what follows the walk: with it on, the hotspot is still deactivated
        // after arrival, until ShowSide(false) brings it back.
        IntractIconManager::Instance().IsSenseVirtualOn = isVirtual;
        Vek::KickStarter::player()->Teleport({5, 0, 0});
        game.ida.FollowAssign(nullptr, true, 0.1f, 1, 9, false);
        // Half a second is still within the walk, during which the hotspot is off in both passes.
        game.seconds(0.5f);
        EXPECT_TRUE(game.ida.isWalkingTarget);
        EXPECT_FALSE(hotspot.IsOn());
        game.seconds(3);
        EXPECT_FALSE(game.ida.isWalkingTarget);
        EXPECT_EQ(hotspot.IsDeactivated(), isVirtual);
        IntractIconManager::Instance().ShowSide(false);
        EXPECT_FALSE(hotspot.IsDeactivated());
    }
}

/// A command in the place of the system's keeps what it is given.
TEST(WebRequest, SendsOnlyToSafeAddressesAndNeverMixesTextWithWords) {
    TestGame game;
    const std::string folder = game.contentFolder() + "/bin/";
    // The script writes its arguments, each closed by a bar, to one file and its standard input to
    // another. The arguments go first, so once the body is filled the words are there too.
    game.write("bin/curl", "#!/bin/sh\nprintf '%s|' \"$@\" > '" + folder + "words'; cat > '" + folder +
                               "body'; printf thanks\n");
    chmod((folder + "curl").c_str(), 0755);
    // A copy is kept, because setenv may change the memory that getenv points to.
    const std::string path = getenv("PATH");
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    const auto read = [&](const char* name) {
        std::ifstream file(folder + name);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    EXPECT_FALSE(WebRequest::post("http://example.com", "text/plain", "x").take());
    EXPECT_FALSE(WebRequest::post("file:///etc/passwd", "text/plain", "x").take());
    // A file that was never written reads as empty, so neither address got as far as running the
    // command.
    EXPECT_EQ(read("words"), "");

    auto& reporter = SceneObject::make("Reporter").add<DiscordBugReporter>();
    EXPECT_EQ(reporter.webhookUrl, "");
    // The space and the dashes show whether the address stays one argument or is split into an
    // option and its value.
    reporter.webhookUrl = "https://example.com/--output x";
    reporter.HandleLog("a \"quoted\"\x01 text", "here", DiscordBugReporter::LogType::Warning);
    game.frames(20);
    EXPECT_EQ(read("words"), "");
    reporter.HandleLog("a \"quoted\"\x01 text", "here", DiscordBugReporter::LogType::Exception);
    // The command writes its files in its own time, so frames run until the body appears, 500 at
    // most.
    for (int i = 0; i < 500 && read("body").empty(); ++i) game.frames();
    setenv("PATH", path.c_str(), 1);
    // The quotes and the byte 1 arrive escaped for JSON, and so does the line break before the
    // stack trace.
    EXPECT_EQ(read("body"), R"({"content":"Exception: a \"quoted\"\u0001 text\nStackTrace: here"})");
    EXPECT_TRUE(read("words").ends_with("--url|https://example.com/--output x|")) << read("words");
}
