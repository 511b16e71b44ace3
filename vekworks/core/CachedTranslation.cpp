/*
 * Keeps one entry, keyed by text, line number and language, so two texts that take turns on one
 * instance are looked up at each call.
 */
#include "vekworks/core/CachedTranslation.h"

#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

const std::string& CachedTranslation::Get(const std::string& newSource, int newLineID, int newLanguage,
                                          Vek_TextType textType) {
    if (source == newSource && lineID == newLineID && language == newLanguage) return translation;
    source = newSource;
    lineID = newLineID;
    language = newLanguage;
    return translation = RuntimeLanguages::Translated(source, lineID, language, textType);
}

}
