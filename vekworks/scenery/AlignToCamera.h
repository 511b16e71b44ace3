#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class _Camera;

ENUMERATION(AlignType, YAxisOnly, CopyFullRotation)

/// Makes its object face a game camera when the scene starts, and keeps it at a fixed distance from it.
class AlignToCamera : public Engine::Component {
public:
    COMPONENT(AlignToCamera)

    FIELD(Engine::Ref<_Camera>, cameraToAlignTo);
    FIELD(bool, lockDistance, true);
    FIELD(float, distanceToCamera);  // 0 keeps the current distance
    FIELD(bool, lockScale);          // with lockDistance: keeps its apparent size if distanceToCamera changes
    FIELD(AlignType, alignType, AlignType::YAxisOnly);
    FIELD(Engine::Vector2, scaleFactor, 0, 0);  // its scale at a distance of 1

    void Align();
    void CalculateScale();
    void onCreated() override { Align(); }

private:
    void KeepDistance(const Engine::Transform& camera);
};

}
