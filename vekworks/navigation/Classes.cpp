/*
 * Registers the navigation components with the engine's class list, in one function that takes the
 * list to fill. Some of them, such as TintMap and NavMeshSegment, have no header of their own name
 * among the includes.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationEngine_PolygonCollider.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/navigation/SpaceNavigation.h"
#include "vekworks/navigation/_Collision.h"

namespace Vek {

void registerNavigation(Engine::Classes& classes) {
    classes.add<FollowSortingMap>();
    classes.add<FollowTintMap>();
    classes.add<TintMap>();
    classes.add<NavMeshBase>();
    classes.add<NavigationMesh>();
    classes.add<NavMeshSegment>();
    classes.add<StaticObstacle>();
    classes.add<NavigationManager>();
    classes.add<NavigationEngine_PolygonCollider>();
    classes.add<NavigationEngine_EngineNavigation>();
    classes.add<NavigationEngine_meshCollider>();
    classes.add<SortingMap>();
    // The operations are registered under strings, so renaming the methods in C++ doesn't change
    // the names used here.
    classes.add<_Collision>().operation("TurnOn", &_Collision::TurnOn).operation("TurnOff", &_Collision::TurnOff);
}

}
