/*
 * Adds the four touch shape classes and Body to the registry that it is handed.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"

namespace Engine {

void registerShapes(Classes& classes) {
    classes.add<TouchShape>();
    classes.add<BoxShape>();
    classes.add<CircleShape>();
    classes.add<PolygonShape>();
    classes.add<Body>();
}

}
