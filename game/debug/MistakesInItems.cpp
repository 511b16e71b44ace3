#include "game/debug/MistakesInItems.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/debug/Mistakes.h"
#include "game/debug/TextBoxes.h"
#include "game/documents/research/ResearchNotes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

constexpr int firstOfAuthors = 50001;  // the lines below belong to the screens

/// The text as it is written, and all its translations.
std::vector<std::string> wordings(const Vek::InvVar& text) {
    std::vector<std::string> all = KickStarter::runtimeLanguages().GetTranslations(text.textValLineID);
    all.insert(all.begin(), text.textVal);
    std::erase(all, "");
    return all;
}

void readNote(const Vek::InvVar& body, const std::string& place) {
    const std::string kind = ResearchNotes::KindOf(body.textVal);
    for (const std::string& wording : wordings(body)) {
        if (ResearchNotes::KindOf(wording) != kind)
            Mistake::Tell(
                place, "each translation of its body begins with \"" + kind + ":\", but not \"" + wording + "\"");
        if ((kind == "sp" || kind == "ti") && ResearchNotes::Field(wording, 1) != ResearchNotes::Behind(wording, 1))
            Mistake::Tell(place, "a statement or heading ends at its first colon: \"" +
                                     ResearchNotes::Field(wording, 1) + "\"");
    }
}

void readItem(Vek::InvItem& item, const TextBoxes& boxes, const std::string& place) {
    const auto isSet = [&](int property) { return ItemValues::Number(item, property) != 0; };
    const bool isFull = isSet(ItemProperty::PopUp), isShort = isSet(ItemProperty::ShortPopUp),
               isBanner = isSet(ItemProperty::Banner);
    if (isFull)
        boxes.name.measure(item.altLabel.empty() ? item.label : item.altLabel, item.lineID, place, "its name");
    const std::pair<bool, const TextBox&> forms[] = {
        {isFull, boxes.details}, {isShort, boxes.shortDetails}, {isBanner, boxes.strip}};
    if (const Vek::InvVar* details = item.GetProperty(ItemProperty::Details))
        for (const auto& [isShown, box] : forms)
            if (isShown) box.measure(details->textVal, details->textValLineID, place, "its \"details\"");
    if (const Vek::InvVar* hint = item.GetProperty(ItemProperty::Hint))
        boxes.hint.measure(hint->textVal, hint->textValLineID, place, "its \"hint\"");
    const Vek::InvVar* body = item.GetProperty(ItemProperty::Body);
    if (body && ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::ResearchNote) readNote(*body, place);
}

/// A case has a language once any of its own lines is translated to it.
void readLines(const Vek::SpeechManager& texts) {
    const auto isIn = [](const Vek::SpeechLine& line, size_t language) {
        return language <= std::min(line.given, line.translationText.size()) &&
               !line.translationText[language - 1].empty();
    };
    std::vector<const Vek::SpeechLine*> own;
    for (const Vek::SpeechLine& line : texts.lines)
        if (line.lineID >= firstOfAuthors) own.push_back(&line);
    for (size_t language = 1; language < texts.languages.size(); ++language) {
        const auto isTranslated = [&](const Vek::SpeechLine* line) { return isIn(*line, language); };
        if (std::ranges::none_of(own, isTranslated)) continue;
        for (const Vek::SpeechLine* line : own)
            if (!isTranslated(line))
                Mistake::Tell(Vek::VekDebug::PlaceOf(&texts),
                              "line " + textOfNumber(line->lineID) + ", \"" + line->text +
                                  "\", has no text in the language \"" + texts.languages[language].name + "\"");
    }
}

}

void TellMistakesOfCase() {
    for (int i = 0; i < Scenes::count(); ++i)
        if (!Scenes::exists(Scenes::nameOf(i)))
            Mistake::Tell(Assets::folder() + "/game.json", "there is no scene \"" + Scenes::nameOf(i) + "\"");
    Vek::InventoryManager& items = KickStarter::inventoryManager();
    const TextBoxes boxes;
    for (Vek::InvItem& item : items.items)
        readItem(item, boxes, Vek::VekDebug::PlaceOf(&items) + ": " + item.label);
    readLines(KickStarter::speechManager());
}
