/*
 * Keeps one default language for the whole program; current() returns a reference, so set()
 * changes what its holders see.
 */
#include "engine/text/TextStyle.h"

namespace Engine {

namespace {
std::string languageInUse(TextLanguage::standard);
}

const std::string& TextLanguage::current() {
    return languageInUse;
}
void TextLanguage::set(std::string_view language) {
    languageInUse = language;
}

}
