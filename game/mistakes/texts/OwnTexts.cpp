/*
 * Gathers the texts that players read, by whether they have a number through which they can be
 * translated. Open sets what kind of scene is being read and so must come before the Read calls
 * for its texts, while TellOfMissing belongs after all scenes, since it weighs both collections
 * against each other.
 */
#include "game/mistakes/texts/OwnTexts.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredTexts.h"

namespace {

/// Numbers, names of variables and tags read alike in all languages.
bool hasWords(const std::string& text) {
    char closing = 0;  // of what the letter stands in
    return std::ranges::any_of(text, [&](char letter) {
        if (closing) {
            if (letter == closing) closing = 0;
            return false;
        }
        // What stands in brackets is skipped up to its closing sign, so "[var:x] 12" has no words.
        // Bytes from 0x80 on belong to letters outside ASCII, which isalpha can't judge singly, so
        // they count as words.
        closing = letter == '[' ? ']' : letter == '<' ? '>' : 0;
        return std::isalpha(static_cast<unsigned char>(letter)) || (letter & 0x80);
    });
}

}

void OwnTexts::Read(const std::string& text, int lineID, const std::string& place) {
    // Only the last [ is looked at: "[a] [b" is told, "[a [b]" isn't.
    if (text.rfind('[') != text.npos && text.find(']', text.rfind('[')) == text.npos)
        Mistake::Tell(place, "the [ in \"" + text + "\" is never closed");
    if (text == "NAME" || text == "TEXT") Mistake::Tell(place, "\"" + text + "\" still stands for a text of yours");
    // In a room each number counts, elsewhere only the author's, so that the game's own menus
    // don't make the case seem translated.
    if (lineID > 0 && (isRoom || lineID >= firstLineOfAuthors))
        numbers.insert(lineID);
    else if (lineID <= 0 && isOfStory && hasWords(text))
        withoutNumber.emplace(place, text);
}

bool OwnTexts::IsOwn(int lineID) {
    return lineID <= 0 || lineID >= firstLineOfAuthors;
}

void OwnTexts::Open(const std::string& scene) {
    isRoom = InGameHints::AppearIn(scene);
    for (int i = 0; i < Engine::Scenes::count(); ++i) isRoom |= Engine::Scenes::nameOf(i) == scene;
    isOfStory = isRoom || scene == title;
}

void OwnTexts::TellOfMissing() const {
    // With 10 different numbers, up to 30 texts without one are told; at 31 all of them are passed
    // over.
    if (withoutNumber.size() > numbers.size() * 3) return;  // hardly anything is translated yet
    for (const auto& [place, text] : withoutNumber)
        Mistake::Tell(place, "\"" + text + "\" has no translations, for it lacks a number such as its \"lineID\"");
}
