#include "engine/files/Files.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "TestGame.h"
#include "engine/frame/Time.h"

using namespace Engine;

namespace {

TEST(FilesTest, AKilledProcessLeavesTheOldFileOrTheNewOne) {
    TestGame game;
    const std::string texts[] = {std::string(300'000, 'a'), std::string(500'000, 'b')};
    ASSERT_TRUE(Files::write("case", texts[0]));
    for (int round = 0; round < 20; ++round) {
        const pid_t writer = fork();
        ASSERT_GE(writer, 0);
        if (writer == 0)
            for (int i = 0;; ++i) Files::write("case", texts[i % 2]);
        std::this_thread::sleep_for(std::chrono::microseconds(500 + 1700 * round));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        const std::string found = Files::read("case").value_or("");
        ASSERT_TRUE(found == texts[0] || found == texts[1]) << found.size();
        ASSERT_EQ(Files::list(), std::vector<std::string>{"case"});
    }
    Files::setFolder(Files::folder());  // as the next start does
    const auto left = std::filesystem::directory_iterator(Files::folder());
    EXPECT_EQ(std::distance(begin(left), end(left)), 1);
}

TEST(FilesTest, AFailureOnAWorkerThreadIsLoggedOnTheMainOne) {
    TestGame game;
    std::filesystem::create_directory(Files::folder() + "/taken");
    std::thread([] { EXPECT_FALSE(Files::write("taken", "x")); }).join();
    EXPECT_TRUE(game.log.empty());
    Log::info("next");
    ASSERT_EQ(game.log.size(), 2u);
    EXPECT_TRUE(game.log[0].starts_with("\"taken\" could not be written: "));
    EXPECT_TRUE(Files::list().empty());
}

TEST(FilesTest, NamesThatLeadOutOfTheFolderAreRefused) {
    TestGame game;
    for (const char* name : {"../out", "/tmp/out", "a/b", "..", ".hidden", ""}) {
        EXPECT_FALSE(Files::write(name, "x")) << name;
        EXPECT_FALSE(Files::read(name)) << name;
        EXPECT_FALSE(Files::appendLine(name, "x")) << name;
        EXPECT_FALSE(Files::remove(name)) << name;
    }
    EXPECT_TRUE(Files::appendLine("diary", "one"));
    EXPECT_TRUE(Files::appendLine("diary", "two"));
    EXPECT_EQ(Files::read("diary"), "one\ntwo\n");
    EXPECT_LT(std::abs(Files::lastWriteTicks("diary") - Time::utcTicks()), 600'000'000);
    EXPECT_TRUE(Files::remove("diary"));
    EXPECT_FALSE(Files::exists("diary"));
}

TEST(FilesTest, PreferencesAreThereAtTheNextStart) {
    TestGame game;
    Preferences::set("name", "Mara \xff");  // whatever a player types can be kept
    Preferences::set("lamps", 3);
    EXPECT_TRUE(Preferences::save());
    Preferences::set("lamps", 4);
    Preferences::load();
    EXPECT_EQ(Preferences::number("lamps"), 3);
    EXPECT_EQ(Preferences::number("name", 7), 7);
    EXPECT_TRUE(Preferences::text("name").starts_with("Mara "));
    Files::write("preferences.json", "{\"lamps\": ");
    Preferences::load();
    EXPECT_EQ(Preferences::number("lamps", 5), 5);
}

}
