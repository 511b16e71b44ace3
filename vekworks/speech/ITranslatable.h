#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Something with texts that can be translated, each found by its speech line.
class ITranslatable {
public:
    virtual ~ITranslatable() = default;
    virtual std::string GetTranslatableString(int index) const = 0;
    virtual int GetTranslationID(int index) const = 0;  // -1 for none
    virtual Vek_TextType GetTranslationType(int index) const = 0;
};

}
