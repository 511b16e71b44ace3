/*
 * Registers scene classes with the operations and properties that go by name.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/scene/Template.h"

namespace Engine {

void registerScene(Classes& classes) {
    classes.add<SceneObject>().operation("SetActive", &SceneObject::setActive);
    // These names stand for local values: "position" reads localPosition and writes through
    // setLocalPosition.
    classes.add<Transform>()
        .property<&Transform::localPosition, &Transform::setLocalPosition>("position")
        .property<&Transform::localEuler, &Transform::setLocalEuler>("rotation")
        .property<&Transform::localScale, &Transform::setLocalScale>("scale");
    classes.add<Asset>();
    classes.add<Template>();
}

}
