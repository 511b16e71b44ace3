/*
 * Checks what is kept outside ordinary saves: player settings, completion, chapters and the
 * library of found items. The tests change variables or the inventory, let frames pass or call
 * Flush(), and then read the settings file through Home::stored() or start the game anew with
 * begin(), open() and start(). Others switch profiles, join the settings of two devices or feed in
 * broken entries. The rest covers the signs for slow and failed saves, the choice of language and
 * the cropping to 16:9.
 */
#include "game/settings/SettingManager.h"

#include "engine/core/ClassOf.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "game/LanguageRoom.h"
#include "game/data/Variables.h"
#include "game/settings/ClearProc.h"
#include "game/settings/Progress.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/speech/Language.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

namespace {

// These numbers have to match the ids in the content below.
constexpr int isClear = 63;
constexpr int messageSpeed = 68;
constexpr int weather = 80;
constexpr int place = 81;
// Both count chapters, but the first is kept in the settings file and the second is linked to the
// options data.
constexpr int chaptersOver = 82, inOptions = 121;

// Items
constexpr int rumour = 1;
// The kind decides where an item goes in the library: 1004 is listed under urbanLegend and 1007
// under database. The lamp has no kind and must not appear.
constexpr int entry = 2;
constexpr int lamp = 3;
constexpr int anotherRumour = 4;

const TestGame::Content content = {
    {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
        {"id": 24, "type": "Boolean", "label": "Question"}, {"id": 39, "type": "Boolean", "label": "Message"},
        {"id": 43, "type": "Boolean", "label": "WasLaunched", "link": "CustomScript"},
        {"id": 52, "type": "Boolean", "label": "HasLibrary", "link": "CustomScript"},
        {"id": 63, "type": "Boolean", "label": "IsClear", "link": "CustomScript"},
        {"id": 68, "type": "Float", "link": "CustomScript"},
        {"id": 80, "type": "PopUp", "popUps": ["rain", "snow", "fog"], "link": "CustomScript"},
        {"id": 81, "type": "Vector3", "link": "CustomScript"},
        {"id": 82, "type": "Integer", "label": "ChaptersOver", "link": "CustomScript"},
        {"id": 121, "type": "Integer", "label": "Chapters that are over", "link": "OptionsData"},
        {"id": 79, "type": "String", "label": "LibraryData", "link": "CustomScript"}]})"},
    {"managers/inventory.json",
     R"({"class": "InventoryManager", "invVars": [{"id": 3, "type": "Integer", "label": "kind"}], "items": [
        {"id": 1, "label": "Rumour", "vars": {"kind": 1004}}, {"id": 2, "label": "Entry", "vars": {"kind": 1007}},
        {"id": 3, "label": "Lamp"}, {"id": 4, "label": "Another rumour", "vars": {"kind": 1004}}]})"},
    {"managers/menu.json",
     R"({"class": "MenuManager", "hasUpgraded": true, "menus": [{"class": "Menu", "title": "Saving",
        "menuSource": "CanvasTemplate", "canvas": "saving", "rectTransformID": 1, "appearType": "Manual"},
        {"class": "Menu", "id": 1, "title": "SaveFailed", "menuSource": "CanvasTemplate", "canvas": "saving", "rectTransformID": 1,
         "appearType": "Manual", "showWhenPaused": true}]})"},
    {"saving.json",
     R"({"class": "Template", "object": {"name": "Saving", "components": [{"class": "Canvas"}], "children": [
        {"name": "Corner", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 1}]}]}})"}};

// A room whose setting manager has already run for some frames, with access to the settings file
// itself.
struct Home : LanguageRoom {
    explicit Home(const std::string& objects = R"({"name": "End", "components": [{"class": "ClearProc"}]})")
        : LanguageRoom(objects, content) {
        start();
    }
    // Split from the constructor so that a test can call it again after begin() and open(), and
    // look at the variables before the settings are restored.
    void start() {
        SettingManager::OnAfterSceneLoadRuntimeMethod();
        frames(12);
    }
    static SettingManager& settings() { return *SettingManager::s_Instance(); }
    static std::string stored(int variable) { return stored(std::to_string(variable)); }
    // Reads the file of profile 0 anew, whichever profile is active, so it shows what was written
    // and not what the variables hold. A missing file or entry gives "none".
    static std::string stored(const std::string& sought) {
        const SavedText text = OptionsFileHandler_Mobile().LoadOptions(0, false);
        const auto wrapper = Serializer::DeserializeObject<SettingManager::GVarSaveWrapper>(text);
        // An unreadable file leaves no wrapper, so the loop then runs over an empty list.
        for (const auto& [key, value] : wrapper ? wrapper->data : std::vector<SettingManager::GVarKeyValue>())
            if (key == sought) return value;
        return "none";
    }
    // Replaces the whole file, so entries that are not given are lost. A running manager must
    // restore them before its variables change.
    static void store(std::vector<SettingManager::GVarKeyValue> entries) {
        SettingManager::GVarSaveWrapper wrapper;
        wrapper.data = std::move(entries);
        OptionsFileHandler_Mobile().SaveOptions(0, Serializer::SerializeObject(wrapper, true), false);
    }
};

}

TEST(SettingManager, SavesCompletionEvenIfTheScreenCloses) {
    Home game;
    game.the<ClearProc>("End").SetClear();
    Engine::destroy(Engine::Scenes::findObject("End"));  // the screen closes while it waits
    // The variable is set at once but written some frames later. The wait has to outlast the
    // destroyed object, or the file would keep "False".
    game.frames(3);
    EXPECT_TRUE(GlobalVariables::GetBooleanValue(isClear));
    EXPECT_EQ(game.stored(isClear), "False");
    game.frames(6);
    EXPECT_EQ(game.stored(isClear), "True");
}

TEST(SettingManager, RestoresPlayerSettingsAtNextStart) {
    Home game;
    GlobalVariables::SetFloatValue(messageSpeed, 0.5f, true);
    GlobalVariables::SetPopupValue(weather, 2, true);
    GlobalVariables::SetVector3Value(place, {1, 2.5f, -3}, true);
    // The library lists the newest first, so rumour 1 and then 4 become "4,1".
    for (const int item : {rumour, lamp, entry, anotherRumour}) KickStarter::runtimeInventory().Add(item);
    game.settings().MarkItemAsRead(entry);
    // Writes now instead of after the usual delay, since the next start reads the file.
    game.settings().Flush();
    EXPECT_EQ(game.stored(weather), "2");
    Options::SetLanguage(int(LocalizeLanguage::Deutsch));

    game.begin();
    // The manager has not run for this start yet, so WasLaunched is still unset. start() has to
    // bring it back from the file.
    game.open("Room");
    EXPECT_FALSE(IsSet(Variable::WasLaunched));
    game.start();
    EXPECT_TRUE(IsSet(Variable::WasLaunched));
    EXPECT_EQ(Options::GetLanguage(),
              int(LocalizeLanguage::Deutsch));  // not the first start, which would use the device's language
    EXPECT_EQ(GlobalVariables::GetFloatValue(messageSpeed), 0.5f);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(weather), 2);
    EXPECT_EQ(GlobalVariables::GetVector3Value(place), Engine::Vector3(1, 2.5f, -3));
    EXPECT_EQ(game.settings().GetCurrentLibraryData().text(), "urbanLegend=4,1;database=2;read=2");
}

TEST(SettingManager, KeepsWhatEachProfileHasReached) {
    Home game;
    KickStarter::settingsManager().useProfiles = true;
    KickStarter::runtimeInventory().Add(rumour);
    const int second = Options::CreateProfile("Jun");  // takes the running game along
    SaveFile file;
    // Stands in for a finished save, which has to write the new profile's file as well.
    EventManager::Call_OnSave(FileAccessState::After, 0, &file);
    EXPECT_TRUE(OptionsFileHandler_Mobile().DoesProfileExist(second)) << "or the next start is the first one";
    // Goes to the second profile, which is active since it was created. Profile 0 must keep rumour
    // 1 alone, while the second has both.
    KickStarter::runtimeInventory().Add(anotherRumour);
    const auto found = [&] { return game.settings().GetCurrentLibraryData().urbanLegendIds; };
    Options::SwitchProfileID(0);
    EXPECT_EQ(found(), std::vector{rumour});
    GlobalVariables::SetIntegerValue(chaptersOver, 3, true);
    game.settings().Flush();
    // The 3 chapters belong to profile 0. A value that is not reset on switching would show up
    // here.
    Options::SwitchProfileID(second);
    EXPECT_EQ(found(), (std::vector{anotherRumour, rumour}));
    EXPECT_EQ(GlobalVariables::GetIntegerValue(chaptersOver), 0);
    Options::SwitchProfileID(0);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(chaptersOver), 3);

    const int third = Options::CreateProfile("Ada");
    // The third profile has no save of its own when it is left. On return it must start empty
    // instead of taking over the 3 chapters of profile 0.
    Options::SwitchProfileID(0);  // before anything is saved
    Options::SwitchProfileID(third);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(chaptersOver), 0);
    EXPECT_TRUE(found().empty());
}

TEST(SettingManager, KnowsTheChaptersThatOlderVersionsCounted) {
    Home game;
    // Sets the old counter in the options while the new one has no progress, so the next start has
    // to carry the 3 over.
    GlobalVariables::SetIntegerValue(inOptions, 3, true);
    game.begin();
    game.open("Room");
    game.start();
    EXPECT_EQ(GlobalVariables::GetIntegerValue(chaptersOver), 3);
    EXPECT_EQ(game.stored(chaptersOver), "3");
    GlobalVariables::SetIntegerValue(chaptersOver, 0, true);  // by a reset
    // Now the file holds a 0 of its own. The old counter still says 3, and it must not bring the
    // chapters back at the next start.
    game.settings().Flush();
    game.begin();
    game.open("Room");
    game.start();
    EXPECT_EQ(GlobalVariables::GetIntegerValue(chaptersOver), 0);
}

TEST(SettingManager, TakesProgressFromOtherDevicesUnlessItWasReset) {
    Home game;
    const auto settings = [](const std::vector<SettingManager::GVarKeyValue>& entries) {
        SettingManager::GVarSaveWrapper wrapper;
        wrapper.data = entries;
        return Serializer::SerializeObject(wrapper, true);
    };
    // Joins two settings texts, the newer first, and reads back chapters, completion, the reset
    // mark and the library, in this order. The file is emptied beforehand so that nothing from an
    // earlier call remains.
    const auto joined = [&](const std::string& newer, const std::string& older) {
        game.store({});
        OptionsFileHandler_Mobile().SaveOptions(0, Progress::Join(newer, older), false);
        return game.stored(chaptersOver) + " " + game.stored(isClear) + " " + game.stored("Reset") + " " +
               game.stored("LibraryData");
    };
    const std::string far =
        settings({{"63", "True"}, {"82", "3"}, {"LibraryData", "urbanLegend=1;database=;read="}});
    const std::string near =
        settings({{"63", "False"}, {"82", "1"}, {"LibraryData", "urbanLegend=4;database=;read="}});
    const std::string reset =
        settings({{"63", "False"}, {"82", "0"}, {"Reset", "5"}, {"LibraryData", "urbanLegend=;database=;read="}});
    // Each entry keeps the further progress, 3 of 3 and 1 chapters and True over False. The
    // libraries are merged with the newer one's items in front, so swapping the two changes the
    // order of 4 and 1 but nothing else.
    EXPECT_EQ(joined(near, far), "3 True none urbanLegend=4,1;database=;read=");
    EXPECT_EQ(joined(far, near), "3 True none urbanLegend=1,4;database=;read=");
    // The newer text carries a reset mark that the older one lacks, so the older progress is
    // dropped rather than merged.
    EXPECT_EQ(joined(reset, far), "0 False 5 urbanLegend=;database=;read=");
    EXPECT_EQ(joined(far, reset), "3 True 5 urbanLegend=1;database=;read=") << "it went on after the reset";
    // Joining equal texts must give the same text again, so that nothing seems to have changed.
    EXPECT_EQ(Progress::Join(far, far), far);
}

TEST(SettingManager, ForgetsTheLastScenesQuestionButNotTheNextOnesMessage) {
    Home game;
    // Both are set in the same way before the scene changes, so the difference below comes from
    // the manager.
    for (const int flag : {Variable::ConversationQuestionFlag, Variable::ConversationSystemWindowFlag})
        SetFlag(flag, true);
    game.open("Room");
    game.frames(2);
    EXPECT_FALSE(IsSet(Variable::ConversationQuestionFlag));
    EXPECT_TRUE(IsSet(Variable::ConversationSystemWindowFlag));
}

TEST(SettingManager, IgnoresUnreadableValues) {
    Home game;
    // Capitals do not matter for truth values, and a choice may be given by its label, so "fog"
    // becomes 2. The number and the vector with a missing part leave their variables at zero. In
    // the library, entries that are not positive numbers are skipped, the last "read" wins and
    // unknown parts are dropped.
    game.store({{"63", "TRUE"},
                {"68", "fast"},
                {"80", "fog"},
                {"81", "(1, 2)"},
                {"999", "1"},
                {"rubbish", "1"},
                {"LibraryData", "urbanLegend=5,x,,7,-1;database=;read=1;read=2;a=b=c;d"}});
    game.settings().RestoreAllGVarsFromCustomFile();
    EXPECT_TRUE(GlobalVariables::GetBooleanValue(isClear));
    EXPECT_EQ(GlobalVariables::GetFloatValue(messageSpeed), 0);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(weather), 2);
    EXPECT_EQ(GlobalVariables::GetVector3Value(place), Engine::Vector3(0));
    EXPECT_EQ(game.settings().GetCurrentLibraryData().text(), "urbanLegend=5,7;database=;read=2");
    game.settings().Flush();
    EXPECT_EQ(game.stored("999"), "1") << "a newer version of the game knows it";
}

TEST(SettingManager, CreatesTheLibraryFromTheAutosave) {
    Home game;
    for (const int item : {rumour, entry, anotherRumour}) KickStarter::runtimeInventory().Add(item);
    SaveSystem::SaveAutoSave();
    // Gives the autosave time to finish before the game is started anew.
    game.frames(30);
    // Without the settings file, the items have to come from the autosave. They keep their order,
    // newest first, and are written to a new file during start().
    Engine::Files::remove("gamesystem_0.save");

    game.begin();
    game.open("Room");
    game.start();
    EXPECT_EQ(game.settings().GetCurrentLibraryData().text(), "urbanLegend=4,1;database=2;read=");
    EXPECT_EQ(game.stored("LibraryData"), "urbanLegend=4,1;database=2;read=");
}

TEST(SettingManager, ShowsSlowAndFailedSaves) {
    Home game;
    const Menu* menu = PlayerMenus::GetMenuWithName("Saving");
    const Menu* failure = PlayerMenus::GetMenuWithName("SaveFailed");
    SaveFile file;
    // Pretends to save for the given number of frames and returns whether the sign was seen just
    // before the end. Afterwards it waits 120 frames, by which time the sign has to be gone.
    const auto save = [&](int frames, bool isFull = false) {
        EventManager::Call_OnSave(FileAccessState::Before, 0);
        game.frames(frames);
        const bool isSeen = menu->IsOn();
        EventManager::Call_OnSave(isFull ? FileAccessState::Fail : FileAccessState::After, 0, &file);
        game.frames(120);
        EXPECT_FALSE(menu->IsOn());
        return isSeen;
    };
    // A save of 15 frames is too short to be worth a sign, while one of 40 has to show it.
    EXPECT_FALSE(save(15));
    EXPECT_TRUE(save(40));
    // With the time scale at 0 the delay must still run out, so it cannot depend on scaled time.
    Engine::Time::setScale(0);
    EXPECT_TRUE(save(40)) << "in a pause";
    Engine::Time::setScale(1);

    // The sign for one save is still there as the next one begins.
    EventManager::Call_OnSave(FileAccessState::Before, 0);
    game.frames(60);
    EventManager::Call_OnSave(FileAccessState::After, 0, &file);
    game.frames(30);
    // The first save's sign is about to close while this one runs. Closing it must not hide the
    // sign for the second save.
    EXPECT_TRUE(save(120));

    // The player is told about failed saves, but not repeatedly, unless a save has succeeded in between.
    EXPECT_FALSE(failure->IsOn());
    // The first failure shows the message, and after 300 frames a second failure stays silent. The
    // successful save at the end makes the next round show it again, which is why the loop runs
    // twice.
    for (int i = 0; i < 2; ++i) {
        save(1, true);
        EXPECT_TRUE(failure->IsOn());
        game.frames(300);
        save(1, true);
        EXPECT_FALSE(failure->IsOn());
        save(1);
    }
}

TEST(SettingManager, UsesTheDeviceLanguage) {
    const struct {
        const char* device;
        // Hong Kong and Macau go with Taiwan, and Singapore with China. Unknown languages, an
        // empty name and a bare "zh" fall back to 1, as English does.
        int language;
    } cases[] = {{"ja", 0},    {"en-GB", 1}, {"zh-CN", 3},  {"zh-TW", 4}, {"zh", 1}, {"zh-HK", 4},
                 {"zh-MO", 4}, {"zh-SG", 3}, {"pt-BR", 11}, {"hi", 9},    {"nl", 1}, {"", 1}};
    for (const auto& [device, language] : cases)
        EXPECT_EQ(GameLanguage::IndexOf(GameLanguage::NameFor(device)), language) << device;
}

TEST(SettingManager, FindsTheDeviceLanguageByItsCode) {
    const struct {
        std::vector<std::string> codes;
        const char* device;
        // An exact code wins over an earlier one of the same language, so "pt-PT" skips "pt-BR".
        // Otherwise the main language is enough, as with "nl-BE". Failing that, English is taken
        // wherever it stands, and then the first entry. "iw" is the old code for "he". A list
        // without codes goes by the built-in order, in which Korean is 2.
        int language;
    } cases[] = {{{"en", "nl"}, "nl-BE", 1},
                 {{"en", "nl"}, "en-GB", 0},
                 {{"nl", "en"}, "de", 1},
                 {{"nl", "sv"}, "de", 0},
                 {{"en", "ru"}, "uk", 0},
                 {{"en", "zh-Hans", "zh-Hant"}, "zh-HK", 2},
                 {{"en", "zh-Hans", "zh-Hant"}, "zh", 1},
                 {{"en", "pt-BR", "pt-PT"}, "pt-PT", 2},
                 {{"", "nl"}, "nl", 1},
                 {{"en", "he"}, "iw", 1},
                 {{"", "", ""}, "ko", 2}};
    for (const auto& [codes, device, language] : cases) {
        std::vector<Language> languages(codes.size());
        for (size_t i = 0; i < codes.size(); ++i) languages[i].code = codes[i];
        EXPECT_EQ(GameLanguage::FirstOf(languages, device), language) << device << " of " << codes.front();
    }
    // No codes are given, so the built-in order applies and French is at 7. As that entry is
    // disabled, the choice falls back to English at 1.
    std::vector<Language> languages(13);
    languages[7].isDisabled = true;
    EXPECT_EQ(GameLanguage::FirstOf(languages, "fr"), 1) << "nobody can choose French";
}

TEST(SettingManager, CropsAnyScreenToSixteenByNine) {
    const struct {
        // The side that is too long is cut and rounded to the nearest pixel: 768 * 16 / 9 =
        // 1365.33 becomes 1365, and 1080 * 9 / 16 = 607.5 becomes 608.
        int width, height, croppedWidth, croppedHeight;
    } cases[] = {{2400, 1080, 1920, 1080},
                 {1920, 1200, 1920, 1080},
                 {1366, 768, 1365, 768},
                 {1080, 2400, 1080, 608},
                 {1280, 720, 1280, 720}};
    for (const auto& size : cases) {
        const Engine::Screen::Size cropped = SettingManager::CropTo16By9(size.width, size.height);
        EXPECT_EQ(cropped.width, size.croppedWidth);
        EXPECT_EQ(cropped.height, size.croppedHeight);
    }
}
