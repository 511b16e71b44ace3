#include <gtest/gtest.h>

#include <fstream>

#include "Environment.h"
#include "OwnFolder.h"
#include "TestGame.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/input/SystemInput.h"
#include "game/online/SocialService.h"
#include "game/settings/SettingManager.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/Classes.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Qarn;

namespace {

/// Starts the sample case as a player does.
struct Start {
    explicit Start(const std::string& data, const PlayerServices::Setup& services)
        : loop({.content = SOURCE_DIR "/content", .data = data, .width = 64, .height = 36, .headless = true}) {
        PlayerServices::setup = services;
        SocialService::setup();
        Vek::Options::optionsData.reset();
        Bootup::Bootup::isFirstBoot_g = true;
        Vek::OptionsFileHandler_Mobile::isSync = Vek::SaveFileHandler_Mobile::isSync_g_ = false;
        Engine::Scenes::open("Bootup");
    }
    ~Start() {
        SocialService::clear();
        PlayerServices::setup = {};
        Vek::CloudStore::current = nullptr;
    }
    bool comesTo(const std::string& scene, float seconds) {
        for (int frame = 0; frame < int(seconds * 60) && Engine::Scenes::active().name() != scene; ++frame)
            loop.frame();
        return Engine::Scenes::active().name() == scene;
    }
    /// Goes past the logo and the notice, and through a title button into a scene.
    bool plays(const char* entry, const std::string& scene) {
        for (int i = 0; i < 100 && Engine::Scenes::active().name() != "0_Title"; ++i) {
            for (const auto phase : {Engine::Touch::Phase::Began, Engine::Touch::Phase::Ended}) {
                Engine::Input::feedTouch(0, phase, {5, 5});
                loop.frames(5);
            }
        }
        loop.frames(10);
        Engine::SceneObject* found = Engine::Scenes::findObject("Title/Entries/" + std::string(entry));
        if (!found) return false;
        found->get<Engine::Button>()->click();
        return comesTo(scene, 3);
    }
    bool begins() { return plays("New", "1_1_EndOfTheLine_Search"); }
    bool goesOn(const std::string& scene = "1_1_EndOfTheLine_Search") { return plays("Button_load", scene); }
    bool maySkip() {
        loop.frames(2);
        return Engine::Scenes::findAll<SystemInput>().at(0)->isInput;
    }
    Engine::Loop loop;
};

void registerAll() {
    Vek::registerClasses();
    registerGame();
}

}

TEST(Boot, StartsDespiteCloudFailures) {
    registerAll();
    const OwnFolder rubbish;
    for (const char* file : {"option_0.text", "option_timestamp.text", "save_0.text", "save_timestamp.text"})
        std::ofstream(rubbish.path + "/" + file) << "99999999999999999";
    const struct {
        const char* what;
        PlayerServices::Setup services;
    } cases[] = {{"no account", {}},
                 {"no network", {.folder = rubbish.path, .network = PlayerServices::Network::None}},
                 {"refused", {.folder = rubbish.path, .refusesSignIn = true}},
                 {"no answer from the cloud", {.folder = rubbish.path, .failsToSynchronize = true}},
                 {"silence", {.folder = rubbish.path, .delay = 1000}},
                 {"rubbish", {.folder = rubbish.path}}};
    for (const auto& [what, services] : cases) {
        SCOPED_TRACE(what);
        const OwnFolder data;
        Start game(data.path, services);
        EXPECT_TRUE(game.comesTo("0_Logo", 7));
        EXPECT_TRUE(game.comesTo("0_Opening_5_Attension", 5));
        EXPECT_FALSE(game.maySkip());  // this is a new player
        EXPECT_TRUE(game.begins());
    }
}

TEST(Boot, SyncsSaveAndLibraryToAnotherDevice) {
    registerAll();
    const OwnFolder cloud, first;
    std::optional<std::string> autosave;
    {
        Start game(first.path, {.folder = cloud.path});
        ASSERT_TRUE(game.begins());
        game.loop.frames(120);
        SettingManager::s_Instance()->AddDatabaseId(7);
        SettingManager::s_Instance()->Flush();
        Vek::SaveSystem::SaveAutoSave();
        Vek::Options::SetLanguage(int(LocalizeLanguage::Deutsch));
        Vek::SaveSystem::SaveAutoSave();
        game.loop.frames(120);
        autosave = Engine::Files::read("TwentyFifthHour_0.save");
        ASSERT_TRUE(autosave);
    }
    const struct {
        float delay;
        bool beganOffline;
    } cases[] = {{0, false}, {1, false}, {0.3f, true}};
    for (const auto& [delay, beganOffline] : cases) {
        const OwnFolder data;
        if (beganOffline) {  // an unplayed game doesn't count as newer
            Start game(data.path, {.folder = cloud.path, .network = PlayerServices::Network::None});
            ASSERT_TRUE(game.begins());
            game.loop.frames(120);
            SettingManager::s_Instance()->AddDatabaseId(8);
            SettingManager::s_Instance()->Flush();
            for (int door = 0; door < 2; ++door) {
                Vek::SaveSystem::SaveAutoSave();
                game.loop.frames(60);
            }
        }
        Start game(data.path, {.folder = cloud.path, .delay = delay});
        ASSERT_TRUE(game.comesTo("0_Logo", 2 + 3 * delay));
        game.loop.frames(2);
        EXPECT_EQ(Engine::Files::read("TwentyFifthHour_0.save"), autosave);
        EXPECT_EQ(Vek::SaveSystem::DoesSaveExist(1), beganOffline);
        const std::vector<int> joined = beganOffline ? std::vector{7, 8} : std::vector{7};
        EXPECT_EQ(SettingManager::s_Instance()->GetCurrentLibraryData().databaseIds, joined);
        EXPECT_NE(Vek::Options::GetLanguage(), int(LocalizeLanguage::Deutsch));  // each device has its own
    }
}

TEST(Boot, StartsWithDamagedSavesAndBacksThemUp) {
    registerAll();
    const OwnFolder cloud, sound;
    {
        Start game(sound.path, {.folder = cloud.path});
        ASSERT_TRUE(game.begins());
        game.loop.frames(120);
        SettingManager::s_Instance()->AddDatabaseId(7);
        SettingManager::s_Instance()->Flush();
        Vek::SaveSystem::SaveAutoSave();
        game.loop.frames(120);
    }
    for (const char* name : {"TwentyFifthHour_0", "gamesystem_0"}) {
        const std::string text = Engine::Files::readPath(sound.path + "/" + name + ".save").value();
        const std::string damages[] = {"", "rubbish", text.substr(0, text.size() / 2),
                                       text.substr(0, 300) + "?" + text.substr(301),
                                       text.substr(0, 120) + (text[120] == 'Q' ? 'R' : 'Q') + text.substr(121)};
        for (const std::string& damaged : damages)
            for (const bool isOnline : {true, false}) {
                SCOPED_TRACE(name + std::string(isOnline ? " online: " : " offline: ") + damaged.substr(0, 20));
                const OwnFolder data;
                std::filesystem::copy(sound.path, data.path, std::filesystem::copy_options::recursive);
                std::ofstream(data.path + "/" + name + ".save") << damaged;
                Start game(data.path, {.folder = isOnline ? cloud.path : ""});
                ASSERT_TRUE(isOnline || std::string_view(name) != "TwentyFifthHour_0" ? game.goesOn()
                                                                                      : game.begins());
                EXPECT_EQ(Engine::Files::read(name + std::string("-1.damaged")), damaged);
                const bool hasLibrary = isOnline || std::string_view(name) != "gamesystem_0";
                EXPECT_EQ(SettingManager::s_Instance()->GetCurrentLibraryData().databaseIds.size(),
                          hasLibrary ? 1u : 0u);
            }
    }
}

TEST(Boot, ReturnsToLogoWhenAutosaveFailsToLoad) {
    registerAll();
    const OwnFolder data;
    {
        Start game(data.path, {});
        ASSERT_TRUE(game.begins());
        game.loop.frames(120);
        Vek::SaveSystem::SaveAutoSave();
        game.loop.frames(60);
    }
    Start game(data.path, {});
    ASSERT_TRUE(game.comesTo("0_Title", 20));
    game.loop.frames(60);
    std::ofstream(data.path + "/TwentyFifthHour_0.save") << "rubbish";
    const auto press = [&](const char* path) {
        Engine::SceneObject* found = Engine::Scenes::findObject(path);
        if (found) found->get<Engine::Button>()->click();
        return found != nullptr;
    };
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(press("Title/Entries/Button_load"));
        game.loop.frames(70);
    }
    const Engine::SceneObject* text = Engine::Scenes::findObject("Error/All/Paper/Text/View/Content/Label");
    ASSERT_TRUE(text);
    EXPECT_NE(text->get<Engine::Label>()->text.find("E1000"), std::string::npos);
    ASSERT_TRUE(press("Error/All/Paper/Close"));
    EXPECT_TRUE(game.comesTo("0_Logo", 1));
    EXPECT_TRUE(game.comesTo("0_Title", 20));
    game.loop.frames(120);
    EXPECT_EQ(Engine::Scenes::active().name(), "0_Title");
    EXPECT_FALSE(Engine::Scenes::findObject("Error"));
}

TEST(Boot, ContinuesFromADemoSave) {
    registerAll();
    std::optional<std::string> save;
    {
        const OwnFolder demo;
        Start game(demo.path, {});
        ASSERT_TRUE(game.begins());
        Vek::KickStarter::sceneChanger().ChangeScene("1_2_WaitingRoom_Search", true);
        ASSERT_TRUE(game.comesTo("1_2_WaitingRoom_Search", 3));
        game.loop.frames(300);  // the chapter title is shown first
        Vek::SaveSystem::SaveAutoSave();
        game.loop.frames(60);
        save = Engine::Files::read("TwentyFifthHour_0.save");
    }
    const OwnFolder data;
    std::ofstream(data.path + "/TwentyFifthHourTrial_0.save") << save.value();
    Start game(data.path, {});
    ASSERT_TRUE(game.comesTo("0_Opening_5_Attension", 8));
    EXPECT_TRUE(game.maySkip());
    EXPECT_TRUE(game.goesOn("1_2_WaitingRoom_Search"));
}

TEST(Boot, UploadsOfflineProgressAfterReconnecting) {
    registerAll();
    const OwnFolder cloud, data;
    Start game(data.path, {.folder = cloud.path});
    ASSERT_TRUE(game.begins());
    game.loop.frames(120);
    PlayerServices::setup.network = PlayerServices::Network::None;
    game.loop.frames(30);
    const std::string before = PlayerServices::text("option_0");
    constexpr int entries[] = {22, 23};  // of the library, which is part of the options
    for (const int item : entries) Vek::KickStarter::runtimeInventory().Add(item);
    game.loop.frames(60);
    EXPECT_EQ(PlayerServices::text("option_0"), before);
    PlayerServices::setup.network = PlayerServices::Network::Local;
    game.loop.frames(60);
    Vek::SaveSystem::SaveAutoSave();  // while the player is being signed in again
    game.loop.frames(600);
    EXPECT_EQ(PlayerServices::text("option_0"), Engine::Files::read("gamesystem_0.save"));
    EXPECT_EQ(PlayerServices::text("save_0"), Engine::Files::read("TwentyFifthHour_0.save"));
}

/// The device has no place for saves, so nothing but the engine and the texts can run.
TEST(FolderNotice, SpeaksTheLanguageOfTheDevice) {
    registerAll();
    TestGame game({{"speech.json",
                    R"({"class": "SpeechManager", "languages": [{"code": "en"}, {"code": "de"}, {"code": "nl"}],
            "lines": [{"lineID": 25645, "text": "It is taken", "translationText": ["Er ist belegt"]}]})"},
                   {"scenes/Notice.json",
                    R"({"objects": [{"name": "Notice", "components": [{"class": "FolderNotice", "speech": "speech",
            "words": ["Words"]}]}, {"name": "Words", "components": [{"class": "Label"}]}]})"}});
    const Environment region("LANG"), language("LANGUAGE");
    language.unset();
    for (const auto& [device, words] : {std::pair("de_DE.UTF-8", "Er ist belegt"),
                                        {"nl_NL.UTF-8", "It is taken"},
                                        {"it_IT.UTF-8", "It is taken"}}) {
        region.set(device);
        game.open("Notice");
        game.frames();
        EXPECT_EQ(Engine::Scenes::findObject("Words")->get<Engine::Label>()->text, words) << device;
    }
}
