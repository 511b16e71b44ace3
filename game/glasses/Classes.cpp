/*
 * Makes the components and list actions around the glasses known to the engine's class table.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/glasses/Glasses.h"
#include "game/glasses/IntractIconManager.h"
#include "game/glasses/ObjectManager.h"
#include "game/glasses/PlayerLight.h"
#include "game/glasses/PlayerSense.h"
#include "game/glasses/SenseActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerGlasses(Engine::Classes& classes) {
    // The operation names are strings of their own, so renaming a method doesn't change the name
    // it is registered under.
    classes.add<IntractIconManager>()
        .operation("HideBufferObjectIfExist", &IntractIconManager::HideBufferObjectIfExist)
        .operation("sharedMaterialBoolean", &IntractIconManager::sharedMaterialBoolean)
        .operation("SenseVirtualOff", &IntractIconManager::SenseVirtualOff);
    classes.add<Glasses>();
    classes.add<PlayerSense>();
    classes.add<GlassOverlay>();
    classes.add<GlassRim>();
    classes.add<Paleness>();
    classes.add<PlayerLight>();
    classes.add<ObjectManager>().operation("SetInventory", &ObjectManager::SetInventory);
    // The two actions go through ActionsManager instead of classes.add, but end up with the same
    // table passed in.
    Vek::ActionsManager::Register<Vek::ActionSenseOff, Vek::ActionSenseVirtual>(classes);
}
