#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActionParameter.h"

namespace Vek {

class ActionList;
class ActionListAsset;

/// Values that a list is given before it runs.
class SetParametersBase : public Engine::Component {
public:
    /// One set of values: each is for the parameter whose id stands at the same place.
    struct GUIData {
        FIELD(std::vector<ActionParameter>, fromParameters);
        FIELD(std::vector<int>, parameterIDs);
    };
    FIELD(GUIData, initialGUIData);
    FIELD(std::vector<GUIData>, successiveGUIData);  // of further runs

    /// None for a run that has no set of its own.
    const GUIData* GetFromParameters(int index) const;
    void AssignParameterValues(ActionList& list, int runIndex = 0) const;
    void AssignParameterValues(ActionListAsset& asset, int runIndex = 0) const;

    /// False, with a warning, for a parameter that is of another kind; false for none.
    static bool AssignObject(ActionParameter* parameter, Engine::SceneObject* object);
    static bool AssignItem(ActionParameter* parameter, int itemID);

    /// Brings prepared values into the form of the parameters they are for: one for each, in the same order. A link
    /// is the id of the parameter that a value is taken from, -1 for none.
    static void SyncLists(const std::vector<ActionParameter>& targetParameters,
                          std::vector<ActionParameter>& localParameters, std::vector<int>& links);
    /// Gives each target the value at the same place.
    static void BulkAssignParameterValues(std::vector<ActionParameter>& targetParameters,
                                          const std::vector<ActionParameter>& fromParameters, bool sendingToAsset);

private:
    void AssignParameterValues(std::vector<ActionParameter>* parameters, int runIndex, bool sendingToAsset) const;
};

}
