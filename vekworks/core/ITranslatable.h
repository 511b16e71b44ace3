#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Interface for objects with translatable texts. Each text has the ID of its speech line.
class ITranslatable {
public:
    virtual ~ITranslatable() = default;
    virtual std::string GetTranslatableString(int index) const = 0;
    virtual int GetTranslationID(int index) const = 0;  // -1 if there is none
    virtual Vek_TextType GetTranslationType(int index) const = 0;
};

}
