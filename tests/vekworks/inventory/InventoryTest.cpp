/*
 * Checks how stacks of items move between the player's inventory, containers and the crafting
 * grid. Tests build a small game with ItemsGame, make moves and compare the slots as text, such as
 * "coin 10 | - | key 1", where "-" is an empty slot. Stacks hold up to 10 coins or 3 matches
 * unless a test brings its own items. Changes records what the global add and remove events
 * report, and Listener acts on them while a move is still running. Later tests cover the text
 * format of saves and the selected item.
 */
#include <functional>
#include <map>
#include <random>

#include "engine/core/ClassOf.h"
#include "vekworks/ItemsGame.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/save/records/MainData.h"

using namespace Vek;
using enum ItemsGame::Item;
using enum OccupiedSlotBehaviour;

namespace {

// With this setting a slot that becomes empty stays as a gap, so the other stacks keep their
// index. Without it the slot is removed and later stacks move up. Tests that expect "-" or a
// filled gap depend on it.
constexpr const char* reordering = R"("canReorderItems": true)";

/// Every change reported to listeners: "+3 coin, -1 key".
struct Changes {
    // With no collection given, changes of every collection are recorded. The callbacks keep the
    // address of this object, so it must stay where it was created while it is subscribed.
    explicit Changes(const InvCollection* of = nullptr) {
        // The sign comes as text so that it can be joined with the amount, and its first character
        // decides whether units goes up or down.
        const auto note = [this, of](const char* sign, InvCollection* collection, InvInstance* stack, int amount) {
            if (of && collection != of) return;
            all += (all.empty() ? "" : ", ") + (sign + std::to_string(amount)) + " " + stack->InvItem()->label;
            units[collection] += *sign == '+' ? amount : -amount;
        };
        added = EventManager::OnInventoryAdd_Alt.add([=](InvCollection* collection, InvInstance* stack,
                                                         int amount) { note("+", collection, stack, amount); });
        removed =
            EventManager::OnInventoryRemove_Alt.add([=](InvCollection* collection, InvInstance* stack, int amount) {
                note("-", collection, stack, amount);
            });
    }
    // The events outlive this object. A callback left behind would write into destroyed members at
    // the next change in a later test.
    ~Changes() {
        EventManager::OnInventoryAdd_Alt.remove(added);
        EventManager::OnInventoryRemove_Alt.remove(removed);
    }
    // Taking the text also clears it, so each check sees just the changes since the one before.
    // The sums in units go on.
    std::string heard() { return std::exchange(all, ""); }

    std::string all;
    std::map<const InvCollection*, int> units;  // the change of each collection

private:
    // The ids under which the callbacks were added, needed to remove them again.
    int added, removed;
};

/// Events of the player's inventory reach only components.
struct Listener : Engine::Component {
    COMPONENT(Listener)
    std::function<void(InvItem*, int)> call;
    // Calling an empty std::function throws, so call must be set before the first item is added.
    void OnInventoryAdd(InvItem* item, int amount) { call(item, amount); }
};

}

// The 5 coins meet "8 | - | 3". Slot 0 has room for 2, and 3 stay behind. The second call finds
// slot 0 full and takes the empty slot 1, although the coins in slot 2 have room too: position
// counts, not a matching item.
TEST(Inventory, AddFillsTheFirstSlotWithRoom) {
    ItemsGame game({}, reordering);
    const auto from = game.make(Coin, 5);
    InvCollection collection({game.make(Coin, 8), nullptr, game.make(Coin, 3)}, true);

    EXPECT_EQ(collection.Add(from.get()), collection.GetInstanceAtIndex(0));
    EXPECT_EQ(game.slots(collection), "coin 10 | - | coin 3");
    EXPECT_EQ(from->Count(), 3);  // what doesn't fit stays in the stack
    collection.Add(from.get());
    EXPECT_EQ(game.slots(collection), "coin 10 | coin 3 | coin 3");
    // The object still exists, but a stack whose units have all gone counts as invalid.
    EXPECT_FALSE(InvInstance::IsValid(from.get()));

    EXPECT_TRUE(collection.Add(game.make(Key).get()));
    EXPECT_FALSE(collection.Add(game.make(Key).get()));
    EXPECT_FALSE(collection.Add(game.make(99).get()));
    EXPECT_EQ(game.slots(collection), "coin 10 | coin 3 | coin 3 | key 1");
}

TEST(Inventory, InsertFollowsTheOccupiedSlotBehaviour) {
    ItemsGame game({}, reordering);
    // slot is the target index in the chest and count the number of the 4 coins to move. there and
    // here are the expected slots of the chest and of the player, and placed tells whether Insert
    // returns a stack.
    struct Case {
        const char* name;
        OccupiedSlotBehaviour behaviour;
        int slot, count;
        const char *there, *here;
        bool placed;
    };
    // The chest starts as "key 1 | lamp 1". A swap needs the whole stack: with 2 of 4 coins
    // nothing moves. Overwriting destroys what was in the slot, so with 1 of 4 coins the key is
    // gone and 3 coins stay with the player. Slot 3 leaves a gap at 2, -1 appends, and slot 5 is
    // refused because 5 slots end at index 4.
    for (const Case& c : {Case{"shift", ShiftItems, 0, 4, "coin 4 | key 1 | lamp 1", "", true},
                          {"swap", SwapItems, 1, 4, "key 1 | coin 4", "lamp 1", true},
                          {"swap a part", SwapItems, 1, 2, "key 1 | lamp 1", "coin 4", false},
                          {"fail", FailTransfer, 1, 4, "key 1 | lamp 1", "coin 4", false},
                          {"overwrite", Overwrite, 1, 4, "key 1 | coin 4", "", true},
                          {"overwrite with a part", Overwrite, 0, 1, "coin 1 | lamp 1", "coin 3", true},
                          {"empty slot", FailTransfer, 3, 4, "key 1 | lamp 1 | - | coin 4", "", true},
                          {"behind the last", ShiftItems, -1, 4, "key 1 | lamp 1 | coin 4", "", true},
                          {"no such slot", SwapItems, 5, 4, "key 1 | lamp 1", "coin 4", false}}) {
        Container& chest = game.container(5);
        // The player's collection is shared by all rounds. Coins left by a refused move would
        // otherwise add to the 4 of the next case.
        game.carried().DeleteAll();
        chest.Add(Key, 1);
        chest.Add(Lamp, 1);
        game.inventory().Add(Coin, 4);
        InvInstance* moving = game.inventory().GetInstance(Coin);
        // Insert takes the amount from the stack itself, so this must be set before the call.
        moving->setTransferCount(c.count);
        EXPECT_EQ(chest.InvCollection()->Insert(moving, c.slot, c.behaviour) != nullptr, c.placed) << c.name;
        EXPECT_EQ(game.slots(*chest.InvCollection()), c.there) << c.name;
        EXPECT_EQ(game.slots(game.carried()), c.here) << c.name;
    }
}

TEST(Inventory, StacksMoveWithinTheirCollection) {
    ItemsGame game({}, reordering);
    // Stacks are written as id:count, so this reads "key 1 | lamp 1 | coin 4 | coin 9".
    game.inventory().AssignPlayerInventory(InvCollection::LoadData("3:1|4:1|1:4|1:9"));
    InvCollection& carried = game.carried();
    carried.Insert(carried.GetInstanceAtIndex(0), 1, ShiftItems);  // within one collection, they always swap places
    EXPECT_EQ(game.slots(carried), "lamp 1 | key 1 | coin 4 | coin 9");
    // Slot 5 lies behind the last one. The list grows to reach it, which leaves gaps at 0, where
    // the lamp was, and at 4.
    carried.Insert(carried.GetInstanceAtIndex(0), 5, ShiftItems);
    EXPECT_EQ(game.slots(carried), "- | key 1 | coin 4 | coin 9 | - | lamp 1");
    // Stacks of the same item merge instead of swapping: 9 coins have room for 1, so 4 become 3.
    carried.Insert(carried.GetInstanceAtIndex(2), 3, ShiftItems);
    EXPECT_EQ(game.slots(carried), "- | key 1 | coin 3 | coin 10 | - | lamp 1");
}

TEST(Inventory, RefusedTransfersLoseNoItems) {
    ItemsGame game;
    game.inventory().Add(Coin, 10);
    game.inventory().Add(Matches, 2);
    game.inventory().Add(Cloth);

    // Full means that both slots are taken, even though the 5 coins have room for 5 more. The
    // player's 10 coins are then refused as a whole and not split.
    Container& full = game.container(2);
    full.Add(Coin, 5);
    full.Add(Key, 1);
    EXPECT_TRUE(full.IsFull());
    // Of the items tried here, matches belong to category 1 and coins don't.
    Container& sorted = game.container([](Container& made) {
        made.limitToCategory = true;
        made.categoryIDs = {1};
    });
    for (const int item : {Coin, Matches, Cloth})
        EXPECT_FALSE(full.Add(game.inventory().GetInstance(item))) << item;
    EXPECT_FALSE(sorted.Add(game.inventory().GetInstance(Coin)));
    EXPECT_TRUE(sorted.Add(game.inventory().GetInstance(Matches)));
    EXPECT_EQ(game.slots(game.carried()), "coin 10 | cloth 1");
    // An item of a forbidden kind can't enter by swapping either.
    EXPECT_FALSE(game.carried().Insert(sorted.InvCollection()->GetFirstInstance(Matches), 1, SwapItems));

    // A loaded container keeps its authored limits.
    full.setInvCollection(InvCollection::LoadData(full.InvCollection()->GetSaveData()));
    EXPECT_FALSE(full.Add(game.inventory().GetInstance(Cloth)));
    EXPECT_EQ(game.slots(game.carried()), "coin 10 | cloth 1");

    // The player already has a key, so the second one stays.
    int failed = 0;
    // The callback refers to local variables, so it has to be removed before the test ends.
    const int listener =
        EventManager::OnContainerRemoveFail.add([&](Container* from, InvInstance*) { failed += from == &full; });
    game.inventory().Add(Key);
    // A refusal by the receiving side must raise the failure event once and leave the key in its
    // container.
    EXPECT_FALSE(game.carried().Add(full.InvCollection()->GetFirstInstance(Key)));
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(full.GetCount(Key), 1);
    EventManager::OnContainerRemoveFail.remove(listener);
}

TEST(Inventory, ItemsThatAListOnlyLendsCannotBeKept) {
    ItemsGame game;
    Container& chest = game.container();
    game.inventory().Add(Coin, 2);
    // Each entry tries another way to turn the lent stack into a lasting one: merging it with
    // carried coins, placing it in a slot, storing it in a chest or laying it into the crafting
    // grid.
    const std::function<void(InvInstance&)> ways[]{
        [&](InvInstance& lent) { lent.Combine(game.inventory().GetInstance(Coin), false); },
        [&](InvInstance& lent) { game.carried().Insert(&lent, 5, ShiftItems); },
        [&](InvInstance& lent) { chest.Add(&lent); },
        [&](InvInstance& lent) { game.inventory().CraftingInvCollection()->Insert(&lent, 0, SwapItems); }};
    for (const auto& keep : ways) {
        game.inventory().SelectItemByID(Coin, SelectItemMode::Use, true);
        keep(*game.inventory().SelectedInstance());
        game.inventory().SetNull();
        game.inventory().RemoveRecipes();
        // keep is a reference into the array, so the difference of the addresses is the index of
        // the way that failed. A copy in the loop would make it meaningless.
        EXPECT_EQ(game.slots(game.carried()), "coin 2") << &keep - ways;
        EXPECT_EQ(chest.Count(), 0);
    }
}

TEST(Inventory, ExcessUnitsFormMoreStacks) {
    ItemsGame game;
    Container& chest = game.container();
    // Of the 7 matches added next, 2 top up this stack to 3, and the other 5 become stacks of 3
    // and 2.
    chest.Add(Matches, 1);
    chest.Add(Matches, 7);  // fills the first stack
    EXPECT_EQ(game.slots(*chest.InvCollection()), "matches 3 | matches 3 | matches 2");
    Container& small = game.container(2);
    // Two slots hold 20 coins at most. The call still succeeds, and the last 5 coins are dropped.
    EXPECT_TRUE(small.Add(Coin, 25));
    EXPECT_EQ(game.slots(*small.InvCollection()), "coin 10 | coin 10");

    game.inventory().Add(Coin, 25);
    EXPECT_EQ(game.slots(game.carried()), "coin 10 | coin 10 | coin 5");
    // The last stack of 5 has room, yet these 3 don't join it. In the next two calls the last
    // argument sends coins to the front: 1 starts a new first stack, and 4 more raise it to 5.
    game.inventory().Add(Coin, 3);  // as a separate stack
    game.inventory().Add(Coin, 1, false, -1, true);
    game.inventory().Add(Coin, 4, false, -1, true);
    EXPECT_EQ(game.slots(game.carried()), "coin 5 | coin 10 | coin 10 | coin 5 | coin 3");
    // The first stack goes from 5 to 10, and the remaining 2 form a new stack in front of it.
    game.inventory().Add(Coin, 7, false, -1, true);  // what doesn't fit into the first stack goes before it
    EXPECT_EQ(game.slots(game.carried()), "coin 2 | coin 10 | coin 10 | coin 10 | coin 5 | coin 3");

    // The entry with id -1 stands for no item and is skipped. The 4 matches exceed one stack and
    // are split into 3 and 1.
    Container& items = game.container([](Container& made) {
        made.items = {ContainerItem(Matches, {}), ContainerItem(-1, {}), ContainerItem(Key, {})};
        made.items[0].count = 4;
    });
    EXPECT_EQ(game.slots(*items.InvCollection()), "matches 3 | matches 1 | key 1");
}

/// Data can contain any number, but that must not cost minutes or gigabytes.
TEST(Inventory, HugeNumbersAreLimitedWithAWarning) {
    ItemsGame game;
    Container& chest = game.container();
    // At 3 matches a stack this would need over 600 million stacks, so creation ends at 1000.
    chest.Add(Matches, 2'000'000'000);
    EXPECT_EQ(chest.InvCollection()->InvInstances().size(), 1000u);
    InvCollection& grid = *game.inventory().CraftingInvCollection();
    // Slots are filled up with gaps as far as the index, so an index this large is refused before
    // the list grows.
    EXPECT_FALSE(grid.Insert(game.make(Key).get(), 2'000'000'000, OccupiedSlotBehaviour::ShiftItems));
    EXPECT_TRUE(grid.InvInstances().empty());
    EXPECT_NE(game.said("1000 stacks of matches"), "");
    EXPECT_NE(game.said("no slot 2000000000"), "");
}

TEST(Inventory, EventsReportTheExactAmountMoved) {
    ItemsGame game;
    game.inventory().Add(Coin, 25);
    Container& chest = game.container();
    // Listening to the player alone keeps what the chest gains out of the text.
    Changes changes(&game.carried());

    // The player holds "10 | 10 | 5". The first stack goes whole and the second gives 2, with one
    // event for each stack touched. That leaves "8 | 5".
    chest.InvCollection()->Transfer(Coin, &game.carried(), 12);
    EXPECT_EQ(changes.heard(), "-10 coin, -2 coin");
    // An amount of zero or less moves nothing and must not raise an event either.
    chest.InvCollection()->Transfer(Coin, &game.carried(), 0);
    game.inventory().Remove(Coin, 0);
    game.inventory().Remove(Coin, -3);
    EXPECT_EQ(changes.heard(), "");
    game.inventory().Remove(Coin, 10);
    EXPECT_EQ(changes.heard(), "-8 coin, -2 coin");
    // Only 3 coins are left. The event has to report these 3, not the 99 asked for.
    game.carried().DeleteAtIndex(0, 99);
    EXPECT_EQ(changes.heard(), "-3 coin");
    EXPECT_EQ(chest.Count(), 12);

    // Here 0 means all.
    chest.InsertAt(game.make(Coin, 4).get(), 0, 0);
    EXPECT_EQ(game.slots(*chest.InvCollection()), "coin 4 | coin 10 | coin 2");
    // The chest's stacks arrive one by one: 4 coins open a stack, the next 10 fill it with 6 and
    // open another with 4, and the last 2 join that one.
    game.carried().TransferAll(chest.InvCollection());
    EXPECT_EQ(changes.heard(), "+4 coin, +6 coin, +4 coin, +2 coin");
    // By label, 0 removes all units, while by id, as above, it removes none.
    game.inventory().Remove("coin", 0);
    EXPECT_EQ(game.inventory().GetCount(Coin), 0);
}

TEST(Inventory, SplitStackKeepsItsProperties) {
    // The coin can combine with items 1 and 2, and its property starts at 2. No maxCount is given,
    // and 8 coins fit into one stack.
    ItemsGame game(R"("invVars": [{"id": 3, "label": "wear", "type": "Integer", "val": 2}],
        "items": [{"id": 1, "label": "coin", "canCarryMultiple": true,
                   "combineInteractions": [{"combineID": 1}, {"combineID": 2}]}])",
                   {}, {});
    game.inventory().Add(1, 8);
    InvInstance* stack = game.inventory().GetInstance(1);
    stack->setAlreadyRead(true);
    stack->setLastInteractionIndex(1);
    stack->setTransferCount(3);
    Container& chest = game.container();
    // 3 coins leave and stack goes on with 5, so both pointers can be compared below.
    const InvInstance* moved = chest.Add(stack);
    ASSERT_TRUE(moved);
    EXPECT_EQ(moved->Count(), 3);
    EXPECT_TRUE(moved->AlreadyRead());
    EXPECT_EQ(moved->LastInteractionIndex(), 1);

    // The change is made on one half after the split and read from the other: both halves share
    // their properties and combine interactions.
    stack->GetProperty(3)->setIntegerValue(7);
    stack->SetCombineInteractionState(1, false, false);
    EXPECT_EQ(moved->GetProperty("wear")->IntegerValue(), 7);
    EXPECT_EQ(moved->CombineInteractions().size(), 1u);
    // The index was 1, but just one interaction remains, so it has to fall back to a valid one.
    EXPECT_EQ(stack->LastInteractionIndex(), 0);
    // The stacks have their own properties. The item they were made from keeps its 2.
    EXPECT_EQ(game.inventory().GetInstance(1)->InvItem()->GetProperty(3)->IntegerValue(), 2);

    game.inventory().Add(1, 2);  // a new instance starts with the item's own properties
    // The value counts once for each stack, not for each unit: 5 coins with 7 and 2 coins with 2
    // give 9.
    EXPECT_EQ(game.carried().GetTotalIntProperty(3), 7 + 2);
    EXPECT_EQ(game.carried().GetPropertyTotals(3)->IntegerValue(), 2);
}

TEST(Inventory, RandomMovesLoseNoUnits) {
    for (const char* settings : {"", reordering}) {
        ItemsGame game({}, settings);
        // The fixed seed repeats the same moves in each run of a build, so the index in a failure
        // message leads back to the move.
        std::mt19937 random(25);
        // Gives 0 to count - 1, so count must be above 0.
        const auto upTo = [&](int count) { return int(random() % uint32_t(count)); };

        std::vector<InvCollection*> all{&game.carried()};
        // The first five containers have 2 to 6 slots and the others no limit, which maxSlots
        // expresses as 0. The one with i == 6 takes only category 1, so that refusals for both
        // reasons occur.
        for (int i = 0; i < 9; ++i)
            all.push_back(game.container([&](Container& made) {
                                  made.maxSlots = i < 5 ? 2 + i : 0;
                                  made.limitToCategory = i == 6;
                                  made.categoryIDs = {1};
                              })
                              .InvCollection());
        // Some of these are refused by full or restricted containers. The reference count is
        // therefore taken afterwards.
        for (int i = 0; i < 60; ++i) all[size_t(upTo(10))]->Add(game.make(1 + upTo(6), 1 + upTo(10)).get());
        // Sums are kept for each item, so a unit that turned into another item would show up as
        // well.
        const auto count = [&] {
            std::map<int, int> units;
            for (const InvCollection* one : all)
                for (const auto& stack : one->InvInstances())
                    if (InvInstance::IsValid(stack.get())) units[stack->ItemID()] += stack->Count();
            return units;
        };
        const std::map<int, int> before = count();
        Changes changes;
        // Starting from the present contents, the sums of reported changes must from now on equal
        // the real counts. A missing or doubled event makes them drift apart.
        for (const InvCollection* one : all) changes.units[one] = one->GetCount();

        int moves = 0;
        for (int i = 0; i < 100'000; ++i) {
            // Both can be the same collection, which covers moves within one.
            InvCollection &from = *all[size_t(upTo(10))], &to = *all[size_t(upTo(10))];
            // The index may lie behind the last slot or on a gap. stack is then null, and Add and
            // Insert are called with it all the same.
            InvInstance* stack = from.GetInstanceAtIndex(upTo(8));
            // The range 0 to 11 includes zero and more units than the stack holds.
            if (stack) stack->setTransferCount(upTo(12));
            const int item = 1 + upTo(6), amount = upTo(12);
            switch (upTo(6)) {
                case 0:
                    moves += to.Add(stack) != nullptr;
                    break;
                case 1:
                case 2:
                    // Slots run from -1, which appends, to 8. The three behaviours drawn must not
                    // include Overwrite, since it destroys units and the totals could no longer
                    // match.
                    moves += to.Insert(stack, upTo(10) - 1, OccupiedSlotBehaviour(upTo(3))) != nullptr;
                    break;
                case 3:
                    to.Transfer(item, &from, amount);
                    break;
                case 4:
                    // Moving everything is kept rare, because it piles the items up in few places
                    // and leaves little for the other moves.
                    if (i % 50 == 0) to.TransferAll(&from);
                    break;
                case 5:
                    if (stack) stack->Combine(to.GetInstanceAtIndex(upTo(8)), false);
                    break;
            }
            if (i % 1000 == 0) {
                ASSERT_EQ(count(), before) << "after " << i;
                for (const InvCollection* one : all)
                    ASSERT_EQ(changes.units[one], one->GetCount()) << "after " << i;
                // Drops the text, which would otherwise grow with each of the 100,000 rounds.
                changes.heard();
            }
        }
        EXPECT_EQ(count(), before);
        // If nearly all moves were refused, the totals would match without proving anything.
        EXPECT_GT(moves, 5000);
        for (const InvCollection* one : all)
            EXPECT_TRUE(!one->MaxSlots() || int(one->InvInstances().size()) <= one->MaxSlots());
    }
}

// ---- Events

TEST(Inventory, EventsReportEachUnitRemovedAndAdded) {
    ItemsGame game;
    Container& chest = game.container();
    std::string told;
    // A "?" in the text would show that another container was reported than the chest.
    const int listeners[] = {EventManager::OnContainerAdd.add(
                                 [&](Container* to, InvInstance*) { told += to == &chest ? "into " : "?"; }),
                             EventManager::OnContainerRemove.add(
                                 [&](Container* from, InvInstance*) { told += from == &chest ? "out " : "?"; })};
    Changes changes;
    chest.Add(Coin, 3);
    EXPECT_EQ(changes.heard(), "+3 coin");
    game.carried().Add(chest.InvCollection()->GetFirstInstance(Coin));
    // The units leave the old collection before they are reported in the new one.
    EXPECT_EQ(changes.heard(), "-3 coin, +3 coin");
    EXPECT_EQ(told, "into out ");
    told.clear();

    // A loaded inventory belongs to nobody until it is assigned.
    game.inventory().AssignPlayerInventory(InvCollection::LoadData("1:4|3:1"));
    EXPECT_EQ(changes.heard(), "+4 coin, +1 key");
    EXPECT_EQ(told, "");
    EventManager::OnContainerAdd.remove(listeners[0]);
    EventManager::OnContainerRemove.remove(listeners[1]);
}

TEST(Inventory, AddRaisesItsEventBeforeEmptySlotsAreRemovedAndInsertAfterwards) {
    ItemsGame game;
    Container& chest = game.container();
    game.inventory().Add(Coin, 3);  // Add uses a slot that exists already
    std::string slotsLeft;
    // Notes how many slots the chest still has while the event is running. Filling the chest
    // raises the same event, hence the check of the receiver.
    const int tidiness = EventManager::OnInventoryAdd_Alt.add([&](InvCollection* to, InvInstance*, int) {
        if (to == &game.carried()) slotsLeft += std::to_string(chest.InvCollection()->InvInstances().size());
    });
    chest.Add(Coin, 3);
    game.carried().Add(chest.InvCollection()->GetFirstInstance(Coin));
    chest.Add(Coin, 3);
    game.carried().AddToEnd(chest.InvCollection()->GetFirstInstance(Coin));
    // Two digits, one for each transfer: during Add the emptied slot is still there, and during
    // AddToEnd it has gone.
    EXPECT_EQ(slotsLeft, "10");
    EventManager::OnInventoryAdd_Alt.remove(tidiness);
}

TEST(Inventory, ListenersMayChangeTheInventory) {
    ItemsGame game({}, reordering);
    auto& listener = Engine::SceneObject::make("Listener").add<Listener>();
    EventManager::OnInventoryAdd.add(&listener, &Listener::OnInventoryAdd);

    // The stack vanishes while Add is still at work on it, so Add must not count on it after
    // raising the event.
    listener.call = [&](InvItem* item, int amount) {  // uses the matchbox up as soon as it is added
        if (item->id == Matches) game.inventory().Remove(Matches, amount);
    };
    Container& chest = game.container();
    chest.Add(Matches, 3);
    game.carried().Add(chest.InvCollection()->GetFirstInstance(Matches));
    EXPECT_EQ(game.slots(game.carried()), "");
    EXPECT_EQ(chest.Count(), 0);

    // The callback must not be empty while the stacks for the next step are set up.
    listener.call = [](InvItem*, int) {};
    game.inventory().Add(Coin, 1);
    chest.Add(Coin, 9);
    listener.call = [&](InvItem* item, int) { game.inventory().Remove(item->id); };
    // The player loses coins during the transfer. It must still take exactly 3 of the 9 and not
    // make up for the loss.
    game.carried().Transfer(Coin, chest.InvCollection(), 3);
    EXPECT_EQ(game.slots(*chest.InvCollection()), "coin 6") << "the others weren't asked for";
    chest.RemoveAll();

    listener.call = [&](InvItem*, int) { KickStarter::OnRestart(false, false); };  // the game restarts
    chest.Add(Coin, 3);
    game.carried().Add(chest.InvCollection()->GetFirstInstance(Coin));
    // The third argument selects the new item. After the restart inside the event, neither the key
    // nor a selection may come back.
    game.inventory().Add(Key, 1, true);
    EXPECT_EQ(game.slots(game.carried()), "");
    EXPECT_FALSE(game.inventory().SelectedItem());
}

// ---- Saves

namespace {

// The ticket sets its properties by label, while saves refer to them by id. The coin's first
// combine interaction starts disabled, which its saved form has to show.
constexpr const char* ticketing = R"(
    "invVars": [{"id": 2, "label": "quest", "type": "Integer"}, {"id": 3, "label": "kind", "type": "Integer"},
                {"id": 19, "label": "body", "type": "String"}, {"id": 11, "label": "counts", "type": "Boolean"}],
    "items": [{"id": 12, "label": "ticket", "vars": {"quest": 951, "kind": 1004, "body": "To the end.", "counts": true}},
              {"id": 13, "label": "coin", "canCarryMultiple": true, "maxCount": 10,
               "combineInteractions": [{"combineID": 12, "disabledOnStart": true}, {"combineID": 13}]}])";

}

TEST(InventorySaves, KeepTheirFormat) {
    // Fields are separated by ":", starting with id, count and the properties as id_value joined
    // by "#". The text property 19 leaves its place empty, hence "##", and its content isn't
    // saved.
    const std::string ticket = "12:1:2_951#3_1004##11_1:#:#:False";
    for (const bool canReorder : {false, true}) {
        ItemsGame game(ticketing, {}, {}, canReorder ? reordering : "");
        // The gap before the ticket is saved only where items can be reordered, since it fixes the
        // ticket's index. The one behind it is never written.
        const InvCollection collection({nullptr, game.make(12), nullptr}, true);
        EXPECT_EQ(collection.GetSaveData(), (canReorder ? "-1:0:_:_:_:_|" : "") + ticket);
        EXPECT_EQ(InvCollection::LoadData(collection.GetSaveData())->GetSaveData(), collection.GetSaveData());
        EXPECT_EQ(InvCollection().GetSaveData(), "");
    }
    // "#" means no properties, and a single text is dropped.
    for (const auto& [properties, saved] :
         {std::pair("", "1:1:#:#:#:False"), {R"({"type": "String"})", "1:1::#:#:False"}}) {
        ItemsGame game(filled(R"("items": [{"id": 1, "label": "ticket"}], "invVars": [$1])", properties), {}, {});
        EXPECT_EQ(InvCollection({game.make(1)}, true).GetSaveData(), saved);
    }
}

TEST(InventorySaves, OldAndDamagedOnesLoadAsFarAsPossible) {
    ItemsGame game(ticketing, {}, {});
    struct Case {
        const char *stored, *read;
    };
    // Missing fields take the item's defaults. In the second case 99 is cut to 10, and of the
    // properties just 3_6 is usable: the others lack a number, have too many parts or name an
    // unknown id. The fifth field lists disabled combine interactions, and "1#0" comes back
    // sorted. In the last case entries without a valid id and count are skipped, and the ticket's
    // unsaved text is ignored.
    for (const Case& c :
         {Case{"13:4", "13:4:2_0#3_0##11_0:#:0:False"},
          {"13:99:2_x#3#_5#x_1#2_7_8#3_6#55_1", "13:10:2_0#3_6##11_0:#:0:False"},
          {"13:1::#:#:true", "13:1:2_0#3_0##11_0:#:#:True"},  // enabled during play
          {"13:1::5#x:1#0:yes", "13:1:2_0#3_0##11_0:5:0#1:False"},
          {"13|x:1|-2:1||13:x|99:1|-1:0:_:_:_:_|12:1:19_lost", "12:1:2_951#3_1004##11_1:#:#:False"}}) {
        const auto loaded = InvCollection::LoadData(c.stored);
        EXPECT_EQ(loaded->GetSaveData(), c.read) << c.stored;
    }
    // The text comes from the item's data, as the save has none.
    EXPECT_EQ(InvCollection::LoadData("12:1")->GetFirstInstance("ticket")->GetProperty(19)->TextValue(),
              "To the end.");
}

TEST(InventorySaves, RestoreTheSelection) {
    ItemsGame game({},
                   R"("interactionMethod": "ChooseInteractionThenHotspot", "inventoryInteractions": "Multiple")");
    game.inventory().Add(Key);
    game.inventory().SelectItemByID(Key, SelectItemMode::Give);
    MainData record;
    game.inventory().SaveMainData(record);
    // With the hand empty, the selection below can only come from the record.
    game.inventory().SetNull();
    // Loading must not destroy what lies in the grid, so these coins have to turn up with the
    // player.
    game.inventory().CraftingInvCollection()->Add(game.make(Coin, 2).get());
    game.inventory().LoadMainData(record);
    ASSERT_EQ(game.inventory().SelectedItem(), game.inventory().GetItem("key"));
    EXPECT_EQ(game.inventory().SelectedInstance()->SelectItemMode(), SelectItemMode::Give);
    EXPECT_EQ(game.slots(game.carried()), "key 1 | coin 2");  // the crafting grid has been emptied

    game.inventory().SetNull();
    // An empty hand is stored as -1, which overwrites the key saved earlier in the same record.
    game.inventory().SaveMainData(record);
    EXPECT_EQ(record.selectedInventoryID, -1);
    game.inventory().SelectItemByID(Lamp);
    EXPECT_NE(game.said("Want to select inventory item lamp but player is not carrying it."), "");
}

TEST(Inventory, InactiveContainerHoldsItsItems) {
    ItemsGame game;
    Engine::SceneObject& object = Engine::SceneObject::make("Chest");
    // The container is asked for its contents before its object has ever been active, so it has to
    // create them on demand.
    object.setActive(false);
    Container& chest = object.add<Container>();
    chest.maxSlots = 1;
    chest.items.resize(1);
    chest.items[0].linkedID = Coin;
    chest.items[0].count = 5;
    EXPECT_EQ(chest.GetCount(Coin), 5);

    game.carried().TransferAll(chest.InvCollection());
    EXPECT_EQ(chest.FilledSlots(), 0);
    chest.Add(Key, 1);  // fills the free slot
    // Becoming active must not create the authored items again. Otherwise the 5 coins would exist
    // twice or push out the key.
    object.setActive(true);
    game.frames(2);
    EXPECT_EQ(game.slots(*chest.InvCollection()), "key 1");
    EXPECT_EQ(game.slots(game.carried()), "coin 5");
}

TEST(Inventory, NextItemFillsAGapInAFullContainer) {
    ItemsGame game({}, reordering);
    Container& chest = game.container(3);
    for (const int item : {Key, Lamp, Cloth}) chest.Add(item, 1);
    // Leaves a gap at index 1. The matches must go there, because a fourth slot isn't allowed.
    chest.Remove(Lamp);
    chest.Add(Matches, 2);
    EXPECT_EQ(game.slots(*chest.InvCollection()), "key 1 | matches 2 | cloth 1");
}

/// The chest may have had more slots when the game was saved.
TEST(Inventory, NothingIsLostFromAContainerThatHoldsTooMuch) {
    ItemsGame game;
    Container& chest = game.container(2);
    // Four stacks are loaded into a container for two.
    chest.setInvCollection(InvCollection::LoadData("3:1|4:1|5:1|6:1"));
    game.carried().Transfer(Key, chest.InvCollection());
    EXPECT_EQ(game.slots(*chest.InvCollection()), "lamp 1 | lit lamp 1 | cloth 1");
    // Three stacks are still more than the limit, so nothing new gets in, but what is there stays.
    EXPECT_FALSE(chest.Add(Matches, 1));
}

TEST(Inventory, SelectionSurvivesRemovalOfOtherUnits) {
    ItemsGame game;
    const auto coins = game.make(Coin, 5);
    InvInstance* stack = game.carried().Add(coins.get());
    stack->Select(SelectItemMode::Use);
    stack->setTransferCount(1);
    ActionInventorySet take;
    take.invAction = ActionInventorySet::InvAction::Remove;
    take.removeLast = take.setAmount = true;
    take.amount = 2;
    // Takes 2 of the 5 coins. The stack must shrink in place, since a new object would lose both
    // the selection and the transfer count.
    take.Run();
    EXPECT_EQ(stack->Count(), 3);
    EXPECT_EQ(stack->TransferCount(), 1);
    EXPECT_EQ(game.inventory().SelectedInstance(), stack);
}

TEST(Inventory, MoreOfWhatIsInHandStaysThere) {
    ItemsGame game;
    game.inventory().Add(Coin, 2, true);
    // Added at the front, this coin merges with the stack in hand, which must stay the selected
    // one.
    game.inventory().Add(Coin, 1, true, -1, true);
    EXPECT_EQ(game.slots(game.carried()), "coin 3");
    EXPECT_EQ(game.inventory().SelectedInstance(), game.inventory().GetInstance(Coin));
}

TEST(Inventory, NothingThatIsLostStaysInHand) {
    // Replace takes the new item first and the lost one second. Coins count as category -1 here,
    // so the last way removes them too.
    const std::function<void(RuntimeInventory&)> losses[] = {
        [](RuntimeInventory& inventory) { inventory.RemoveAll(); },
        [](RuntimeInventory& inventory) { inventory.Replace(Lamp, Coin); },
        [](RuntimeInventory& inventory) { inventory.PlayerInvCollection()->DeleteAllInCategory(-1); }};
    for (const auto& lose : losses) {
        ItemsGame game;
        game.inventory().Add(Coin, 3);
        game.inventory().SelectItemByID(Coin);
        lose(game.inventory());
        EXPECT_FALSE(game.inventory().IsCarryingItem(Coin)) << &lose - losses;
        EXPECT_FALSE(game.inventory().SelectedItem()) << &lose - losses;
    }
}
