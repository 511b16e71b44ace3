#pragma once
#include <string>
#include <string_view>

/// What several screens do with texts.
class ZevCommonFunc {
public:
    /// The key of an emotion by its Japanese label, as portraits have it for a trigger; empty for any other label.
    static std::string GetEmotionValue(std::string_view emotionLabel);
};
