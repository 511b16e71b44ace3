/*
 * Chooses the scene's pathfinding engine by class name and passes path requests on to it. OnAwake
 * drops the old engine, creates the one that the scene settings ask for, and then leaves at most
 * the default mesh turned on. Without an engine, paths are straight lines.
 */
#include "vekworks/navigation/NavigationManager.h"

#include "engine/scene/Scenes.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

NavigationManager::NavigationManager() = default;
NavigationManager::~NavigationManager() = default;

void NavigationManager::OnAwake(NavigationMesh* defaultNavMesh) {
    // Without this, ResetEngine would keep an engine of the same class and skip OnReset for the
    // new scene's mesh.
    navigationEngine.reset();
    ResetEngine();
    for (NavigationMesh* navMesh : Engine::Scenes::findAll<NavigationMesh>())
        if (navMesh != defaultNavMesh) navMesh->TurnOff();
    // The default mesh is also turned on when no engine could be made.
    if (defaultNavMesh && (!navigationEngine || navigationEngine->needsNavMeshObject())) defaultNavMesh->TurnOn();
}

void NavigationManager::ResetEngine() {
    const SceneSettings* settings = KickStarter::sceneSettings();
    if (!settings) return;
    // As in Vek_NavigationMethod
    static constexpr const char* classes[] = {"NavigationEngine_EngineNavigation", "NavigationEngine_meshCollider",
                                              "NavigationEngine_PolygonCollider"};
    // The method's number is the index into the array, so both must keep the same order. Custom
    // has no entry and must be handled first.
    const std::string className = settings->navigationMethod == Vek_NavigationMethod::Custom
                                      ? settings->customNavigationClass
                                      : classes[int(settings->navigationMethod)];
    if (className.empty()) {
        VekDebug::LogWarning(
            "Could not initialise navigation - a custom script must be assigned if the Pathfinding "
            "method is set to Custom.");
        return;
    }
    if (navigationEngine && navigationEngine->type().name == className) return;
    const Engine::Class* type = Engine::Classes::all().find(className);
    std::unique_ptr<Engine::Object> made = type && type->make ? type->make() : nullptr;
    // Checked while the new object is still owned here, so one of an unsuitable class is destroyed
    // on return and the previous engine stays in use.
    if (!dynamic_cast<NavigationEngine*>(made.get())) {
        VekDebug::LogWarning("Could not initialise navigation - there is no pathfinding method '" + className +
                             "'.");
        return;
    }
    navigationEngine.reset(static_cast<NavigationEngine*>(made.release()));
    navigationEngine->OnReset(settings->navMesh);
}

std::vector<Engine::Vector3> NavigationManager::WayFor(Char& figure, Engine::Vector3 target) {
    const NavigationManager* navigation = KickStarter::navigationManager();
    if (!navigation || !navigation->navigationEngine) return {target};
    return navigation->navigationEngine->GetPointsArray(figure.transform().position(), target, &figure);
}

bool NavigationManager::Is2D() const {
    return navigationEngine && navigationEngine->is2D();
}

}
