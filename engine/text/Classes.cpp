#include "engine/Classes.h"

#include "engine/text/SceneLabel.h"

namespace Engine {

void registerText(Classes& classes) {
    Assets::addKind<Font>({".ttf", ".otf", ".ttc"});
    classes.add<SceneLabel>();
}

}
