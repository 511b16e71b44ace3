/*
 * Draws an inventory as tappable slots and turns each tap into a move or use of items. Each frame
 * ItemSlots fetches its collection anew, adds slots where they are lacking and writes what each
 * holds; a tap goes from the button to tap(), which acts on the collection, and a later onFrame()
 * shows the result. HandNote reads the same selection and falls back to the objectives. Both reach
 * the shared state through KickStarter and do nothing while that state isn't there.
 */
#include "game/items/ItemSlots.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "game/data/ItemProperty.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"

using namespace Vek;

namespace {

void write(const Engine::SceneObject& slot, const char* part, const std::string& text) {
    if (const Engine::SceneObject* object = slot.find(part))
        if (auto* label = object->get<Engine::Label>()) label->text = text;
}

}

// Without a runtime inventory it is null, even for a container. A set container outranks
// isCraftingGrid, and with neither it is the player's own.
InvCollection* ItemSlots::collection() const {
    const RuntimeInventory* inventory = KickStarter::runtimeInventory();
    if (!inventory) return nullptr;
    if (container) return container->InvCollection();
    return isCraftingGrid ? inventory->CraftingInvCollection() : inventory->PlayerInvCollection();
}

void ItemSlots::onFrame() {
    const InvCollection* shown = collection();
    if (!shown) return;
    constexpr int most = 500;
    if (count > most) {
        Engine::Log::warning(object().path() + ": it can show no more than " + std::to_string(most) + " empty slots");
        // Written back to the field, so the warning comes once and not in each frame.
        count = most;
    }
    // `count` is a minimum: with a count of 4, two stacks give 4 slots and six give 6. Slots are
    // added here but not removed; one without a stack shows as Empty.
    const int wanted = std::max(count, int(shown->InvInstances().size()));
    for (int i = int(object().children().size()); slot && i < wanted; ++i)
        if (auto* button = slot->make(&object()).get<Engine::Button>()) button->onClick.add([this, i] { tap(i); });

    // collection() would have been null without a runtime inventory, so the pointer needs no check
    // here.
    const InvInstance* inHand = KickStarter::runtimeInventory()->SelectedInstance();
    int i = 0;
    for (Engine::SceneObject* here : object().children()) {
        const InvInstance* stack = shown->GetInstanceAtIndex(i++);
        const std::string name = stack ? stack->InvItem()->GetLabel(Options::GetLanguage()) : "";
        const int left = stack ? stack->GetInventoryDisplayCount() : 0;
        here->setName(stack ? name : "Empty");
        write(*here, "Name", name);
        write(*here, "Count", left > 1 ? std::to_string(left) : "");
        if (Engine::SceneObject* picture = here->find("Picture")) {
            picture->setActive(stack);
            if (auto* image = picture->get<Engine::Image>(); image && stack)
                image->sprite = stack->InvItem()->tex.get();
        }
        // Without the first test, an empty slot would match a null inHand and show the hand.
        if (Engine::SceneObject* hand = here->find("Hand")) hand->setActive(stack && stack == inHand);
    }
}

void ItemSlots::tap(int slot) {
    InvCollection* here = collection();
    if (!here) return;
    RuntimeInventory& inventory = *KickStarter::runtimeInventory();
    InvInstance* stack = here->GetInstanceAtIndex(slot);
    InvInstance* inHand = inventory.SelectedItem() ? inventory.SelectedInstance() : nullptr;
    if (!here->IsPlayerInventory()) {
        if (inHand)
            here->Insert(inHand, slot,
                         isCraftingGrid          ? OccupiedSlotBehaviour::FailTransfer
                         : container->swapIfFull ? OccupiedSlotBehaviour::SwapItems
                                                 : OccupiedSlotBehaviour::ShiftItems);
        else if (stack)
            inventory.PlayerInvCollection()->AddAll(stack, stack->Count());
        // The hand is emptied whether or not Insert() found room.
        inventory.SetNull();
    } else if (!stack) {
        inventory.SetNull();
    } else if (inHand) {
        inHand->Combine(stack, false);
    } else {
        stack->Use(true);
    }
}

void HandNote::onStart() {
    if (title) firstTitle = title->text;
    if (text) firstText = text->text;
}

void HandNote::onFrame() {
    const RuntimeInventory* inventory = KickStarter::runtimeInventory();
    const RuntimeObjectives* objectives = KickStarter::runtimeObjectives();
    if (!title || !text || !inventory || !objectives) return;
    const int language = Options::GetLanguage();
    // What is in hand wins over the last objective in the list, and that over the first texts.
    if (const InvItem* item = inventory->SelectedItem()) {
        const InvInstance& stack = *inventory->SelectedInstance();
        InvVar* details = stack.GetProperty(ItemProperty::Details);
        const int count = stack.TransferCount();
        // One thing is shown by its name alone; three add " × 3".
        title->text = item->GetLabel(language) + (count > 1 ? " × " + std::to_string(count) : "");
        text->text = details ? details->GetDisplayValue(language, 1) : "";
    } else if (const auto given = objectives->GetObjectives(); !given.empty() && given.back()->Objective()) {
        Objective& task = *given.back()->Objective();
        ObjectiveState* state = given.back()->CurrentState();
        title->text = task.GetTitle(language);
        text->text = task.GetDescription(language) + (state ? "\n<b>" + state->GetLabel(language) + "</b>" : "");
    } else {
        title->text = firstTitle;
        text->text = firstText;
    }
}
