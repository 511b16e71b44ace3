#pragma once
#include <string>
#include <string_view>

/// Helpers for texts and documents, used by several screens.
class ZevCommonFunc {
public:
    // ---- Documents (documents/ZevCommonFuncDocuments.cpp)

    /// The document kind (ItemProperty::Kind) for its Japanese label or its number.
    static int GetDocType(std::string_view docTypeLabel);
    /// The number of entries on the research board, or on the people diagram, that could be written now.
    static int GetResearchBadgeCount();
    static int GetPeopleBadgeCount();
    /// Whether such an entry needs this item. Always false in scenes without a research board.
    static bool IsCheckBadgeItem(const std::string& itemLabel);

    // ---- Texts

    /// Prepares authored text for display: the game's own tags become colours, and in Japanese, commas become
    /// blanks.
    static std::string CustomTagReplace(std::string srcString);
    /// Converts the Japanese label of an emotion to its key, which is a trigger of the portraits; "" if it is
    /// unknown.
    static std::string GetEmotionValue(std::string_view emotionLabel);
};
