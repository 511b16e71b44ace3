/*
 * Matches language codes, ids in the speech manager's list and names to the languages that screens
 * can be adapted to. One table holds the names and codes, and its index serves as the enum value,
 * so most functions convert to or from that index. ICU finds the closest code, which lets regional
 * codes such as "pt-BR" match. Results for single codes are remembered; FirstOf() searches a
 * case's own list instead.
 */
#include "game/text/GameLanguage.h"

#include <unicode/localematcher.h>

#include <algorithm>
#include <cstring>
#include <iterator>
#include <map>

#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Language.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace GameLanguage {

namespace {

/// In the order of LocalizeLanguage.
constexpr struct {
    // An entry's place is cast to and from LocalizeLanguage, so both have to be reordered or
    // extended together.
    std::string_view name, code;
} known[] = {{"japanese", "ja"},
             {"english", "en"},
             {"korean", "ko"},
             {"simplified_chinese", "zh-Hans"},
             {"traditional_chinese", "zh-Hant"},
             {"arabic", "ar"},
             {"german", "de"},
             {"french", "fr"},
             {"spanish", "es"},
             {"hindi", "hi"},
             {"russian", "ru"},
             {"portuguese", "pt"},
             {"italian", "it"}};

/// Phones still say "iw" for Hebrew, which ICU knows as "he".
icu::Locale localeOf(const std::string& code) {
    icu::Locale locale(code.c_str());
    UErrorCode error = U_ZERO_ERROR;
    locale.canonicalize(error);
    return locale;
}

/// The index of the code that is closest to this one, such as "zh-Hant" to "zh-HK". Those that are "" don't count. None if
/// all are other languages.
std::optional<size_t> closest(const std::string& code, const std::vector<std::string>& codes) {
    icu::LocaleMatcher::Builder choices;
    // The matcher counts only the codes it was given, so this leads back to their places in the
    // list: with "", "en", "ja", its match 1 is index 2.
    std::vector<size_t> indices;
    for (size_t index = 0; index < codes.size(); ++index) {
        if (codes[index].empty()) continue;
        choices.addSupportedLocale(localeOf(codes[index]));
        indices.push_back(index);
    }
    UErrorCode error = U_ZERO_ERROR;
    const icu::Locale wanted = localeOf(code);
    const icu::LocaleMatcher matcher = choices.build(error);
    const auto match = matcher.getBestMatchResult(wanted, error);
    // ICU calls do nothing once the error is set, so one check covers both. A negative index means
    // that nothing matched.
    if (U_FAILURE(error) || match.getSupportedIndex() < 0) return std::nullopt;
    // It would also give Russian to Ukrainians.
    if (std::strcmp(match.getSupportedLocale()->getLanguage(), wanted.getLanguage()) != 0) return std::nullopt;
    return indices[size_t(match.getSupportedIndex())];
}

std::optional<LocalizeLanguage> withCode(const std::string& code) {
    static std::map<std::string, std::optional<LocalizeLanguage>> found;  // texts ask in each frame
    // The entry is made before the search and starts as none, so a code without a match is
    // remembered too.
    const auto [language, isNew] = found.try_emplace(code);
    if (!isNew) return language->second;
    std::vector<std::string> codes;
    for (const auto& one : known) codes.emplace_back(one.code);
    if (const auto index = closest(code, codes)) language->second = LocalizeLanguage(*index);
    return language->second;
}

}

std::optional<LocalizeLanguage> Of(int id) {
    const std::vector<Vek::Language>& languages = Vek::KickStarter::runtimeLanguages().Languages();
    const bool isListed = id >= 0 && size_t(id) < languages.size();
    // A code settles it, even if it matches nothing: id 3 with the code "pl" gives none, but
    // without a code it gives SimplifiedChinese.
    if (isListed && !languages[size_t(id)].code.empty()) return withCode(languages[size_t(id)].code);
    return id >= 0 && size_t(id) < std::size(known) ? std::optional(LocalizeLanguage(id)) : std::nullopt;
}

/// A device that only says "Chinese" may mean either script.
std::string NameFor(const std::string& deviceLanguage) {
    const auto language = deviceLanguage == "zh" ? std::nullopt : withCode(deviceLanguage);
    return std::string(known[int(language.value_or(LocalizeLanguage::English))].name);
}

int IndexOf(std::string_view name) {
    // Only the exact name counts: "Japanese" with a capital isn't found and gives English.
    const auto* found = std::ranges::find(known, name, [](const auto& one) { return one.name; });
    return found == std::end(known) ? int(LocalizeLanguage::English) : int(found - known);
}

std::string CodeOf(std::string_view name) {
    return std::string(known[IndexOf(name)].code);
}

int FirstOf(const std::vector<Vek::Language>& languages, const std::string& deviceLanguage) {
    std::vector<std::string> codes;
    for (size_t id = 0; id < languages.size(); ++id) {
        codes.push_back(languages[id].code);
        // A missing code is filled in from the table by place. Disabled languages are cleared
        // after that, or they would be filled in again; closest() skips them as "".
        if (codes[id].empty() && id < std::size(known)) codes[id] = known[id].code;
        if (languages[id].isDisabled) codes[id].clear();
    }
    // A list without any codes holds only the table's languages, so the device's is first mapped
    // to one of them: "ko-KR" becomes "korean", then "ko", which is id 2. If that one is disabled,
    // "en" gives id 1. With codes, the device's language is compared directly, so a listed
    // language outside the table can be found as well.
    const bool haveNoCodes = std::ranges::all_of(languages, &std::string::empty, &Vek::Language::code);
    const auto own = closest(haveNoCodes ? CodeOf(NameFor(deviceLanguage)) : deviceLanguage, codes);
    return int(own ? *own : closest("en", codes).value_or(0));
}

}
