/*
 * Collects texts with and without a number for their translation and reports those that lack one.
 * Open must come before the texts of a scene are read, since it decides whether they count.
 * TellOfMissing compares the totals, so it belongs after the last Read.
 */
#include "game/mistakes/OwnTexts.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInNames.h"

namespace {

/// Numbers and names of variables read alike in all languages.
bool hasWords(const std::string& text) {
    // A variable at the very beginning is skipped, so "[var:3]" and "12" have no words, but
    // "[var:3] keys" has. Bytes from 0x80 up belong to characters beyond ASCII and count as
    // letters.
    const size_t first = text.find('[') == 0 ? text.find(']') : 0;
    return first != text.npos && std::any_of(text.begin() + long(first), text.end(), [](char letter) {
               return std::isalpha(static_cast<unsigned char>(letter)) || (letter & 0x80);
           });
}

}

void OwnTexts::Read(const std::string& text, int lineID, const std::string& place) {
    if (text.rfind('[') != text.npos && text.find(']', text.rfind('[')) == text.npos)
        Mistake::Tell(place, "the [ in \"" + text + "\" is never closed");
    if (lineID > 0 && (isOfStory || lineID >= MistakesInNames::firstOfAuthors))
        numbers.insert(lineID);
    else if (lineID <= 0 && isOfStory && hasWords(text))
        withoutNumber.emplace(place, text);
}

void OwnTexts::Open(const std::string& scene) {
    isOfStory = InGameHints::AppearIn(scene);
    for (int i = 0; i < Engine::Scenes::count(); ++i) isOfStory |= Engine::Scenes::nameOf(i) == scene;
}

void OwnTexts::TellOfMissing() const {
    // With 10 numbers, up to 30 texts without one are listed, and 31 silence the list.
    if (withoutNumber.size() > numbers.size() * 3) return;  // hardly anything is translated yet
    for (const auto& [place, text] : withoutNumber)
        Mistake::Tell(place, "\"" + text + "\" has no translations, for it lacks a number such as its \"lineID\"");
}
