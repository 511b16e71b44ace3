#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Char;
class NavigationEngine;
class NavigationMesh;

/// Holds the scene's way of finding ways.
class NavigationManager : public Engine::Component {
public:
    COMPONENT(NavigationManager)

    NavigationManager();
    ~NavigationManager() override;

    /// At the scene's start, with the ground that is in use then.
    void OnAwake(NavigationMesh* defaultNavMesh);
    void ResetEngine();
    bool Is2D() const;
    /// The way there that the scene's ground leaves a figure, without its start; straight on where nothing finds
    /// ways.
    static std::vector<Engine::Vector3> WayFor(Char& figure, Engine::Vector3 target);

    std::unique_ptr<NavigationEngine> navigationEngine;
};

}
