#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// A word in front of a hotspot's or item's name, such as "Use" and "on" in "Use key on door".
struct HotspotPrefix {
    FIELD(std::string, label);
    FIELD(int, lineID, -1);

    Vek_TextType GetTranslationType(int /*index*/) const { return Vek_TextType::HotspotPrefix; }
    std::string GetLabel(int languageNumber) const;
};

}
