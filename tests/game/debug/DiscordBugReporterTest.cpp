/*
 * Sends web requests and bug reports through a shell script named curl, which stands first in PATH
 * and writes down what it is given. The arguments end up in "words" and the request's body in
 * "body", and the tests compare these files. An absent file reads as empty text, which here means
 * that curl wasn't started.
 */
#include <sys/stat.h>

#include "Environment.h"
#include "TestGame.h"
#include "engine/files/Files.h"
#include "engine/platform/WebRequest.h"
#include "game/debug/DiscordBugReporter.h"

using namespace Engine;

namespace {

/// Replaces the system's curl with a command that stores its input.
struct WebRequests : testing::Test {
    WebRequests() {
        // printf repeats its format, so every argument is followed by a bar. The words are written
        // before the body, hence they are complete once the body has text. "thanks" is the answer
        // of the server.
        game.write("bin/curl", "#!/bin/sh\nprintf '%s|' \"$@\" > '" + folder + "words'; cat > '" + folder +
                                   "body'; printf thanks\n");
        chmod((folder + "curl").c_str(), 0755);
    }
    std::string read(const char* name) { return Files::readPath(folder + name).value_or(""); }

    TestGame game;
    // The order of these members matters: the folder is taken from the game, and PATH from the
    // folder.
    const std::string folder = game.contentFolder() + "/bin/";
    const Environment path{"PATH", folder + ":" + std::getenv("PATH")};
};

}

TEST_F(WebRequests, GoToSafeAddressesOnly) {
    // Neither plain http nor a file address gets an answer, and both are refused before curl is
    // started.
    EXPECT_FALSE(WebRequest::post("http://example.com", "text/plain", "x").take());
    EXPECT_FALSE(WebRequest::post("file:///etc/passwd", "text/plain", "x").take());
    EXPECT_EQ(read("words"), "");
}

TEST_F(WebRequests, ReportExceptionsWithEscapedTextButNoWarnings) {
    auto& reporter = SceneObject::make("Reporter").add<DiscordBugReporter>();
    EXPECT_EQ(reporter.webhookUrl, "");
    reporter.webhookUrl = "https://example.com/--output x";
    reporter.HandleLog("a \"quoted\"\x01 text", "here", DiscordBugReporter::LogType::Warning);
    game.frames(20);
    EXPECT_EQ(read("words"), "");
    reporter.HandleLog("a \"quoted\"\x01 text", "here", DiscordBugReporter::LogType::Exception);
    // The request runs in a process of its own, so its body is awaited, for 500 frames at most.
    for (int i = 0; i < 500 && read("body").empty(); ++i) game.frames();
    EXPECT_EQ(read("body"), R"({"content":"Exception: a \"quoted\"\u0001 text\nStackTrace: here"})");
    // The address contains a blank and something that looks like an option. It has to arrive
    // whole, as the single argument behind --url.
    EXPECT_TRUE(read("words").ends_with("--url|https://example.com/--output x|")) << read("words");
}
