#pragma once
#include <string>
#include <vector>

#include "vekworks/core/ITranslatable.h"
#include "vekworks/documents/JournalPage.h"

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
    /// Takes the lowest ID, from 0, that isn't in the array.
    explicit Document(const std::vector<int>& idArray);

    const std::string& Title();  // sets the title to "(Untitled)" if it is empty
    std::string GetTitleText(int languageNumber = 0);
    std::string GetPageText(int pageIndex, int languageNumber = 0) const;  // pages count from 0

    /// Text 0 is the title, followed by the pages.
    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Document; }
};

}
