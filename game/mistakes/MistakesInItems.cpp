/*
 * Checks the data of a case that belong to no single scene, such as its items, recipes,
 * objectives, translated lines and settings. TellMistakesOfCase leads through them: it first
 * gathers what the notebook shows, then sends each item through a row of small readers, and turns
 * to the lines and settings at the end. The readers tell what they find through Mistake, and some
 * keep silent where there is nothing to compare with. TellMistakesOfUses is the entry for a single
 * hotspot and shares the test isInBag with the check of combinations.
 */
#include "game/mistakes/MistakesInItems.h"

#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <set>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Utf.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/DocDiagramView.h"
#include "game/documents/research/DocResearch.h"
#include "game/documents/research/ResearchNotes.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInHints.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/OwnTexts.h"
#include "game/mistakes/PartOfMenu.h"
#include "game/mistakes/TextBoxes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

bool isNote(Vek::InvItem& item) {
    return ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::ResearchNote;
}

/// The original text and all its translations.
std::vector<std::string> wordings(const Vek::InvVar& text) {
    // The original is put in front of its translations, so readNote holds it to the same rule
    // about colons.
    std::vector<std::string> all = KickStarter::runtimeLanguages().GetTranslations(text.textValLineID);
    all.insert(all.begin(), text.textVal);
    std::erase(all, "");
    return all;
}

// The kind of the original is the measure for its translations. If that kind is unknown, nothing
// else is told, for there is nothing to compare them with.
void readNote(const Vek::InvVar& body, const std::string& place) {
    const std::string kind = ResearchNotes::KindOf(body.textVal);
    // A new kind of note has to be added here, or else each note of that kind is told.
    constexpr std::string_view kinds[] = {"txt", "sp", "ti", "img"};
    if (!std::ranges::count(kinds, kind))
        return Mistake::Tell(place,
                             "a note's body begins with \"txt:\", a statement with \"sp:\", a heading with "
                             "\"ti:\", but not \"" +
                                 body.textVal + "\"");
    for (const std::string& wording : wordings(body)) {
        if (ResearchNotes::KindOf(wording) != kind)
            Mistake::Tell(
                place, "each translation of its body begins with \"" + kind + ":\", but not \"" + wording + "\"");
        // The two differ as soon as there is a second colon. Of "ti:Part 1: The house" the field
        // is "Part 1", while "Part 1: The house" stands behind the kind, so the rest of the
        // heading would be lost.
        if ((kind == "sp" || kind == "ti") && ResearchNotes::Field(wording, 1) != ResearchNotes::Behind(wording, 1))
            Mistake::Tell(place, "a statement or heading ends at its first colon: \"" +
                                     ResearchNotes::Field(wording, 1) + "\"");
    }
}

/// The numbers of the photos on the notebook's boards.
std::set<int> photosOfBoards() {
    // Stays empty if there is no notebook or if it has no photos. readPhoto then tells nothing,
    // for otherwise it would blame every note.
    std::set<int> photos;
    if (const auto* notebook = partOf<DocResearch>("Doc"))
        for (const DocResearchPhoto* photo : notebook->object().getAllBelow<DocResearchPhoto>(true))
            photos.insert(photo->no);
    return photos;
}

/// Whom the photos of the diagram show.
std::set<std::string> peopleOfDiagram() {
    // Empty without a diagram, and then readPerson keeps silent in the same way.
    std::set<std::string> people;
    if (const auto* notebook = partOf<DocDiagramView>("Doc"))
        for (const DocDiagramPhoto* photo : notebook->object().getAllBelow<DocDiagramPhoto>(true))
            people.insert(photo->PeopleID);
    return people;
}

void readPhoto(Vek::InvItem& note, const std::set<int>& photos, const std::string& place) {
    const int photo = ItemValues::Number(note, ItemProperty::Slot);
    // A multiple of 10 is the heading of a photo: the slot 30 is looked up as photo 3, while the
    // slot 3 is looked up as it is. The message names the slot as it was entered, so that it can
    // be found in the data.
    const bool isHeading = photo && photo % 10 == 0;
    if (!photos.empty() && !photos.contains(isHeading ? photo / 10 : photo))
        Mistake::Tell(place, "it is never seen, for the notebook has no photo " + textOfNumber(photo) +
                                 ", which is its \"slot\"");
}

void readHeading(Vek::InvItem& note, std::vector<Vek::InvItem>& items, const std::string& place) {
    const int photo = ItemValues::Number(note, ItemProperty::Slot);
    const int heading = ResearchNotes::SlotOfHeading(photo);
    // The slot alone isn't enough, for an item of another kind can have the same number, and a
    // heading of another episode doesn't help this note.
    const auto isHeading = [&](Vek::InvItem& item) {
        return ItemValues::Number(item, ItemProperty::Slot) == heading && isNote(item) &&
               ItemValues::Number(item, ItemProperty::Episode) == ItemValues::Number(note, ItemProperty::Episode);
    };
    // Only the slots 1 to 9 are asked for a heading, since from 10 on a slot can be a heading
    // itself, such as 30.
    if (photo > 0 && photo < 10 && std::ranges::none_of(items, isHeading))
        Mistake::Tell(place,
                      "its photo has no heading, which is an item with the \"slot\" " + textOfNumber(heading));
}

/// Checks whether players see anything of it once it is found.
void readLook(Vek::InvItem& item, const std::string& place) {
    constexpr int firstSpecialQuest = 900;  // for people, chapters and posts, which no task belongs to
    // The 0 lets items without a kind pass. A new DocumentKind has to be added here, or its items
    // are told as shown by no page.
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
    // From 900 on only the kind is checked. What follows is about the bag, the tasks and the
    // details, so a check meant for people or posts as well has to stand above this line.
    if (quest >= firstSpecialQuest) return;
    // An item with another binID may do without a picture.
    if (item.binID == 0 && !item.tex)
        Mistake::Tell(place, "it can't be seen in the bag, for it lacks a picture, its \"tex\"");
    // A quest of 0 means that the item belongs to no task, so there is no objective to look for.
    if (quest > 0 && !KickStarter::inventoryManager().GetObjective(quest))
        Mistake::Tell(place, "its \"quest\" " + textOfNumber(quest) + " is none of the \"objectives\"");
    if (ItemValues::CountsFor(item, 0))
        Mistake::Tell(place, "it \"counts\" for nothing, for it lacks its \"quest\"");
    // All three forms show the details, so any one of them is enough to make a text necessary.
    const bool isShown = ItemValues::Number(item, ItemProperty::PopUp) ||
                         ItemValues::Number(item, ItemProperty::ShortPopUp) ||
                         ItemValues::Number(item, ItemProperty::Banner);
    if (isShown && ItemValues::Stored(item, ItemProperty::Details).empty())
        Mistake::Tell(place, "it is shown without a text, for it lacks its \"details\"");
}

/// All that players read of it.
void readTexts(Vek::InvItem& item, OwnTexts& texts, const std::string& place) {
    // This local flag looks only at the item's own binID, while the function isInBag further down
    // asks the menus. The name counts as read by players in the bag, as that of an author of a
    // post, or in the full form; otherwise it isn't handed to the texts.
    const bool isInBag = item.binID == 0,
               isAuthor = ItemValues::Number(item, ItemProperty::Quest) == questOfPosts &&
                          !ItemValues::Number(item, ItemProperty::Reply);
    if (isInBag || isAuthor || ItemValues::Number(item, ItemProperty::PopUp))
        texts.Read(item.altLabel.empty() ? item.label : item.altLabel, item.lineID, place);
    // Each variable adds its label to the place, so that a mistake can be traced to one text of
    // the item. Scene is left out though it is a String, as it isn't among what players read.
    for (const Vek::InvVar& text : item.vars)
        if (text.type == Vek::VariableType::String && text.id != ItemProperty::Scene)
            texts.Read(text.textVal, text.textValLineID, place + ": " + text.label);
}

/// Whether a menu shows things of its category, so that players can take it in hand.
bool isInBag(const Vek::InvItem& item) {
    // True at the first box of the Default type that has no limit or lists the category. If the
    // only such box is limited to category 0, an item with the binID 0 gives true and one with the
    // binID 2 gives false.
    bool isAnyBag = false;
    for (const Vek::Menu* menu : KickStarter::playerMenus().GetMenus())
        for (const auto& element : menu->elements) {
            const auto* bag = dynamic_cast<const Vek::MenuInventoryBox*>(element.get());
            if (!bag || bag->inventoryBoxType != Vek::Vek_InventoryBoxType::Default) continue;
            if (!bag->limitToCategory || std::ranges::count(bag->categoryIDs, item.binID)) return true;
            isAnyBag = true;
        }
    // Without any box of that type nothing can be judged, so each item counts as being in the bag,
    // and the checks that ask here tell nothing.
    return !isAnyBag;
}

/// Two of the same can be combined only if players can have several, and others only in the bag.
void readUses(const Vek::InvItem& item, const std::string& place) {
    for (const Vek::InvCombineInteraction& use : item.combineInteractions) {
        const Vek::InvItem* other = Vek::InventoryManager::FindItem(use.combineID);
        // Both have to be in the bag. If the item itself isn't, each of its combinations with an
        // item that exists is told.
        if (other && !(isInBag(item) && isInBag(*other)))
            Mistake::Tell(place, "nobody can combine it with item " + textOfNumber(other->id) + ", \"" +
                                     other->label + "\", for things in the bag have the \"binID\" 0");
    }
    if (!item.canCarryMultiple &&
        std::ranges::count(item.combineInteractions, item.id, &Vek::InvCombineInteraction::combineID))
        Mistake::Tell(place,
                      "nobody can combine it with itself, so its \"combineID\" has to be that of another item");
}

/// Each person in the notebook has a photo there.
void readPerson(Vek::InvItem& item, const std::set<std::string>& people, const std::string& place) {
    // The label has to equal the PeopleID of a photo letter by letter, and altLabel isn't looked
    // at. So whoever renames a person has to change both.
    const bool isPerson = ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::Person;
    if (isPerson && !people.empty() && !people.contains(item.label))
        Mistake::Tell(place, "no photo in the notebook shows this person, for none has the \"PeopleID\" \"" +
                                 item.label + '"');
}

// Each text is measured in the box that will show it, together with the ID of its line. A property
// that the item lacks comes as null and is passed over.
void readItem(Vek::InvItem& item, const TextBoxes& boxes, const std::string& place) {
    const auto isSet = [&](int property) { return ItemValues::Number(item, property) != 0; };
    const bool isFull = isSet(ItemProperty::PopUp), isShort = isSet(ItemProperty::ShortPopUp),
               isBanner = isSet(ItemProperty::Banner);
    if (isFull)
        boxes.name.Measure(item.altLabel.empty() ? item.label : item.altLabel, item.lineID, place, "its name");
    // An item can have several forms at once, and its details have to fit each of them: with PopUp
    // and Banner they are measured in the box for details and in the strip. The pairs hold
    // references, so no box is copied.
    const std::pair<bool, const TextBox&> forms[] = {
        {isFull, boxes.details}, {isShort, boxes.shortDetails}, {isBanner, boxes.strip}};
    if (const Vek::InvVar* details = item.GetProperty(ItemProperty::Details))
        for (const auto& [isShown, box] : forms)
            if (isShown) box.Measure(details->textVal, details->textValLineID, place, "its \"details\"");
    if (const Vek::InvVar* hint = item.GetProperty(ItemProperty::Hint))
        boxes.hint.Measure(hint->textVal, hint->textValLineID, place, "its \"hint\"");
    if (const Vek::InvVar* notYet = item.GetProperty(ItemProperty::NotYet))
        boxes.murmur.MeasureLines(notYet->textVal, notYet->textValLineID, place, "its \"notYet\"");
    if (const Vek::InvVar* said = item.GetProperty(ItemProperty::Said))
        boxes.line.Measure(said->textVal, said->textValLineID, place, "its \"said\"");
    const Vek::InvVar* body = item.GetProperty(ItemProperty::Body);
    // Else it says its details, and it is told already if something is shown without them.
    const bool needsBody =
        !isFull && !isShort && !isBanner && ItemValues::Stored(item, ItemProperty::Details).empty();
    // A body with text is checked in any case. An empty one goes to readNote only if the item has
    // no form and no details either, for otherwise something is left to show or to say.
    if (body && isNote(item) && (needsBody || !body->textVal.empty())) readNote(*body, place);
}

using Lines = std::vector<const Vek::SpeechLine*>;

std::string nameOf(const Lines& lines) {
    const std::string first = "line " + textOfNumber(lines[0]->lineID) + ", \"" + lines[0]->text + "\",";
    return lines.size() < 2 ? first : first + " and " + textOfNumber(int(lines.size()) - 1) + " more";
}

/// False if it has letters, and none of the language's own. Of other languages nothing is known.
bool isWrittenIn(const std::string& language, const std::string& text) {
    // Only the beginning of the code is compared, so "pt-BR" is treated as "pt". Languages that
    // share an alphabet can't be told apart: an English text in the place of a German one passes.
    constexpr std::pair<std::string_view, UScriptCode> alphabets[] = {
        {"ko", USCRIPT_HANGUL},   {"zh", USCRIPT_HAN},   {"ar", USCRIPT_ARABIC}, {"hi", USCRIPT_DEVANAGARI},
        {"ru", USCRIPT_CYRILLIC}, {"en", USCRIPT_LATIN}, {"de", USCRIPT_LATIN},  {"fr", USCRIPT_LATIN},
        {"es", USCRIPT_LATIN},    {"pt", USCRIPT_LATIN}, {"it", USCRIPT_LATIN}};
    const auto own =
        std::ranges::find_if(alphabets, [&](const auto& alphabet) { return language.starts_with(alphabet.first); });
    // A text that begins with a variable may get its words from there, so its own letters prove
    // nothing.
    if (own == std::end(alphabets) || text.starts_with("[var:")) return true;
    bool hasLetters = false;
    // The head of the loop has no step, because Utf::next moves i behind the character it reads.
    for (size_t i = 0; i < text.size();) {
        const auto letter = UChar32(Utf::next(text, i));
        // One letter of the right alphabet is enough, since names and foreign words may stand
        // among the others. A Korean text with a Latin name in it passes, but one in Latin letters
        // alone doesn't.
        if (uscript_hasScript(letter, own->second)) return true;
        hasLetters |= bool(u_isalpha(letter));
    }
    // Digits and signs aren't letters, so "1984" is right in any language.
    return !hasLetters;
}

/// A case supports a language if any of its own lines is translated to it.
void readLines(const Vek::SpeechManager& texts) {
    // Number 0 is the language of the original texts, so the count begins at 1, and the texts of
    // language 2 are in translationText[1].
    for (size_t language = 1; language < texts.languages.size(); ++language) {
        Lines translated, missing, foreign;
        for (const Vek::SpeechLine& line : texts.lines) {
            // Lines below this number stay out of all three groups, or else they would make a
            // language look supported that the case itself doesn't have.
            if (line.lineID < MistakesInNames::firstOfAuthors) continue;
            // The smaller of both numbers is the bound, so language - 1 is a valid index when the
            // second test reads it. The order of the two tests has to stay.
            const bool isTranslated = language <= std::min(line.given, line.translationText.size()) &&
                                      !line.translationText[language - 1].empty();
            // A foreign text counts neither as translated nor as missing, so a slip into the wrong
            // column doesn't make the case support that language.
            const bool isForeign = isTranslated &&
                                   line.translationText[language - 1] != line.text &&  // such as "OK"
                                   !isWrittenIn(texts.languages[language].code, line.translationText[language - 1]);
            (isForeign ? foreign : isTranslated ? translated : missing).push_back(&line);
        }
        const std::string place = Vek::VekDebug::PlaceOf(&texts),
                          name = "\"" + texts.languages[language].name + "\"";
        // Told before the support is judged, so that a misplaced text is found even if it is the
        // only one in its language.
        if (!foreign.empty())
            Mistake::Tell(place, nameOf(foreign) + " isn't written in the language " + name +
                                     " where it should be; perhaps it has a \"\" too few or too many");
        // Without a single translation the language isn't supported, and its gaps are no mistake.
        // Behind this line both groups have at least one line, which nameOf needs.
        if (translated.empty() || missing.empty()) continue;
        // If hardly any line has this language, its texts were probably entered in the wrong place.
        const bool isStray = translated.size() * 4 <= missing.size();
        const Lines& named = isStray ? translated : missing;
        if (isStray)
            Mistake::Tell(place, "only " + nameOf(named) + " has a text in the language " + name +
                                     "; perhaps it has a \"\" too few");
        else
            Mistake::Tell(
                place, nameOf(named) + (named.size() > 1 ? " have" : " has") + " no text in the language " + name);
    }
}

/// What a setting puts on a missing layer stays where it is.
void readLayers(const Vek::SettingsManager& settings) {
    // Goes by the names and types of the fields, so a new text setting whose name ends with
    // "Layer" is checked without a change here.
    for (const Field& field : fieldsOf<Vek::SettingsManager>()) {
        if (!std::string_view(field.name).ends_with("Layer") || field.type()->kind != FieldType::Kind::Text)
            continue;
        // The cast is valid only because the kind of the field was tested before, so no other type
        // may get past that test.
        const auto& layer = *static_cast<const std::string*>(field.in(&settings));
        // A setting without a layer is passed over. A negative number means that there is no layer
        // of that name.
        if (!layer.empty() && Layers::number(layer) < 0)
            Mistake::Tell(Assets::folder() + "/game.json",
                          "its \"layers\" lack \"" + layer + "\", which is the " + field.name + " of the settings");
    }
}

/// Those who are played belong to no scene.
void readPlayers(const Vek::SettingsManager& settings, MistakesInNames& names) {
    // These pointers are only borrowed from the settings. Some may be null, and a template may
    // have no Player on it; the loop below passes over both.
    std::vector<const Engine::Template*> originals{settings.player.get()};
    for (const Vek::PlayerPrefab& player : settings.players) originals.push_back(player.playerOb.get());
    for (const Engine::Template* original : originals)
        if (const auto* player = original ? original->object().get<Vek::Player>() : nullptr)
            names.Read(*player, Assets::fileOf(original->address()));
}

}

void TellMistakesOfCase(const TextBoxes& boxes, OwnTexts& texts) {
    MistakesInNames names;
    // Has to be told by itself, since the loop over the scenes does nothing if there are none.
    if (Scenes::count() == 0)
        Mistake::Tell(Assets::folder() + "/game.json", "no game can begin, for its \"scenes\" are missing");
    for (int i = 0; i < Scenes::count(); ++i)
        if (!names.HasScene(Scenes::nameOf(i)))
            Mistake::Tell(Assets::folder() + "/game.json", "there is no scene \"" + Scenes::nameOf(i) + "\"");
    Vek::InventoryManager& items = KickStarter::inventoryManager();
    // Both sets are gathered once before the loop, because they are the same for all items and
    // each takes a walk through the objects of the notebook.
    const std::set<int> photos = photosOfBoards();
    const std::set<std::string> people = peopleOfDiagram();
    for (Vek::InvItem& item : items.items) {
        // The label is added to the place because all items share one manager, whose place alone
        // wouldn't tell them apart.
        const std::string place = Vek::VekDebug::PlaceOf(&items) + ": " + item.label;
        names.Read(&item, fieldsOf<Vek::InvItem>(), place);
        readItem(item, boxes, place);
        readTexts(item, texts, place);
        readLook(item, place);
        readUses(item, place);
        readPerson(item, people, place);
        TellMistakesOfHint(item, place);
        // Photos and headings matter only to research notes, so a check for other items has to
        // stand above this line.
        if (!isNote(item)) continue;
        readPhoto(item, photos, place);
        // Gets the whole list, for the heading of a note may come before or after it.
        readHeading(item, items.items, place);
    }
    for (const Vek::Recipe& recipe : items.recipes)
        names.Read(&recipe, fieldsOf<Vek::Recipe>(), Vek::VekDebug::PlaceOf(&items) + ": " + recipe.label);
    for (const Vek::Objective& objective : items.objectives) {
        const std::string place = Vek::VekDebug::PlaceOf(&items);
        texts.Read(objective.title, objective.titleLineID, place + ": " + objective.title);
    }
    readLines(KickStarter::speechManager());
    const Vek::SettingsManager& settings = KickStarter::settingsManager();
    names.Read(&settings, fieldsOf<Vek::SettingsManager>(), Vek::VekDebug::PlaceOf(&settings));
    readPlayers(settings, names);
    readLayers(settings);
}

void TellMistakesOfUses(const Vek::Hotspot& hotspot, const std::string& place) {
    // The buttons can still be filled in while the use of items is switched off, and then they
    // aren't checked.
    if (!hotspot.provideInvInteraction) return;
    for (const Vek::Button& use : hotspot.invButtons) {
        // An ID without an item is passed over here, as there is no binID to judge and no label to
        // name.
        const Vek::InvItem* item = Vek::InventoryManager::FindItem(use.invID);
        if (item && !isInBag(*item))
            Mistake::Tell(place, "nobody can use item " + textOfNumber(item->id) + ", \"" + item->label +
                                     "\", here, for things in the bag have the \"binID\" 0");
    }
}
