/*
 * Loads a settings asset that names a few fields and checks that these are read while others keep
 * the defaults of their class, within entries of a list too.
 */
#include "TestGame.h"
#include "engine/files/Assets.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

TEST(Managers, SettingsComeFromDataAndKeepTheirDefaults) {
    // The class has to be known by the name in the JSON before the asset is loaded.
    Engine::Classes::all().add<SettingsManager>();
    TestGame game(TestGame::Content{{"settings.json", R"({"class": "SettingsManager", "movementMethod": "None",
        "players": [{"ID": 3, "isDefault": true}], "saveLabels": {"defaultSaveLabel": "Slot"}})"}});
    const auto* settings = Engine::Assets::load<SettingsManager>("settings");
    ASSERT_TRUE(settings);
    EXPECT_EQ(settings->movementMethod, MovementMethod::None);
    EXPECT_EQ(settings->maxSaves, 5);
    ASSERT_EQ(settings->players.size(), 1u);
    EXPECT_EQ(settings->players[0].ID, 3);
    EXPECT_TRUE(settings->players[0].useSceneDefaultPlayerStart);
    EXPECT_EQ(settings->saveLabels.GetTranslatableString(0), "Slot");
    EXPECT_EQ(settings->saveLabels.GetTranslationID(2), -1);
    EXPECT_TRUE(game.log.empty());
}
