/*
 * Puts an inventory item in the player's hand, clicks or combines with it, and checks which
 * message is heard, whether the item is still held and, for clicks, whether she sets off. The
 * rooms are built from JSON, and the answers are action lists that write comments, so a heard
 * phrase shows which list ran. A fresh game is made for each table row because settings go in at
 * construction, and the inventory is then reached through KickStarter, so a game must exist before
 * it is asked. Frames have to be run after input before the outcome is read.
 */
#include "engine/files/Assets.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"

using namespace Vek;

namespace {

/// A door that the key in Mara's hand fits, a wall that it doesn't, and a floor to walk on.
struct KeyGame : HotspotGame {
    // The case's settings are listed after the common ones and reach the game before it starts.
    // The door lists item 1 in its invButtons, so the key gets "Open" there; the wall lists
    // nothing, so the key falls through to the manager's unhandledHotspot list, "lists/no". Both
    // do without walking, which keeps Mara still unless the floor was clicked.
    explicit KeyGame(const std::string& settings)
        : HotspotGame(
              listed({thing("Door", -2, R"("provideLookInteraction": true, "lookButton": {"interaction": "Look"},
                  "provideInvInteraction": true, "invButtons": [{"invID": 1, "interaction": "Open"}])",
                            R"("playerAction": "DoNothing")"),
                      thing("Wall", 2, "", R"("playerAction": "DoNothing")"), saying("Open", "the door opens"),
                      saying("Look", "a heavy door"),
                      R"({"name": "Floor", "layer": "NavMesh", "components": [{"class": "NavigationMesh"},
                          {"class": "PolygonShape", "paths": [[[-7, -1], [5, -1], [5, 0.5], [-7, 0.5]]]}]})"}),
              listed({R"("inputMethod": "MouseAndKeyboard", "movementMethod": "PointAndClick",
                  "navMeshLayer": "NavMesh")",
                      settings}),
              {{"managers/inventory.json", R"({"class": "InventoryManager", "unhandledHotspot": "lists/no",
                   "items": [{"id": 1, "label": "key", "carryOnStart": true, "count": 1, "lookActionList": "lists/key"},
                       {"id": 2, "label": "lamp", "carryOnStart": true, "count": 1},
                       {"id": 3, "label": "box", "carryOnStart": true, "count": 1,
                        "combineInteractions": [{"combineID": 1, "actionList": "lists/key"}]}]})"},
               {"lists/no.json", R"({"class": "ActionListAsset", "actions": [
                   {"class": "ActionComment", "commentText": "that does not work"}]})"},
               {"lists/key.json", R"({"class": "ActionListAsset", "actions": [
                   {"class": "ActionComment", "commentText": "a small key"}]})"}}) {
        // The floor is an object of the scene, so it can be looked up and made the nav mesh only
        // once the base class has built the room.
        KickStarter::sceneSettings()->SetNavMesh(*Engine::Scenes::findObject("Floor")->get<NavigationMesh>());
        // Tests start with the key already in use mode, so their first click is one with an item
        // in hand.
        KickStarter::runtimeInventory().SelectItemByID(1, SelectItemMode::Use);
    }
    static std::string saying(const char* name, const char* text) {
        return filled(R"({"name": "$1", "components": [{"class": "Interaction", "actions": [
            {"class": "ActionComment", "commentText": "$2"}]}]})",
                      name, text);
    }
    // Points first and presses three frames later, so that the game has seen the pointer at the
    // place before the button goes down. The last ten frames let the answering list run or Mara
    // take her first steps.
    void click(Engine::Vector2 place, int button) {
        Engine::Input::feedMouse(Finger::onScreen({place, 0}));
        frames(3);
        Engine::Input::feedMouseButton(button, true);
        frames(2);
        Engine::Input::feedMouseButton(button, false);
        frames(10);
    }
    // An empty hand gives an empty string, so callers can compare without a null check.
    static std::string inHand() {
        const InvItem* item = KickStarter::runtimeInventory().SelectedItem();
        return item ? item->label : "";
    }
};

// World positions. The point at (3, 0) is inside the floor, which spans -7 to 5 across and -1 to
// 0.5 up; the other two, at height 2, are above it.
constexpr Engine::Vector2 door{-2, 2}, wall{2, 2}, elsewhere{3, 0};
constexpr int left = 0, right = 1;

}

TEST(ItemsInHand, ClicksUseThemOrPutThemAwayAsConfigured) {
    const std::string chosen = R"("interactionMethod": "ChooseInteractionThenHotspot")";
    // Empty settings mean the defaults. The rows come in pairs that differ in one option: a left
    // click on the wall puts the key away by default and keeps it with inventoryDisableUnhandled
    // off, while inventoryDisableDefined off makes no difference there, as the wall has no answer
    // of its own. In the last two rows a right click that "DoesNothing" still empties the hand
    // until cycleInventoryCursors is off too.
    const struct {
        std::string settings;
        Engine::Vector2 place;
        int button;
        // The one phrase that must be heard; empty if the click must stay silent.
        const char* heard;
        bool isInHand, walks;
    } cases[]{
        {"", door, left, "the door opens", false, false},
        {R"("inventoryDisableDefined": false)", door, left, "the door opens", true, false},
        {"", wall, left, "that does not work", false, false},
        {R"("inventoryDisableUnhandled": false)", wall, left, "that does not work", true, false},
        {R"("inventoryDisableDefined": false)", wall, left, "that does not work", false, false},
        {"", elsewhere, left, "", true, true},
        {R"("inventoryDisableLeft": false)", elsewhere, left, "", false, false},
        {R"("inventoryDisableLeft": false, "canMoveWhenActive": true)", elsewhere, left, "", false, true},
        {"", door, right, "", false, false},
        {R"("rightClickInventory": "DoesNothing")", door, right, "", true, false},
        {R"("rightClickInventory": "ExaminesItem")", door, right, "a small key", true, false},
        {R"("rightClickInventory": "ExaminesHotspot")", door, right, "a heavy door", true, false},
        {chosen, door, left, "the door opens", false, false},
        {listed({chosen, R"("inventoryDisableDefined": false)"}), door, left, "the door opens", true, false},
        {listed({chosen, R"("inventoryDisableUnhandled": false)"}), wall, left, "that does not work", true, false},
        {listed({chosen, R"("rightClickInventory": "DoesNothing")"}), door, right, "", false, false},
        {listed({chosen, R"("rightClickInventory": "DoesNothing", "cycleInventoryCursors": false)"}), door, right,
         "", true, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.settings + (one.button == left ? ", left click at " : ", right click at ") +
                     std::to_string(one.place.x));
        KeyGame game(one.settings);
        // Has to be read before the click, as walking is judged by how far she has got since.
        const float start = game.mara().transform().position().x;
        game.click(one.place, one.button);
        // Checks the absent phrases as well as the expected one, so a click that sets off two
        // answers fails. "is used" is expected in no row: a key in hand must not trigger the plain
        // use of a hotspot.
        for (const char* text : {"the door opens", "that does not work", "a small key", "a heavy door", "is used"})
            EXPECT_EQ(game.said(text) != "", text == std::string_view(one.heard)) << text;
        EXPECT_EQ(game.inHand(), one.isInHand ? "key" : "");
        // Counts movement to the right, which is where the clicked floor lies from her start.
        EXPECT_EQ(game.mara().transform().position().x > start, one.walks);
    }
}

// The unhandled answer selects the lamp while the default settings put the key away. The lamp must
// survive that, so putting away may not clear a selection the answer has just made.
TEST(ItemsInHand, AnAnswerCanGiveThePlayerAnother) {
    KeyGame game("");
    auto& answer = *Engine::Assets::load<ActionListAsset>("lists/no");
    // Changes the loaded asset in place, before the click makes the game run it.
    answer.actions.push_back(ActionInventorySelect::CreateNew_Select(2));
    game.click(wall, left);
    EXPECT_EQ(game.inHand(), "lamp");
}

// Box and key have a combination, defined on the box's side although the key is the one in hand.
// Lamp and key have none and count as unhandled, so the two options are tested apart.
TEST(ItemsInHand, CombinationsKeepThemAsConfigured) {
    const struct {
        const char* settings;
        int with;
        bool isInHand;
    } cases[]{{"", 3, false},
              {R"("inventoryDisableDefined": false)", 3, true},
              {"", 2, false},
              {R"("inventoryDisableUnhandled": false)", 2, true}};
    for (const auto& one : cases) {
        KeyGame game(one.settings);
        game.frames(2);
        RuntimeInventory& inventory = KickStarter::runtimeInventory();
        inventory.SelectedInstance()->Combine(inventory.GetInstance(one.with), false);
        game.frames(2);
        EXPECT_EQ(game.inHand(), one.isInHand ? "key" : "") << one.settings << " with item " << one.with;
    }
}

// The key is chosen for the door, then used up in a recipe while Mara is still walking there. On
// arrival the interaction must not run with an item she has lost.
TEST(ItemsInHand, AreNotUsedOnceTheyAreCraftedAwayOnTheWay) {
    HotspotGame game(HotspotGame::thing("Door", 6, R"("provideInvInteraction": true, "invButtons": [
                         {"interaction": "Door", "invID": 1, "playerAction": "WalkToMarker"}])"),
                     "", {{"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                         {"id": 1, "label": "key", "carryOnStart": true}, {"id": 2, "label": "string", "carryOnStart": true},
                         {"id": 3, "label": "pendant"}],
                         "recipes": [{"ingredients": [{"itemID": 1}, {"itemID": 2}], "resultID": 3}]})"}});
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.SelectItemByID(1);
    game.tap("Door");
    game.frames(20);
    // Without this the walk might be over already, and the silence at the end would prove nothing.
    ASSERT_TRUE(game.interaction().GetHotspotMovingTo());
    // Both ingredients must lie in the crafting collection for the recipe 1 + 2 = 3 to match.
    for (const int item : {1, 2}) inventory.CraftingInvCollection()->Add(inventory.GetInstance(item));
    PlayerMenus::CreateRecipe();
    game.frames(500);
    // The pendant isn't carried at the start, so having it shows that the crafting really took
    // place.
    EXPECT_TRUE(inventory.IsCarryingItem(3));
    EXPECT_EQ(game.said("Door is used"), "");
}
