/*
 * Checks how the managers and the scene's settings answer once their data is loaded. Every test
 * builds a VekGame from JSON fragments, opens the scene "Room" and then reaches the live objects
 * through KickStarter. Several tests change a field on these shared objects and ask again, so the
 * order of steps within a test matters.
 */
#include "engine/core/ClassOf.h"
#include "engine/files/Assets.h"
#include "vekworks/VekGame.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/References.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;

// Only a label and a player ID are given, so the translation ID -1, the scene's default start and
// the 5 saves must come from the defaults. The empty log shows that left-out fields aren't
// reported.
TEST(Managers, MissingFieldsKeepTheirDefaults) {
    VekGame game({}, R"("saveLabels": {"defaultSaveLabel": "Slot"}, "players": [{"ID": 3}])");
    game.open("Room");
    const SettingsManager& settings = KickStarter::settingsManager();
    EXPECT_EQ(settings.saveLabels.GetTranslatableString(0), "Slot");
    EXPECT_EQ(settings.saveLabels.GetTranslationID(2), -1);
    EXPECT_TRUE(settings.players.at(0).useSceneDefaultPlayerStart);
    EXPECT_EQ(settings.maxSaves, 5);
    EXPECT_TRUE(game.log.empty());
}

// AssignManagers() changes what will be looked up next, not what is in use: maxSaves stays 5 until
// ClearManagerCache() drops the cached manager, and is 9 afterwards. A package that names no
// manager gets a message of its own.
TEST(Managers, PackageReplacesOnlyItsOwnManagers) {
    VekGame game({{"packages/Two.json", R"({"class": "ManagerPackage", "settingsManager": "managers/other",
                      "speechManager": "managers/speech"})"},
                  {"packages/None.json", R"({"class": "ManagerPackage"})"},
                  {"managers/other.json", R"({"class": "SettingsManager", "maxSaves": 9})"}});
    game.open("Room");
    auto* two = Engine::Assets::load<ManagerPackage>("packages/Two");
    two->AssignManagers();
    EXPECT_EQ(game.messages.back(), "Two - (2) Managers assigned.");
    EXPECT_FALSE(two->IsFullyAssigned());
    EXPECT_EQ(KickStarter::settingsManager().maxSaves, 5) << "what is in use stays";
    KickStarter::ClearManagerCache();
    EXPECT_EQ(KickStarter::settingsManager().maxSaves, 9);
    Engine::Assets::load<ManagerPackage>("packages/None")->AssignManagers();
    EXPECT_EQ(game.messages.back(), "None No Mangers assigned.");
}

// Without player switching the IDs in the list don't count: the default ID is 0 and looking for 4
// finds nothing, though the entry marked as default can still be fetched. Once switching is
// allowed, 4 is found, and 2 counts as empty because it has no playerOb.
TEST(Managers, FindPlayersWithAndWithoutPlayerSwitching) {
    VekGame game({{"templates/Ida.json",
                   R"({"class": "Template", "object": {"name": "Ida", "components": [{"class": "Player"}]}})"}},
                 R"("players": [{"ID": 2}, {"ID": 4, "isDefault": true, "playerOb": "templates/Ida"}])");
    game.open("Room");
    SettingsManager& settings = KickStarter::settingsManager();
    EXPECT_EQ(settings.GetDefaultPlayerID(), 0);
    EXPECT_EQ(settings.GetPlayerPrefab(4), nullptr);
    EXPECT_EQ(settings.GetDefaultPlayerPrefab()->ID, 4);
    settings.playerSwitching = PlayerSwitching::Allow;
    EXPECT_EQ(settings.GetDefaultPlayerID(), 4);
    EXPECT_EQ(settings.GetEmptyPlayerID(), 2);
    EXPECT_EQ(settings.GetPlayerPrefab(4)->ID, 4);
    EXPECT_TRUE(settings.GetDefaultPlayer());
    settings.players[1].isDefault = false;
    EXPECT_FALSE(settings.GetDefaultPlayer());
    EXPECT_EQ(game.messages.back(), "Cannot find default player!");
    EXPECT_TRUE(settings.SavePrefix().starts_with("game-test-")) << "the folder that holds the content";
}

// The pop-up labels do hold an entry with ID 0, and it still isn't returned, so 0 means "none" to
// callers.
TEST(Managers, VariablesAndTheirLabelsAreFoundById) {
    VekGame game({{"managers/variables.json", R"({"class": "VariablesManager", "vars": [{"id": 3, "label": "Lamp"}],
                      "popUpLabelData": [{"id": 0}, {"id": 1}]})"}},
                 "");
    game.open("Room");
    EXPECT_EQ(KickStarter::variablesManager().GetVariable(3)->label, "Lamp");
    EXPECT_EQ(KickStarter::variablesManager().GetPopUpLabelData(0), nullptr);
    EXPECT_TRUE(KickStarter::variablesManager().GetPopUpLabelData(1));
}

// InventoryInteractions() returns what applies and not the stored field: Multiple has no effect
// here until the interaction method is ChooseHotspotThenInteraction.
TEST(Managers, EffectiveSettingsDependOnOthers) {
    VekGame game({}, R"("inputMethod": "TouchScreen", "inventoryInteractions": "Multiple")");
    game.open("Room");
    SettingsManager& settings = KickStarter::settingsManager();
    EXPECT_EQ(settings.InventoryInteractions(), InventoryInteractions::Single);
    settings.interactionMethod = Vek_InteractionMethod::ChooseHotspotThenInteraction;
    EXPECT_EQ(settings.InventoryInteractions(), InventoryInteractions::Multiple);

    EXPECT_FLOAT_EQ(settings.GetDestinationThreshold(), 0.3f);
    settings.destinationAccuracy = 1.5f;
    // At an accuracy of 1.5 the result is exactly the 0.2 that is passed in.
    EXPECT_FLOAT_EQ(settings.GetDestinationThreshold(0.2f), 0.2f);
    settings.selectInteractions = SelectInteractions::CyclingCursorAndClickingHotspot;
    // Touch comes first because said() also finds older messages: the refusal logged in the mouse
    // pass would make a later touch pass fail.
    for (const InputMethod method : {InputMethod::TouchScreen, InputMethod::MouseAndKeyboard}) {
        const bool isTouch = method == InputMethod::TouchScreen;
        settings.inputMethod = method;
        EXPECT_EQ(settings.SelectInteractionMethod(),
                  isTouch ? SelectInteractions::ClickingMenu : settings.selectInteractions);
        EXPECT_EQ(settings.CanSelectItems(true), isTouch);  // otherwise the interaction cycle includes them
        EXPECT_EQ(game.said("Inventory items cannot be selected").empty(), isTouch);
        EXPECT_EQ(settings.CanClickOffInteractionMenu(), isTouch);
    }
}

TEST(Managers, OlderMenuDataIsConvertedOnce) {
    VekGame game({}, R"("inputMethod": "TouchScreen")");
    game.open("Room");
    MenuManager& menus = KickStarter::menuManager();
    // The first call converts and leaves the flag off for a touch screen; the second must not
    // overwrite a choice made since.
    menus.Upgrade();
    EXPECT_FALSE(menus.keyboardControlWhenPaused);
    menus.keyboardControlWhenPaused = true;
    menus.Upgrade();
    EXPECT_TRUE(menus.keyboardControlWhenPaused) << "only once";
}

namespace {

// Found by the manager through its registered name. The answer of is2D() shows that it has really
// been put to use.
class Compass : public NavigationEngine {
public:
    OBJECT_CLASS(Compass)
    bool is2D() const override { return true; }
};

}

TEST(Managers, SceneSelectsItsNavigationClass) {
    // The class has to be registered before ResetEngine() can create it from its name.
    Engine::Classes::all().add<Compass>();
    VekGame game;
    game.open("Room");
    auto& navigation = KickStarter::sceneSettings()->object().add<NavigationManager>();
    KickStarter::sceneSettings()->navigationMethod = Vek_NavigationMethod::Custom;
    navigation.ResetEngine();
    EXPECT_NE(game.said("Could not initialise navigation"), "");
    KickStarter::sceneSettings()->customNavigationClass = "Compass";
    navigation.ResetEngine();
    EXPECT_TRUE(navigation.Is2D());
    const NavigationEngine* first = navigation.navigationEngine.get();
    // Nothing has changed since the last call, so the engine is kept rather than built anew.
    navigation.ResetEngine();
    EXPECT_EQ(navigation.navigationEngine.get(), first);
}

TEST(Managers, SceneAttributesAreFoundById) {
    VekGame game;
    game.open("Room");
    SceneSettings& scene = *KickStarter::sceneSettings();
    // The first attribute really has the ID -1, yet asking for -1 must give null. A hit is a
    // pointer into this vector, not a copy.
    scene.attributes = {InvVar(-1, VariableType::Integer), InvVar(4, VariableType::String)};
    EXPECT_EQ(scene.GetAttribute(4), &scene.attributes[1]);
    EXPECT_EQ(scene.GetAttribute(3), nullptr);
    EXPECT_EQ(scene.GetAttribute(-1), nullptr);
}
