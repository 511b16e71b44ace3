#pragma once
#include <string>
#include <string_view>

/// What several screens do with texts.
class ZevCommonFunc {
public:
    /// Authored text as it is displayed: the game's own tags become colours, and Japanese has blanks for commas.
    static std::string CustomTagReplace(std::string srcString);
    /// The key of an emotion by its Japanese label, as portraits have it for a trigger; empty for any other label.
    static std::string GetEmotionValue(std::string_view emotionLabel);
};
