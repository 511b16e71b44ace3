#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Char;
class NavigationEngine;
class NavigationMesh;

/// Owns the scene's navigation engine.
class NavigationManager : public Engine::Component {
public:
    COMPONENT(NavigationManager)

    NavigationManager();
    ~NavigationManager() override;

    /// Called when the scene starts, with the active ground.
    void OnAwake(NavigationMesh* defaultNavMesh);
    void ResetEngine();
    bool Is2D() const;
    /// A path for the character, without the start position. Without a navigation engine it is a straight line.
    static std::vector<Engine::Vector3> WayFor(Char& figure, Engine::Vector3 target);

    std::unique_ptr<NavigationEngine> navigationEngine;
};

}
