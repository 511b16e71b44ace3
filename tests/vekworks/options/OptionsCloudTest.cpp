#include "TestGame.h"
#include "engine/core/ClassOf.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "vekworks/TestCloud.h"
#include "vekworks/options/OptionsData.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/savetext/RecordText.h"

using namespace Vek;
namespace Preferences = Engine::Preferences;

namespace {

std::string settings(int ID) {
    OptionsData data;
    data.ID = ID;
    return "Binary" + RecordText::write(data);
}
int numberIn(const std::string& text) {
    OptionsData data;
    return RecordText::read(text.substr(std::min<size_t>(6, text.size())), data) ? -1 : data.ID;
}

struct Device : TestGame {
    Device() { reset(); }
    void reset() {
        frames(5);  // transfers in progress still finish
        Preferences::removeAll();
        cloud.calls.clear();
        OptionsFileHandler_Mobile::isSync = false;
    }

    /// What the start-up sees. While it reads the cloud, the game writes `meanwhile`.
    std::string pull(const std::string& meanwhile = "") {
        std::string heard;
        Engine::Tasks::start(boot(heard));
        if (!meanwhile.empty()) handler.SaveOptions(0, meanwhile, false);
        frames(10);
        return heard;
    }
    static Engine::Routine boot(std::string& heard, OptionsFileHandler_Mobile::Join join = {}) {
        try {
            heard = co_await OptionsFileHandler_Mobile::sync(join) ? "newer" : "nothing";
        } catch (const std::exception&) {
            heard = "failure";
        }
    }
    static int stored() { return numberIn(Engine::Files::read("gamesystem_0.save").value_or("")); }

    TestCloud cloud;
    OptionsFileHandler_Mobile handler;
};

}

TEST(OptionsCloud, TakesOnlyValidAndNewerSettings) {
    const std::string theirs = settings(200), ours = settings(100), written = settings(1);
    const struct {
        const char* cloudTime;
        const char* localTime;
        std::string text, fails, heard;
        int stored;
        bool isSync;
    } cases[] = {
        {"200", "100", theirs, "", "newer", 200, true},
        {"200", "", theirs, "", "newer", 200, true},
        {"200", "x", theirs, "", "newer", 200, true},
        {"200", "200", theirs, "", "nothing", 1, true},
        {"", "", theirs, "", "nothing", 1, true},
        {"x", "100", theirs, "", "nothing", 1, true},
        {"100", "200", theirs, "", "nothing", 1, true},
        {"200", "100", "", "", "nothing", 1, true},
        {"200", "100", theirs.substr(0, 200), "", "nothing", 1, true},
        {"200", "100", theirs, "option_timestamp", "failure", 1, false},
        {"200", "100", theirs, "option_0", "failure", 1, true},
    };
    Device device;
    for (const auto& one : cases) {
        device.reset();
        device.handler.SaveOptions(0, ours, false);
        EXPECT_EQ(device.cloud.calls, "");
        EXPECT_FALSE(Preferences::has("option_timestamp"));
        Preferences::set("option_timestamp", one.localTime);
        device.cloud.texts = {{"option_timestamp", one.cloudTime}, {"option_0", one.text}};
        device.cloud.fails = one.fails;
        EXPECT_EQ(device.pull(written), one.heard);
        EXPECT_EQ(device.stored(), one.stored);
        EXPECT_EQ(OptionsFileHandler_Mobile::isSync, one.isSync);
        if (one.heard != "newer") continue;

        // Until the game has read the newer settings, it must still know that they exist.
        EXPECT_EQ(Preferences::text("option_timestamp"), one.localTime);
        device.handler.SaveOptions(0, written, false);
        EXPECT_EQ(numberIn(device.handler.LoadOptions(0, false)), 200);
        device.handler.SaveOptions(0, written, false);
        EXPECT_EQ(device.stored(), 1);
    }
}

TEST(OptionsCloud, UploadsTheNewestSettingsOfProfileZero) {
    Device device;
    OptionsFileHandler_Mobile::forceComplete();
    for (const int first : {0, 1})  // a new device can't know yet whether there is something better
        device.handler.SaveOptions(0, settings(first), false);
    device.handler.SaveOptions(3, settings(3), false);
    device.frames(5);
    EXPECT_FALSE(Preferences::has("option_timestamp"));
    EXPECT_EQ(device.cloud.calls, "");
    EXPECT_EQ(device.pull(), "nothing");
    device.cloud.calls.clear();

    device.handler.SaveOptions(0, settings(1), false);
    EXPECT_EQ(device.stored(), 1);
    EXPECT_TRUE(Preferences::has("option_timestamp"));
    device.frames(5);
    EXPECT_EQ(device.cloud.calls, "synchronize option_0 option_timestamp synchronize ");
    EXPECT_EQ(device.cloud.texts["option_timestamp"], Preferences::text("option_timestamp"));

    device.cloud.isBusy = true;  // with another transfer
    for (int i = 2; i < 5; ++i) {
        device.handler.SaveOptions(0, settings(i), false);
        device.frames();
    }
    EXPECT_EQ(numberIn(device.cloud.texts["option_0"]), 1);
    device.cloud.isBusy = false;
    device.frames(5);
    EXPECT_EQ(numberIn(device.cloud.texts["option_0"]), 4);
    EXPECT_EQ(device.cloud.texts["option_timestamp"], Preferences::text("option_timestamp"));
}

TEST(OptionsCloud, MergesSettingsStoredByAnotherDevice) {
    Device device;
    std::string heard;
    Engine::Tasks::start(Device::boot(heard, [](const std::string& text, const std::string& other) {
        return settings(numberIn(text) + numberIn(other));
    }));
    device.frames(10);
    device.handler.SaveOptions(0, settings(1), false);
    device.frames(10);
    EXPECT_EQ(numberIn(device.cloud.texts["option_0"]), 1);

    device.cloud.texts = {{"option_timestamp", "900000000000000000"}, {"option_0", settings(200)}};
    device.handler.SaveOptions(0, settings(2), false);
    device.frames(10);
    EXPECT_EQ(numberIn(device.cloud.texts["option_0"]), 202);
    EXPECT_EQ(device.stored(), 2);  // the running game knows only its own settings
}

TEST(OptionsCloud, KeepsUnreadableSettings) {
    Device device;
    const std::string theirs = settings(200), ours = settings(1),
                      damaged = ours.substr(0, 200) + "?" + ours.substr(201);
    device.handler.SaveOptions(0, ours, false);
    EXPECT_EQ(device.pull(), "nothing");
    Engine::Files::write("gamesystem_0.save", damaged);
    OptionsFileHandler_Mobile::isSync = false;  // simulates the next start
    EXPECT_TRUE(device.handler.LoadOptions(0, false).isMissing());
    EXPECT_EQ(Engine::Files::read("gamesystem_0-1.damaged"), damaged);
    device.handler.SaveOptions(0, settings(2), false);  // as a first start writes
    device.cloud.texts = {{"option_timestamp", "200"}, {"option_0", theirs}};
    EXPECT_EQ(device.pull(), "newer");
    EXPECT_EQ(device.stored(), 200);
    EXPECT_EQ(numberIn(Engine::Files::read("gamesystem_0.save.previous").value_or("")), 2);

    // Simulate a failing disk.
    namespace fs = std::filesystem;
    const fs::path file = OptionsFileHandler_Mobile::GetFilePath(0), away = file.string() + ".away";
    EXPECT_EQ(numberIn(device.handler.LoadOptions(0, false)), 200);
    fs::rename(file, away);
    fs::create_symlink("/proc/self/mem", file);
    EXPECT_TRUE(device.handler.LoadOptions(0, false).isMissing());
    device.handler.SaveOptions(0, settings(3), false);
    EXPECT_TRUE(fs::is_symlink(file));
    fs::rename(away, file);
    EXPECT_EQ(numberIn(device.handler.LoadOptions(0, false)), 200);
    device.handler.SaveOptions(0, settings(3), false);
    EXPECT_EQ(device.stored(), 3);
}
