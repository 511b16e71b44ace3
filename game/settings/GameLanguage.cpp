/*
 * Turns a device's language code into one of the game's languages, in two ways. NameFor and
 * IndexOf use the fixed table here, with English as the fallback. FirstOf prefers the codes of the
 * languages it is given and lets ICU find the closest one; it turns to the table only if none of
 * them has a code.
 */
#include "game/settings/GameLanguage.h"

#include <unicode/localematcher.h>

#include <algorithm>
#include <cstring>
#include <iterator>
#include <string_view>
#include <utility>

#include "vekworks/speech/Language.h"

namespace GameLanguage {

namespace {

/// In the order of the speech manager. For Chinese, the country decides between the two scripts.
constexpr struct {
    std::string_view name, code;
} languages[] = {{"japanese", "ja"},
                 {"english", "en"},
                 {"korean", "ko"},
                 {"simplified_chinese", "zh-CN"},
                 {"traditional_chinese", "zh-TW"},
                 {"arabic", "ar"},
                 {"german", "de"},
                 {"french", "fr"},
                 {"spanish", "es"},
                 {"hindi", "hi"},
                 {"russian", "ru"},
                 {"portuguese", "pt"},
                 {"italian", "it"}};
// An index into the table above, so it must change if the order there does.
constexpr int english = 1;

/// Countries that use the same script as one of those.
constexpr std::pair<std::string_view, std::string_view> alike[] = {
    {"zh-HK", "zh-TW"}, {"zh-MO", "zh-TW"}, {"zh-SG", "zh-CN"}};

}

std::string NameFor(const std::string& deviceLanguage) {
    std::string_view whole = deviceLanguage;
    // This comes before the code is cut at the hyphen, because the country is lost there: "zh-HK"
    // becomes "zh-TW" and so finds the traditional script.
    for (const auto& [country, like] : alike)
        if (whole == country) whole = like;
    const std::string_view code = whole.substr(0, whole.find('-'));
    // "pt-BR" matches no entry as a whole, but its first part "pt" does. A plain "zh" matches
    // none, as both Chinese entries have a country, and ends up as English.
    for (const auto& language : languages)
        if (language.code == whole || language.code == code) return std::string(language.name);
    return std::string(languages[english].name);
}

int IndexOf(const std::string& name) {
    const auto* found =
        std::ranges::find(languages, std::string_view(name), [](const auto& one) { return one.name; });
    return found == std::end(languages) ? english : int(found - languages);
}

namespace {

icu::Locale localeOf(const std::string& code) {
    UErrorCode error = U_ZERO_ERROR;
    return icu::Locale::forLanguageTag(code, error);
}

/// The one that is closest to that code, such as "zh-Hant" to "zh-HK"; -1 if there is none.
int closest(const std::vector<Vek::Language>& languages, const std::string& code) {
    icu::LocaleMatcher::Builder known;
    std::vector<int> indices;
    for (size_t index = 0; index < languages.size(); ++index) {
        // Skipped languages shift the matcher's numbering, so indices leads back to the list. If
        // the second of three is disabled, indices is {0, 2} and the matcher's 1 means 2.
        if (languages[index].code.empty() || languages[index].isDisabled) continue;
        known.addSupportedLocale(localeOf(languages[index].code));
        indices.push_back(int(index));
    }
    UErrorCode error = U_ZERO_ERROR;
    const icu::Locale wanted = localeOf(code);
    const icu::LocaleMatcher matcher = known.build(error);
    // Without a good match the supported index is negative. That is tested before the locale and
    // the index are used.
    const auto match = matcher.getBestMatchResult(wanted, error);
    // It would also give Russian to Ukrainians.
    const bool isSame = U_SUCCESS(error) && match.getSupportedIndex() >= 0 &&
                        std::strcmp(match.getSupportedLocale()->getLanguage(), wanted.getLanguage()) == 0;
    return isSame ? indices[size_t(match.getSupportedIndex())] : -1;
}

}

int FirstOf(const std::vector<Vek::Language>& languages, const std::string& deviceLanguage) {
    // This is also true of an empty list; the index then refers to the fixed table and not to an
    // element of the list.
    if (std::ranges::all_of(languages, &std::string::empty, &Vek::Language::code))
        return IndexOf(NameFor(deviceLanguage));
    const int own = closest(languages, deviceLanguage);
    // If there is no English either, closest gives -1, which max turns into 0, the first language.
    return own >= 0 ? own : std::max(closest(languages, "en"), 0);
}

}
