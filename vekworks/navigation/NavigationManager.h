#pragma once
#include <memory>

#include "engine/scene/Component.h"

namespace Vek {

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

    std::unique_ptr<NavigationEngine> navigationEngine;
};

}
