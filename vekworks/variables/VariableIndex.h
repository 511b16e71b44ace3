#pragma once
#include "vekworks/core/Ids.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

/// Finds variables by id in constant time, or by label.
class VariableIndex : public IdIndex<GVar> {
public:
    using IdIndex::Find;
    static GVar* Find(std::vector<GVar>& variables, const std::string& label) {
        return firstWith(variables, label, &GVar::label);
    }
};

}
