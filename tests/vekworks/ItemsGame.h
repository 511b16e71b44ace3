/*
 * Sets up an inventory from JSON on top of the lists of a ListGame, and lets a test make stacks
 * and containers and read them back as text. The item definitions go into managers/inventory.json,
 * which is part of the content before the base opens the room. Tests name items by the enum when
 * they make them, and by label when they read slots.
 */
#pragma once
#include "ListGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

namespace Vek {

/// A game with a few items: coins in stacks of up to ten, matches in stacks of three, and a key, a lamp, a lit lamp
/// and a cloth, which can't be stacked.
class ItemsGame : public ListGame {
public:
    // The values have to match the ids in `items`: Coin is 1, and the rest count up to Cloth with
    // 6.
    enum Item { Coin = 1, Matches, Key, Lamp, LitLamp, Cloth };

    static constexpr const char* items = R"("items": [
        {"id": 1, "label": "coin", "canCarryMultiple": true, "maxCount": 10},
        {"id": 2, "label": "matches", "canCarryMultiple": true, "maxCount": 3, "binID": 1},
        {"id": 3, "label": "key", "binID": 1},
        {"id": 4, "label": "lamp", "combineInteractions": [{"combineID": 2}, {"combineID": 3}]},
        {"id": 5, "label": "lit lamp"},
        {"id": 6, "label": "cloth", "binID": 2}])";

    explicit ItemsGame(const Lists& lists = {}, const std::string& settings = "", const std::string& more = "")
        : ItemsGame(listed({items, more}), lists, {}, settings) {}
    // `manager` holds all the fields of the InventoryManager, so `items` isn't among them unless
    // the caller passes it along.
    ItemsGame(const std::string& manager, const Lists& lists, Content content, const std::string& settings = "")
        : ListGame(lists, with(std::move(content), manager), settings) {}

    RuntimeInventory& inventory() { return KickStarter::runtimeInventory(); }
    InvCollection& carried() { return *inventory().PlayerInvCollection(); }
    static std::shared_ptr<InvInstance> make(int itemID, int count = 1) {
        return std::make_shared<InvInstance>(itemID, count);
    }
    /// A container in the open scene, created with these fields.
    template <class SetFields>
    static Container& container(const SetFields& setFields, int constantID = 0) {
        // The object is inactive while its components are added and their fields set, so it
        // becomes active with its final values. A constantID of 0 adds no ConstantID.
        Engine::SceneObject& object = Engine::SceneObject::make("Chest");
        object.setActive(false);
        if (constantID) object.add<ConstantID>().constantID = constantID;
        Container& made = object.add<Container>();
        setFields(made);
        object.setActive(true);
        return made;
    }
    // An int, or no argument, selects this overload, as a plain function wins over a template that
    // fits equally well.
    static Container& container(int maxSlots = 0) {
        return container([&](Container& made) { made.maxSlots = maxSlots; });
    }

    /// The content of each slot, such as "coin 5 | - | key 1".
    static std::string slots(const InvCollection& collection) {
        std::string all;
        // A stack is read only once IsValid accepts it. Other slots become "-", so the position of
        // each stack can still be told.
        for (const auto& stack : collection.InvInstances())
            all +=
                (all.empty() ? "" : " | ") + (InvInstance::IsValid(stack.get())
                                                  ? stack->InvItem()->label + " " + std::to_string(stack->Count())
                                                  : "-");
        return all;
    }

private:
    static Content with(Content content, const std::string& manager) {
        content.emplace_back("managers/inventory.json", filled(R"({"class": "InventoryManager", $1})", manager));
        return content;
    }
};

}
