#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerCamera(Engine::Classes& classes) {
    classes.add<BackgroundCamera>();
    classes.add<MainCamera>();
    classes.add<_Camera>();
}

}
