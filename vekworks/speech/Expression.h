/*
 * Bundles a label and portrait icon under a number, which the second constructor gets from newID
 * using the IDs passed in.
 */
#pragma once
#include <string>
#include <vector>

#include "vekworks/core/Ids.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

/// A facial expression of a character.
class Expression {
public:
    Expression() = default;
    explicit Expression(const std::vector<int>& idArray) : ID(newID(idArray)) {}

    FIELD(int, ID);
    FIELD(std::string, label, "New expression");
    FIELD(CursorIconBase, portraitIcon);
};

}
