/*
 * Pairs a category's label with the id by which items and collection limits refer to it.
 */
#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/core/Ids.h"

namespace Vek {

/// A category of items and documents.
class InvBin {
public:
    FIELD(std::string, label);
    FIELD(int, id);

    InvBin() = default;
    explicit InvBin(const std::vector<int>& idArray) : id(newID(idArray)) {
        // Labels count from 1: id 0 gives "Category 1".
        label = "Category " + std::to_string(id + 1);
    }
};

}
