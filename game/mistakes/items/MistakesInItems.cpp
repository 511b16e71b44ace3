/*
 * Goes through the inventory once and tells, item by item, what players would miss, misread or be
 * unable to use. The readers for looks, texts and uses are independent of each other and share
 * only the item and the `place` that their messages begin with; names, notes and hints are left to
 * their own checkers. Texts take two ways: OwnTexts reads what they say, and TextBoxes measures
 * whether they fit where they are shown. The check of a scene's hotspots runs apart from this, but
 * decides by the same isInBag what players can take in hand.
 */
#include "game/mistakes/items/MistakesInItems.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/items/MistakesInHints.h"
#include "game/mistakes/items/MistakesInNotes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/texts/OwnTexts.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

// ---- How it is shown

/// Checks whether players see anything of it once it is found.
void readLook(Vek::InvItem& item, const std::string& place) {
    constexpr int firstSpecialQuest = 900;  // for people, chapters and posts, which no task belongs to
    // A new kind has to be added here too, or each item of it is told as one that no page shows. 0
    // is in the list, so items of kind 0 pass.
    constexpr int kinds[] = {0,
                             DocumentKind::Person,
                             DocumentKind::OpenTask,
                             DocumentKind::DoneTask,
                             DocumentKind::Diary,
                             DocumentKind::Rumour,
                             DocumentKind::Picture,
                             DocumentKind::ResearchNote,
                             DocumentKind::DatabaseEntry};
    const int kind = ItemValues::Number(item, ItemProperty::Kind),
              quest = ItemValues::Number(item, ItemProperty::Quest);
    if (!std::ranges::count(kinds, kind))
        Mistake::Tell(place, "no page shows it, for there is no \"kind\" " + textOfNumber(kind));
    // The kind is checked for all items, but the rest only below 900: an item of quest 950 needs
    // neither a picture nor an objective, and its banner isn't looked at.
    if (quest >= firstSpecialQuest) return;
    if (item.binID == 0 && !item.tex)
        Mistake::Tell(place, "it can't be seen in the bag, for it lacks a picture, its \"tex\"");
    // Quest 0 means that it belongs to none, so only numbers above it are looked up.
    if (quest > 0 && !KickStarter::inventoryManager().GetObjective(quest))
        Mistake::Tell(place, "its \"quest\" " + textOfNumber(quest) + " is none of the \"objectives\"");
    if (ItemValues::CountsFor(item, 0))
        Mistake::Tell(place, "it \"counts\" for nothing, for it lacks its \"quest\"");
    const bool isBanner = ItemValues::Number(item, ItemProperty::Banner),
               isPopUp = ItemValues::Number(item, ItemProperty::PopUp) ||
                         ItemValues::Number(item, ItemProperty::ShortPopUp);
    if (isBanner && isPopUp)
        Mistake::Tell(place, "players read its \"details\" twice, for \"banner\" and \"popUp\" both show them");
    if ((isBanner || isPopUp) && ItemValues::Stored(item, ItemProperty::Details).empty())
        Mistake::Tell(place, "it is shown without a text, for it lacks its \"details\"");
}

// ---- Its texts

/// All that players read of it.
void readTexts(Vek::InvItem& item, OwnTexts& texts, const std::string& place) {
    // A name is read only where players meet it: in the bag, in a pop-up, or as the author of a
    // post that is no reply. Elsewhere the label is just a key, and reading it would bring up
    // texts that nobody sees.
    const bool isInBag = item.binID == 0,
               isAuthor = ItemValues::Number(item, ItemProperty::Quest) == questOfPosts &&
                          !ItemValues::Number(item, ItemProperty::Reply);
    if (isInBag || isAuthor || ItemValues::Number(item, ItemProperty::PopUp))
        texts.Read(item.altLabel.empty() ? item.label : item.altLabel, item.lineID, place);
    // Each variable of type String counts as a text, except Scene. A new string property that
    // players don't read has to be left out here as well.
    for (const Vek::InvVar& text : item.vars)
        if (text.type == Vek::VariableType::String && text.id != ItemProperty::Scene)
            texts.Read(text.textVal, text.textValLineID, place + ": " + text.label);
}

/// Each where it is shown.
void measureTexts(Vek::InvItem& item, const TextBoxes& boxes, const std::string& place) {
    const auto isSet = [&](int property) { return ItemValues::Number(item, property) != 0; };
    const bool isFull = isSet(ItemProperty::PopUp), isShort = isSet(ItemProperty::ShortPopUp),
               isBanner = isSet(ItemProperty::Banner);
    if (isFull)
        boxes.name.Measure(item.altLabel.empty() ? item.label : item.altLabel, item.lineID, place, "its name");
    // The same details can be shown in several forms and have to fit each: with "popUp" and
    // "banner" both set, they are measured against `details` and `strip`. The pairs hold
    // references, so no box is copied.
    const std::pair<bool, const TextBox&> forms[] = {
        {isFull, boxes.details}, {isShort, boxes.shortDetails}, {isBanner, boxes.strip}};
    if (const Vek::InvVar* details = item.GetProperty(ItemProperty::Details))
        for (const auto& [isShown, box] : forms)
            if (isShown) box.Measure(details->textVal, details->textValLineID, place, "its \"details\"");
    // From here on no flag is asked: these texts are measured whenever the item has the property,
    // and GetProperty gives null when it hasn't.
    if (const Vek::InvVar* hint = item.GetProperty(ItemProperty::Hint))
        boxes.hint.Measure(hint->textVal, hint->textValLineID, place, "its \"hint\"");
    if (const Vek::InvVar* label = item.GetProperty(ItemProperty::Line4))
        boxes.photo.Measure(label->textVal, label->textValLineID, place, "its \"line4\"");
    if (const Vek::InvVar* notYet = item.GetProperty(ItemProperty::NotYet))
        boxes.murmur.MeasureLines(notYet->textVal, notYet->textValLineID, place, "its \"notYet\"");
    if (const Vek::InvVar* said = item.GetProperty(ItemProperty::Said))
        boxes.line.Measure(said->textVal, said->textValLineID, place, "its \"said\"");
}

// ---- Its uses

/// Whether a menu shows things of its category, so that players can take it in hand.
bool isInBag(const Vek::InvItem& item) {
    // Keeps apart a bag that leaves the item out and a game without any bag. If the only box is
    // limited to category 0, an item with "binID" 2 gives false; if no menu has a default
    // inventory box, each item gives true, so that nothing is told for want of a bag.
    bool isAnyBag = false;
    for (const Vek::Menu* menu : KickStarter::playerMenus().GetMenus())
        for (const auto& element : menu->elements) {
            const auto* bag = dynamic_cast<const Vek::MenuInventoryBox*>(element.get());
            if (!bag || bag->inventoryBoxType != Vek::Vek_InventoryBoxType::Default) continue;
            // A box without a limit shows all categories, so one of them settles it for each item.
            if (!bag->limitToCategory || std::ranges::count(bag->categoryIDs, item.binID)) return true;
            isAnyBag = true;
        }
    return !isAnyBag;
}

/// Two of the same can be combined only if players can have several, and others only in the bag.
void readUses(const Vek::InvItem& item, const std::string& place) {
    for (const Vek::InvCombineInteraction& use : item.combineInteractions) {
        const Vek::InvItem* other = Vek::InventoryManager::FindItem(use.combineID);
        // Both sides have to be in a bag, as players pick one and use it on the other. A
        // "combineID" that no item has gives null and is passed over.
        if (other && !(isInBag(item) && isInBag(*other)))
            Mistake::Tell(place, "nobody can combine it with item " + textOfNumber(other->id) + ", \"" +
                                     other->label + "\", for things in the bag have the \"binID\" 0");
    }
    // The loop above sees the same item on both sides and can't tell that two of it are needed, so
    // that is asked here. The projection counts the uses whose combineID is the item's own number.
    if (!item.canCarryMultiple &&
        std::ranges::count(item.combineInteractions, item.id, &Vek::InvCombineInteraction::combineID))
        Mistake::Tell(place,
                      "nobody can combine it with itself, so its \"combineID\" has to be that of another item");
}

}

void TellMistakesOfItems(MistakesInNames& names, const TextBoxes& boxes, OwnTexts& texts) {
    Vek::InventoryManager& inventory = KickStarter::inventoryManager();
    const std::string file = Vek::VekDebug::PlaceOf(&inventory);
    // Made once before the loop, because its constructor searches the notebook for photos, and
    // these are the same for each item.
    const MistakesInNotes notes;
    for (Vek::InvItem& item : inventory.items) {
        const std::string place = file + ": " + item.label;
        names.Read(&item, Engine::fieldsOf<Vek::InvItem>(), place);
        readLook(item, place);
        readTexts(item, texts, place);
        measureTexts(item, boxes, place);
        readUses(item, place);
        notes.Read(item, place);
        TellMistakesOfHint(item, place);
    }
    for (const Vek::Recipe& recipe : inventory.recipes)
        names.Read(&recipe, Engine::fieldsOf<Vek::Recipe>(), file + ": " + recipe.label);
    for (const Vek::Objective& objective : inventory.objectives)
        texts.Read(objective.title, objective.titleLineID, file + ": " + objective.title);
}

void TellOfNeedlessUses(const OpenScene& scene) {
    for (const auto* hotspot : scene.All<Vek::Hotspot>())
        for (const Vek::Button& use : hotspot->invButtons) {
            const Vek::InvItem* item = Vek::InventoryManager::FindItem(use.invID);
            // Buttons on a hotspot with provideInvInteraction off aren't told. The test for null
            // has to stand before isInBag, which takes a reference.
            if (hotspot->provideInvInteraction && item && !isInBag(*item))
                Mistake::Tell(*hotspot, "nobody can use item " + textOfNumber(item->id) + ", \"" + item->label +
                                            "\", here, for things in the bag have the \"binID\" 0");
        }
}
