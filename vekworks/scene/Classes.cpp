#include "vekworks/Classes.h"
#include "engine/core/ClassOf.h"
#include "vekworks/scene/AlignToCamera.h"
#include "vekworks/scene/BackgroundImage.h"
#include "vekworks/scene/BackgroundImageUI.h"
#include "vekworks/scene/ClickMarker.h"
#include "vekworks/scene/Invisible.h"
#include "vekworks/scene/LimitVisibility.h"
#include "vekworks/scene/Parallax2D.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/Shapeable.h"
#include "vekworks/scene/ShapeableTrack.h"
#include "vekworks/scene/SpriteFader.h"
#include "vekworks/scene/Switches.h"

namespace Vek {

void registerScene(Engine::Classes& classes) {
    classes.add<AlignToCamera>();
    classes.add<BackgroundImage>()
        .operation("TurnOn", &BackgroundImage::TurnOn)
        .operation("TurnOff", &BackgroundImage::TurnOff);
    classes.add<BackgroundImageUI>();
    classes.add<ClickMarker>();
    classes.add<Invisible>();
    classes.add<LightSwitch>()
        .operation("TurnOn", &LightSwitch::TurnOn)
        .operation("TurnOff", &LightSwitch::TurnOff);
    classes.add<LimitVisibility>();
    classes.add<Marker>();
    classes.add<Parallax2D>();
    classes.add<ParticleSwitch>()
        .operation("TurnOn", &ParticleSwitch::TurnOn)
        .operation("TurnOff", &ParticleSwitch::TurnOff)
        .operation("Pause", &ParticleSwitch::Pause)
        .operation("Interact", &ParticleSwitch::Interact);
    classes.add<PlayerStart>();
    classes.add<SceneChanger>();
    classes.add<SceneSettings>();
    classes.add<Shapeable>();
    classes.add<ShapeableShot>();
    classes.add<ShapeableTrack>();
    classes.add<SpriteFader>();
}

}
