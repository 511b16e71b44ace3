#pragma once
#include <string>
#include <variant>
#include <vector>

#include "vekworks/actionlist/ActionParameter.h"

namespace Vek {

class ActionList;

/// The parameters that a list had been given, for when it goes on.
class KeptParameters {
public:
    KeptParameters() = default;
    explicit KeptParameters(std::string saved) : kept(std::move(saved)) {}

    void TakeFrom(ActionList& list);
    void GiveTo(ActionList& list) const;  // without any, the list's own stay
    std::string GetSaveData() const;      // "" without any

private:
    using Values = std::vector<ActionParameter>;
    // As text, objects without a constant ID would be lost. Those in a save may not have been loaded yet, so it stays text.
    std::variant<Values, std::string> kept;
};

}
