/*
 * Checks the translations of the author's own lines, one language after another. Each line counts
 * as translated, missing or foreign, the last being a text in another script than the language's.
 * Foreign lines are told in any case, but missing ones only if the language is in use, and a
 * language with very few translations is itself taken for a slip.
 */
#include "game/mistakes/texts/MistakesInTranslations.h"

#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/text/Utf.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"

using Engine::textOfNumber;
namespace Utf = Engine::Utf;

namespace {

using Lines = std::vector<const Vek::SpeechLine*>;

// Names the first line and counts the others, so the list must not be empty.
std::string nameOf(const Lines& lines) {
    const std::string first = "line " + textOfNumber(lines[0]->lineID) + ", \"" + lines[0]->text + "\",";
    return lines.size() < 2 ? first : first + " and " + textOfNumber(int(lines.size()) - 1) + " more";
}

/// False if it has letters, and none of the language's own. Of other languages nothing is known.
bool isWrittenIn(const std::string& language, const std::string& text) {
    constexpr std::pair<std::string_view, UScriptCode> alphabets[] = {
        {"ko", USCRIPT_HANGUL},   {"zh", USCRIPT_HAN},   {"ar", USCRIPT_ARABIC}, {"hi", USCRIPT_DEVANAGARI},
        {"ru", USCRIPT_CYRILLIC}, {"en", USCRIPT_LATIN}, {"de", USCRIPT_LATIN},  {"fr", USCRIPT_LATIN},
        {"es", USCRIPT_LATIN},    {"pt", USCRIPT_LATIN}, {"it", USCRIPT_LATIN}};
    // Only the beginning of the code is compared, so "pt-BR" finds "pt".
    const auto own =
        std::ranges::find_if(alphabets, [&](const auto& alphabet) { return language.starts_with(alphabet.first); });
    if (own == std::end(alphabets) || text.starts_with("[var:")) return true;
    bool hasLetters = false;
    for (size_t i = 0; i < text.size();) {
        const auto letter = UChar32(Utf::next(text, i));
        // One letter of the language's script is enough, so names in Latin letters may stand in a
        // Korean text. For "ko", "OK" alone gives false, while "123" has no letters and gives
        // true.
        if (uscript_hasScript(letter, own->second)) return true;
        hasLetters |= bool(u_isalpha(letter));
    }
    return !hasLetters;
}

/// A case supports a language if any of its own lines is translated to it.
void readLanguage(const Vek::SpeechManager& texts, size_t language) {
    Lines translated, missing, foreign;
    for (const Vek::SpeechLine& line : texts.lines) {
        if (line.lineID < firstLineOfAuthors) continue;
        // Language 0 is the one the lines are written in, so the text for language 1 stands at
        // index 0. Both limits must hold: with 2 given, language 3 has no text even if the vector
        // is longer.
        const bool isGiven = language <= std::min(line.given, line.translationText.size());
        const std::string translation = isGiven ? line.translationText[language - 1] : "";
        if (translation.empty())
            missing.push_back(&line);
        else if (translation == line.text ||
                 isWrittenIn(texts.languages[language].code, translation))  // such as "OK"
            translated.push_back(&line);
        else
            foreign.push_back(&line);
    }
    const std::string place = Vek::VekDebug::PlaceOf(&texts), name = "\"" + texts.languages[language].name + "\"";
    if (!foreign.empty())
        Mistake::Tell(place, nameOf(foreign) + " isn't written in the language " + name +
                                 " where it should be; perhaps it has a \"\" too few or too many");
    // Without any translated line the language counts as unsupported, and nothing is told of what
    // is missing.
    if (translated.empty() || missing.empty()) return;
    // With 2 translated and 8 missing, 8 <= 8 blames the 2. With 3 translated, 12 > 8, and the 8
    // missing ones are told instead.
    if (translated.size() * 4 <= missing.size())  // these were probably entered in the wrong place
        Mistake::Tell(place, "only " + nameOf(translated) + " has a text in the language " + name +
                                 "; perhaps it has a \"\" too few");
    else
        Mistake::Tell(
            place, nameOf(missing) + (missing.size() > 1 ? " have" : " has") + " no text in the language " + name);
}

}

void TellMistakesOfTranslations() {
    const Vek::SpeechManager& texts = Vek::KickStarter::speechManager();
    for (size_t language = 1; language < texts.languages.size(); ++language) readLanguage(texts, language);
}
