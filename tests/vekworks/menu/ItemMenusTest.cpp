/*
 * Tests the menu elements that show and move items: inventory boxes, the crafting grid and its
 * result, a label, a drag handle and a scrolling list. ThingsGame puts them into one menu next to
 * a chest, and GateGame offers the items that fit a hotspot. Taps and Pad have the same press(),
 * so one long story runs with a finger as well as with a controller. The tests compare what the
 * inventory and the chest hold with what the slots show; the drawn slots follow only after some
 * frames, so these come before such checks.
 */
#include "engine/input/Input.h"
#include "engine/play/VirtualPad.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "vekworks/Finger.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/ItemsGame.h"
#include "vekworks/MenusGame.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuDrag.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/menu/elements/MenuLabel.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

/// A menu with every element for items: the player's bag, a chest, the crafting grid and its result.
class ThingsGame : public MenusGame {
public:
    // The settings go to the game and bag into the Bag element, both as JSON fields. The numbers
    // tie the menu to the canvas: linkedUiID 1 to 4 are the rows made by row(), with 4, 3, 2 and 1
    // slots, and 101 and 102 are the handle and the label. Items 3, 4 and 7 have the binID 1,
    // which the tests on categories rely on. The player starts with 7 coins, 2 matches and the
    // lamp, the chest with a rope.
    explicit ThingsGame(const std::string& settings = "", const std::string& bag = "")
        : MenusGame(filled(
                        R"({"class": "Menu", "id": 1, "title": "Things", "menuSource": "CanvasTemplate",
                "canvas": "things", "rectTransformID": 100, "firstSelectedElement": "Bag", "pauseWhenEnabled": true, "elements": [
                {"class": "MenuInventoryBox", "ID": 0, "title": "Bag", "linkedUiID": 1, "displayType": "IconAndText",
                 "uiSelectableHideStyle": "DisableInteractability", $1},
                {"class": "MenuInventoryBox", "ID": 1, "title": "Chest", "linkedUiID": 2, "inventoryBoxType": "Container"},
                {"class": "MenuCrafting", "ID": 2, "title": "Grid", "linkedUiID": 3},
                {"class": "MenuCrafting", "ID": 3, "title": "Result", "linkedUiID": 4, "craftingType": "Output"},
                {"class": "MenuDrag", "ID": 4, "title": "Handle", "linkedUiID": 101},
                {"class": "MenuLabel", "ID": 5, "title": "Words", "linkedUiID": 102, "labelType": "InventoryProperty",
                 "itemPropertyID": 5, "updateIfEmpty": true}]})",
                        bag),
                    settings,
                    {{"things.json", filled(R"({"class": "Template", "object": {"name": "Board",
                        "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [{"name": "Edge",
                            "components": [{"class": "RectTransform", "sizeDelta": [1000, 600]}, {"class": "ConstantID", "constantID": 100}],
                            "children": [$1,
                                {"name": "Handle", "components": [{"class": "RectTransform", "anchoredPosition": [0, 250], "sizeDelta": [400, 40]},
                                    {"class": "Image"}, {"class": "Button", "navigation": {"mode": "None"}}, {"class": "ConstantID", "constantID": 101}]},
                                {"name": "Words", "components": [{"class": "RectTransform", "anchoredPosition": [0, -250], "sizeDelta": [400, 40]},
                                    {"class": "Label"}, {"class": "ConstantID", "constantID": 102}]}]}]}})",
                                            listed({row("Bag", 1, 150, 4), row("Chest", 2, 50, 3),
                                                    row("Grid", 3, -50, 2), row("Result", 4, -150, 1)}))},
                     {"light.json", R"({"class": "ActionListAsset", "actions": [
                        {"class": "ActionInventorySet", "invAction": "Remove", "invID": 2, "setAmount": true, "amount": 1},
                        {"class": "ActionInventorySet", "invAction": "Replace", "invID": 4, "invIDReplace": 3}]})"},
                     {"look.json", R"({"class": "ActionListAsset", "actions": [
                        {"class": "ActionComment", "commentText": "an old lamp"}]})"},
                     {"managers/inventory.json", R"({"class": "InventoryManager",
                        "invVars": [{"id": 5, "type": "String", "label": "story"}],
                        "items": [
                            {"id": 1, "label": "coin", "canCarryMultiple": true, "maxCount": 10, "itemStackingMode": "Stack",
                             "carryOnStart": true, "count": 7, "vars": {"story": "old"}},
                            {"id": 2, "label": "match", "canCarryMultiple": true, "maxCount": 9, "itemStackingMode": "Single",
                             "carryOnStart": true, "count": 2},
                            {"id": 3, "label": "lamp", "binID": 1, "carryOnStart": true, "lookActionList": "look",
                             "combineInteractions": [{"combineID": 2, "actionList": "light"}]},
                            {"id": 4, "label": "lit lamp", "binID": 1}, {"id": 5, "label": "purse"}, {"id": 6, "label": "rope"},
                            {"id": 7, "label": "hook", "binID": 1}],
                        "recipes": [{"id": 0, "resultID": 5, "ingredients": [{"itemID": 1, "amount": 2}, {"itemID": 6}]}],
                        "documents": [{"ID": 3, "title": "Letter", "carryOnStart": true}, {"ID": 4, "title": "Map"}],
                        "objectives": [{"ID": 1, "title": "Find the key"}]})"},
                     {"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Pad", "bindings": [
                        {"action": "UISubmit", "input": "a"}, {"action": "InteractionB", "input": "x"},
                        {"action": "UIHorizontal", "input": "dpleft", "scale": -1}, {"action": "UIHorizontal", "input": "dpright"},
                        {"action": "UIVertical", "input": "dpdown", "scale": -1}, {"action": "UIVertical", "input": "dpup"}]}]})"}},
                    R"({"name": "Chest", "components": [{"class": "Container", "label": "Chest", "maxSlots": 3,
                        "items": [{"linkedID": 6}]}]})") {
        // The chest is opened before the menu, so that the box of type Container has something to
        // show when the menu turns on.
        chest().Interact();
        menu("Things").TurnOn(false);
        frames(3);
    }

    // Builds the JSON of a row whose slots are named "0", "1" and so on, which gives paths such as
    // "Bag/2". Slots lie 90 apart from -135 on: four of them are at -135, -45, 45 and 135, and
    // with a width of 80 leave gaps of 10. The icon and labels don't catch the pointer, so a tap
    // on them still reaches the slot's button.
    static std::string row(const std::string& name, int id, int y, int count) {
        std::string slots;
        for (int i = 0; i < count; ++i)
            slots = listed({slots, filled(R"({"name": "$1", "components": [
                {"class": "RectTransform", "anchoredPosition": [$2, 0], "sizeDelta": [80, 80]}, {"class": "Image"},
                {"class": "Button"}], "children": [
                    {"name": "Icon", "components": [{"class": "Image", "catchesPointer": false}]},
                    {"name": "Name", "components": [{"class": "Label", "catchesPointer": false}]},
                    {"name": "Count", "components": [{"class": "Label", "catchesPointer": false}]},
                    {"name": "Hand"}]})",
                                          i, i * 90 - 135)});
        return filled(
            R"({"name": "$1", "components": [{"class": "RectTransform", "anchoredPosition": [0, $2]},
                {"class": "ConstantID", "constantID": $3}], "children": [$4]})",
            name, y, id, slots);
    }

    Container& chest() { return *Engine::Scenes::findObject("Chest")->get<Container>(); }
    RuntimeInventory& inventory() { return KickStarter::runtimeInventory(); }
    // Reads the inventory itself and not the menu, in the form "coin 7 | match 2 | lamp 1".
    std::string carried() { return ItemsGame::slots(*inventory().PlayerInvCollection()); }
    // Empty if nothing is selected, so a test can compare it without checking for null.
    std::string inHand() { return inventory().SelectedItem() ? inventory().SelectedItem()->label : ""; }
    // The cast to a reference throws if the element isn't an inventory box, so a mistake in the
    // JSON shows here.
    MenuInventoryBox& bag() { return dynamic_cast<MenuInventoryBox&>(*menu("Things").GetElementWithName("Bag")); }

    // Paths start below "Edge", for example "Bag/2/Hand". The object has to exist: the result of
    // find() is used unchecked.
    Engine::SceneObject& part(const std::string& path) {
        return *menu("Things").runtimeCanvas->object().find("Edge")->find(path);
    }
    std::string text(const std::string& path) { return part(path).get<Engine::Label>()->text; }
    Engine::Vector2 place(const std::string& path) { return Engine::Look::placeOnScreen(part(path)).value(); }
};

// Has the same constructor and press() as Pad, which is what lets a typed test use either of them.
struct Taps {
    explicit Taps(ThingsGame& game) : game(game) {}
    void press(const std::string& path) { Finger(game).tap(game.place(path), 8); }
    ThingsGame& game;
};

/// Moves between slots with the directional pad and presses them.
struct Pad {
    // The virtual pad is a member and exists before this body runs, so these frames already take
    // place with it connected.
    explicit Pad(ThingsGame& game) : game(game) { game.frames(2); }
    // Frames pass after the press and after the release, so that the game sees both and the next
    // push counts as a new one.
    void push(SDL_GameControllerButton button) {
        pad.press(button, true);
        game.frames(2);
        pad.press(button, false);
        game.frames(2);
    }
    // Starts at whatever is selected and takes one step at a time, first up or down to the right
    // row and then sideways. From Bag/2 to Chest/1 that is down, left and then A. It gives up
    // after 12 rounds, the one for A included, so a slot that can't be reached fails the test
    // instead of hanging it.
    void press(const std::string& path) {
        const Engine::Vector2 goal = game.place(path);
        for (int step = 0; step < 12; ++step) {
            const Engine::SceneObject* selected = Engine::EventSystem::current()->selected();
            if (!selected) throw std::runtime_error("nothing is selected any more");
            if (selected == &game.part(path)) return push(SDL_CONTROLLER_BUTTON_A);
            const Engine::Vector2 way = goal - Engine::Look::placeOnScreen(*selected).value();
            // Screen y grows upwards, so a positive difference means up. Differences of up to 5
            // count as the same row.
            push(std::abs(way.y) > 5 ? way.y > 0 ? SDL_CONTROLLER_BUTTON_DPAD_UP : SDL_CONTROLLER_BUTTON_DPAD_DOWN
                 : way.x > 0         ? SDL_CONTROLLER_BUTTON_DPAD_RIGHT
                                     : SDL_CONTROLLER_BUTTON_DPAD_LEFT);
        }
        throw std::runtime_error("the pad does not reach " + path);
    }
    ThingsGame& game;
    Engine::VirtualPad pad;
};

// Holds nothing itself. It carries the type of the hand, and each test of the suite runs once for
// every type in Hands.
template <class Hand>
class ThingsInMenus : public testing::Test {};
using Hands = testing::Types<Taps, Pad>;
TYPED_TEST_SUITE(ThingsInMenus, Hands);

}

TYPED_TEST(ThingsInMenus, AreSelectedCombinedCraftedPutAwayAndTakenOut) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    TypeParam hand(game);
    ASSERT_EQ(game.carried(), "coin 7 | match 2 | lamp 1");

    // The first press takes the lamp in hand, the second puts it back. The child "Hand" is active
    // only while the item of its slot is selected.
    hand.press("Bag/2");
    EXPECT_EQ(game.inHand(), "lamp");
    EXPECT_TRUE(game.part("Bag/2/Hand").isActive());
    hand.press("Bag/2");
    EXPECT_EQ(game.inHand(), "");
    EXPECT_FALSE(game.part("Bag/2/Hand").isActive());

    // The match is in hand when the lamp is pressed, so the lamp's combination with item 2 runs
    // "light": it removes one match and puts item 4 in place of item 3. The lit lamp therefore
    // turns up in the same slot.
    hand.press("Bag/1");
    hand.press("Bag/2");
    EXPECT_EQ(game.carried(), "coin 7 | match 1 | lit lamp 1");
    EXPECT_EQ(game.text("Bag/2/Name"), "lit lamp");

    // Three of the coins are moved into the chest and back.
    for (int i = 0; i < 3; ++i) hand.press("Bag/0");
    // Coins stack in the hand, so each press takes one more and the slot shows the rest: 7 - 3 =
    // 4.
    EXPECT_EQ(game.text("Bag/0/Count"), "4");
    // The label shows property 5 of the selected item, here the coin's "story".
    EXPECT_EQ(game.text("Words"), "old");
    // The rope lies in slot 0 of the chest, so slot 1 is the first empty one. Putting the coins
    // down also empties the hand.
    hand.press("Chest/1");
    EXPECT_EQ(game.carried(), "coin 4 | match 1 | lit lamp 1");
    EXPECT_EQ(ItemsGame::slots(*game.chest().InvCollection()), "rope 1 | coin 3");
    EXPECT_EQ(game.inHand(), "");
    // Now that nothing is in hand, pressing a filled chest slot takes its whole content. The 3
    // coins join the 4 in the bag, and the rope gets a new slot at the end.
    hand.press("Chest/1");
    hand.press("Chest/0");
    EXPECT_EQ(game.carried(), "coin 7 | match 1 | lit lamp 1 | rope 1");
    EXPECT_EQ(game.chest().Count(), 0);

    // A rope and two coins make a purse. The remaining coins can be taken back.
    hand.press("Bag/3");
    // The recipe wants a rope and two coins, but doesn't ask for them in this order: the rope lies
    // in the second slot of the grid.
    hand.press("Grid/1");
    hand.press("Bag/0");
    hand.press("Bag/0");
    hand.press("Bag/0");
    hand.press("Grid/0");
    // Three coins were put into the grid and the recipe uses two. The bag has 7 - 3 = 4 left, the
    // purse takes the slot that the rope had, and the one coin still in the grid makes 5 when it
    // is taken back.
    hand.press("Result/0");
    EXPECT_EQ(game.carried(), "coin 4 | match 1 | lit lamp 1 | purse 1");
    hand.press("Grid/0");
    EXPECT_EQ(game.carried(), "coin 5 | match 1 | lit lamp 1 | purse 1");
    // The whole story must not have logged a complaint either.
    EXPECT_EQ(game.complaints, std::vector<std::string>());
}

TEST(MenuInventoryBox, CanSelectUnfittingItemsInsteadOfCombiningThem) {
    ThingsGame game(R"("inputMethod": "TouchScreen")", R"("selectUnfitting": true)");
    Taps hand(game);
    // Coin and lamp have no combination, so with selectUnfitting the second press changes the
    // selection to the lamp.
    hand.press("Bag/0");
    hand.press("Bag/2");
    EXPECT_EQ(game.inHand(), "lamp");
    PlayerMenus::CheckClick(&game.menu("Things"), &game.bag(), 0, MouseState::LetGo);  // dropped: of no use
    EXPECT_EQ(game.inHand(), "");
    // Items that do fit are still combined rather than selected.
    hand.press("Bag/1");
    hand.press("Bag/2");
    EXPECT_EQ(game.carried(), "coin 7 | match 1 | lit lamp 1");
}

TEST(MenuInventoryBox, HandlesRefusedAndSwappedItems) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    Taps hand(game);
    // The limit belongs to the chest here. Coins have no binID of 1, so the chest has to refuse
    // them.
    game.chest().limitToCategory = true;
    game.chest().categoryIDs = {1};
    // An empty collection replaces the one with the rope, so slot 0 is free and only the category
    // can be the reason for refusing.
    game.chest().setInvCollection(std::make_shared<InvCollection>());
    hand.press("Bag/0");
    hand.press("Chest/0");
    // A refused stack goes back completely, and the hand is empty again.
    EXPECT_EQ(game.carried(), "coin 7 | match 2 | lamp 1");
    EXPECT_EQ(game.inHand(), "");

    game.chest().Add(7, 1);
    // The lamp fits the category but its slot is taken by the hook. With swapIfFull they change
    // places, and the hook is in hand as well as in the lamp's old place in the bag.
    game.chest().swapIfFull = true;
    hand.press("Bag/2");
    hand.press("Chest/0");
    EXPECT_EQ(ItemsGame::slots(*game.chest().InvCollection()), "lamp 1");
    EXPECT_EQ(game.carried(), "coin 7 | match 2 | hook 1");
    EXPECT_EQ(game.inHand(), "hook");
}

TEST(MenuInventoryBox, ScrollsByRowsWithinItsRange) {
    ThingsGame game("", R"("orientation": "Grid", "gridWidth": 2)");
    // Makes six items, which are three rows of two. The four slots show two of these rows.
    for (const int item : {5, 6, 7}) game.inventory().Add(item, 1);
    MenuInventoryBox& bag = game.bag();
    // The slot number counts from the current offset, so this tells how far the box has scrolled.
    // The label changes at once and needs no frames.
    const auto first = [&] { return bag.GetLabel(0, 0); };
    EXPECT_EQ(first(), "coin 7");
    EXPECT_FALSE(bag.CanBeShifted(Vek_ShiftInventory::ShiftPrevious));
    // One step moves by a whole row, so the offset becomes 2 and the third item comes first.
    bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
    EXPECT_EQ(first(), "lamp");
    bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
    EXPECT_EQ(first(), "lamp");  // the last row is visible
    game.frames(2);
    // Slot 3 at offset 2 is the sixth item.
    EXPECT_EQ(game.text("Bag/3/Name"), "hook");
    // Five items still need three rows, the last with the rope alone, so the offset may stay at 2.
    game.inventory().Remove(7);
    game.frames(2);
    EXPECT_EQ(first(), "lamp") << "a row isn't full";
    // Five steps back are more than there are, and it stops at the first item.
    bag.Shift(Vek_ShiftInventory::ShiftPrevious, 5);
    EXPECT_EQ(first(), "coin 7");
    bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
    // Without purse and rope the three remaining items fit into the four slots, so the box has to
    // return to the start by itself.
    game.inventory().Remove(5);
    game.inventory().Remove(6);
    EXPECT_EQ(first(), "coin 7");
    bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
    bag.ResetOffset();
    EXPECT_EQ(first(), "coin 7");

    bag.gridWidth = 0;  // counts as 1
    // There are six items again. With a width of 1 a step moves by one item, from the coins to the
    // matches.
    for (const int item : {5, 6, 7}) game.inventory().Add(item, 1);
    bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
    EXPECT_EQ(first(), "match 2");
}

TEST(MenuInventoryBox, ScrollsByRowsToOneThatIsNotFull) {
    // The chest and the bag reach five items in different ways, with the hook last in both. At
    // offset 2 three are left for four slots.
    for (const bool isChest : {true, false}) {
        ThingsGame game("", R"("orientation": "Grid", "gridWidth": 2)");
        MenuInventoryBox& bag = game.bag();
        if (isChest) {
            bag.inventoryBoxType = Vek_InventoryBoxType::Container;
            // The container and its collection each have their own limit, so both are raised to 5.
            // Rope and the four added items then fill it completely.
            game.chest().InvCollection()->setMaxSlots(game.chest().maxSlots = 5);
            for (const int item : {3, 4, 5, 7}) game.chest().Add(item, 1);
        } else {
            // ThingsGame sets a style that only disables empty slots. Here the fourth slot has to
            // disappear, as checked at the end.
            bag.uiSelectableHideStyle = UISelectableHideStyle::DisableObject;
            for (const int item : {5, 7}) game.inventory().Add(item, 1);
        }
        game.menu("Things").Recalculate();
        // More steps than rows: only the first one moves, as the last row is visible from then on.
        for (int i = 0; i < 3; ++i) bag.Shift(Vek_ShiftInventory::ShiftNext, 1);
        game.frames(2);
        EXPECT_EQ(bag.offset, 2);
        EXPECT_EQ(bag.numSlots, 3);
        EXPECT_EQ(game.text("Bag/2/Name"), "hook");
        EXPECT_FALSE(game.part("Bag/3").isActive());
    }
}

TEST(MenuInventoryBox, GivesWhatItShowsIfItLeavesSomeOut) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    game.chest().Add(7, 1);
    auto& chest = dynamic_cast<MenuInventoryBox&>(*game.menu("Things").GetElementWithName("Chest"));
    // This limit belongs to the box and not to the chest. The chest still holds rope and hook, but
    // the box shows the hook alone, in its slot 0.
    chest.limitToCategory = true;
    chest.categoryIDs = {1};
    game.frames(2);
    Taps hand(game);
    // Slot 0 of the box isn't slot 0 of the chest. The press has to give the hook that is seen,
    // not the rope that is left out.
    hand.press("Chest/0");
    EXPECT_EQ(game.carried(), "coin 7 | match 2 | lamp 1 | hook 1");
    hand.press("Bag/2");
    // The hook has gone, so the box's first slot is empty. The lamp is added behind the hidden
    // rope and must not replace it.
    hand.press("Chest/0");
    EXPECT_EQ(ItemsGame::slots(*game.chest().InvCollection()), "rope 1 | lamp 1");
}

TEST(MenuInventoryBox, RefusesNothingThatIsUsedUpAtOnce) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    int refused = 0;
    // Empties each stack in the moment it is added, like an item that is used up on arrival.
    // Nothing is left over then, which must not be mistaken for a refusal.
    const int adding =
        EventManager::OnInventoryAdd_Alt.add([](InvCollection*, InvInstance* stack, int) { stack->Clear(); });
    const int refusing = EventManager::OnInventoryRefuse.add([&](InvCollection*, InvInstance*) { ++refused; });
    Taps hand(game);
    // The rope goes to the bag and the lamp to the chest, so both directions are covered; both are
    // gone afterwards.
    hand.press("Chest/0");
    hand.press("Bag/2");
    hand.press("Chest/0");
    EventManager::OnInventoryAdd_Alt.remove(adding);
    EventManager::OnInventoryRefuse.remove(refusing);
    EXPECT_EQ(refused, 0);
    EXPECT_EQ(game.carried(), "coin 7 | match 2");
    EXPECT_EQ(game.chest().Count(), 0);
}

TEST(MenuInventoryBox, ShowsNamesAndCountsAsTheyChange) {
    ThingsGame game;
    // The token in the label is replaced when the label is shown, so the name can change while the
    // item stays the same.
    KickStarter::inventoryManager().GetItem(3)->altLabel = "[token:1] lamp";
    std::string counted;
    // Returns the current value of counted by reference, so changing the string is enough to
    // change the answer.
    const int listener = EventManager::OnRequestInventoryCountText.add([&](InvInstance*, bool) { return counted; });
    game.menu("Things").Recalculate();
    for (const char* text : {"old", "new"}) {
        KickStarter::runtimeVariables().SetCustomToken(1, text);
        counted = text;
        // Recalculate() isn't called again here: the open menu has to pick up the new token and
        // the new count by itself.
        game.frames(2);
        EXPECT_EQ(game.text("Bag/2/Name"), std::string(text) + " lamp");
        EXPECT_EQ(game.text("Bag/2/Count"), text);
    }
    EventManager::OnRequestInventoryCountText.remove(listener);
}

TEST(MenuInventoryBox, LeavesAPadAtTheNextSlotWhenOneGoes) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    // The slot has to vanish with its item. If it were only emptied, the pad could simply stay on
    // it.
    game.bag().uiSelectableHideStyle = UISelectableHideStyle::DisableObject;
    Pad pad(game);
    pad.press("Bag/2");
    // The lamp was in the last slot that was filled, so the selection has to move to the one
    // before it. A pad with nothing selected could not go on.
    game.inventory().Remove(3);
    game.frames(3);
    EXPECT_TRUE(TestGame::selected().ends_with("Bag/1")) << TestGame::selected();
}

/// A pad that moves the pointer selects what that is on.
TEST(MenuInventoryBox, TakesARightClickOnce) {
    // Without steersPointer the menus are controlled directly by keys or pad; otherwise the pad
    // moves the pointer.
    for (const bool steersPointer : {true, false}) {
        ThingsGame game(R"("inputMethod": "KeyboardOrController")");
        KickStarter::menuManager().keyboardControlWhenPaused = !steersPointer;
        PlayerInput& input = *KickStarter::playerInput();
        // The pointer is on the slot and the same slot is selected, so the press could reach it in
        // two ways. It must count once.
        input.SetSimulatedCursorPosition(game.place("Bag/2"));
        Engine::EventSystem::current()->select(&game.part("Bag/2"));
        game.frames(2);
        int clicks = 0;
        const int listener = EventManager::OnMenuElementClick.add([&](Menu*, MenuElement*, int, int) { ++clicks; });
        // The delegates answer for the button with the name held here. An empty name matches no
        // button, so nothing is released at first.
        std::string_view pressed = "InteractionB", released;
        input.InputGetButtonDownDelegate.add([&](std::string_view name) { return name == pressed; });
        input.InputGetButtonUpDelegate.add([&](std::string_view name) { return name == released; });
        game.frames();
        // Passes the name on, so that the button is down in one frame and up in the next, and
        // never both.
        released = std::exchange(pressed, "");
        game.frames();
        released = "";
        // A second click that comes late would still be counted in these frames.
        game.frames(5);
        EventManager::OnMenuElementClick.remove(listener);
        EXPECT_EQ(clicks, 1) << steersPointer;
    }
}

TEST(MenuInventoryBox, ShowsTheItemsOfItsType) {
    ThingsGame game;
    MenuInventoryBox& bag = game.bag();
    bag.uiSelectableHideStyle = UISelectableHideStyle::DisableObject;
    // Changes the type of the same box, recalculates and joins the labels of all its slots. Empty
    // slots appear as nothing between the commas.
    const auto shown = [&](Vek_InventoryBoxType type) {
        bag.inventoryBoxType = type;
        game.menu("Things").Recalculate();
        std::string all;
        for (int slot = 0; slot < bag.numSlots; ++slot) all += (slot ? ", " : "") + bag.GetLabel(slot, 0);
        return all;
    };
    using enum Vek_InventoryBoxType;
    EXPECT_EQ(shown(Default), "coin 7, match 2, lamp");
    EXPECT_EQ(shown(Container), "rope, , ");  // there is room for two more
    EXPECT_EQ(shown(CollectedDocuments), "Letter");
    EXPECT_EQ(shown(DisplaySelected), "");
    game.inventory().SelectItemByID(3);
    EXPECT_EQ(shown(DisplaySelected), "lamp");
    // Clears the selection, but the last selected item is remembered. Once that item has left the
    // inventory, it is no longer shown either.
    game.inventory().SetNull();
    EXPECT_EQ(shown(DisplayLastSelected), "lamp");
    game.inventory().Remove(3);
    EXPECT_EQ(shown(DisplayLastSelected), "");
    // For CustomScript the box shows its own list, here a hook that isn't in the player's
    // inventory.
    bag.items = {std::make_shared<InvInstance>(7, 1)};
    EXPECT_EQ(shown(CustomScript), "hook");
    // The limit applies to the carried items too: coins and matches drop out, and only the hook
    // that is added next remains.
    bag.limitToCategory = true;
    bag.categoryIDs = {1};
    game.inventory().Add(7, 1);
    EXPECT_EQ(shown(Default), "hook");

    game.frames(2);
    EXPECT_TRUE(game.part("Bag/0").isActive());
    // Removes the carried hook, the only item that passes the limit. The slot must go without a
    // call of Recalculate().
    game.inventory().PlayerInvCollection()->DeleteAllInCategory(1);
    game.frames(2);
    EXPECT_FALSE(game.part("Bag/0").isActive()) << "nothing is left";
    // The hook in the box's own list wasn't touched by the deletion and is in category 1, so the
    // slot comes back.
    bag.inventoryBoxType = CustomScript;
    game.frames(2);
    EXPECT_TRUE(game.part("Bag/0").isActive()) << "there is one again";
}

TEST(MenuInventoryBox, ClickSelectsAnObjectiveAndOpensADocument) {
    ThingsGame game;
    MenuInventoryBox& bag = game.bag();
    bag.uiSelectableHideStyle = UISelectableHideStyle::DisableObject;
    // The return value tells whether the box has made use of the click.
    const auto isTaken = [&] { return bag.ProcessClick(&game.menu("Things"), 0, MouseState::SingleClick); };
    bag.inventoryBoxType = Vek_InventoryBoxType::Objectives;
    game.menu("Things").Recalculate();
    EXPECT_EQ(bag.numSlots, 0);
    // The number of slots is read without a frame or Recalculate() in between, so the box has to
    // follow the change directly.
    KickStarter::runtimeObjectives().SetObjectiveState(1, 0);
    EXPECT_EQ(bag.numSlots, 1) << "at once";
    EXPECT_EQ(bag.GetLabel(0, 0), "Find the key");
    EXPECT_TRUE(isTaken());
    EXPECT_EQ(KickStarter::runtimeObjectives().SelectedObjective()->Objective()->ID, 1);
    // Blank save data holds no objectives, so assigning it clears the list.
    KickStarter::runtimeObjectives().AssignGlobalObjectives(MainData());
    EXPECT_EQ(bag.numSlots, 0) << "at once, as when the player changes";

    bag.inventoryBoxType = Vek_InventoryBoxType::CollectedDocuments;
    game.menu("Things").Recalculate();
    // Letting go means dropping what is in hand. A box of documents has no use for that, while an
    // ordinary click on the same slot opens the document.
    EXPECT_FALSE(PlayerMenus::CheckClick(&game.menu("Things"), &bag, 0, MouseState::LetGo)) << "an item is dropped";
    EXPECT_TRUE(isTaken());
    EXPECT_EQ(KickStarter::runtimeDocuments().ActiveDocument()->ID, 3);
    KickStarter::runtimeDocuments().AssignPlayerDocuments(PlayerData());
    EXPECT_EQ(bag.numSlots, 0);
}

TEST(MenuInventoryBox, ActionCountsItsSlots) {
    ThingsGame game;
    const auto check = ActionMenuSlotCheck::CreateNew("Things", "Chest", 3, IntCondition::EqualTo);
    // Comes before the condition is checked, without any parameters to fill in. The condition
    // itself may be changed afterwards and counts at once.
    check->AssignValues(nullptr);
    EXPECT_TRUE(check->CheckCondition());
    check->intCondition = IntCondition::MoreThan;
    // The chest has three slots, empty ones included, and three isn't more than three.
    EXPECT_FALSE(check->CheckCondition());
}

TEST(MenuInventoryBox, TakesItemsDraggedIntoIt) {
    ThingsGame game(R"("inputMethod": "TouchScreen", "inventoryDragDrop": true, "dragDropThreshold": 20)");
    // Drags from one slot to another and returns what was in hand right after the first touch. The
    // stop halfway makes the touch move before it arrives, as a finger would. The positions are
    // looked up while the menu stands still.
    const auto drag = [&](const std::string& from, const std::string& to) {
        Finger finger(game);
        // The item is taken as soon as the finger touches it, before it has moved at all.
        finger.touch(game.place(from));
        const std::string held = game.inHand();
        finger.touch((game.place(from) + game.place(to)) / 2.0f);
        finger.touch(game.place(to));
        finger.letGo(12);
        return held;
    };
    // Dropping the match on the lamp has the same effect as pressing one after the other.
    EXPECT_EQ(drag("Bag/1", "Bag/2"), "match");
    EXPECT_EQ(game.carried(), "coin 7 | match 1 | lit lamp 1");
    EXPECT_EQ(drag("Bag/2", "Chest/1"), "lit lamp");
    EXPECT_EQ(ItemsGame::slots(*game.chest().InvCollection()), "rope 1 | lit lamp 1");
    EXPECT_EQ(game.inHand(), "");
    EXPECT_EQ(drag("Bag/1", "Bag/1"), "match");  // a tap doesn't count as a drag
    EXPECT_EQ(game.carried(), "coin 7 | match 1");
    EXPECT_EQ(game.inHand(), "");
}

TEST(MenuInventoryBox, ExaminesAnItemDroppedOnItself) {
    // Which setting examines depends on the way of the finger: inventoryDropLook wants the item
    // dragged away and back, inventoryDropLookNoDrag wants it never dragged. In the last case no
    // threshold is set, and there inventoryDropLook already applies to a mere touch.
    const struct {
        const char* settings;
        bool isMovedAway, isExamined;
    } cases[]{{R"("dragDropThreshold": 20)", true, false},
              {R"("dragDropThreshold": 20, "inventoryDropLook": true)", true, true},
              {R"("dragDropThreshold": 20, "inventoryDropLook": true)", false, false},
              {R"("dragDropThreshold": 20, "inventoryDropLookNoDrag": true)", false, true},
              {R"("dragDropThreshold": 20, "inventoryDropLookNoDrag": true)", true, false},
              {R"("inventoryDropLook": true)", false, true}};
    for (const auto& one : cases) {
        ThingsGame game(listed({R"("inputMethod": "TouchScreen", "inventoryDragDrop": true,
            "actionCommentLogging": "Always")",
                                one.settings}));
        const Engine::Vector2 lamp = game.place("Bag/2");
        Finger finger(game);
        finger.touch(lamp);
        // A way of 100 is far beyond the threshold of 20, so this counts as a drag even though the
        // finger comes back.
        if (one.isMovedAway) finger.touch(lamp + Engine::Vector2(0, 100));
        finger.touch(lamp);
        finger.letGo(12);
        // The lamp's look list says this, and with actionCommentLogging set to Always it can be
        // found in the log.
        EXPECT_EQ(game.said("an old lamp") != "", one.isExamined)
            << one.settings << (one.isMovedAway ? ", moved away" : ", only tapped");
        EXPECT_EQ(game.inHand(), "");
    }
}

TEST(MenuDrag, MovesTheMenuWithinItsLimits) {
    ThingsGame game(R"("inputMethod": "TouchScreen")");
    Menu& menu = game.menu("Things");
    // Returns how far the handle really got, which is less than way if the menu is stopped by its
    // limits.
    const auto drag = [&](Engine::Vector2 way) {
        const Engine::Vector2 from = game.place("Handle");
        Finger finger(game);
        // Touches at 0, 1/4, 1/2, 3/4 and the whole of the way, so that the menu follows in
        // several steps.
        for (int step = 0; step <= 4; ++step) finger.touch(from + way * (float(step) / 4));
        finger.letGo(10);
        return game.place("Handle") - from;
    };
    const Engine::Vector2 moved = drag({60, -40});
    EXPECT_NEAR(moved.x, 60, 1);
    EXPECT_NEAR(moved.y, -40, 1);
    EXPECT_TRUE(menu.IsOn());
    // The limits are percentages of the screen, so the handle may get to 60 % of 1280, which is
    // 768. After the first drag it is at 640 + 60 = 700, so only 68 of the 500 are left.
    dynamic_cast<MenuDrag&>(*menu.GetElementWithName("Handle")).dragRect = {0, 0, 60, 100};
    EXPECT_NEAR(drag({500, 0}).x, 0.6f * 1280 - (640 + 60), 1);
}

namespace {

/// A gate that a key opens, a wall that nothing opens, and a menu that offers the items that can be used on them.
struct GateGame : HotspotGame {
    // The mode goes into the gate's item button, so the same scene can be tried with "Use" and
    // "Give". Only the key works on the gate, and the oil on the key; the cloth fits nothing. The
    // wall has a plain button but none for items.
    explicit GateGame(const std::string& mode)
        : HotspotGame(
              listed({thing("Gate", -3,
                            R"("provideInvInteraction": true,
                        "invButtons": [{"invID": 1, "interaction": "Lock", "playerAction": "DoNothing", "selectItemMode": ")" +
                                mode + R"("}])",
                            R"("playerAction": "DoNothing")"),
                      thing("Wall", 3, "", R"("playerAction": "DoNothing")"),
                      R"({"name": "Lock", "components": [{"class": "Interaction", "actions": [
                        {"class": "ActionComment", "commentText": "The key turns"}]}]},
                        {"name": "UI", "components": [{"class": "EventSystem"}, {"class": "InputModule"}]})"}),
              R"("interactionMethod": "ChooseHotspotThenInteraction", "closeInteractionMenuIfTapHotspot": false,
                  "inventoryInteractions": "Multiple")",
              {{"managers/inventory.json", R"({"class": "InventoryManager", "items": [
                            {"id": 1, "label": "key", "carryOnStart": true}, {"id": 2, "label": "cloth", "carryOnStart": true},
                            {"id": 3, "label": "oil", "carryOnStart": true, "combineInteractions": [{"combineID": 1, "actionList": "drip"}]}]})"},
               {"drip.json", R"({"class": "ActionListAsset"})"},
               {"offer.json", filled(R"({"class": "Template", "object": {"name": "Offer",
                            "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [
                            {"name": "All", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "ConstantID", "constantID": 100}],
                             "children": [$1]}]}})",
                                     ThingsGame::row("Things", 1, 0, 3))},
               {"managers/menu.json",
                R"({"class": "MenuManager", "hasUpgraded": true, "menus": [{"class": "Menu", "id": 1,
                            "title": "Offer", "appearType": "OnInteraction", "menuSource": "CanvasTemplate", "canvas": "offer",
                            "rectTransformID": 100, "elements": [{"class": "MenuInventoryBox", "title": "Things",
                                "inventoryBoxType": "HotspotBased", "linkedUiID": 1}]}]})"}}) {}

    Menu& menu() { return *PlayerMenus::GetMenuWithName("Offer"); }
    // Looked up each time it is needed, and throws if "Things" is not an inventory box.
    MenuInventoryBox& box() { return dynamic_cast<MenuInventoryBox&>(*menu().GetElementWithName("Things")); }
};

}

TEST(MenuInventoryBox, ShowsOnlyItemsTheHotspotHandles) {
    for (const char* mode : {"Use", "Give"}) {
        GateGame game(mode);
        // The wall can be used, so the menu opens, but no item fits and the box has to be hidden.
        game.tap("Wall");
        game.frames(20);
        EXPECT_TRUE(game.menu().IsOn());
        EXPECT_FALSE(game.box().IsVisible());

        game.tap("Gate");
        game.frames(20);
        ASSERT_EQ(game.menu().TargetHotspot(), &game.hotspot("Gate"));
        EXPECT_TRUE(game.hotspot("Gate").HasInventoryInteraction(KickStarter::runtimeInventory().GetItem(1)));
        EXPECT_TRUE(game.box().IsVisible());
        // Three items are carried and the canvas has three slots, but only the key is shown.
        ASSERT_EQ(game.box().numSlots, 1);
        EXPECT_EQ(game.box().GetInstance(0)->ItemID(), 1);
        // Choosing the key runs the interaction "Lock" of the gate and closes the menu.
        game.box().ProcessClickUI(&game.menu(), 0, MouseState::SingleClick);
        game.frames(5);
        EXPECT_NE(game.said("The key turns"), "");
        EXPECT_FALSE(game.menu().IsOn());

        // The same for an item in the bag: oil can be used on the key.
        KickStarter::playerMenus().EnableInteractionMenus(KickStarter::runtimeInventory().GetInstance(1));
        game.frames(20);
        ASSERT_TRUE(game.box().IsVisible());
        ASSERT_EQ(game.box().numSlots, 1);
        EXPECT_EQ(game.box().GetInstance(0)->ItemID(), 3);

        // Switches off the oil's combination with item 1, the key. After a new calculation no item
        // is left to offer.
        KickStarter::runtimeInventory().GetInstance(3)->SetCombineInteractionState(1, false, true);
        game.menu().Recalculate();
        EXPECT_EQ(game.box().numSlots, 0) << "a list has switched that off";
    }
}

TEST(DragScrollingUI, FollowsAFingerOnlyUpAndDown) {
    // Eight documents for four rows: the list has to scroll, by at most 8 - 4 = 4.
    std::string papers, rows;
    for (int i = 0; i < 8; ++i)
        papers = listed({papers, filled(R"({"ID": $1, "title": "Paper $1", "carryOnStart": true})", i)});
    for (int i = 0; i < 4; ++i)
        rows = listed({rows, filled(R"({"name": "Row $1", "components": [
            {"class": "RectTransform", "sizeDelta": [400, 90]}, {"class": "Image"}, {"class": "Button"}]})",
                                    i)});
    MenusGame game(
        R"({"class": "Menu", "title": "Papers", "menuSource": "CanvasTemplate", "canvas": "page", "rectTransformID": 100,
            "enabledOnStart": true, "elements": [
                {"class": "MenuInventoryBox", "title": "List", "linkedUiID": 101, "inventoryBoxType": "CollectedDocuments"}]})",
        R"("inputMethod": "TouchScreen")",
        {{"managers/inventory.json", filled(R"({"class": "InventoryManager", "documents": [$1]})", papers)},
         {"page.json", filled(R"({"class": "Template", "object": {"name": "Page",
            "components": [{"class": "Canvas"}, {"class": "GraphicRaycaster"}], "children": [{"name": "Board",
                "components": [{"class": "RectTransform", "sizeDelta": [500, 500]}, {"class": "Image"},
                    {"class": "ConstantID", "constantID": 100},
                    {"class": "DragScrollingUI", "elementToScroll": "List", "rows": "Page/Board/Rows"}],
                "children": [{"name": "Rows", "components": [{"class": "RectTransform", "sizeDelta": [400, 400]},
                    {"class": "VerticalLayout", "spacing": 10}, {"class": "ConstantID", "constantID": 101}],
                    "children": [$1]}]}]}})",
                              rows)}});
    game.frames(10);
    const MenuElement& list = *game.menu("Papers").GetElementWithName("List");
    // Kept outside of move(), so each call goes on from where the finger was last. It is never
    // lifted.
    Engine::Vector2 finger{640, 150};
    Engine::Input::feedTouch(0, Engine::Touch::Phase::Began, finger);
    const auto move = [&](Engine::Vector2 step, int times) {
        for (int i = 0; i < times; ++i) {
            // Moves a little in each frame instead of jumping, as scrolling adds up the way of the
            // finger.
            Engine::Input::feedTouch(0, Engine::Touch::Phase::Moved, finger += step);
            game.frames();
        }
        return list.offset;
    };
    // A row is 90 high with a spacing of 10, so it takes 100 to scroll by one. 40 steps of 5 are
    // 200, which is two rows.
    EXPECT_EQ(move({0, 5}, 40), 2);
    // Another 500 would be five more rows, but the offset stops at 4, where the last document is
    // in the last row.
    EXPECT_EQ(move({0, 5}, 100), 4) << "that is the last one";
    // Sideways movement must leave the offset alone.
    EXPECT_EQ(move({5, 0}, 3), 4);
}
