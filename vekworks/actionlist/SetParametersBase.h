#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActionParameter.h"

namespace Vek {

class ActionList;
class ActionListAsset;

/// Values that are passed to a list before it runs.
class SetParametersBase : public Engine::Component {
public:
    /// One set of values. Each is for the parameter whose id has the same index.
    struct GUIData {
        FIELD(std::vector<ActionParameter>, fromParameters);
        FIELD(std::vector<int>, parameterIDs);
    };
    FIELD(GUIData, initialGUIData);
    FIELD(std::vector<GUIData>, successiveGUIData);  // for further runs

    /// Null if there is no set for this run.
    const GUIData* GetFromParameters(int index) const;
    void AssignParameterValues(ActionList& list, int runIndex = 0) const;
    void AssignParameterValues(ActionListAsset& asset, int runIndex = 0) const;

    /// False if the parameter is null or, with a warning, if it has another type.
    static bool AssignObject(ActionParameter* parameter, Engine::SceneObject* object);
    static bool AssignItem(ActionParameter* parameter, int itemID);

    /// Makes the prepared values match the parameters they are for: one for each, in the same order. A link is the
    /// id of the parameter that supplies the value, or -1.
    static void SyncLists(const std::vector<ActionParameter>& targetParameters,
                          std::vector<ActionParameter>& localParameters, std::vector<int>& links);
    /// Copies each value to the target with the same index.
    static void BulkAssignParameterValues(std::vector<ActionParameter>& targetParameters,
                                          const std::vector<ActionParameter>& fromParameters, bool sendingToAsset);

private:
    void AssignParameterValues(std::vector<ActionParameter>* parameters, int runIndex, bool sendingToAsset) const;
};

}
