/*
 * Makes the scenery components known to the engine's class list. Some also get operations, which
 * tie a name to a method so that it can be called by that name.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/scenery/AlignToCamera.h"
#include "vekworks/scenery/BackgroundImage.h"
#include "vekworks/scenery/BackgroundImageUI.h"
#include "vekworks/scenery/ClickMarker.h"
#include "vekworks/scenery/Invisible.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/scenery/Marker.h"
#include "vekworks/scenery/Parallax2D.h"
#include "vekworks/scenery/Shapeable.h"
#include "vekworks/scenery/ShapeableTrack.h"
#include "vekworks/scenery/SpriteFader.h"
#include "vekworks/scenery/Switches.h"

namespace Vek {

void registerScenery(Engine::Classes& classes) {
    classes.add<AlignToCamera>();
    // Each operation belongs to the class added just before it in the same chain. The string is
    // separate from the method's name, so renaming the method in C++ doesn't change the name that
    // callers use.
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
    // Pause and Interact are offered here in addition to the pair that the light switch has.
    classes.add<ParticleSwitch>()
        .operation("TurnOn", &ParticleSwitch::TurnOn)
        .operation("TurnOff", &ParticleSwitch::TurnOff)
        .operation("Pause", &ParticleSwitch::Pause)
        .operation("Interact", &ParticleSwitch::Interact);
    classes.add<Shapeable>();
    classes.add<ShapeableShot>();
    classes.add<ShapeableTrack>();
    classes.add<SpriteFader>();
}

}
