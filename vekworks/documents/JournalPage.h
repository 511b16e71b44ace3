#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

/// A text and the id of the speech line with its translations, or -1.
class JournalPage {
public:
    JournalPage() = default;
    JournalPage(int lineID, std::string text) : lineID(lineID), text(std::move(text)) {}

    FIELD(int, lineID, -1);
    FIELD(std::string, text);
};

}
