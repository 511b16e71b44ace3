#include "game/settings/GameLanguage.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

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
constexpr int english = 1;

/// Countries that use the same script as one of those.
constexpr std::pair<std::string_view, std::string_view> alike[] = {
    {"zh-HK", "zh-TW"}, {"zh-MO", "zh-TW"}, {"zh-SG", "zh-CN"}};

}

std::string NameFor(const std::string& deviceLanguage) {
    std::string_view whole = deviceLanguage;
    for (const auto& [country, like] : alike)
        if (whole == country) whole = like;
    const std::string_view code = whole.substr(0, whole.find('-'));
    for (const auto& language : languages)
        if (language.code == whole || language.code == code) return std::string(language.name);
    return std::string(languages[english].name);
}

int IndexOf(const std::string& name) {
    const auto* found =
        std::ranges::find(languages, std::string_view(name), [](const auto& one) { return one.name; });
    return found == std::end(languages) ? english : int(found - languages);
}

}
