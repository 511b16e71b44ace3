#pragma once
#include <string>
#include <string_view>

/// What several screens know of texts and documents.
class ZevCommonFunc {
public:
    /// The kind of document (ItemProperty::Kind) by its Japanese label, or by its own number.
    static int GetDocType(std::string_view docTypeLabel);
    /// How many entries of the research board, or of the diagram of people, can be written next.
    static int GetResearchBadgeCount();
    static int GetPeopleBadgeCount();
    /// Whether such an entry waits for this item. Only where the scene has a research board.
    static bool IsCheckBadgeItem(const std::string& itemLabel);

    /// Authored text as it is displayed: the game's own tags become colours, and Japanese has blanks for commas.
    static std::string CustomTagReplace(std::string srcString);
    /// The key of an emotion by its Japanese label, as portraits have it for a trigger; empty for any other label.
    static std::string GetEmotionValue(std::string_view emotionLabel);
};
