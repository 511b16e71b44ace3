#include "vekworks/save/OldLabel.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <utility>
#include <vector>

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

/// Removes what follows the separator, and returns it.
std::string cut(std::string& text, size_t at, std::string_view separator) {
    if (at == text.npos) return "";
    std::string end = text.substr(at + separator.size());
    text.resize(at);
    return end;
}

std::string nameIn(int language, int saveID) {
    const SaveLabels& labels = KickStarter::settingsManager().saveLabels;
    const auto index = saveID == 0 ? SaveLabels::Autosave : SaveLabels::Normal;
    const std::string word = KickStarter::runtimeLanguages().GetTranslation(
        labels.GetTranslatableString(index), labels.GetTranslationID(index), language);
    return saveID == 0 ? word : word + " " + std::to_string(saveID);
}

std::vector<int> numbersIn(const std::string& text) {
    std::vector<int> numbers;
    bool isInside = false;
    for (const char letter : text) {
        const bool isDigit = std::isdigit(static_cast<unsigned char>(letter));
        if (!std::exchange(isInside, isDigit) && isDigit) numbers.push_back(0);
        if (isDigit) numbers.back() = numbers.back() % 100000 * 10 + (letter - '0');
    }
    return numbers;
}

/// The date that is written like this in the language: of all with these numbers, the one that gives the same text.
std::optional<Date> dateOf(const std::string& text, const std::string& language) {
    const std::vector<int> numbers = numbersIn(text);
    if (numbers.size() != 3 && numbers.size() != 5) return std::nullopt;
    const bool isYearFirst = numbers[0] > 31;
    const int year = numbers[isYearFirst ? 0 : 2], one = numbers[isYearFirst ? 1 : 0],
              other = numbers[isYearFirst ? 2 : 1];
    const int hour = numbers.size() == 5 ? numbers[3] : 0, minute = numbers.size() == 5 ? numbers[4] : 0;
    for (const auto& [month, day] : {std::pair(one, other), std::pair(other, one)})
        for (const int later : {0, 12, -12}) {  // in the afternoon, and at midnight
            const Date date{year, month, day, hour + later, minute};
            const bool isDate =
                month >= 1 && month <= 12 && day >= 1 && day <= 31 && date.hour >= 0 && date.hour < 24;
            if (isDate && SaveFileHandler_Mobile::DateText(date, language) == text) return date;
        }
    return std::nullopt;
}

/// Without a date that can be read, it is that of the file.
int64_t timeOf(const SaveFile& file, const std::string& text, const std::vector<std::string>& languages) {
    for (const std::string& language : languages)
        if (const auto date = dateOf(text, language)) {
            const int64_t local = date->ticks();
            return local - (Date::local(local).ticks() - local);
        }
    return Engine::Files::lastWriteTicks(std::filesystem::path(file.fileName).filename().string());
}

}

std::optional<SaveNote> NoteInLabel(const SaveFile& file) {
    std::string rest = file.label;
    std::string name = cut(rest, rest.find('\n'), "\n");
    SaveNote note;
    if (name.empty())
        name = std::move(rest);  // one line: it tells no place
    else
        note.place = std::move(rest);
    note.objective = cut(note.place, note.place.find(" \u00B7 "), " \u00B7 ");
    std::string date = cut(name, name.ends_with(')') ? name.rfind(" (") : name.npos, " (");
    if (!date.empty()) date.pop_back();
    note.progress = cut(name, name.rfind("  \u2605 "), "  \u2605 ");

    std::vector<std::string> languages;
    for (const Language& language : KickStarter::runtimeLanguages().Languages()) languages.push_back(language.code);
    int written = 0;
    while (written < int(languages.size()) && nameIn(written, file.saveID) != name) ++written;
    const SavePicture* own =
        firstWith(KickStarter::settingsManager().savePictures, file.saveID, &SavePicture::saveID);
    if (written < int(languages.size()))
        std::swap(languages[0], languages[size_t(written)]);  // its date is in that language, too
    else if (!own || own->name != name)
        return std::nullopt;
    if (!date.empty()) note.time = timeOf(file, date, languages);
    return note;
}

}
