#include "vekworks/documents/Document.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

namespace {

constexpr const char* untitled = "(Untitled)";

std::string translated(const std::string& text, int lineID, int language) {
    RuntimeLanguages* languages = KickStarter::runtimeLanguages();
    return languages ? languages->GetTranslation(text, lineID, language, Vek_TextType::Document) : text;
}

}

Document::Document(int id) {
    ID = id;
}

Document::Document(const std::vector<int>& idArray) {
    for (const int taken : idArray) ID += taken == ID;
}

const std::string& Document::Title() {
    if (title.empty()) title = untitled;
    return title;
}

std::string Document::GetTitleText(int languageNumber) {
    return translated(Title(), titleLineID, languageNumber);
}

std::string Document::GetPageText(int pageIndex, int languageNumber) const {
    if (pageIndex < 0 || size_t(pageIndex) >= pages.size()) return "";
    return translated(pages[pageIndex].text, pages[pageIndex].lineID, languageNumber);
}

std::string Document::GetTranslatableString(int index) const {
    return index == 0 ? title.empty() ? untitled : title : pages.at(index - 1).text;
}
int Document::GetTranslationID(int index) const {
    return index == 0 ? titleLineID : pages.at(index - 1).lineID;
}

}
