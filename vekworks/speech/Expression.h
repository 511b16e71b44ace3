#pragma once
#include <string>
#include <vector>

#include "vekworks/core/Ids.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

/// One of the faces that a character can make.
class Expression {
public:
    Expression() = default;
    explicit Expression(const std::vector<int>& idArray) : ID(newID(idArray)) {}

    FIELD(int, ID);
    FIELD(std::string, label, "New expression");
    FIELD(CursorIconBase, portraitIcon);
};

/// What authors sort speech lines by.
class SpeechTag {
public:
    SpeechTag() = default;
    explicit SpeechTag(const std::vector<int>& idArray) : ID(newID(idArray)) {}
    explicit SpeechTag(std::string newLabel) : label(std::move(newLabel)) {}

    FIELD(int, ID);
    FIELD(std::string, label);
};

}
