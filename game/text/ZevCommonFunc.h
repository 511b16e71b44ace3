#pragma once
#include <string>
#include <string_view>

/// What several screens do with texts.
class ZevCommonFunc {
public:
    /// The key of an emotion by its Japanese label, as portraits have it for a trigger; empty for any other label.
    static std::string GetEmotionValue(std::string_view emotionLabel);

    /// An authored text as it is shown: <word1>, <word3> and <b> stand for colours, <word2> for none. In the source
    /// language each "、" becomes a space.
    static std::string CustomTagReplace(std::string text);
};
