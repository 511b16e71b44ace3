/*
 * Registers the text classes, and Font as the kind of asset behind files with three font
 * extensions.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/text/SceneLabel.h"
#include "engine/text/Typewriter.h"
#include "engine/text/TypewriterSound.h"

namespace Engine {

void registerText(Classes& classes) {
    Assets::addKind<Font>({".ttf", ".otf", ".ttc"});
    classes.add<SceneLabel>();
    classes.add<Typewriter>();
    classes.add<TypewriterSound>();
}

}
