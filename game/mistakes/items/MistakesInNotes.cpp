/*
 * Checks that notes and people have their place in the notebook and that the bodies of notes are
 * written in a form it can show. The constructor gathers the photos of the boards and the diagram
 * once, and Read then compares one item after another with these sets. They don't follow later
 * changes, so the checker has to be made when the notebook's menu can be found. An empty set means
 * that there is nothing to compare with, and the check that needs it is skipped.
 */
#include "game/mistakes/items/MistakesInNotes.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/DocDiagramView.h"
#include "game/documents/research/DocResearch.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/texts/PartOfMenu.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/speech/RuntimeLanguages.h"

using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

bool isNote(Vek::InvItem& item) {
    return ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::ResearchNote;
}

// ---- Texts

/// The original text and all its translations.
std::vector<std::string> wordings(const Vek::InvVar& text) {
    std::vector<std::string> all = KickStarter::runtimeLanguages().GetTranslations(text.textValLineID);
    // The original goes first, and empty wordings are dropped afterwards, so a language without a
    // translation isn't told as one with a wrong beginning. `all` is a copy, so the stored
    // translations stay as they are.
    all.insert(all.begin(), text.textVal);
    std::erase(all, "");
    return all;
}

void readBody(const Vek::InvVar& body, const std::string& place) {
    const std::string kind = ResearchNotes::KindOf(body.textVal);
    constexpr std::string_view kinds[] = {"txt", "sp", "ti", "img"};
    // With an unknown kind the translations have nothing to be compared with, so it ends after
    // this one message.
    if (!std::ranges::count(kinds, kind))
        return Mistake::Tell(place,
                             "a note's body begins with \"txt:\", a statement with \"sp:\", a heading with "
                             "\"ti:\", but not \"" +
                                 body.textVal + "\"");
    for (const std::string& wording : wordings(body)) {
        if (ResearchNotes::KindOf(wording) != kind)
            Mistake::Tell(
                place, "each translation of its body begins with \"" + kind + ":\", but not \"" + wording + "\"");
        // Field 1 ends at the next colon, while Behind keeps all the rest: "sp:At 9:30" gives "At
        // 9" and "At 9:30". They differ, so players would read only "At 9". The original is among
        // the wordings and is checked too.
        if ((kind == "sp" || kind == "ti") && ResearchNotes::Field(wording, 1) != ResearchNotes::Behind(wording, 1))
            Mistake::Tell(place, "a statement or heading ends at its first colon: \"" +
                                     ResearchNotes::Field(wording, 1) + "\"");
    }
}

/// Without any sign that it is shown or says its details, its body is what players read.
bool needsBody(Vek::InvItem& item) {
    const auto isSet = [&](int property) { return ItemValues::Number(item, property) != 0; };
    return !isSet(ItemProperty::PopUp) && !isSet(ItemProperty::ShortPopUp) && !isSet(ItemProperty::Banner) &&
           ItemValues::Stored(item, ItemProperty::Details).empty();
}

// ---- Photos

/// The numbers of the photos on the notebook's boards.
std::set<int> photosOfBoards() {
    std::set<int> photos;
    // Without the notebook, or without photos in it, the set stays empty, and readPhoto then tells
    // nothing instead of telling of each note.
    if (const auto* notebook = partOf<DocResearch>("Doc"))
        for (const DocResearchPhoto* photo : notebook->object().getAllBelow<DocResearchPhoto>(true))
            photos.insert(photo->no);
    return photos;
}

/// Whom the photos of the diagram show.
std::set<std::string> peopleOfDiagram() {
    std::set<std::string> people;
    if (const auto* notebook = partOf<DocDiagramView>("Doc"))
        for (const DocDiagramPhoto* photo : notebook->object().getAllBelow<DocDiagramPhoto>(true))
            people.insert(photo->PeopleID);
    return people;
}

void readPhoto(Vek::InvItem& note, const std::set<int>& photos, const std::string& place) {
    const int photo = ItemValues::Number(note, ItemProperty::Slot);
    // Slots that are multiples of ten are headings of a photo: 30 belongs to photo 3, whereas 3
    // and 12 are notes on the photos 3 and 12. 0 is no heading and is looked up as it is.
    const bool isHeading = photo && photo % 10 == 0;
    if (!photos.empty() && !photos.contains(isHeading ? photo / 10 : photo))
        Mistake::Tell(place, "it is never seen, for the notebook has no photo " + textOfNumber(photo) +
                                 ", which is its \"slot\"");
}

void readHeading(Vek::InvItem& note, std::vector<Vek::InvItem>& items, const std::string& place) {
    const int photo = ItemValues::Number(note, ItemProperty::Slot);
    const int heading = ResearchNotes::SlotOfHeading(photo);
    // A heading counts only if it is itself a note and of the same episode, so one from another
    // episode doesn't make up for a missing one.
    const auto isHeading = [&](Vek::InvItem& item) {
        return ItemValues::Number(item, ItemProperty::Slot) == heading && isNote(item) &&
               ItemValues::Number(item, ItemProperty::Episode) == ItemValues::Number(note, ItemProperty::Episode);
    };
    // Only the slots 1 to 9 need a heading. Slot 3 is told if no note of its episode has the slot
    // that SlotOfHeading gives for 3.
    if (photo > 0 && photo < 10 && std::ranges::none_of(items, isHeading))
        Mistake::Tell(place,
                      "its photo has no heading, which is an item with the \"slot\" " + textOfNumber(heading));
}

/// Each person in the notebook has a photo there.
void readPerson(Vek::InvItem& item, const std::set<std::string>& people, const std::string& place) {
    const bool isPerson = ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::Person;
    // The label has to equal the "PeopleID" letter for letter, so renaming a person means changing
    // both.
    if (isPerson && !people.empty() && !people.contains(item.label))
        Mistake::Tell(place, "no photo in the notebook shows this person, for none has the \"PeopleID\" \"" +
                                 item.label + '"');
}

}

MistakesInNotes::MistakesInNotes() : photos(photosOfBoards()), people(peopleOfDiagram()) {}

void MistakesInNotes::Read(Vek::InvItem& item, const std::string& place) const {
    // People have another kind than notes, so they have to be read before the return below.
    readPerson(item, people, place);
    if (!isNote(item)) return;
    const Vek::InvVar* body = item.GetProperty(ItemProperty::Body);
    // An empty body is told only if the item shows nothing else, neither a pop-up, a banner nor
    // details. One that isn't empty is always checked, and an item without the property is passed
    // over.
    if (body && (needsBody(item) || !body->textVal.empty())) readBody(*body, place);
    readPhoto(item, photos, place);
    readHeading(item, KickStarter::inventoryManager().items, place);
}
