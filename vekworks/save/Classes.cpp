/*
 * Adds the classes that store and restore the game's state to the engine's class registry, with
 * one call for each type. The registry is passed in by the caller and nothing is kept here. The
 * type is given as a template argument, so its declaration has to come from one of the headers
 * above; some of these declare several of the types.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/BackupSaveData.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberAnimator.h"
#include "vekworks/save/remember/RememberMaterial.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberPlayback.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/save/remember/RememberSounds.h"
#include "vekworks/save/remember/RememberTransform.h"

namespace Vek {

void registerSave(Engine::Classes& classes) {
    // Each call names exactly one type. Adding Remember therefore doesn't add the more specific
    // types, which have their own lines.
    classes.add<BackupSaveData>();
    classes.add<LevelStorage>();
    classes.add<Remember>();
    classes.add<RememberTransform>();
    classes.add<RememberName>();
    classes.add<RememberActionListParameters>();
    classes.add<RememberCollider>();
    classes.add<RememberTrigger>();
    classes.add<RememberContainer>();
    classes.add<RememberHotspot>();
    classes.add<RememberNPC>();
    classes.add<RememberNavMesh2D>();
    classes.add<RememberVariables>();
    classes.add<RememberConversation>();
    classes.add<RememberVisibility>();
    classes.add<RememberMoveable>();
    classes.add<RememberTrack>();
    classes.add<RememberShapeable>();
    classes.add<RememberParticleSystem>();
    classes.add<RememberAnimator>();
    classes.add<RememberFootstepSounds>();
    classes.add<RememberMaterial>();
    classes.add<RememberSound>();
    classes.add<RememberTimeline>();
    classes.add<RememberVideoPlayer>();
    classes.add<SaveSystem>();
}

}
