/*
 * Shows the default name of a save in another language than the one it was written in. The name is
 * split into a word, such as "Save 3", and a time in brackets at the end. The word is compared
 * with the labels of every language, and the time is read back by writing candidate dates until
 * one gives the same text. What isn't recognised stays as it is. Results are kept for one language
 * at a time.
 */
#include "vekworks/save/SaveNames.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/Numbers.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

using Engine::Date;

// Asks for a given language, not the current one, because names are compared with the labels of
// all of them.
std::string wordFor(SaveLabels::Index index, int language) {
    const SaveLabels& labels = KickStarter::settingsManager().saveLabels;
    return KickStarter::runtimeLanguages().GetTranslation(labels.GetTranslatableString(index),
                                                          labels.GetTranslationID(index), language,
                                                          labels.GetTranslationType(index));
}

bool isDigit(char letter) {
    // Without the cast, a byte of a non-English letter could be negative, for which isdigit is
    // undefined.
    return std::isdigit(static_cast<unsigned char>(letter));
}

/// Changes a slot's number at `from` to that of the player's save: some slots between them are the game's own.
void count(std::string& name, size_t from) {
    const size_t end = std::min(name.find_first_not_of("0123456789", from), name.size());
    const int slot = Engine::numberOfText<int>(name.substr(from, end - from)).value_or(0);
    constexpr int ownSlots = SaveFile::lastRescueSlot - SaveFile::firstRescueSlot + 1;
    // There are 16 - 12 + 1 = 5 such slots, so slot 17 is shown as 12 and slot 20 as 15. Numbers
    // up to 16 stay the same.
    if (slot > SaveFile::lastRescueSlot) name.replace(from, end - from, std::to_string(slot - ownSlots));
}

/// Replaces the word at `from`, if it is a save's in that language. "Save" has a number, "Autosave" none.
bool translateWord(std::string& name, size_t from, int written, int language) {
    for (const auto index : {SaveLabels::Normal, SaveLabels::Autosave}) {
        const std::string word = wordFor(index, written);
        if (word.empty() || name.compare(from, word.size(), word) != 0) continue;
        const size_t end = from + word.size();
        const bool isNumbered = end + 1 < name.size() && name[end] == ' ' && isDigit(name[end + 1]);
        const bool isWhole = isNumbered || end == name.size() || name[end] == ' ';
        // "Save 3" and "Autosave (...)" pass, but "Save" alone, "Autosave 3" and "Saved 3" don't,
        // as players may have typed those.
        if (!isWhole || isNumbered != (index == SaveLabels::Normal)) continue;
        // Must come before the word is replaced: a new word of another length would shift the
        // number away from `end`.
        if (isNumbered) count(name, end + 1);
        name.replace(from, word.size(), wordFor(index, language));
        return true;
    }
    return false;
}

std::vector<int> numbersIn(const std::string& text) {
    std::vector<int> numbers;
    bool isInside = false;
    for (const char letter : text) {
        if (!isDigit(letter)) {
            isInside = false;
            continue;
        }
        if (!std::exchange(isInside, true)) numbers.push_back(0);
        // The remainder keeps a number below a million, so a long row of digits can't overflow.
        numbers.back() = numbers.back() % 100000 * 10 + (letter - '0');
    }
    return numbers;
}

/// The date that is written like this in the language: of all with these numbers, the one that gives the same text.
std::optional<Date> dateOf(const std::string& text, const std::string& language) {
    const std::vector<int> numbers = numbersIn(text);
    // Three numbers are a date, five a date with hours and minutes. "3/14/2024 2:05" gives 3, 14,
    // 2024, 2, 5.
    if (numbers.size() != 3 && numbers.size() != 5) return std::nullopt;
    // Above 31 it can be neither a day nor a month.
    const bool isYearFirst = numbers[0] > 31;
    const int year = numbers[isYearFirst ? 0 : 2], one = numbers[isYearFirst ? 1 : 0],
              other = numbers[isYearFirst ? 2 : 1];
    const int hour = numbers.size() == 5 ? numbers[3] : 0, minute = numbers.size() == 5 ? numbers[4] : 0;
    // Both orders of day and month are tried, and the comparison with the text decides.
    for (const auto& [month, day] : {std::pair(one, other), std::pair(other, one)})
        for (const int later : {0, 12, -12}) {  // in the afternoon, and at midnight
            // An hour of 2 is tried as 2 and 14, and 12 also as 0.
            const Date date{year, month, day, hour + later, minute};
            const bool isDate =
                month >= 1 && month <= 12 && day >= 1 && day <= 31 && date.hour >= 0 && date.hour < 24;
            // The range check stands first, so that impossible dates are never formatted.
            if (isDate && SaveFileHandler_Mobile::GetTimeString(date, language) == text) return date;
        }
    return std::nullopt;
}

std::string translated(std::string name, int language) {
    const std::vector<Language>& languages = KickStarter::runtimeLanguages().Languages();
    if (language < 0 || size_t(language) >= languages.size()) return name;
    std::vector<int> order{language};  // in which it may have been written
    for (int other = 0; size_t(other) < languages.size(); ++other)
        if (other != language) order.push_back(other);

    // The word is looked for only at the start of the last line; lines above it are kept.
    const size_t lineEnd = name.rfind('\n');
    const size_t from = lineEnd == name.npos ? 0 : lineEnd + 1;
    // The search itself changes the name and stops at the first language that fits. The wanted
    // language comes first, yet even then the number is adjusted, so a name that was already
    // translated must not be passed in again: 22 would become 17 and then 12.
    const auto written =
        std::ranges::find_if(order, [&](int other) { return translateWord(name, from, other, language); });
    // The time was probably written in the same language as the word, so that one is tried first.
    // This matters if a text is a valid date in several languages.
    if (written != order.end()) std::rotate(order.begin(), written, written + 1);

    // Searched after the word was replaced, since that can move the bracket.
    const size_t time = name.ends_with(')') ? name.rfind(" (") : name.npos;
    if (time == name.npos) return name;
    for (const int other : order)
        if (const auto date = dateOf(name.substr(time), languages[size_t(other)].code)) {
            const std::string& code = languages[size_t(language)].code;
            name.replace(time, name.npos, SaveFileHandler_Mobile::GetTimeString(*date, code));
            break;
        }
    return name;
}

}

const std::string& SaveNames::In(int language, const std::string& name) {
    // The key is the name alone, so results for the previous language must go. This also ends the
    // life of references returned earlier.
    if (std::exchange(knownLanguage, language) != language) known.clear();
    const auto found = known.find(name);
    return found != known.end() ? found->second : known.emplace(name, translated(name, language)).first->second;
}

}
