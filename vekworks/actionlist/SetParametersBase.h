#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActionParameter.h"

namespace Vek {

/// Values that a list is given before it runs.
class SetParametersBase : public Engine::Component {
public:
    /// Brings prepared values into the form of the parameters they are for: one for each, in the same order. A link
    /// is the id of the parameter that a value is taken from, -1 for none.
    static void SyncLists(const std::vector<ActionParameter>& targetParameters,
                          std::vector<ActionParameter>& localParameters, std::vector<int>& links);
    /// Gives each target the value at the same place.
    static void BulkAssignParameterValues(std::vector<ActionParameter>& targetParameters,
                                          const std::vector<ActionParameter>& fromParameters, bool sendingToAsset);
};

}
