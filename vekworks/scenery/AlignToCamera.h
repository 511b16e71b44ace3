#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class _Camera;

ENUMERATION(AlignType, YAxisOnly, CopyFullRotation)

/// Turns its object to a game camera as the scene begins, and keeps it at a distance in front of it.
class AlignToCamera : public Engine::Component {
public:
    COMPONENT(AlignToCamera)

    FIELD(Engine::Ref<_Camera>, cameraToAlignTo);
    FIELD(bool, lockDistance, true);
    FIELD(float, distanceToCamera);  // 0 for the one it has
    FIELD(bool, lockScale);          // as large to the camera's eye, whatever the distance
    FIELD(AlignType, alignType, AlignType::YAxisOnly);
    FIELD(Engine::Vector2, scaleFactor, 0, 0);  // its scale at a distance of 1

    void Align();
    void CalculateScale();
    void onCreated() override { Align(); }

private:
    void KeepDistance(const Engine::Transform& camera);
};

}
