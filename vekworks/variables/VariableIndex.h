#pragma once
#include <unordered_map>
#include <vector>

#include "vekworks/variables/GVar.h"

namespace Vek {

/// Finds variables by id in constant time. The list may change at will; it is gone through again when it has.
class VariableIndex {
public:
    /// The first with the id, or none.
    GVar* find(std::vector<GVar>& variables, int id) {
        if (GVar* found = lookUp(variables, id)) return found;
        places.clear();
        for (size_t i = 0; i < variables.size(); ++i) places.try_emplace(variables[i].id, i);
        return lookUp(variables, id);
    }
    static GVar* find(std::vector<GVar>& variables, const std::string& label) {
        for (GVar& variable : variables)
            if (variable.label == label) return &variable;
        return nullptr;
    }

private:
    GVar* lookUp(std::vector<GVar>& variables, int id) const {
        const auto place = places.find(id);
        if (place == places.end() || place->second >= variables.size()) return nullptr;
        GVar& variable = variables[place->second];
        return variable.id == id ? &variable : nullptr;
    }
    std::unordered_map<int, size_t> places;
};

}
