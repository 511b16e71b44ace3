#include "game/text/GameLanguage.h"

#include <unicode/localematcher.h>

#include <algorithm>
#include <cstring>
#include <iterator>

#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/Language.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace GameLanguage {

namespace {

/// In the order of LocalizeLanguage.
constexpr struct {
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

std::optional<LocalizeLanguage> withCode(std::string_view code) {
    for (const char* traditional : {"zh-Hant", "zh-TW", "zh-HK", "zh-MO"})
        if (code.starts_with(traditional)) return LocalizeLanguage::TraditionalChinese;
    const std::string_view language = code.substr(0, code.find('-'));
    const auto* found =
        std::ranges::find(known, language, [](const auto& one) { return one.code.substr(0, one.code.find('-')); });
    return found == std::end(known) ? std::nullopt : std::optional(LocalizeLanguage(found - known));
}

}

std::optional<LocalizeLanguage> Of(int id) {
    const std::vector<Vek::Language>& languages = Vek::KickStarter::runtimeLanguages().Languages();
    const bool isListed = id >= 0 && size_t(id) < languages.size();
    if (isListed && !languages[size_t(id)].code.empty()) return withCode(languages[size_t(id)].code);
    return id >= 0 && size_t(id) < std::size(known) ? std::optional(LocalizeLanguage(id)) : std::nullopt;
}

/// A device that only says "Chinese" may mean either script.
std::string NameFor(const std::string& deviceLanguage) {
    const auto language = deviceLanguage == "zh" ? std::nullopt : withCode(deviceLanguage);
    return std::string(known[int(language.value_or(LocalizeLanguage::English))].name);
}

int IndexOf(std::string_view name) {
    const auto* found = std::ranges::find(known, name, [](const auto& one) { return one.name; });
    return found == std::end(known) ? int(LocalizeLanguage::English) : int(found - known);
}

std::string CodeOf(std::string_view name) {
    return std::string(known[IndexOf(name)].code);
}

namespace {

/// Phones still say "iw" for Hebrew, which ICU knows as "he".
icu::Locale localeOf(std::string_view code) {
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(std::string(code), error);
    locale.canonicalize(error);
    return locale;
}

/// The one that is closest to that code, such as "zh-Hant" to "zh-HK"; -1 if there is none.
int closest(const std::vector<Vek::Language>& languages, const std::string& code) {
    icu::LocaleMatcher::Builder present;
    std::vector<int> indices;
    for (size_t index = 0; index < languages.size(); ++index) {
        const std::string& own = languages[index].code;
        if (languages[index].isDisabled || (own.empty() && index >= std::size(known))) continue;
        present.addSupportedLocale(localeOf(own.empty() ? known[index].code : own));
        indices.push_back(int(index));
    }
    UErrorCode error = U_ZERO_ERROR;
    const icu::Locale wanted = localeOf(code);
    const icu::LocaleMatcher matcher = present.build(error);
    const auto match = matcher.getBestMatchResult(wanted, error);
    // It would also give Russian to Ukrainians.
    const bool isSame = U_SUCCESS(error) && match.getSupportedIndex() >= 0 &&
                        std::strcmp(match.getSupportedLocale()->getLanguage(), wanted.getLanguage()) == 0;
    return isSame ? indices[size_t(match.getSupportedIndex())] : -1;
}

}

int FirstOf(const std::vector<Vek::Language>& languages, const std::string& deviceLanguage) {
    const bool isByPlace = std::ranges::all_of(languages, &std::string::empty, &Vek::Language::code);
    const int own = closest(languages, isByPlace ? CodeOf(NameFor(deviceLanguage)) : deviceLanguage);
    return own >= 0 ? own : std::max(closest(languages, "en"), 0);
}

}
