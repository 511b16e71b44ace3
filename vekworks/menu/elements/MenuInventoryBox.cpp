/*
 * Works out what an inventory box shows in each slot and how many slots it can scroll through.
 * Items are listed afresh by Stacks at each request, while documents and objectives are kept in
 * entries, which RecalculateSize rebuilds. A box type fills just one of the two lists, so Count
 * can add their sizes. Slot numbers are relative to the scroll position: GetInstance and EntryIn
 * both add offset to get an index. After each recalculation KeepPlaces settles which linked slot
 * each thing is on.
 */
#include "vekworks/menu/elements/MenuInventoryBox.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/objectives/RuntimeObjectives.h"

namespace Vek {

using Type = Vek_InventoryBoxType;

// ---- Contents

/// Null if it isn't for containers, or none is open.
Container* MenuInventoryBox::ShownContainer() const {
    if (inventoryBoxType != Type::Container) return nullptr;
    if (OverrideContainer) return OverrideContainer;
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->activeContainer.get() : nullptr;
}

InvCollection* MenuInventoryBox::Collection() const {
    if (inventoryBoxType == Type::Default || inventoryBoxType == Type::HotspotBased)
        return KickStarter::runtimeInventory().PlayerInvCollection();
    const Container* container = ShownContainer();
    return container ? container->InvCollection() : nullptr;
}

bool MenuInventoryBox::IsFiltered() const {
    return inventoryBoxType == Type::HotspotBased || limitToCategory;
}

// The category filter applies to each collection type, and HotspotBased adds its own test on top.
// Without a parent menu there is no target to test against, so the item is shown.
bool MenuInventoryBox::Shows(const InvInstance& stack) const {
    if (limitToCategory && !std::ranges::count(categoryIDs, stack.InvItem()->binID)) return false;
    if (inventoryBoxType != Type::HotspotBased || !parentMenu) return true;
    // A target item takes precedence over a hotspot. With neither, nothing is shown.
    if (const InvInstance* used = parentMenu->TargetInvInstance()) return used->CombinationWith(stack);
    const Hotspot* hotspot = parentMenu->TargetHotspot();
    return hotspot && hotspot->HasInventoryInteraction(stack.InvItem());
}

/// The items that it shows, from the first slot on; null for an empty slot between them.
std::vector<InvInstance*> MenuInventoryBox::Stacks() const {
    const RuntimeInventory& inventory = KickStarter::runtimeInventory();
    std::vector<InvInstance*> all;
    switch (inventoryBoxType) {
        case Type::Default:
        case Type::HotspotBased:
        case Type::Container:
            if (const InvCollection* collection = Collection())
                for (const auto& one : collection->InvInstances()) {
                    InvInstance* stack = InvInstance::IsValid(one.get()) ? one.get() : nullptr;
                    // Empty slots are kept only without a filter, so that an index in the result
                    // is also the place in the collection. From sword, empty, key, an unfiltered
                    // box gets all three and shows the key in slot 2; a filtered one gets sword,
                    // key and shows the key in slot 1.
                    if (stack ? Shows(*stack) : !IsFiltered()) all.push_back(stack);
                }
            break;
        case Type::CustomScript:
            for (const auto& one : items) all.push_back(one.get());
            break;
        case Type::DisplaySelected:
            if (InvInstance* selected = Present::inHand()) all.push_back(selected);
            break;
        case Type::DisplayLastSelected:
            // The last selected item may have been used up or given away since, so it is shown
            // only while it is still carried.
            if (InvInstance* last = inventory.LastSelectedInstance(); inventory.IsCarryingItem(last))
                all.push_back(last);
            break;
        case Type::CollectedDocuments:
        case Type::Objectives:
            break;  // see `entries`
    }
    return all;
}

InvInstance* MenuInventoryBox::GetInstance(int slot) const {
    const std::vector<InvInstance*> stacks = Stacks();
    const size_t place = size_t(slot + offset);
    return slot >= 0 && place < stacks.size() ? stacks[place] : nullptr;
}

bool MenuInventoryBox::TakesItems() const {
    // With a filter, a slot doesn't tell the place in the collection, so nothing can be put there.
    // A container accepts items even then, because ClickContainer looks the place up. For the
    // remaining types ShownContainer is null and the answer is false.
    if (inventoryBoxType == Type::Default) return Collection()->CanReorder() && !IsFiltered();
    return ShownContainer();
}

int MenuInventoryBox::MaxSlotsForOffset() const {
    const int count = Count(), inSight = SlotsInSight();
    const bool takesItems = TakesItems();
    // Empty slots would be invisible and useless here, so scrolling ends with the last thing.
    if (!takesItems && uiSelectableHideStyle == UISelectableHideStyle::DisableObject) return count;
    const Container* container = ShownContainer();
    // Should the container hold more than its maximum, the surplus can still be reached: a maximum
    // of 12 with 15 items gives 15.
    if (container && container->maxSlots > 0) return std::max(container->maxSlots, count);
    // One extra slot leaves room to place another item. In a grid 4 wide with 8 slots in sight, 10
    // items give 11 slots, rounded up to 12, which is three full rows. With 7 items the result is
    // 8, so there is nothing to scroll.
    const int slots = std::max(count + (takesItems ? 1 : 0), inSight), step = ScrollStep();
    return slots <= inSight ? slots : (slots + step - 1) / step * step;
}

/// A grid is scrolled by whole rows, and the last one is filled up with empty slots.
int MenuInventoryBox::ScrollStep() const {
    return orientation == ElementOrientation::Grid ? std::max(gridWidth, 1) : 1;
}

// ---- Places on the canvas

/// Who chooses by keys doesn't aim at places.
bool MenuInventoryBox::CanHaveGaps() const {
    const InvCollection* collection = Collection();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    // Gaps are possible only while all things fit on the linked slots unscrolled, and while the
    // hide style leaves empty slots visible.
    return collection && !collection->CanReorder() && offset == 0 && Count() <= int(linkedSlots.size()) &&
           uiSelectableHideStyle == UISelectableHideStyle::DisableInteractability &&
           !(events && events->showsSelection);
}

void MenuInventoryBox::KeepPlaces() {
    std::vector<InvInstance*> things;
    // Without gaps the list stays empty, but Arrange is called all the same, so that it learns
    // there are no places to keep.
    if (CanHaveGaps()) things = Stacks();
    std::erase(things, nullptr);
    places.Arrange(linkedSlots, things);
}

void MenuInventoryBox::CloseGaps() {
    places.Forget();
    KeepPlaces();
}

void MenuInventoryBox::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    CloseGaps();  // slots are numbered in the order of their objects
    MenuItems::LoadCanvasUI(menu, canvas, addEventListeners);
}

void MenuInventoryBox::OnMenuTurnOn(Menu* menu) {
    MenuItems::OnMenuTurnOn(menu);
    // Gaps protect a player who is looking at the box; when it is opened anew, it can start closed
    // up.
    CloseGaps();
}

// ---- Documents and objectives

/// Also called whenever documents or objectives have changed, so they needn't be looked up every frame.
void MenuInventoryBox::RecalculateSize(MenuSource source) {
    entries.clear();
    if (inventoryBoxType == Type::CollectedDocuments) ListDocuments();
    if (inventoryBoxType == Type::Objectives) ListObjectives();
    MenuItems::RecalculateSize(source);
    KeepPlaces();
}

void MenuInventoryBox::ListDocuments() {
    // IDs for which the manager has no document are skipped, so there may be fewer entries than
    // collected documents.
    for (const int ID :
         KickStarter::runtimeDocuments().GetCollectedDocumentIDs(limitToCategory ? &categoryIDs : nullptr))
        if (Document* document = KickStarter::inventoryManager().GetDocument(ID))
            entries.push_back({document, [document](int language) { return document->GetTitleText(language); },
                               document->texture,
                               [document] { KickStarter::runtimeDocuments().OpenDocument(document); }});
}

void MenuInventoryBox::ListObjectives() {
    for (ObjectiveInstance* task : KickStarter::runtimeObjectives().GetObjectives())
        if (Objective* objective = task->Objective())
            entries.push_back({objective, [objective](int language) { return objective->GetTitle(language); },
                               objective->texture,
                               [task = task->shared_from_this()] {
                                   // The shared pointer keeps the instance alive until the entry
                                   // is dropped, even if the objective is removed between listing
                                   // and click.
                                   KickStarter::runtimeObjectives().setSelectedObjective(task.get());
                               }});
}

const MenuInventoryBox::Entry* MenuInventoryBox::EntryIn(int slot) const {
    const size_t index = size_t(slot + offset);
    // If the sum is negative, the cast makes it a huge index, so this one test turns it down too.
    return index < entries.size() ? &entries[index] : nullptr;
}

MenuItems::Face MenuInventoryBox::FaceOf(int slot) const {
    if (const Entry* entry = EntryIn(slot)) {
        const ObjectiveInstance* selected = KickStarter::runtimeObjectives().SelectedObjective();
        // This also runs for documents, whose address never equals that of an objective, so they
        // are never marked as selected.
        return {.thing = entry->thing, .isSelected = selected && selected->Objective() == entry->thing};
    }
    const Face face = MenuItems::FaceOf(slot);
    if (inventoryBoxType != Type::DisplaySelected || !face.thing) return face;
    return {.thing = face.thing, .count = GetInstance(slot)->TransferCount()};  // the selected part
}

std::string MenuInventoryBox::NameOf(int slot, int languageNumber) const {
    const Entry* entry = EntryIn(slot);
    return entry ? entry->name(languageNumber) : MenuItems::NameOf(slot, languageNumber);
}

Engine::Texture* MenuInventoryBox::PictureOf(int slot, const Face& face) const {
    const Entry* entry = EntryIn(slot);
    return entry ? entry->picture.get() : MenuItems::PictureOf(slot, face);
}

}
