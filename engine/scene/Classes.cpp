#include "engine/Classes.h"

#include "engine/scene/SceneReader.h"

namespace Engine {

void registerScene(Classes& classes) {
    classes.add<SceneObject>().operation("SetActive", &SceneObject::setActive);
    classes.add<Transform>();
    classes.add<Template>();
}

}
