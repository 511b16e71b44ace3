#pragma once
#include "engine/motion/Curve.h"
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Marker;
class MoveableData;

/// Lets its object be moved, turned and scaled over time, each by itself.
class Moveable : public Engine::Component {
public:
    COMPONENT(Moveable)

    /// To a position, to Euler degrees or to a scale, above its parent's unless in the world. A time of 0 means at
    /// once. `doEulerRotation` turns through the degrees as they are numbered, else the shortest way.
    /// `clearExisting` ends the other two kinds of movement.
    void Move(Engine::Vector3 vector, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
              TransformType transformType, bool doEulerRotation = false, const Engine::Curve& timeCurve = {},
              bool clearExisting = true);
    /// To where the marker is, turned and scaled as that is.
    void Move(const Marker& marker, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
              const Engine::Curve& timeCurve = {});
    bool IsMoving(TransformType transformType) const;
    void StopMoving();
    void Kill() { StopMoving(); }
    /// Stops where it would have ended.
    void EndMovement();

    MoveableData& SaveData(MoveableData& saveData) const;
    void LoadData(const MoveableData& saveData);

    void onEnabled() override;
    void onFrame() override;

private:
    template <class T>
    struct Change {
        float changeTime = 0;  // seconds; 0 when there is none
        double startTime = 0;
        MoveMethod method = MoveMethod::Linear;
        Engine::Curve timeCurve;
        bool inWorldSpace = false;
        T start{}, end{};

        bool IsOver() const;
        T now() const;
    };
    void setPosition(Engine::Vector3 position, bool inWorldSpace);
    void setRotation(Engine::Quaternion rotation, bool inWorldSpace);
    void setScale(Engine::Vector3 scale, bool inWorldSpace);
    void MoveAtOnce(Engine::Vector3 vector, TransformType transformType, bool inWorldSpace);
    void Halt();

    Change<Engine::Vector3> position, euler, scale;
    Change<Engine::Quaternion> rotation;  // in place of `euler`
};

}
