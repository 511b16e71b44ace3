#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

/// Relative to an object, a place is an offset that turns with the object. The last two add a vector to the place.
ENUMERATION(PositionRelativeTo, Nothing, RelativeToActiveCamera, RelativeToPlayer, RelativeToSceneObject,
            EnteredValue, VectorVariable)

/// Places something, optionally relative to another object.
class RelativeAction : public Action {
public:
    FIELD(PositionRelativeTo, positionRelativeTo, PositionRelativeTo::Nothing);
    OBJECT(Engine::SceneObject, relativeSceneObject, relativeSceneObjectID, relativeSceneObjectParameterID,
           runtimeRelativeSceneObject);
    INPUT(Engine::Vector3, relativeVector, relativeVectorParameterID, 0, 0, 0);
    VARIABLE(variableLocation, vectorVarID, vectorVarParameterID, variables, variablesConstantID, runtimeVariable);

protected:
    struct Place {
        Engine::Vector3 position;
        Engine::Quaternion rotation;
    };
    /// Converts the place to world space.
    Place GetPlace(const Place& place) const;
};

}
