/*
 * Looks up a prefix's text in the runtime languages by its line ID.
 */
#include "vekworks/interaction/HotspotPrefix.h"

#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

std::string HotspotPrefix::GetLabel(int languageNumber) const {
    return RuntimeLanguages::Translated(label, lineID, languageNumber, Vek_TextType::HotspotPrefix);
}

}
