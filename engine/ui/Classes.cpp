#include "engine/Classes.h"
#include "engine/core/Class.h"
#include "engine/ui/Graphic.h"

namespace Engine {

void registerUi(Classes& classes) {
    classes.add<RectTransform>();
    classes.add<Graphic>();
}

}
