#include "vekworks/scene/BackgroundImage.h"

#include "engine/core/ClassOf.h"
#include "vekworks/scene/ClickMarker.h"
#include "vekworks/scene/Parallax2D.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerScene(Engine::Classes& classes) {
    classes.add<BackgroundImage>();
    classes.add<ClickMarker>();
    classes.add<Marker>();
    classes.add<Parallax2D>();
    classes.add<PlayerStart>();
    classes.add<SceneChanger>();
    classes.add<SceneSettings>();
}

}
