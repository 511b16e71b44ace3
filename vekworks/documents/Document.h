#pragma once
#include <string>
#include <vector>

#include "vekworks/documents/JournalPage.h"
#include "vekworks/speech/ITranslatable.h"

namespace Engine {
class Texture;
}

namespace Vek {

/// A text in pages that the player can collect and read.
class Document : public ITranslatable {
public:
    FIELD(int, ID);
    FIELD(std::string, title);
    FIELD(int, titleLineID, -1);
    FIELD(bool, rememberLastOpenPage);
    FIELD(bool, carryOnStart);
    FIELD(Engine::Ref<Engine::Texture>, texture);
    FIELD(std::vector<JournalPage>, pages);
    FIELD(int, binID);  // its category

    Document() = default;
    explicit Document(int id);
    /// The first number from 0 that the list lacks, going through it once in order.
    explicit Document(const std::vector<int>& idArray);

    const std::string& Title();  // "(Untitled)" from then on if it has none
    std::string GetTitleText(int languageNumber = 0);
    std::string GetPageText(int pageIndex, int languageNumber = 0) const;  // the first page is 0

    /// The title is text 0, the pages follow.
    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Document; }
};

}
