#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {
class Char;
class Paths;
}

/// Keeps the player character on its object within the limits of PointClickHorizontal2D, whatever moves her.
class PlayerMoveRestriction : public Engine::Component {
public:
    COMPONENT(PlayerMoveRestriction)
    static constexpr int order = 1;  // after she has been moved

    Engine::Vector2 horizontalLimits{-100, 100};

    void SceneWidth();  // reads the limits again
    void RestrictPos();
    void onStart() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) { SceneWidth(); }
    void OnCharacterSetPath(Vek::Char* character, Vek::Paths* path);
    bool IsHeld() const;
    Engine::Vector3 Restricted(Engine::Vector3 place) const;
};
