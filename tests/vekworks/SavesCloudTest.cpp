/*
 * Tests how saves travel between a device and the cloud, with SaveGame as the device and TestCloud
 * as the store that devices share. A save made before the first look at the cloud stays local;
 * pull runs that look as a coroutine over some frames and gathers the files afterwards. The
 * recorded calls show the order of uploads, while texts and switches show what another device
 * would find. SaveFileHandler_Mobile::isSync_g_ is static and outlives a game, so it is reset
 * wherever a new device or a new test begins.
 */
#include "SaveGame.h"
#include "TestCloud.h"
#include "vekworks/save/SaveFileHandler_Mobile.h"

using namespace Vek;
namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

struct SavesCloud : testing::Test {
    void SetUp() override { SaveFileHandler_Mobile::isSync_g_ = false; }
    void TearDown() override { SaveFileHandler_Mobile::isSync_g_ = false; }

    /// What the boot does and hears.
    static std::string pull(SaveGame& game) {
        // boot writes to heard through a reference, so the 20 frames have to be enough for it to
        // end before heard is returned.
        std::string heard;
        Engine::Tasks::start(boot(heard));
        game.frames(20);
        game.saves().GatherSaveFiles();
        return heard;
    }
    static Engine::Routine boot(std::string& heard) {
        try {
            co_await SaveFileHandler_Mobile::sync();
            heard = "done";
        } catch (const std::exception&) {
            heard = "failure";
        }
    }
    TestCloud cloud;
};

std::string oneOf(SaveGame& game, int hour) {
    game.variable().setIntegerValue(hour);
    game.save(9);
    return *Files::read("Case_9.save");
}

}

TEST_F(SavesCloud, TheAutosaveAndTheRescueSlotsReachTheNextDevice) {
    std::string rescue;
    {
        SaveGame first;
        first.save(0);
        first.save(12);
        EXPECT_EQ(cloud.calls, "");  // it has not been looked at yet
        EXPECT_FALSE(Preferences::has("save_timestamp"));
        EXPECT_EQ(pull(first), "done");
        cloud.calls.clear();

        rescue = oneOf(first, 12);
        first.save(13);
        EXPECT_EQ(cloud.calls, "synchronize save_9 synchronize synchronize save_13 synchronize ");
        cloud.calls.clear();
        first.variable().setIntegerValue(25);
        first.save(0);
        EXPECT_EQ(cloud.calls, "synchronize save_0 save_timestamp save_13 synchronize ");
        EXPECT_EQ(cloud.texts["save_timestamp"], Preferences::text("save_timestamp"));
    }
    SaveFileHandler_Mobile::isSync_g_ = false;
    // The backup offers slots 13 and 14, but the cloud has a switch for 13 only, so 14 is not
    // found below. Slot 13 gets its content from the backup (12), the autosave from the cloud
    // (25).
    SaveGame second("", {{"backupSaveData.json", R"({"class": "BackupSaveData", "data_": [
        {"key": 13, "data": ")" + rescue + R"("}, {"key": 14, "data": ")" +
                                                     rescue + R"("}]})"}});
    EXPECT_EQ(pull(second), "done");
    EXPECT_EQ(second.found(), "0 13 ");
    EXPECT_EQ(second.load(0), "loaded ");
    EXPECT_EQ(second.variable().IntegerValue(), 25);
    EXPECT_EQ(second.load(13), "loaded ");
    EXPECT_EQ(second.variable().IntegerValue(), 12);
    // It has that slot now, and leaves what other devices say of theirs alone.
    cloud.switches.insert("save_16");
    second.save(0);
    EXPECT_EQ(cloud.switches, (std::set<std::string>{"save_9", "save_13", "save_16"}));
}

TEST_F(SavesCloud, OnlyASoundAndNewerAutosaveIsTaken) {
    SaveGame game;
    const std::string theirs = oneOf(game, 200), ours = oneOf(game, 100);
    const struct {
        const char *cloudTime, *localTime;
        std::string text, fails, heard;
        int hour;
    } cases[] = {
        {"200", "100", theirs, "", "done", 200},
        {"200", "x", theirs, "", "done", 200},
        {"200", "200", theirs, "", "done", 100},
        {"x", "", theirs, "", "done", 100},
        {"200", "100", "", "", "done", 100},
        {"200", "100", theirs.substr(0, theirs.size() / 2), "", "done", 100},
        {"200", "100", theirs, "save_timestamp", "failure", 100},
        {"200", "100", theirs, "save_0", "failure", 100},
    };
    // An unreadable local time counts as older, an equal time keeps the local file, and an
    // unreadable cloud time is not taken. Half a text is refused without an error, but a load that
    // throws reaches boot as a failure. In each row slot 0 must still load.
    for (const auto& one : cases) {
        Files::write("Case_0.save", ours);
        Preferences::set("save_timestamp", one.localTime);
        cloud.texts = {{"save_timestamp", one.cloudTime}, {"save_0", one.text}};
        cloud.fails = one.fails;
        EXPECT_EQ(pull(game), one.heard);
        EXPECT_EQ(game.load(0), "loaded ");
        EXPECT_EQ(game.variable().IntegerValue(), one.hour) << one.cloudTime << " " << one.localTime;
    }
}

TEST_F(SavesCloud, WhatMeetsAnotherSynchronisationStillArrives) {
    SaveGame game;
    SaveFileHandler_Mobile::forceComplete();
    game.save(0);  // of a new device that has not seen the cloud
    EXPECT_FALSE(Preferences::has("save_timestamp"));
    cloud.isBusy = true;
    game.save(0);
    game.save(3);
    game.variable().setIntegerValue(25);
    game.save(0);
    // TestCloud records a synchronisation before it refuses it, so an empty record means that
    // nothing was even tried while it was busy.
    EXPECT_EQ(cloud.calls, "");
    cloud.isBusy = false;
    game.frames(8);
    // The two saves of slot 0 made while it was busy become one upload, with the text of the later
    // one.
    EXPECT_EQ(cloud.calls, "synchronize save_0 save_timestamp synchronize synchronize save_3 synchronize ");
    EXPECT_EQ(cloud.texts["save_0"], *Files::read("Case_0.save"));
}

TEST_F(SavesCloud, WhatWasSavedWithoutANetworkArrivesAtTheNextStart) {
    SaveGame game;
    game.save(0);
    SaveFileHandler_Mobile::forceComplete();
    CloudStore::current = nullptr;
    game.save(13);
    game.variable().setIntegerValue(25);
    game.save(0);
    CloudStore::current = &cloud;
    cloud.texts = {{"save_timestamp", "200"}, {"save_0", "older"}};
    EXPECT_EQ(pull(game), "done");
    EXPECT_EQ(cloud.texts["save_0"], *Files::read("Case_0.save"));
    EXPECT_EQ(cloud.texts["save_timestamp"], Preferences::text("save_timestamp"));
    EXPECT_TRUE(cloud.switches.contains("save_13"));
    cloud.calls.clear();
    EXPECT_EQ(pull(game), "done");
    // Reads leave no mark in calls, so this says that nothing is synchronised or written a second
    // time.
    EXPECT_EQ(cloud.calls, "");
}

TEST_F(SavesCloud, TheSaveOfADemoIsTakenOver) {
    SaveGame game;
    Files::write("CaseTrial_0.save", oneOf(game, 25));
    // Slot 9 only served to make the text; it has to go for found to list slot 0 alone.
    SaveSystem::DeleteSave(9);
    game.saves().CopyTrialSaveData();
    EXPECT_EQ(game.found(), "0 ");
    EXPECT_EQ(game.load(0), "loaded ");
    EXPECT_EQ(game.variable().IntegerValue(), 25);
    // Slot 0 exists by now, and a broken demo file must not spoil it.
    Files::write("CaseTrial_0.save", "x");
    game.saves().CopyTrialSaveData();
    EXPECT_EQ(game.load(0), "loaded ");
}
