/*
 * Recovers place, objective, progress and time from the text of a save's label. The label is taken
 * apart from its end, and its name must be a default one in some language or in the save pictures,
 * otherwise there is no result. The date isn't parsed by a known format: its numbers give several
 * possible dates, each is written out again in each language, and the first that matches the text
 * exactly is taken.
 */
#include "vekworks/save/OldLabel.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <numeric>
#include <utility>
#include <vector>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/text/Date.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

using Engine::Date;

/// "place · objective\nname  ★ progress (date)". All but the name can be missing.
struct Parts {
    std::string place, objective, name, progress, date;
};

/// Removes what follows the last separator, and returns it.
std::string cut(std::string& text, std::string_view separator) {
    // Searching from the end keeps earlier separators in the text: "A · B · C" cut at " · "
    // returns "C" and leaves "A · B". Without a separator the text stays whole and the result is
    // empty.
    const size_t at = text.rfind(separator);
    if (at == text.npos) return "";
    std::string end = text.substr(at + separator.size());
    text.resize(at);
    return end;
}

// The order matters, because each cut takes what is last in the remaining text. "Waiting room ·
// The missing stop\nSave 3  ★ 2/5 (12/31/2026 1:05 AM)" loses its date, then "2/5", then "Save 3",
// then "The missing stop", and "Waiting room" is left.
Parts partsOf(std::string label) {
    Parts parts;
    if (label.ends_with(')')) {
        label.pop_back();
        parts.date = cut(label, " (");
    }
    parts.progress = cut(label, "  \u2605 ");
    parts.name = cut(label, "\n");
    // Without a second line, what is left is the name, and there is no place or objective.
    if (parts.name.empty()) {
        parts.name = std::move(label);
        return parts;
    }
    // If this separator is missing, the whole first line becomes the place.
    parts.objective = cut(label, " \u00B7 ");
    parts.place = std::move(label);
    return parts;
}

// The autosave, with ID 0, is named by the word alone. Others get their number, as in "Save 3".
std::string nameIn(int language, int saveID) {
    const SaveLabels& labels = KickStarter::settingsManager().saveLabels;
    const auto index = saveID == 0 ? SaveLabels::Autosave : SaveLabels::Normal;
    const std::string word = KickStarter::runtimeLanguages().GetTranslation(
        labels.GetTranslatableString(index), labels.GetTranslationID(index), language);
    return saveID == 0 ? word : word + " " + std::to_string(saveID);
}

// "12/31/2026 1:05 AM" gives 12, 31, 2026, 1 and 5. Numbers too large for 16 bits are dropped.
std::vector<int> numbersIn(std::string text) {
    for (char& letter : text)
        if (!std::isdigit(static_cast<unsigned char>(letter))) letter = ' ';
    std::vector<int> numbers;
    for (const std::string_view piece : Engine::split(text, ' '))
        if (const auto number = Engine::numberOfText<int16_t>(piece)) numbers.push_back(*number);
    return numbers;
}

/// All dates that are written with these numbers in some language.
std::vector<Date> datesWith(std::vector<int> numbers) {
    if (numbers.size() == 3) numbers.insert(numbers.end(), {0, 0});  // without the time
    if (numbers.size() != 5) return {};
    // 2026, 12, 31 becomes 12, 31, 2026, so the year is third in either case.
    if (numbers[0] > 31) std::rotate(numbers.begin(), numbers.begin() + 1, numbers.begin() + 3);  // the year
    const int one = numbers[0], other = numbers[1], year = numbers[2], shown = numbers[3], minute = numbers[4];
    std::vector<Date> dates;
    // Both orders of day and month are tried: 5 and 4 give May 4 and April 5, while 12 and 31 only
    // give December 31. A shown hour of 1 gives 1 and 13, and 12 gives 12 and 0. Wrong candidates
    // are sorted out later, when the text is compared.
    for (const auto& [month, day] : {std::pair(one, other), std::pair(other, one)})
        for (const int hour : {shown, shown + 12, shown - 12})  // in the afternoon, and at midnight
            if (month >= 1 && month <= 12 && day >= 1 && day <= 31 && hour >= 0 && hour < 24)
                dates.push_back({year, month, day, hour, minute});
    return dates;
}

// The local time is converted as if it were UTC, and the shift this causes is taken off again. Two
// hours ahead of UTC, 14:00 would become 16:00, so the result is 12:00.
int64_t utcTicksOf(const Date& date) {
    const int64_t local = date.ticks();
    return local - (Date::local(local).ticks() - local);
}

/// The time that is written like this in the first of the languages where there is one.
std::optional<int64_t> timeOf(const std::string& text, const std::vector<int>& languages) {
    const std::vector<Date> dates = datesWith(numbersIn(text));
    // The order of the languages decides where a text such as "5/4" is valid in several of them
    // with different meanings.
    for (const int language : languages) {
        const std::string& code = KickStarter::runtimeLanguages().Languages()[size_t(language)].code;
        for (const Date& date : dates)
            if (SaveFileHandler_Mobile::DateText(date, code) == text) return utcTicksOf(date);
    }
    return std::nullopt;
}

}

std::optional<SaveNote> noteInLabel(const SaveFile& file) {
    const Parts parts = partsOf(file.label);
    std::vector<int> languages(KickStarter::runtimeLanguages().Languages().size());
    std::iota(languages.begin(), languages.end(), 0);
    const auto isNamedIn = [&](int language) { return nameIn(language, file.saveID) == parts.name; };
    const SavePicture* own =
        firstWith(KickStarter::settingsManager().savePictures, file.saveID, &SavePicture::saveID);
    // A name from the settings' save pictures counts as a default as well.
    const bool isNamedByDefault = std::ranges::any_of(languages, isNamedIn) || (own && own->name == parts.name);
    if (!isNamedByDefault) return std::nullopt;

    SaveNote note{parts.place, parts.objective, parts.progress};
    if (!parts.date.empty()) {
        // Languages whose default name matches come first, and the others keep their order as a
        // fallback. If only language 2 of 0, 1 and 2 matches, the order becomes 2, 0, 1.
        std::ranges::stable_partition(languages, isNamedIn);  // the date is in such a language, too
        const auto time = timeOf(parts.date, languages);
        const std::string fileName = std::filesystem::path(file.fileName).filename().string();
        // If no language writes the date like this, the time when the file was last written is
        // used.
        note.time = time ? *time : Engine::Files::lastWriteTicks(fileName);
    }
    return note;
}

}
