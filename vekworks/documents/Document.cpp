#include "vekworks/documents/Document.h"

#include "vekworks/core/Ids.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

constexpr const char* untitled = "(Untitled)";

}

Document::Document(int id) {
    ID = id;
}

Document::Document(const std::vector<int>& idArray) {
    ID = newID(idArray);
}

const std::string& Document::Title() {
    if (title.empty()) title = untitled;
    return title;
}

std::string Document::GetTitleText(int languageNumber) {
    return RuntimeLanguages::Translated(Title(), titleLineID, languageNumber, Vek_TextType::Document);
}

std::string Document::GetPageText(int pageIndex, int languageNumber) const {
    if (pageIndex < 0 || size_t(pageIndex) >= pages.size()) return "";
    const JournalPage& page = pages[pageIndex];
    return RuntimeLanguages::Translated(page.text, page.lineID, languageNumber, Vek_TextType::Document);
}

std::string Document::GetTranslatableString(int index) const {
    if (index > 0) return pages.at(index - 1).text;
    return title.empty() ? untitled : title;
}
int Document::GetTranslationID(int index) const {
    return index == 0 ? titleLineID : pages.at(index - 1).lineID;
}

}
